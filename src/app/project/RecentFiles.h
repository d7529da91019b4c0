#pragma once

#include <QStringList>

/// The project files opened or saved last, the latest first. The settings file keeps them.
namespace RecentFiles {
inline constexpr int Most = 4;

QStringList LoadRecentFiles();
/// Puts a project first.
void AddRecentFile(const QString &path);
}

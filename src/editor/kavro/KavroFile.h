#pragma once

#include <QString>

#include <optional>

/// A device as the older configuration software exports it.
struct KavroDevice
{
    QString code; ///< Of the article, as it is written.
    QString label;
    QString configuration; ///< Fields with commas between: "A=1,PL=4".
};

/// The devices of an export that can be brought over, in their order. Nothing when the file can't
/// be read or ends in the middle of a device.
std::optional<QList<KavroDevice>> ReadKavroFile(const QString &path);

#pragma once

#include <QString>

// Settings files: sections in brackets, a key and its value on each line. Sections and keys are
// matched without regard to letter case.

QString ReadIni(const QString &file, const QString &section, const QString &key,
    const QString &defaultValue = {});
/// The same for a text in memory.
QString ReadIniText(const QString &text, const QString &section, const QString &key,
    const QString &defaultValue = {});

/// Sets one key and leaves everything else in the file as it is. After a failure the file is
/// unchanged; a value of more than one line is refused.
bool WriteIni(
    const QString &file, const QString &section, const QString &key, const QString &value);

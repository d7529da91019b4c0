#pragma once

#include <QString>

#include <optional>

// The cipher of the system's files. It hides texts from a glance; it does not protect them.

/// Mode "E" gives the enciphered text in hexadecimal digits, mode "D" the text again. Nothing for
/// another mode, an empty key, or what this key did not encipher.
std::optional<QString> CifraStringa(const QString &text, const QString &key, const QString &mode);

/// The text of an enciphered file, whatever white space the file holds; empty after a failure.
QString VnCrypt(const QString &text, const QString &key);

namespace CipherKey {
inline const QString Project =
    QStringLiteral("QARVELM"); ///< Passwords in projects, and "custom.dat".
inline const QString SoftwareInfo = QStringLiteral("PREDAQUTV"); ///< "Infosw.xml".
} // namespace CipherKey

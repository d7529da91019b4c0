#pragma once

#include <QString>
#include <QStringList>

#include <functional>

class QTemporaryDir;

/// Zip archives of projects, skins and model files. Their entries lie at the top under bare file
/// names, each with the traditional zip encryption.
namespace Zip {
/// The numbers are shown to the user.
enum class Error {
    None,
    NotReadable, ///< An archive or a file to pack is missing or can't be read.
    NotWritable,
    Damaged, ///< Also the answer to one wrong password in 256.
    WrongPassword,
    TooLarge,
};

struct Result
{
    Error error = Error::None;
    QString reason;    ///< For the log: what went wrong with which file.
    QStringList files; ///< Names of the files packed or unpacked.

    explicit operator bool() const { return error == Error::None; }
};

/// Packs the files into a new archive.
Result pack(const QString &archive, const QStringList &paths, const QString &password);

/// Copies a finished archive to where the user keeps it. The file there is replaced only when the
/// copy is complete and sound, and still wanted by then. Whatever happens, no more than one file is
/// ever left beside it.
Result publish(
    const QString &archive, const QString &target, const QString &password,
    const std::function<bool()> &isWanted = [] { return true; });

/// Unpacks into a folder, made when missing, and replaces files there. Without names it takes every
/// file, else those named, in any letter case. After a failure the folder is as it was before.
Result unpack(const QString &archive, const QString &folder, const QString &password,
    const QStringList &names = {});
/// The same into a temporary folder, which a full disk may have refused.
Result unpack(const QString &archive, const QTemporaryDir &folder, const QString &password,
    const QStringList &names = {});

/// Whether the folder holds the files of the archive as they are in there, and no others.
bool isUnpacked(const QString &archive, const QString &folder);
} // namespace Zip

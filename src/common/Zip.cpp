#include "common/Zip.h"

#include "common/Folders.h"
#include "common/ReplacingFile.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QTemporaryDir>

#include <cstdio>
#include <sys/stat.h>
#include <unistd.h>
#include <zip.h>
#include <zlib.h>

using namespace Qt::StringLiterals;

namespace {
constexpr qint64 maxBytes = 1024 * 1024 * 1024;
constexpr qint64 maxEntries = 20'000;

struct Discard
{
    void operator()(zip_t *archive) const { zip_discard(archive); }
    void operator()(zip_file_t *entry) const { zip_fclose(entry); }
};
using Archive = std::unique_ptr<zip_t, Discard>;
using Entry = std::unique_ptr<zip_file_t, Discard>;

Zip::Result failure(Zip::Error error, const QString &file, const QString &reason)
{
    return {error, file + ": "_L1 + reason, {}};
}

Zip::Result failure(zip_error_t *error, const QString &file)
{
    Zip::Error kind = Zip::Error::Damaged;
    switch (zip_error_code_zip(error)) {
    case ZIP_ER_NOPASSWD:
    case ZIP_ER_WRONGPASSWD:
        kind = Zip::Error::WrongPassword;
        break;
    case ZIP_ER_NOENT:
    case ZIP_ER_OPEN:
    case ZIP_ER_READ:
        kind = Zip::Error::NotReadable;
        break;
    }
    return failure(kind, file, QString::fromLocal8Bit(zip_error_strerror(error)));
}

Archive open(const QString &path, int flags, Zip::Result &result)
{
    int code = 0;
    Archive archive(zip_open(QFile::encodeName(path).constData(), flags, &code));
    if (!archive) {
        // An empty file isn't there either, as the library sees it.
        if (code == ZIP_ER_NOENT && QFile::exists(path))
            code = ZIP_ER_NOZIP;
        zip_error_t error;
        zip_error_init_with_code(&error, code);
        result = failure(&error, path);
        zip_error_fini(&error);
    }
    return archive;
}

/// Where the entry is unpacked; empty for none, as for a folder.
QString fileName(zip_t *archive, zip_uint64_t index)
{
    const QString path = QString::fromUtf8(zip_get_name(archive, index, 0)).replace(u'\\', u'/');
    const QString name = path.sliced(path.lastIndexOf(u'/') + 1);
    return name == "."_L1 || name == ".."_L1 ? QString() : name;
}

Entry openEntry(zip_t *archive, zip_uint64_t index, const QByteArray &password)
{
    // An empty password would pass the first test of an entry as often as any wrong one.
    const char *key = password.isEmpty() ? nullptr : password.constData();
    return Entry(zip_fopen_index_encrypted(archive, index, 0, key));
}

/// Hands over an entry in parts until `take` gives false, else to the very end, where the checksum
/// is compared: a wrong password passes the first test once in 256 times. False for a damaged one.
bool readEntry(zip_file_t *entry, const std::function<bool(QByteArrayView)> &take)
{
    char buffer[64 * 1024];
    qsizetype size = 0;
    while ((size = zip_fread(entry, buffer, sizeof buffer)) > 0 && take({buffer, size})) { }
    return size >= 0;
}

/// Takes the place of a file of that name at once.
bool moveOver(const QString &from, const QString &to)
{
    return std::rename(QFile::encodeName(from).constData(), QFile::encodeName(to).constData()) == 0;
}

/// A JPEG or PNG file: compressed already, it would take most of the time for nothing.
bool isPhotograph(const QString &path)
{
    QFile file(path);
    const QByteArray start = file.open(QFile::ReadOnly) ? file.peek(2) : QByteArray();
    return start == "\xff\xd8" || start == "\x89P";
}

bool addFile(zip_t *archive, const QString &path, const QString &password)
{
    zip_source_t *source = zip_source_file(archive, QFile::encodeName(path).constData(), 0, -1);
    if (!source)
        return false;
    const QByteArray name = QFileInfo(path).fileName().toUtf8();
    const zip_int64_t index = zip_file_add(archive, name.constData(), source, ZIP_FL_ENC_UTF_8);
    if (index < 0) {
        zip_source_free(source);
        return false;
    }
    const int method = isPhotograph(path) ? ZIP_CM_STORE : ZIP_CM_DEFLATE;
    return zip_set_file_compression(archive, index, method, 1) == 0
        && (password.isEmpty()
            || zip_file_set_encryption(
                   archive, index, ZIP_EM_TRAD_PKWARE, password.toUtf8().constData())
                == 0);
}

/// Unpacks into a folder of its own beside the files to replace; they move only when all is well.
class Unpacker
{
public:
    Unpacker(zip_t *archive, const QString &folder, const QString &password)
        : m_archive(archive), m_folder(folder), m_work(folder + "/.unpack-XXXXXX"_L1),
          m_password(password.toUtf8())
    {
    }

    Zip::Result run(const QStringList &names)
    {
        if (!m_work.isValid())
            return failure(Zip::Error::NotWritable, m_folder, m_work.errorString());
        const qint64 count = zip_get_num_entries(m_archive, 0);
        if (count > maxEntries)
            return failure(
                Zip::Error::TooLarge, m_folder, u"more than %1 entries"_s.arg(maxEntries));
        for (qint64 i = 0; i < count && m_result; ++i)
            unpackEntry(i, names);
        for (qsizetype i = 0; i < m_result.files.size() && m_result; ++i)
            putInPlace(m_result.files.at(i));
        return m_result;
    }

private:
    void unpackEntry(qint64 index, const QStringList &names)
    {
        const QString name = fileName(m_archive, index);
        const bool isWanted = names.isEmpty() || names.contains(name, Qt::CaseInsensitive);
        if (name.isEmpty() || isLink(index) || !isWanted)
            return;
        const Entry entry = openEntry(m_archive, index, m_password);
        if (!entry)
            m_result = failure(zip_get_error(m_archive), name);
        else if (copy(entry.get(), name) && !m_result.files.contains(name))
            m_result.files.append(name);
    }

    bool isLink(qint64 index) const
    {
        zip_uint8_t system = 0;
        zip_uint32_t attributes = 0;
        zip_file_get_external_attributes(m_archive, index, 0, &system, &attributes);
        return system == ZIP_OPSYS_UNIX && S_ISLNK(attributes >> 16);
    }

    bool copy(zip_file_t *entry, const QString &name)
    {
        // Found out now, since nothing may fail any more once the first file has moved.
        if (QFileInfo(m_folder + u'/' + name).isDir()) {
            m_result = failure(Zip::Error::NotWritable, name, u"a folder has this name"_s);
            return false;
        }
        QFile file(m_work.path() + u'/' + name);
        if (!file.open(
                QFile::WriteOnly | QFile::Unbuffered, QFile::ReadOwner | QFile::WriteOwner)) {
            m_result = failure(Zip::Error::NotWritable, name, file.errorString());
            return false;
        }
        const bool isSound = readEntry(entry, [&](QByteArrayView part) {
            m_bytes += part.size();
            if (m_bytes > maxBytes)
                m_result = failure(Zip::Error::TooLarge, name, u"the archive holds over 1 GB"_s);
            else if (!WriteWhole(file, part))
                m_result = failure(Zip::Error::NotWritable, name, file.errorString());
            return bool(m_result);
        });
        if (!isSound)
            m_result = failure(zip_file_get_error(entry), name);
        return bool(m_result);
    }

    void putInPlace(const QString &name)
    {
        if (!moveOver(m_work.path() + u'/' + name, m_folder + u'/' + name))
            m_result = failure(Zip::Error::NotWritable, name, qt_error_string());
    }

    zip_t *m_archive;
    QString m_folder;
    QTemporaryDir m_work;
    QByteArray m_password;
    Zip::Result m_result;
    qint64 m_bytes = 0;
};

/// Whether every entry can be read.
Zip::Result check(const QString &path, const QString &password)
{
    Zip::Result result;
    const Archive archive = open(path, ZIP_RDONLY, result);
    const zip_int64_t count = archive ? zip_get_num_entries(archive.get(), 0) : 0;
    for (zip_int64_t i = 0; i < count && result; ++i) {
        const Entry entry = openEntry(archive.get(), zip_uint64_t(i), password.toUtf8());
        if (!entry)
            result = failure(zip_get_error(archive.get()), path);
        else if (!readEntry(entry.get(), [](QByteArrayView) { return true; }))
            result = failure(zip_file_get_error(entry.get()), path);
    }
    return result;
}

/// Whether the file holds what was packed, going by its checksum.
bool isSame(const QString &path, const zip_stat_t &packed)
{
    QFile file(path);
    if (!file.open(QFile::ReadOnly) || zip_uint64_t(file.size()) != packed.size)
        return false;
    char buffer[64 * 1024];
    qint64 size = 0;
    uLong sum = 0;
    while ((size = file.read(buffer, sizeof buffer)) > 0)
        sum = crc32_z(sum, reinterpret_cast<const Bytef *>(buffer), size_t(size));
    return sum == packed.crc;
}

/// Copies to the end. A failure is told by the file at which it happened.
bool copyWhole(QFile &source, QFile &copy)
{
    char buffer[64 * 1024];
    qsizetype size = 0;
    while ((size = source.read(buffer, sizeof buffer)) > 0) {
        if (!WriteWhole(copy, {buffer, size}))
            return false;
    }
    return size == 0;
}
} // namespace

Zip::Result Zip::pack(const QString &archivePath, const QStringList &paths, const QString &password)
{
    Result result;
    Archive archive = open(archivePath, ZIP_CREATE | ZIP_TRUNCATE, result);
    if (!archive)
        return result;
    for (const QString &path : paths) {
        if (!QFileInfo(path).isFile())
            return failure(Error::NotReadable, path, u"no such file"_s);
        if (!addFile(archive.get(), path, password))
            return failure(zip_get_error(archive.get()), path);
        result.files.append(QFileInfo(path).fileName());
    }
    if (zip_close(archive.get()) != 0)
        return failure(zip_get_error(archive.get()), archivePath);
    static_cast<void>(archive.release()); // Closing has freed it.
    return result;
}

Zip::Result Zip::publish(const QString &archivePath, const QString &targetPath,
    const QString &password, const std::function<bool()> &isWanted)
{
    QFile source(archivePath);
    ReplacingFile copy(targetPath);
    // Nothing for every user of the computer, since projects hold the passwords of gateways.
    if (!source.open(QFile::ReadOnly))
        return failure(Error::NotReadable, archivePath, source.errorString());
    if (!copy.create(QFile::ReadOwner | QFile::WriteOwner | QFile::ReadGroup))
        return failure(Error::NotWritable, targetPath, copy.errorString());
    if (!copyWhole(source, copy)) {
        const QFile &failed = source.error() == QFile::NoError ? copy : source;
        return failure(Error::NotWritable, targetPath, failed.errorString());
    }
    const Result result = check(copy.fileName(), password);
    // This takes longest on a slow disk, and the user may cancel until then.
    if (result && fsync(copy.handle()) != 0)
        return failure(Error::NotWritable, targetPath, qt_error_string());
    return !result || !isWanted() || copy.commit()
        ? result
        : failure(Error::NotWritable, targetPath, copy.errorString());
}

Zip::Result Zip::unpack(const QString &archivePath, const QString &folder, const QString &password,
    const QStringList &names)
{
    Result result;
    const Archive archive = open(archivePath, ZIP_RDONLY, result);
    if (!archive)
        return result;
    if (!QDir().mkpath(folder))
        return failure(Error::NotWritable, folder, qt_error_string());
    return Unpacker(archive.get(), folder, password).run(names);
}

Zip::Result Zip::unpack(const QString &archivePath, const QTemporaryDir &folder,
    const QString &password, const QStringList &names)
{
    return folder.isValid() ? unpack(archivePath, folder.path(), password, names)
                            : Result{Error::NotWritable, folder.errorString(), {}};
}

bool Zip::isUnpacked(const QString &archivePath, const QString &folder)
{
    Result result;
    const Archive archive = open(archivePath, ZIP_RDONLY, result);
    const zip_int64_t count = archive ? zip_get_num_entries(archive.get(), 0) : 0;
    QSet<QString> names;
    for (zip_uint64_t i = 0; i < zip_uint64_t(count); ++i) {
        const QString name = fileName(archive.get(), i);
        zip_stat_t packed;
        if (name.isEmpty())
            continue;
        if (zip_stat_index(archive.get(), i, 0, &packed) != 0
            || !isSame(folder + u'/' + name, packed))
            return false;
        names.insert(name);
    }
    const QStringList files = QDir(folder).entryList(QDir::Files | QDir::Hidden);
    return !names.isEmpty() && names == QSet<QString>(files.begin(), files.end());
}

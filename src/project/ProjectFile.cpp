#include "project/ProjectFile.h"

#include "common/Dialogs.h"
#include "common/Folders.h"
#include "common/Language.h"
#include "objects/airconditioning/IrModelLibrary.h"
#include "project/ProjectWriter.h"
#include "toolkit/Members.h"

#include <QFileInfo>
#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {
// Part of the file format, no protection. Old files have one of the others.
const QString password = u"ZOKTAWEB"_s;
const QStringList passwords = {password, u"KORDEP"_s, u"PERMOD"_s};

const QString archiveName = u"project.zip"_s; ///< Before it takes its place.

// Texts for the user.
constexpr int TooComplex = 424;
constexpr int NotWhole = 425;
constexpr int NoFile = 451;
constexpr int NoDocument = 452;
constexpr int ArchiveFailed = 813; ///< With a number, by which support knows the failure.
constexpr int CannotCreateFile = 823;
constexpr int CannotCompress = 824;
constexpr int OtherEdition = 1942;

/// What the user is told when the archive can't be unpacked.
QString openingError(const Zip::Result &result)
{
    const bool isInvalid =
        result.error == Zip::Error::Damaged || result.error == Zip::Error::WrongPassword;
    return isInvalid ? GetLangString(InvalidFile) : result.reason;
}

QString archiveError(const Zip::Result &result)
{
    const bool isTarget = result.error == Zip::Error::NotWritable;
    const int code = isTarget ? 10004 : int(result.error);
    return GetLangString(ArchiveFailed).replace("%1"_L1, QString::number(code)) + u'\n'
        + GetLangString(isTarget ? CannotCreateFile : CannotCompress) + u'\n' + result.reason;
}

Zip::Result unpackArchive(const QString &path, const QTemporaryDir &folder)
{
    Zip::Result result;
    for (const QString &known : passwords) {
        result = Zip::unpack(path, folder, known);
        const bool isOtherPassword =
            result.error == Zip::Error::WrongPassword || result.error == Zip::Error::Damaged;
        if (!isOtherPassword)
            break;
    }
    return result;
}

Zip::Result copyDocument(const QString &path, const QTemporaryDir &folder)
{
    QFile file(path);
    const QString name = QFileInfo(path).fileName();
    const QString reason = CopyFile(file, folder, name);
    const Zip::Error failure =
        file.error() == QFile::NoError ? Zip::Error::NotWritable : Zip::Error::NotReadable;
    return {reason.isEmpty() ? Zip::Error::None : failure, reason, {name}};
}

/// Another one for each save; empty when there is no file. The time of the file wouldn't do:
/// backups touch it, and shares correct it later.
QByteArray versionOf(const QString &archive)
{
    constexpr qint64 contents = 64 * 1024; // It ends with the checksums and times of its files.
    QFile file(archive);
    return file.open(QFile::ReadOnly) && file.seek(std::max<qint64>(file.size() - contents, 0))
        ? file.read(contents)
        : QByteArray();
}

bool isDocument(const QString &name)
{
    return name.endsWith(".xml"_L1, Qt::CaseInsensitive);
}

/// Finds the pictures of a document among the files that came with it: the one spelled alike, else
/// in any letter case. Another name, such as one that leads out of the folder, is no picture.
BoundRows::PictureNames picturesIn(const QString &folder, const QStringList &files)
{
    QHash<QString, QString> paths;
    QHash<QString, QString> pathsInAnyCase;
    for (const QString &file : files) {
        if (!isDocument(file))
            paths[file] = pathsInAnyCase[file.toLower()] = folder + u'/' + file;
    }
    return [paths, pathsInAnyCase](const QString &name) {
        return paths.value(name, pathsInAnyCase.value(name.toLower()));
    };
}

/// Air conditioners bring their models along. The user's library gets them only now that the whole
/// project could be read.
void takeOverModels(Project &project)
{
    IrModelLibrary library;
    library.PurgeTempIrModels(); // They came with the project that was open until now.
    const QList<IrModel> models = ModelsOf(project.objects());
    if (!models.isEmpty() && library.MergeIrSplitModels(models))
        project.setProjectModified();
    ReloadModels(project.objects()); // A run may begin while the library is out of reach.
}

/// Unlike the picture of an object, that of a banner may be missing.
void forgetLostBanners(Project &project)
{
    for (const QString &banner :
        {u"enable_bannerleft"_s, u"enable_bannercenter"_s, u"enable_bannerright"_s}) {
        const QString file = GetProp(project.settings(), banner + "file"_L1)->toString();
        if (file.isEmpty() || QFileInfo(project.folder() + u'/' + file).isFile())
            continue;
        LetProp(project.settings(), banner, QString());
        LetProp(project.settings(), banner + "file"_L1, QString());
    }
}

/// Where the installer finds what needs a picture: "Hall, Actuator -3-".
QString nameOf(const QObject &user)
{
    if (const auto *object = qobject_cast<const SheetObject *>(&user))
        return nameOf(*object->parent()) + ", "_L1 + object->numberedName();
    const auto *sheet = qobject_cast<const Sheet *>(&user);
    return sheet ? sheet->Caption() : QString();
}

/// Collects the files of an archive.
class Gathering
{
public:
    explicit Gathering(Project &project) : m_project(project) { }

    /// Gives what the user is told after a failure.
    QString gather(const QTemporaryDir &work, QStringList &files)
    {
        if (!work.isValid())
            return CannotSaveText(TempFolder(), work.errorString());
        forgetLostBanners(m_project);
        const ProjectWriter::PictureNames names = std::bind_front(&Gathering::add, this);
        const QByteArray document = ProjectWriter(m_project, names).write();
        m_missing.removeDuplicates(); // The pictures of several states may be the same.
        if (!m_missing.isEmpty())
            return GetLangString(CannotSave) + u'\n' + missingText();

        QFile file(work.filePath(u"PRJ1.XML"_s));
        if (!file.open(QFile::WriteOnly | QFile::Unbuffered, QFile::ReadOwner | QFile::WriteOwner)
            || !WriteWhole(file, document))
            return GetLangString(CannotSave) + u'\n' + file.errorString();
        files = QStringList(file.fileName()) + m_packed.values();
        return {};
    }

private:
    /// Gives the name under which the picture is packed. One from elsewhere, which could have the
    /// name of another, is copied into the project first.
    QString add(const QString &path, const QObject &user)
    {
        if (path.isEmpty())
            return {};
        QString &packed = m_packed[path];
        if (packed.isEmpty()) {
            const QFileInfo file(path);
            const bool isOwn = file.isFile() && file.absolutePath() == m_project.folder();
            QString reason;
            packed = isOwn ? path : m_project.CopyImageToProject(path, &reason).value_or(QString());
            if (packed.isEmpty())
                m_missing.append(QStringList{nameOf(user), path, reason}.join(": "_L1));
        }
        return QFileInfo(packed).fileName();
    }

    /// As much as the screen has room for: where one picture is missing all may be.
    QString missingText() const
    {
        constexpr int most = 10;
        return m_missing.mid(0, most).join(u'\n')
            + (m_missing.size() > most ? u"\n…"_s : QString());
    }

    Project &m_project;
    QHash<QString, QString> m_packed; ///< What is packed for each picture.
    QStringList m_missing;
};
} // namespace

QString ProjectFile::incompleteText()
{
    return GetLangString(TooComplex) + u'\n' + GetLangString(NotWhole);
}

std::unique_ptr<ProjectFile::Unpacked> ProjectFile::unpack(const QString &path)
{
    auto file = std::make_unique<Unpacked>();
    file->path = path;
    const QFileInfo found(path);
    file->isThere = found.isFile();
    file->isProtected =
        !(found.permissions() & (QFile::WriteOwner | QFile::WriteGroup | QFile::WriteOther));
    if (file->isThere && isDocument(path)) {
        file->result = copyDocument(path, file->folder);
    } else if (file->isThere) {
        file->version = versionOf(path); // First: whoever saves it now is somebody else.
        file->result = unpackArchive(path, file->folder);
    }
    return file;
}

bool ProjectFile::isForeign(const QString &path, const QByteArray &version)
{
    const QByteArray present = version.isEmpty() ? version : versionOf(path);
    return !present.isEmpty() && present != version;
}

ProjectFile::Opened ProjectFile::read(
    std::unique_ptr<Unpacked> file, const OpeningQuestions &questions)
{
    if (!file->isThere)
        return {nullptr, GetLangString(NoFile)};
    if (!file->result)
        return {nullptr, openingError(file->result)};
    const QStringList &files = file->result.files;
    const auto found = std::find_if(files.cbegin(), files.cend(), isDocument);
    if (found == files.cend())
        return {nullptr, GetLangString(NoDocument)};
    auto project = std::make_unique<Project>(std::move(file->folder));
    const QString document = project->folder() + u'/' + *found;

    const BoundRows::PictureNames pictures = picturesIn(project->folder(), files);
    ProjectReader reader(*project, pictures, questions);
    const QString error = reader.read(document);
    QFile::remove(document); // It holds passwords.
    if (!error.isEmpty())
        return {nullptr, error};
    const bool isBare = isDocument(file->path);
    project->setFile(isBare ? QString() : file->path,
        isBare || file->isProtected || reader.isIncomplete(), file->version);
    project->setProjectModified(isBare);
    return {std::move(project), {}, reader.isIncomplete()};
}

ProjectFile::Opened ProjectFile::read(const QString &path, const OpeningQuestions &questions)
{
    return read(unpack(path), questions);
}

ProjectFile::Opened ProjectFile::open(
    std::unique_ptr<Unpacked> file, const OpeningQuestions &questions)
{
    Opened opened = read(std::move(file), questions);
    if (opened.project) {
        const QScopedValueRollback alone(Unattended::isOn, opened.project->runsByItself());
        takeOverModels(*opened.project);
    }
    return opened;
}

ProjectFile::Opened ProjectFile::open(const QString &path, const OpeningQuestions &questions)
{
    return open(unpack(path), questions);
}

std::shared_ptr<ProjectFile::Contents> ProjectFile::gather(Project &project)
{
    auto contents = std::make_shared<Contents>();
    contents->error = project.settings()->isReadOnly()
        ? GetLangString(OtherEdition)
        : Gathering(project).gather(contents->folder, contents->files);
    contents->changes = project.changes();
    return contents;
}

Zip::Result ProjectFile::write(
    const Contents &contents, const QString &path, const std::function<bool()> &isWanted)
{
    const QString archive = contents.folder.filePath(archiveName);
    const Zip::Result result = Zip::pack(archive, contents.files, password);
    return result ? Zip::publish(archive, path, password, isWanted) : result;
}

QString ProjectFile::written(
    Project &project, const QString &path, const Contents &contents, const Zip::Result &result)
{
    if (!result)
        return archiveError(result);
    // The user may have chosen something in a dialog meanwhile.
    const bool isChanged = project.changes() != contents.changes;
    project.settings()->ProjectFileTarget = project.settings()->target().toUpper();
    project.setFile(path, false, versionOf(contents.folder.filePath(archiveName)));
    project.setProjectModified(isChanged);
    return {};
}

QString ProjectFile::save(Project &project, const QString &path)
{
    const std::shared_ptr<Contents> contents = gather(project);
    return contents->error.isEmpty() ? written(project, path, *contents, write(*contents, path))
                                     : contents->error;
}

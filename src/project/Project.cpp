#include "project/Project.h"

#include "common/Folders.h"
#include "objects/Limits.h"
#include "objects/drawing/LinkedDrawing.h"
#include "skin/SkinReader.h"

#include <QDir>
#include <QRandomGenerator>

using namespace Qt::StringLiterals;

Project::Project(QObject *parent) : Project(makeFolder())
{
    setParent(parent);
}

Project::Project(QTemporaryDir &&folder) : m_folder(std::move(folder))
{
    const auto modify = [this] { setProjectModified(); };
    connect(&m_settings, &ProjectSettings::edited, this, modify);
    connect(&m_layers, &Layers::edited, this, modify);
}

Project::~Project() = default;

void Project::setTariffs(const Tariffs &tariffs)
{
    if (m_tariffs == tariffs)
        return;
    m_tariffs = tariffs;
    setProjectModified();
}

QList<SheetObject *> Project::objects() const
{
    QList<SheetObject *> result;
    for (const Sheet *sheet : m_sheets)
        result += sheet->objects();
    return result;
}

Sheet *Project::sheet(int number) const
{
    const auto found = std::find_if(m_sheets.begin(), m_sheets.end(),
        [number](const Sheet *sheet) { return sheet->number() == number; });
    return found == m_sheets.end() ? nullptr : *found;
}

Sheet *Project::sheetNamed(QStringView name) const
{
    const auto found = std::find_if(m_sheets.begin(), m_sheets.end(), [name](const Sheet *sheet) {
        return name.compare(sheet->Caption(), Qt::CaseInsensitive) == 0;
    });
    return found == m_sheets.end() ? nullptr : *found;
}

int Project::freeNumber() const
{
    int number = 1;
    while (sheet(number))
        ++number;
    return number;
}

Sheet *Project::addSheet(const QString &name, int number)
{
    if (number == 0)
        number = freeNumber();
    if (number < 1 || number > Limits::sheets() || sheet(number))
        return nullptr;
    QString uniqueName = name;
    while (sheetNamed(uniqueName))
        uniqueName.prepend(u'-');

    Sheet *const added = new Sheet(number, uniqueName, this);
    ApplySkinDefaults(u"//synoptic/working_area"_s, added);
    m_sheets.append(added);
    connect(added, &Sheet::edited, this, [this] { setProjectModified(); });
    emit sheetAdded(added);
    setProjectModified();
    return added;
}

bool Project::renameSheet(Sheet *sheet, const QString &name)
{
    const Sheet *const same = sheetNamed(name);
    if (same && same != sheet)
        return false;
    if (m_settings.fogliodefault.compare(sheet->Caption(), Qt::CaseInsensitive) == 0)
        m_settings.fogliodefault = name;
    sheet->m_Caption = name;
    emit sheetRenamed(sheet);
    setProjectModified();
    return true;
}

void Project::moveSheet(Sheet *sheet, int position)
{
    const qsizetype from = m_sheets.indexOf(sheet);
    if (from < 0 || from == position || position < 0 || position >= m_sheets.size())
        return;
    m_sheets.move(from, position);
    emit sheetsMoved();
    setProjectModified();
}

void Project::removeSheet(Sheet *sheet)
{
    if (!m_sheets.removeOne(sheet))
        return;
    for (SheetObject *object : objects()) {
        auto *const drawing = qobject_cast<LinkedDrawing *>(object);
        if (drawing && drawing->LinkSheet() == sheet->number())
            drawing->setLinkSheet(0);
    }
    if (sheet->Caption().compare(m_settings.fogliodefault, Qt::CaseInsensitive) == 0)
        m_settings.fogliodefault = m_sheets.isEmpty() ? QString() : m_sheets.first()->Caption();
    emit sheetRemoved(sheet);
    delete sheet;
    setProjectModified();
}

QTemporaryDir Project::makeFolder()
{
    QDir().mkpath(TempFolder()); // Somebody may have made room by removing it.
    return QTemporaryDir(TempFolder() + "/project-XXXXXX"_L1);
}

QString Project::folder() const
{
    return m_folder.path();
}

std::optional<QString> Project::CopyImageToProject(const QString &source, QString *reason)
{
    if (source.isEmpty())
        return source;
    if (!m_folder.isValid()) // There was no room when the project began.
        m_folder = makeFolder();
    QString name;
    do {
        const quint32 number = QRandomGenerator::global()->bounded(1, 1'000'000);
        name = u"~IMG%1.img"_s.arg(number);
    } while (QFile::exists(m_folder.filePath(name)));
    QFile file(source);
    const QString failure = CopyFile(file, m_folder, name);
    if (failure.isEmpty())
        return m_folder.filePath(name);
    if (reason)
        *reason = failure;
    return {};
}

void Project::setFile(const QString &path, bool untitled, const QByteArray &version)
{
    m_untitled = untitled;
    m_fileVersion = version;
    if (m_path != path) {
        m_path = path;
        emit ProjectFilePathChanged(path);
    }
    setProjectModified(false);
}

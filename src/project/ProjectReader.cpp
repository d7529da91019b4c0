#include "project/ProjectReader.h"

#include "common/AppConfig.h"
#include "common/Dialogs.h"
#include "common/Formats.h"
#include "common/Language.h"
#include "common/Windows1252.h"
#include "objects/Limits.h"
#include "objects/drawing/LinkedDrawing.h"
#include "objects/drawing/SheetLine.h"
#include "project/Project.h"
#include "project/ProjectRows.h"
#include "project/StoredElementReader.h"
#include "toolkit/Members.h"
#include "toolkit/Numbers.h"
#include "toolkit/Units.h"

#include <QStringConverter>
#include <QVersionNumber>

using namespace Qt::StringLiterals;

namespace {
constexpr int Cancelled = 426; // Texts for the user.
constexpr int WrongPassword = 320;
constexpr int NewerProgram = 1944;

constexpr int maxTariffs = 10'000;
constexpr int maxStoredElements = 10'000; ///< On a sheet.
constexpr int maxPixels = 9999;           ///< Of a sheet's sides, as the settings allow.

const auto programVersion = QVersionNumber::fromString(QLatin1StringView(QUORVANE_VERSION));

/// The styles of command buttons had other numbers before version 2.0.20.
void translateOldStyle(DocumentElement &element)
{
    static constexpr std::pair<QStringView, QStringView> codes[] = {
        {u"2", u"3"}, {u"3", u"1"}, {u"4", u"1"}, {u"7", u"5"}};
    for (DocumentElement &child : element.children) {
        if (!child.is("appearance"_L1))
            continue;
        const auto code = std::find_if(std::begin(codes), std::end(codes),
            [&](const auto &known) { return known.first == child.text; });
        if (code != std::end(codes))
            child.text = code->second;
    }
}

/// Old files hold up to three groups of a device in fields of their own.
void joinGroups(SheetObject &object)
{
    if (object.metaObject()->indexOfProperty("Gruppi") < 0)
        return;
    QString groups;
    for (const QStringView field :
        {u"Configuratore_G1", u"Configuratore_G2", u"Configuratore_G3"}) {
        const int group = GetProp(&object, field).value_or(0).toInt();
        if (group == 0)
            continue;
        groups += (groups.isEmpty() ? u"|%1|"_s : u"%1|"_s).arg(group);
        LetProp(&object, field, 0);
    }
    if (!groups.isEmpty())
        LetProp(&object, u"Gruppi", groups);
}

/// Old documents hold the names of sheets in the code page of their computer, and were read as
/// Windows-1252. The name of the home page stands there in Unicode, too: the code page that leads
/// from one to the other is theirs.
void decodeSheetNames(Project &project)
{
    const QString home = project.settings()->fogliodefault;
    if (project.sheetNamed(home))
        return;
    for (const char *codePage : {"windows-1250", "windows-1251", "windows-1253", "windows-1254",
             "windows-1256", "GBK", "Big5"}) {
        QStringEncoder encoder(codePage);
        const QByteArray written = encoder(home);
        if (encoder.hasError() || !project.sheetNamed(fromWindows1252(written)))
            continue;
        for (Sheet *sheet : project.sheets()) {
            QStringEncoder bytes("windows-1252");
            QStringDecoder decoder(codePage);
            const QString name = decoder(bytes(sheet->Caption()));
            if (!bytes.hasError() && !decoder.hasError())
                project.renameSheet(sheet, name);
        }
        return;
    }
}

/// Old files don't say what kind a link to a sheet is.
void linkToSheet(SheetObject &object, const DocumentElement &element)
{
    auto *const drawing = qobject_cast<LinkedDrawing *>(&object);
    if (drawing && drawing->LinkSheet() != 0 && !element.child("linkmode"_L1))
        drawing->LinkType = LinkedDrawing::OneSheet;
}
} // namespace

ProjectReader::ProjectReader(
    Project &project, const BoundRows::PictureNames &paths, const OpeningQuestions &questions)
    : m_project(project), m_paths(paths), m_questions(questions)
{
}

QString ProjectReader::read(const QString &path)
{
    // What old documents lack isn't always as in a new project.
    ProjectSettings &settings = *m_project.settings();
    settings.beep = 0;
    settings.enabled = settings.configuration = settings.description = settings.gateway =
        settings.information = APPConfig.isForBuildings();

    const bool isWhole = m_parser.ParseFile(path, this);
    if (m_error.isEmpty() && (!isWhole || !m_isAccepted))
        stop(InvalidFile);
    if (m_error.isEmpty())
        checkPassword();
    if (m_error.isEmpty())
        complete();
    return m_error;
}

void ProjectReader::stop(int textId)
{
    if (m_error.isEmpty())
        m_error = GetLangString(textId);
    m_parser.Cancel = true;
}

void ProjectReader::StartElement(QStringView name, const Attributes &attributes)
{
    ++m_depth;
    if (m_depth == 1) {
        if (name.compare(u"root", Qt::CaseInsensitive) != 0)
            stop(InvalidFile);
    } else if (m_depth == 2) {
        m_section = name.toString().toLower();
        m_name = m_section;
        m_sheet = nullptr;
        if (m_section == "qbl_config"_L1)
            checkPassword();
        else if (m_section == "layer"_L1)
            startSheet(attributes);
    } else if (m_section != "layer"_L1) {
        m_name = name.toString().toLower();
        if (m_section == "tariffs"_L1 && m_name == "tariff"_L1)
            readTariff(attributes);
    } else if (m_sheet) {
        m_part.hasHexTexts = m_hasHexTexts;
        m_part.start(name, attributes);
    }
}

void ProjectReader::Characters(QStringView text)
{
    if (m_part.isOpen())
        m_part.characters(text);
    else if (m_section != "layer"_L1)
        readSetting(text.trimmed());
}

void ProjectReader::EmptyElement()
{
    if (!m_part.isOpen() && m_section != "layer"_L1 && m_isAccepted)
        readSetting({});
}

void ProjectReader::EndElement(QStringView)
{
    --m_depth;
    DocumentElement *const part = m_part.isOpen() ? m_part.end() : nullptr;
    if (!part)
        return;
    if (part->is("element"_L1))
        readObject(*part);
    else if (part->is("components"_L1))
        readCounts(*part);
}

void ProjectReader::readSetting(QStringView text)
{
    if (m_section == "signature"_L1) {
        static const QStringList known = {
            u"DRAVOLINEX"_s, u"QUORVANE"_s, u"TORVIN"_s, u"KERVESTESO"_s};
        m_isOwnSignature = text.compare(known.first(), Qt::CaseInsensitive) == 0;
        m_isAccepted |= known.contains(text, Qt::CaseInsensitive);
    }
    if (!m_isAccepted)
        return stop(InvalidFile);

    const QString name = m_name; // The element refers to it.
    DocumentElement element;
    element.name = name;
    element.text = text;
    element.hasHexTexts = m_hasHexTexts;
    ProjectSettings &settings = *m_project.settings();
    if (m_section == "tooltip"_L1) {
        ProjectRows::tooltip().readOne(settings, element, m_paths);
    } else if (m_section == "functions"_L1) {
        ProjectRows::functions().readOne(settings, element, m_paths);
    } else if (m_section == "qbl_config"_L1) {
        ProjectRows::qbl_config().readOne(settings, element, m_paths);
    } else if (m_section == "layersconfig"_L1) {
        readLayer(element);
    } else if (m_name == m_section) {
        // The settings hold the bare names of files in the project's folder.
        const auto bannerNames = [this](const QString &file) {
            return QFileInfo(m_paths(file)).fileName();
        };
        ProjectRows::header().readOne(settings, element, bannerNames);
        if (m_name == "version"_L1)
            readVersion(text);
        else if (m_name == "supportunicodestring"_L1)
            m_hasHexTexts = LeadingInt(text) != 0;
        else if (m_name == "abilautorun"_L1)
            m_hasAutorun = true;
        else if (m_name == "layers"_L1)
            m_sheetCount = LeadingInt(text);
    }
}

void ProjectReader::readVersion(QStringView version)
{
    if (!m_isOwnSignature)
        return;
    const auto written = QVersionNumber::fromString(version.toString());
    if (written.majorVersion() > programVersion.majorVersion())
        return stop(NewerProgram);
    m_hasOldStyles = written < QVersionNumber(2, 0, 20);
    m_hasHexSheetNames = written.majorVersion() == 1
        && ((written.minorVersion() == 0 && written.microVersion() >= 82)
            || written.minorVersion() > programVersion.minorVersion());
}

void ProjectReader::readLayer(const DocumentElement &element)
{
    for (int i = 0; i < int(Layers::All.size()); ++i) {
        if (element.is(QLatin1StringView(Layers::All[size_t(i)].key)) && !element.text.isEmpty())
            m_project.layers()->setVisible(i, LeadingInt(element.text) != 0);
    }
}

void ProjectReader::readTariff(const Attributes &attributes)
{
    Tariff tariff;
    for (const auto &[name, value] : attributes) {
        const auto is = [&](const char *other) {
            return name.compare(QLatin1StringView(other), Qt::CaseInsensitive) == 0;
        };
        if (is("id"))
            tariff.ID = LeadingInt(value);
        else if (is("description"))
            tariff.Description = m_hasHexTexts ? HexToUnicodeStr(value) : value.toString();
        else if (is("family"))
            tariff.TariffFamilies = LeadingInt(value);
        else if (is("currency"))
            tariff.TariffCurrency = LeadingInt(value);
        else if (is("value"))
            tariff.TariffValue = LeadingNumber(value.toString().replace(u',', u'.'));
    }
    if (m_tariffs.Count() < maxTariffs)
        m_tariffs.Add(tariff);
    else
        m_isIncomplete = true;
}

void ProjectReader::checkPassword()
{
    const ProjectSettings &settings = *m_project.settings();
    const bool isAsked = settings.isProtected() && !m_isPasswordChecked
        && (settings.abilautorun == 0 || m_questions.isPasswordAlwaysAsked);
    m_isPasswordChecked = true;
    std::optional<QString> typed;
    for (bool again = false; isAsked && typed != settings.pwd; again = true) {
        typed = m_questions.password ? m_questions.password(again) : std::nullopt;
        if (!typed)
            return stop(WrongPassword);
    }
}

void ProjectReader::startSheet(const Attributes &attributes)
{
    if (!m_isAccepted)
        return stop(InvalidFile);
    for (int *side : {&m_project.settings()->prj_w, &m_project.settings()->prj_h})
        *side = std::clamp(*side, 1, maxPixels);
    int number = 0;
    QString name;
    for (const AttributeItem &item : attributes) {
        if (item.Name.compare(u"id", Qt::CaseInsensitive) == 0)
            number = LeadingInt(item.Value);
        else if (item.Name.compare(u"nome", Qt::CaseInsensitive) == 0)
            name = m_hasHexSheetNames ? HexToUnicodeStr(item.Value) : item.Value.toString();
    }
    if (m_project.sheet(number))
        number = 0; // Two sheets of one number both stay.
    m_sheet = m_project.addSheet(name, std::max(number, 0));
    m_isIncomplete |= !m_sheet;
    const int count = int(m_project.sheets().size());
    if (m_questions.sheet && !m_questions.sheet(name, count, std::max(count, m_sheetCount)))
        stop(Cancelled);
}

void ProjectReader::readCounts(const DocumentElement &components)
{
    for (const ObjectKind &kind : ObjectKind::all()) {
        const DocumentElement *const count =
            components.child(QLatin1StringView(kind.count.element));
        if (count && LeadingInt(count->text) > Limits::objects(kind))
            m_isIncomplete = true;
    }
}

void ProjectReader::readObject(DocumentElement &element)
{
    // Old documents may name the project inside an object.
    std::erase_if(element.children, [this](const DocumentElement &child) {
        QString *const setting = child.is("nomeprj"_L1) ? &m_project.settings()->nomeprj
            : child.is("id_progetto"_L1)                ? &m_project.settings()->id_progetto
                                                        : nullptr;
        if (setting && !child.text.isEmpty())
            *setting = child.text.toString();
        return setting != nullptr;
    });
    const auto isKind = [](const DocumentElement &child) { return child.is("tipo"_L1); };
    auto kindElement = std::ranges::find_if(element.children, isKind);
    if (kindElement == element.children.end()) {
        kindElement = element.children.emplace(element.children.begin());
        kindElement->name = u"tipo";
    }
    kindElement->children.clear();   // In a damaged document; an unknown kind is written back.
    if (kindElement->text.isEmpty()) // One more of the kind before.
        kindElement->text = m_lastTipo;
    const QStringView tipo = kindElement->text;
    if (tipo.compare("sfondo"_L1, Qt::CaseInsensitive) == 0)
        return ProjectRows::background().read(*m_sheet, element, m_paths);
    if (tipo != m_lastTipo)
        m_lastTipo = tipo.toString();
    if (m_hasOldStyles)
        translateOldStyle(element);
    if (const ObjectKind *const kind = ObjectKind::inDocument(tipo))
        readKnown(*kind, element);
    else if (m_sheet->storedElements().size() < maxStoredElements)
        m_sheet->store(readStoredElement(element, m_paths));
    else
        m_isIncomplete = true;
}

void ProjectReader::readKnown(const ObjectKind &kind, const DocumentElement &element)
{
    std::unique_ptr<SheetObject> object(kind.maker.create(nullptr));
    BoundRows::of(kind).read(*object, element, m_paths);

    const ProjectSettings &settings = *m_project.settings();
    const QSizeF sheetSize(toTwips(settings.prj_w), toTwips(settings.prj_h));
    // The ends of a line stay as they are stored.
    if (!qobject_cast<const SheetLine *>(object.get()))
        object->setSize(object->bounds().size().boundedTo(sheetSize));
    joinGroups(*object);
    linkToSheet(*object, element);

    if (m_sheet->add(object.get()))
        static_cast<void>(object.release());
    else
        m_isIncomplete = true;
}

/// What old files lack, and what depends on this program.
void ProjectReader::complete()
{
    m_project.setTariffs(m_tariffs);
    decodeSheetNames(m_project);
    ProjectSettings &settings = *m_project.settings();
    if (settings.id_progetto.isEmpty())
        settings.id_progetto = NewGUID();
    if (settings.to_wait == 0)
        settings.to_wait = 120;
    if (!m_hasAutorun)
        settings.abilautorun = settings.abilpwd;
    if (settings.ProjectFileTarget.isEmpty())
        settings.ProjectFileTarget = u"HOME"_s;
    settings.ProjectFileTarget = settings.ProjectFileTarget.toUpper();
    if (APPConfig.Target.compare("HOME"_L1, Qt::CaseInsensitive) == 0)
        settings.function_0 = settings.function_1 = 0;
}

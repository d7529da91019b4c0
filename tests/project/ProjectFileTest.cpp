#include "project/ProjectFile.h"

#include "../FullDisk.h"
#include "FilledObject.h"
#include "common/Dialogs.h"
#include "common/Folders.h"
#include "common/Language.h"
#include "common/Zip.h"
#include "common/document/HexText.h"
#include "objects/Limits.h"
#include "objects/actuators/AttLuciQBL30.h"
#include "objects/airconditioning/IrModelLibrary.h"
#include "objects/climate/CentraleT.h"
#include "objects/drawing/SheetLabel.h"
#include "objects/drawing/SheetLine.h"
#include "objects/drawing/SheetPicture.h"
#include "objects/drawing/SheetShape.h"
#include "objects/energy/Contaimpulsi.h"
#include "objects/household/ElettroDLNK.h"
#include "objects/sound/Sorgente.h"
#include "skin/Skin.h"
#include "toolkit/Members.h"

#include <QProcess>
#include <QRegularExpression>

#include <random>

using namespace Qt::StringLiterals;
using namespace testing;

namespace {
const QString password = u"ZOKTAWEB"_s;

class ProjectFileTest : public Test
{
protected:
    QString path(const QString &name) const { return m_folder.filePath(name); }

    QString write(const QString &name, const QByteArray &content) const
    {
        QFile file(path(name));
        EXPECT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(content);
        return file.fileName();
    }

    static QByteArray read(const QString &path)
    {
        QFile file(path);
        EXPECT_TRUE(file.open(QIODevice::ReadOnly)) << path.toStdString();
        return file.readAll();
    }

    /// The document in a project file.
    QByteArray document(const QString &archive) const
    {
        const QString folder = path(u"unpacked"_s);
        QDir(folder).removeRecursively();
        const Zip::Result unpacked = Zip::unpack(archive, folder, password);
        const QStringList documents = unpacked.files.filter(u".XML"_s);
        EXPECT_EQ(documents.size(), 1) << unpacked.reason.toStdString();
        return read(folder + u'/' + documents.value(0));
    }

    /// A document as other versions of the program write it.
    static QByteArray documentWith(
        const QByteArray &sheets, const QByteArray &version = "3.1.21", bool isHex = true)
    {
        return "<?xml version=\"1.0\" encoding=\"ISO-8859-1\" ?>\r\n<root>\r\n"
               "<signature>DRAVOLINEX</signature>\r\n<supportunicodestring>"
            + QByteArray::number(isHex) + "</supportunicodestring>\r\n<version>" + version
            + "</version>\r\n" + sheets + "</root>\r\n";
    }

    std::unique_ptr<Project> openDocument(const QByteArray &document) const
    {
        ProjectFile::Opened opened = ProjectFile::open(write(u"a.xml"_s, document));
        EXPECT_EQ(opened.error, QString());
        return std::move(opened.project);
    }

    std::unique_ptr<Project> sample() const
    {
        auto project = std::make_unique<Project>();
        ProjectSettings &settings = *project->settings();
        settings.id_progetto = u"{1}"_s;
        settings.ProjectFileTarget = u"HOME"_s;
        settings.nomeprj = u"Дом & <сад>"_s;
        settings.enable_delaysync = 9999;
        settings.pwd = u"päß \"&"_s;
        settings.enable_bannerleftfile =
            QFileInfo(*project->CopyImageToProject(write(u"logo.bmp"_s, "logo"))).fileName();
        Tariffs tariffs;
        tariffs.Add({.ID = 7, .Description = u"日"_s, .TariffValue = 0.125});
        project->setTariffs(tariffs);
        project->layers()->setVisible(4, false);

        Sheet *const hall = project->addSheet(u"Hall \"A\" & <B>"_s, 3);
        hall->Picture = write(u"outside.gif"_s, "outside");
        for (const QString &name : {u"Αυλή"_s, u"Сад"_s, u"花园 😀"_s})
            project->addSheet(name);

        auto *const label = new SheetLabel;
        label->Caption = u"Сад\nand <more>"_s;
        label->Font.setPointSizeF(8.25);
        label->setLinkSheet(3);
        label->LinkType = LinkedDrawing::OneSheet;
        auto *const line = new SheetLine;
        line->setEnds({144000, 0}, {0, 720.5}); // Longer than the sheet.
        auto *const picture = new SheetPicture;
        picture->Picture = *project->CopyImageToProject(write(u"own.gif"_s, "own"));
        for (SheetObject *object : QList<SheetObject *>{label, line, new SheetShape, picture})
            EXPECT_TRUE(hall->add(object));
        return project;
    }

    QTemporaryDir m_folder;
};

/// Runs a program that checks files; its output tells what is wrong.
QString complaint(const QString &program, const QStringList &arguments)
{
    QProcess process;
    process.setProcessChannelMode(QProcess::MergedChannels);
    process.start(program, arguments);
    const bool isFine = process.waitForFinished() && process.exitCode() == 0;
    return isFine ? QString() : program + ": "_L1 + QString::fromLocal8Bit(process.readAll());
}
} // namespace

TEST(DocumentRowsTest, EveryRowNamesAPropertyOfItsKind)
{
    for (const ObjectKind &kind : ObjectKind::all()) {
        if (!kind.maker.create)
            continue;
        const std::unique_ptr<SheetObject> object(kind.maker.create(nullptr));
        const DocumentRows rows = kind.maker.rows();
        EXPECT_STREQ(rows[0].element, "tipo");
        EXPECT_STREQ(rows[0].property, kind.tipo);
        for (const DocumentRow &row : rows) {
            if (row.form == Form::Constant || row.form == Form::Group)
                continue;
            EXPECT_TRUE(GetProp(object.get(), QString::fromLatin1(row.property)))
                << kind.tipo << ": " << row.property;
        }
    }
}

TEST_F(ProjectFileTest, SavedProjectReadsBackToTheSameDocument)
{
    const QString first = path(u"first.qvr"_s);
    const QString second = path(u"second.qvr"_s);
    const auto saved = sample();
    ASSERT_EQ(ProjectFile::save(*saved, first), QString());
    EXPECT_EQ(saved->ProjectFilePath(), first);
    EXPECT_FALSE(saved->ProjectModified());

    const ProjectFile::Opened opened = ProjectFile::open(first);
    ASSERT_TRUE(opened.project) << opened.error.toStdString();
    EXPECT_FALSE(opened.project->ProjectModified() || opened.project->ProjectUntitled());
    ASSERT_EQ(ProjectFile::save(*opened.project, second), QString());
    const QByteArray written = document(first);
    EXPECT_EQ(document(second), written);
    EXPECT_EQ(complaint(u"xmllint"_s, {u"--noout"_s, write(u"a.xml"_s, written)}), QString());
    EXPECT_EQ(complaint(u"unzip"_s, {u"-t"_s, u"-P"_s, password, second}), QString());

    const ProjectSettings &settings = *opened.project->settings();
    EXPECT_EQ(settings.nomeprj, saved->settings()->nomeprj);
    EXPECT_EQ(settings.pwd, saved->settings()->pwd);
    EXPECT_EQ(settings.enable_delaysync, 9999);
    EXPECT_EQ(read(opened.project->folder() + u'/' + settings.enable_bannerleftfile), "logo");
    EXPECT_FALSE(opened.project->layers()->isVisible(4));
    EXPECT_EQ(opened.project->tariffs(), saved->tariffs());
    EXPECT_EQ(opened.project->sheets().at(3)->Caption(), u"花园 😀"_s);

    const Sheet *const hall = opened.project->sheet(3);
    ASSERT_TRUE(hall);
    EXPECT_EQ(hall->Caption(), u"Hall \"A\" & <B>"_s);
    EXPECT_EQ(read(hall->Picture), "outside");
    ASSERT_EQ(hall->objects().size(), 4);
    EXPECT_EQ(read(qobject_cast<SheetPicture *>(hall->objects().first())->Picture), "own");
    const auto *const label = qobject_cast<SheetLabel *>(hall->objects().last());
    EXPECT_EQ(label->Caption, u"Сад\nand <more>"_s);
    EXPECT_EQ(label->Font.pointSizeF(), 8.25);
    EXPECT_EQ(label->LinkType, LinkedDrawing::OneSheet);
}

TEST_F(ProjectFileTest, EveryPropertyOfEveryKindSurvives)
{
    Project project;
    Sheet *const sheet = project.addSheet(u"1"_s);
    for (const ObjectKind &kind : ObjectKind::all()) {
        if (!kind.maker.create)
            continue;
        SheetObject *const object = kind.maker.create(nullptr);
        ASSERT_TRUE(sheet->add(object));
        FillObject(*object, *project.CopyImageToProject(write(u"a.gif"_s, "a")));
    }

    const QString file = path(u"a.qvr"_s);
    ASSERT_EQ(ProjectFile::save(project, file), QString());
    const ProjectFile::Opened opened = ProjectFile::open(file);
    ASSERT_TRUE(opened.project);
    for (const SheetObject *object : sheet->objects()) {
        const SheetObject *const read = opened.project->sheet(1)->object(object->kind(), 1);
        ASSERT_TRUE(read) << object->kind().tipo;
        for (const DocumentRow &row : storedRows(object->kind())) {
            const QString name = QString::fromLatin1(row.property);
            const auto text = [&](const SheetObject *from) {
                const QString value = GetProp(from, name)->toString();
                return row.form == Form::Picture ? QFileInfo(value).fileName() : value;
            };
            EXPECT_EQ(text(read), text(object)) << object->kind().tipo << ": " << row.property;
        }
    }
}

TEST_F(ProjectFileTest, VariantsOfAKindKeepTheUsersColour)
{
    QByteArray skin = "<QUORVANE_SKIN><NAME>A</NAME><VERSION>5.0</VERSION><synoptic>";
    for (const QByteArray node : {"load_management", "power_amplifier", "multichn_sound_source",
             "thermo_main_unit_4zone", "lux_probe_KO_164", "presence_probe_KO_165"})
        skin += '<' + node + "><TRANSPARENT_COLOR TYPE=\"4\">77</TRANSPARENT_COLOR></" + node + '>';
    write(u"skin.xml"_s, skin + "</synoptic></QUORVANE_SKIN>");
    Skin::active().read(path({}), path({}));

    Project project;
    Sheet *const sheet = project.addSheet(u"1"_s);
    for (const ObjectKind &kind : ObjectKind::all()) {
        for (const DocumentRow &row : kind.maker.rows()) {
            if (!(row.marks & DocumentRow::Selector))
                continue;
            SheetObject *const object = kind.maker.create(nullptr);
            ASSERT_TRUE(sheet->add(object));
            LetProp(object, QString(row.property), row.form == Form::Flag ? 0 : 2);
            const bool isLoad = kind.skinKey == "electric_load"_L1; // Managed ones take no colour.
            EXPECT_EQ(GetProp(object, u"MaskColor"), isLoad ? 0xC0C0C0 : 77) << kind.tipo;
            LetProp(object, u"MaskColor", 255);
        }
    }
    EXPECT_EQ(sheet->objects().size(), 6);
    const QString file = path(u"a.qvr"_s);
    ASSERT_EQ(ProjectFile::save(project, file), QString());
    const ProjectFile::Opened opened = ProjectFile::open(file);
    Skin::active().forget();
    ASSERT_TRUE(opened.project);
    for (const SheetObject *object : opened.project->sheet(1)->objects())
        EXPECT_EQ(GetProp(object, u"MaskColor"), 255) << object->kind().tipo;
}

TEST_F(ProjectFileTest, BannerWhosePictureIsGoneIsSavedAsNone)
{
    const auto project = sample();
    ProjectSettings &settings = *project->settings();
    settings.enable_bannerleft = u"logo.bmp"_s;
    ASSERT_TRUE(QFile::remove(project->folder() + u'/' + settings.enable_bannerleftfile));
    const QString file = path(u"a.qvr"_s);
    ASSERT_EQ(ProjectFile::save(*project, file), QString());
    EXPECT_TRUE(document(file).contains("<enable_bannerleft></enable_bannerleft>"));
}

TEST_F(ProjectFileTest, TellsWhatNeedsTheMissingPictures)
{
    Project project;
    Sheet *const hall = project.addSheet(u"Hall"_s);
    const QString lost = path(u"lost.gif"_s);
    hall->Picture = lost;
    for (int i = 0; i < 2; ++i) {
        auto *const picture = new SheetPicture;
        picture->Picture = i == 0 ? write(u"a.gif"_s, "a") : lost;
        ASSERT_TRUE(hall->add(picture));
    }
    const QStringList lines = ProjectFile::save(project, path(u"a.qvr"_s)).split(u'\n');
    ASSERT_EQ(lines.size(), 3);
    EXPECT_TRUE(lines[1].startsWith("Hall: "_L1 + lost)) << lines[1].toStdString();
    EXPECT_TRUE(lines[2].startsWith("Hall, Picture -2-: "_L1 + lost)) << lines[2].toStdString();

    for (int i = 0; i < 30; ++i) {
        auto *const lamp = new AttLuciQBL30;
        lamp->setProperty("PictureOn", lost);
        ASSERT_TRUE(hall->add(lamp));
    }
    EXPECT_LT(ProjectFile::save(project, path(u"a.qvr"_s)).count(u'\n'), 12) << "for a screen";
}

TEST_F(ProjectFileTest, CountsTheObjectsOfASheetInTheOrderOfTheFormat)
{
    Project project;
    project.addSheet(u"1"_s);
    const QString file = path(u"a.qvr"_s);
    ASSERT_EQ(ProjectFile::save(project, file), QString());
    const QString written = QString(document(file)).section(u"components>"_s, 1, 1);
    static const QRegularExpression element(u"<(\\w+)>"_s);
    QStringList counts;
    for (const auto &match : element.globalMatch(written))
        counts.append(match.captured(1));
    EXPECT_EQ(counts.join(u' '),
        u"TI_ALLARM TI_SQUARE TI_LOGGER TI_ACQUISITION TI_INTERFACE LABEL SHAPE LINE IMAGE "
        "MOVIMENTATORE ATTUATORE COMANDO CAMERA WEBSERVER CENTRALEAI CARICOCONTROLLATO SENDVELK "
        "PPTSTAT SONDA CENTRALET SORGENTE AMPLI VELKCLOCK LUX MODSCENARI STOPEGO CONTAIMPULSI "
        "IRSPLIT LMZONE LAUNCHER"_s);
}

TEST_F(ProjectFileTest, WhatTheUserEmptiedStaysEmpty)
{
    Project project;
    auto *const load = new ElettroDLNK;
    ASSERT_NE(load->Etichetta, QString());
    load->Etichetta.clear();
    ASSERT_TRUE(project.addSheet(u"1"_s)->add(load));
    const QString file = path(u"a.qvr"_s);
    ASSERT_EQ(ProjectFile::save(project, file), QString());
    const ProjectFile::Opened opened = ProjectFile::open(file);
    ASSERT_TRUE(opened.project);
    const SheetObject *const read = opened.project->sheet(1)->object(load->kind(), 1);
    EXPECT_EQ(GetProp(read, u"Etichetta"), QString());
}

TEST_F(ProjectFileTest, GroupsOfOldDocumentsBecomeAList)
{
    const auto groups = [this](const QByteArray &elements) {
        const auto project =
            openDocument(documentWith("<layer id=\"1\" nome=\"A\"><element><tipo>Attuatore</tipo>"
                + elements + "</element></layer>"));
        return GetProp(project->sheet(1)->objects().value(0), u"Gruppi");
    };
    const QByteArray three = "<Configuratore_G1>3</Configuratore_G1><Configuratore_G2>0"
                             "</Configuratore_G2><Configuratore_G3>7</Configuratore_G3>";
    EXPECT_EQ(groups(three), u"|3|7|"_s);
    EXPECT_EQ(groups("<gruppi>|3|12|</gruppi>"), u"|3|12|"_s);
}

TEST_F(ProjectFileTest, StylesOfButtonsAreTranslatedInOldDocumentsAlone)
{
    const struct
    {
        const char *version;
        int written;
        int read;
    } cases[] = {{"2.0.19", 2, 3}, {"2.0.19", 3, 1}, {"2.0.19", 7, 5}, {"2.0.20", 3, 3},
        {"3.1.21", 3, 3}, {"3.1.21", 7, 7}};
    for (const auto &[version, written, read] : cases) {
        const auto project = openDocument(
            documentWith("<layer id=\"1\" nome=\"A\"><element><tipo>ComandoQBL</tipo><Appearance>"
                    + QByteArray::number(written) + "</Appearance></element></layer>",
                version));
        ASSERT_TRUE(project);
        EXPECT_EQ(GetProp(project->sheet(1)->objects().value(0), u"Appearance"), read)
            << version << ' ' << written;
    }
}

TEST_F(ProjectFileTest, ListsInsideObjectsSurvive)
{
    Project project;
    Sheet *const sheet = project.addSheet(u"1"_s);
    auto *const meters = new Contaimpulsi;
    meters->SetInterface({12, u"Öl & <Gas>"_s, 3, 2, 5});
    meters->SetInterface({13});
    auto *const unit = new CentraleT;
    unit->SetPRGLabels(ProgramLabels::HeatingScenarios, 16, u"Отпуск"_s);
    unit->SetPRGLabels(ProgramLabels::CoolingPrograms, 1, u"Office"_s);
    auto *const matrix = new Sorgente;
    matrix->SetMMSource(4, true, u"Öl & <Radio>"_s, Sorgente::Radio);
    matrix->SetMMAmbiente(8, u"Кухня"_s);
    ASSERT_TRUE(sheet->add(meters) && sheet->add(unit) && sheet->add(matrix));

    const QString file = path(u"a.qvr"_s);
    ASSERT_EQ(ProjectFile::save(project, file), QString());
    EXPECT_TRUE(document(file).contains("<interface id=\"2\" address=\"13\" description=\"\" "
                                        "unit=\"0\" magnitudetype=\"0\" tariffid=\"0\" >"
                                        "</interface>"));
    const ProjectFile::Opened opened = ProjectFile::open(file);
    ASSERT_TRUE(opened.project);
    const Sheet &read = *opened.project->sheet(1);
    const auto *const readMeters = qobject_cast<Contaimpulsi *>(read.object(meters->kind(), 1));
    ASSERT_EQ(readMeters->GetInterfaceNumber(), 2);
    EXPECT_EQ(*readMeters->GetInterface(1), *meters->GetInterface(1));
    const auto *const readMatrix = qobject_cast<Sorgente *>(read.object(matrix->kind(), 1));
    EXPECT_TRUE(readMatrix->GetMMSource(4)->Enabled);
    EXPECT_EQ(readMatrix->GetMMSource(4)->Descri, u"Öl & <Radio>"_s);
    EXPECT_EQ(readMatrix->GetMMSource(4)->TypeSource, Sorgente::Radio);
    EXPECT_EQ(readMatrix->GetMMSource(3)->Descri, u"Source 3"_s);
    EXPECT_EQ(readMatrix->GetMMAmbiente(8), u"Кухня"_s);
    const auto *const readUnit = qobject_cast<CentraleT *>(read.object(unit->kind(), 1));
    for (int type = ProgramLabels::HeatingPrograms; type <= ProgramLabels::CoolingScenarios;
         ++type) {
        for (int number = 1; number <= ProgramLabels::count(type); ++number) {
            QString before;
            QString after;
            unit->GetPRGLabels(type, number, before);
            readUnit->GetPRGLabels(type, number, after);
            EXPECT_EQ(after, before);
        }
    }
}

TEST_F(ProjectFileTest, UnknownObjectsAreWrittenBackWithTheirPictures)
{
    const QByteArray unknown = "<element>\r\n<tipo>Robot</tipo>\r\n<index>1</index>\r\n"
                               "<tagstring>41004200</tagstring>\r\n<arm id=\"1\" side=\"&lt;\" >"
                               "</arm>\r\n<pictureon>on.gif</pictureon>\r\n"
                               "<PicturePosition>4</PicturePosition>\r\n</element>\r\n";
    const QByteArray line = "<element><tipo>Linea</tipo><index>1</index></element>";
    const QByteArray careless = QByteArray(unknown).replace(" side=", " id=\"2\" 3=\"4\" side=");
    const QByteArray sheet = "<layer id=\"1\" nome=\"A\">" + line + careless + line + "</layer>";
    const QString source = path(u"source.qvr"_s);
    const QStringList files{
        write(u"project.xml"_s, documentWith(sheet)), write(u"on.gif"_s, "a picture")};
    ASSERT_TRUE(Zip::pack(source, files, u"KORDEP"_s)); // As old files are.

    const ProjectFile::Opened opened = ProjectFile::open(source);
    ASSERT_TRUE(opened.project) << opened.error.toStdString();
    const Sheet &opened1 = *opened.project->sheet(1);
    ASSERT_EQ(opened1.objects().size(), 2);
    ASSERT_EQ(ProjectFile::save(*opened.project, source), QString());
    const QByteArray written = document(source);
    EXPECT_EQ(read(path(u"unpacked/on.gif"_s)), "a picture");
    const qsizetype at = written.indexOf(unknown);
    EXPECT_GT(at, written.indexOf("Linea"));
    EXPECT_LT(at, written.lastIndexOf("Linea"));
}

TEST_F(ProjectFileTest, ModelsOfAirConditionersReachTheLibraryWithTheirProject)
{
    ASSERT_TRUE(SetUserDataFolder(u"Quorvane_models"_s));
    const QString library = DocsFolder() + "/Data/IrSplit.mdb"_L1;
    QFile::remove(library);
    const QString id = u"{00000000-0000-4000-8000-000000000001}"_s;
    const QByteArray mode =
        "<modecaps id_mode=\"1\" id_brand=\"{54B134A6-C85D-49E2-B106-6B2E4F02C139}\" "
        "describrand=\"43005500\" id_model=\""
        + id.toLatin1()
        + "\" descrimodel=\"41004200\" "
          "protect=\"0\" isenabled=\"1\" lowesttemperature=\"18\" highesttemperature=\"28\" "
          "halfdegree=\"1\" temperaturesetpoint=\"1\" fanautoavailable=\"1\" "
          "fanhighspeedavailable=\"0\" fanmediumavailable=\"0\" fansilentavailable=\"1\" "
          "fanslowavailable=\"0\" swingavailable=\"1\" ></modecaps>\r\n";
    const QByteArray sheet = "<layer id=\"1\" nome=\"A\"><element><tipo>IrSplit</tipo><guid_config>"
        + id.toLatin1() + "</guid_config>" + mode + "</element></layer>";

    // Without a library the project keeps what it brought.
    const QString file = path(u"a.qvr"_s);
    ASSERT_EQ(ProjectFile::save(*openDocument(documentWith(sheet)), file), QString());
    EXPECT_TRUE(document(file).contains(mode));

    ASSERT_TRUE(QFile::copy(DataFolder() + "/system/IrSplit.bck"_L1, library));
    int questions = 0;
    DialogAnswers::message = [&](const QString &, int, const QString &) {
        ++questions;
        return AnswerYes;
    };
    EXPECT_FALSE(ProjectFile::open(write(u"cut.xml"_s, documentWith(sheet).chopped(9))).project);
    EXPECT_FALSE(IrModelLibrary().model(id));
    EXPECT_TRUE(ProjectFile::open(file).project);
    EXPECT_TRUE(IrModelLibrary().model(id));
    EXPECT_EQ(questions, 1);

    // The user's own settings hold: only a save ends the question.
    IrModel changed = *IrModelLibrary().model(id);
    changed.modes.first().HighestTemperature = 27;
    IrModelLibrary().save(changed);
    const auto project = ProjectFile::open(file).project;
    EXPECT_TRUE(project->ProjectModified());
    ASSERT_EQ(ProjectFile::save(*project, file), QString());
    EXPECT_FALSE(ProjectFile::open(file).project->ProjectModified());
    EXPECT_EQ(questions, 2);
    DialogAnswers::message = {};
}

TEST_F(ProjectFileTest, OldDocumentsOpen)
{
    const auto project = openDocument(documentWith(
        "<prj_w>100</prj_w><nomeprj>Casa</nomeprj>"
        "<layer id=\"2\" nome=\"Hall \"A\" & <B>\"><element><TIPO>ETICHETTA</TIPO><INDEX>9</INDEX>"
        "<Caption>one\\ntwo & "
        "1</Caption><LEFT>12,5</LEFT><WIDTH>9000</WIDTH><FontSize>8,25</FontSize>"
        "<linkitem>2</linkitem><backcolor></backcolor><fontname></fontname></"
        "element><element><INDEX>2</INDEX>"
        "<Caption>no kind</Caption><NomePrj>Villa</NomePrj></element></layer>"
        "<layer id=\"2\" nome=\"Hall \"A\" & <B>\"></layer>",
        "1.0.5", false));
    ASSERT_TRUE(project);
    EXPECT_TRUE(project->ProjectModified() && project->ProjectUntitled());
    EXPECT_EQ(project->settings()->nomeprj, u"Villa"_s);
    EXPECT_TRUE(project->layers()->isVisible(3));
    EXPECT_EQ(project->settings()->beep, 0);
    EXPECT_TRUE(project->settings()->abilitato);
    ASSERT_EQ(project->sheets().size(), 2);
    EXPECT_EQ(project->sheet(1)->Caption(), u"-Hall \"A\" & <B>"_s);

    // One without a kind is as the one before it.
    const auto *const second = qobject_cast<SheetLabel *>(project->sheet(2)->objects().value(0));
    EXPECT_TRUE(second && second->Caption == u"no kind"_s);
    const auto *const label = qobject_cast<SheetLabel *>(project->sheet(2)->objects().value(1));
    ASSERT_TRUE(label);
    EXPECT_EQ(label->Index, 1);
    EXPECT_EQ(label->Caption, u"one\ntwo & 1"_s);
    EXPECT_EQ(label->Left(), 12.5);
    EXPECT_EQ(label->Width(), 1500);
    EXPECT_EQ(label->Font.pointSizeF(), 8.25);
    EXPECT_EQ(label->LinkType, LinkedDrawing::OneSheet);
    EXPECT_EQ(label->BackColor, SheetLabel().BackColor);
}

TEST_F(ProjectFileTest, SheetsOfOldDocumentsKeepTheLettersOfTheirCountry)
{
    const auto opened = [this](const char *codePage, const QStringList &sheets, int home = 0) {
        QStringEncoder encoder(codePage);
        QByteArray document = "<fogliodefault>" + UnicodeToHex(sheets[home]) + "</fogliodefault>";
        for (const QString &sheet : sheets)
            document += "<layer id=\"0\" nome=\"" + QByteArray(encoder(sheet)) + "\"></layer>";
        return openDocument(documentWith(document));
    };
    const auto names = [](const Project &project) {
        QStringList names;
        for (const Sheet *sheet : project.sheets())
            names.append(sheet->Caption());
        return names;
    };
    for (const auto &[codePage, sheets] : {
             std::pair("windows-1250", QStringList{u"Łazienka"_s, u"Kuchnia"_s, u"Źródło €"_s}),
             std::pair("windows-1251", QStringList{u"Кухня"_s, u"Ванная"_s, u"Hall"_s}),
             std::pair("windows-1252", QStringList{u"Città"_s, u"Küche"_s, u"Œuvre"_s}),
             std::pair("windows-1253", QStringList{u"Αυλή"_s, u"Κήπος"_s}),
             std::pair("windows-1254", QStringList{u"Bahçe ğış"_s, u"Oda"_s}),
             std::pair("windows-1256", QStringList{u"مطبخ"_s, u"حديقة"_s}),
             std::pair("GBK", QStringList{u"厨房"_s, u"花园"_s}),
             std::pair("Big5", QStringList{u"廚房"_s, u"花園"_s}),
         }) {
        const auto project = opened(codePage, sheets);
        EXPECT_EQ(names(*project), sheets) << codePage;
        EXPECT_EQ(project->settings()->fogliodefault, sheets.first());
        // And so they stay.
        const QString file = path(u"again.qvr"_s);
        ASSERT_EQ(ProjectFile::save(*project, file), QString());
        EXPECT_EQ(names(*ProjectFile::open(file).project), sheets) << codePage;
    }
    // Nothing tells, since the home page has only letters that all have.
    EXPECT_EQ(names(*opened("windows-1251", {u"Кухня"_s, u"Hall"_s}, 1)),
        QStringList({u"Êóõíÿ"_s, u"Hall"_s}));
    // Letters that the computer didn't have were lost when it wrote them.
    const auto lost = openDocument(documentWith("<fogliodefault>" + UnicodeToHex(u"Αυλή")
        + "</fogliodefault><layer nome=\"????\"></layer><layer nome=\"Citt\xE0\"></layer>"));
    EXPECT_EQ(names(*lost), QStringList({u"????"_s, u"Città"_s}));
}

TEST_F(ProjectFileTest, WhatChangesDuringASaveIsNotSavedYet)
{
    const QString file = path(u"a.qvr"_s);
    const auto project = sample();
    const auto contents = ProjectFile::gather(*project);
    project->addSheet(u"Garden"_s);
    const Zip::Result result = ProjectFile::write(*contents, file);
    ASSERT_EQ(ProjectFile::written(*project, file, *contents, result), QString());
    EXPECT_TRUE(project->ProjectModified());
}

TEST_F(ProjectFileTest, FailedSaveLeavesTheOldFileAlone)
{
    const QString target = path(u"a.qvr"_s);
    const auto project = sample();
    ASSERT_EQ(ProjectFile::save(*project, target), QString());
    const QByteArray old = read(target);
    const auto expectFailure = [&](const QString &file) {
        project->setProjectModified();
        EXPECT_NE(ProjectFile::save(*project, file), QString());
        EXPECT_TRUE(project->ProjectModified());
        EXPECT_EQ(project->ProjectFilePath(), target);
        EXPECT_EQ(read(target), old);
    };
    expectFailure(path(u"missing/a.qvr"_s));
    QDir(path({})).mkdir(u"folder.qvr"_s);
    expectFailure(path(u"folder.qvr"_s));

    for (const int size : {0, 1000, int(old.size() - 1)}) {
        const FullDisk disk(size);
        EXPECT_NE(ProjectFile::save(*project, target), QString()) << size;
        EXPECT_EQ(read(target), old);
        EXPECT_THAT(ProjectFile::open(target).error.toStdString(), HasSubstr("File too large"));
    }

    QFile::remove(qobject_cast<SheetPicture *>(project->sheet(3)->objects().first())->Picture);
    expectFailure(target);
    EXPECT_EQ(QDir(path({})).entryList({u"a.qvr?*"_s}), QStringList());
}

TEST_F(ProjectFileTest, SaysWhyABareDocumentCannotBeRead)
{
    const QString file = write(u"a.xml"_s, documentWith("<layer nome=\"A\"></layer>"));
    const QString failing = path(u"b.xml"_s);
    ASSERT_TRUE(QFile::link(u"/proc/self/mem"_s, failing)); // Its first byte can't be read.
    const auto expectReason = [](const QString &document, bool lacksRoom, const char *reason) {
        auto unpacked = ProjectFile::unpack(document);
        EXPECT_EQ(unpacked->lacksRoom(), lacksRoom);
        EXPECT_THAT(ProjectFile::open(std::move(unpacked)).error.toStdString(), HasSubstr(reason));
    };
    expectReason(failing, false, "Input/output error");
    const FullDisk disk(10);
    expectReason(file, true, "File too large");
}

TEST_F(ProjectFileTest, AProjectThatBeganWithoutRoomIsSavedOnceThereIsSome)
{
    ASSERT_TRUE(SetUserDataFolder(u"Quorvane_save"_s));
    ASSERT_TRUE(QDir(TempFolder()).removeRecursively());
    QFile obstacle(TempFolder());
    ASSERT_TRUE(obstacle.open(QFile::WriteOnly));
    Project project;
    project.addSheet(u"Hall"_s)->Picture = write(u"hall.gif"_s, "hall");
    const QString error = ProjectFile::save(project, path(u"a.qvr"_s));
    EXPECT_THAT(error.toStdString(), HasSubstr(TempFolder().toStdString() + ": Not a dir"));
    ASSERT_TRUE(obstacle.remove());
    EXPECT_EQ(ProjectFile::save(project, path(u"a.qvr"_s)), QString());
    EXPECT_EQ(read(ProjectFile::open(path(u"a.qvr"_s)).project->sheet(1)->Picture), "hall");
}

/// Goes on in a process of its own until the test below kills it.
class ProjectSaver : public ProjectFileTest
{
};

TEST_F(ProjectSaver, DISABLED_SavesAgainAndAgain)
{
    ASSERT_TRUE(SetUserDataFolder(u"Quorvane_save"_s));
    qputenv("TMPDIR", qgetenv("SYSTEM"));
    const auto project = sample();
    for (int i = 0; i < 1000; ++i) {
        ProjectFile::save(*project, qEnvironmentVariable("TARGET"));
        fputs("saved\n", stderr);
    }
}

TEST_F(ProjectFileTest, KilledSaveLeavesAWholeFile)
{
    for (const QString &folder : {u"system"_s, u"homes"_s})
        ASSERT_TRUE(QDir(path({})).mkpath(folder));
    const QString target = path(u"a.qvr"_s);
    const auto project = sample();
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    environment.insert(u"TARGET"_s, target);
    environment.insert(u"SYSTEM"_s, path(u"system"_s));
    environment.insert(u"TMPDIR"_s, path(u"homes"_s));
    for (int round = 0; round < 5; ++round) {
        QProcess saver;
        saver.setProcessEnvironment(environment);
        saver.setReadChannel(QProcess::StandardError);
        saver.start(QCoreApplication::applicationFilePath(),
            {u"--gtest_also_run_disabled_tests"_s, u"--gtest_filter=ProjectSaver.*"_s});
        // The next save is under way when the word of one arrives.
        QByteArray told;
        while (told.count("saved") <= round && saver.waitForReadyRead(30'000))
            told += saver.readAll();
        EXPECT_GT(told.count("saved"), round) << told.toStdString();
        saver.kill();
        saver.waitForFinished();
        EXPECT_TRUE(ProjectFile::open(target).project);
        EXPECT_LE(QDir(path({})).entryList({u"a.qvr?*"_s}).size(), 1);
    }
    EXPECT_EQ(ProjectFile::save(*project, target), QString());
    EXPECT_EQ(QDir(path({})).entryList({u"a.qvr?*"_s}), QStringList());
    // The program empties its own folder at each start, nobody the system's.
    EXPECT_TRUE(QDir(path(u"system"_s)).isEmpty(QDir::AllEntries | QDir::NoDotAndDotDot));
}

TEST_F(ProjectFileTest, WhatIsNoProjectEndsInItsMessage)
{
    const QByteArray sheet = "<layer id=\"1\" nome=\"A\"></layer>";
    const QByteArray whole = documentWith(sheet);
    const struct
    {
        const char *what;
        QByteArray document;
        int text;
    } cases[] = {
        {"cut", whole.chopped(20), 423},
        {"empty", "", 423},
        {"another root", "<page><signature>DRAVOLINEX</signature></page>", 423},
        {"another program", QByteArray(whole).replace("DRAVOLINEX", "OTHER"), 423},
        {"no signature", "<root>" + sheet + "</root>", 423},
        {"a newer program", documentWith(sheet, "4.0.0"), 1944},
    };
    for (const auto &[what, document, text] : cases) {
        const ProjectFile::Opened opened = ProjectFile::open(write(u"a.xml"_s, document));
        EXPECT_FALSE(opened.project) << what;
        EXPECT_EQ(opened.error, GetLangString(text)) << what;
    }

    EXPECT_EQ(ProjectFile::open(path(u"none.qvr"_s)).error, GetLangString(451));
    for (const char *content : {"no archive", ""})
        EXPECT_EQ(ProjectFile::open(write(u"a.qvr"_s, content)).error, GetLangString(423));
    const QString archive = path(u"b.qvr"_s);
    ASSERT_TRUE(Zip::pack(archive, {write(u"a.gif"_s, "")}, password));
    EXPECT_EQ(ProjectFile::open(archive).error, GetLangString(452));
}

TEST_F(ProjectFileTest, PasswordIsAskedUntilItIsRight)
{
    const QString file = path(u"a.qvr"_s);
    Project project;
    project.settings()->abilpwd = true;
    project.settings()->pwd = u"Abc"_s;
    ASSERT_EQ(ProjectFile::save(project, file), QString());

    QStringList typed{u"abc"_s, u"Abc"_s};
    const OpeningQuestions types{[&](bool) { return std::optional(typed.takeFirst()); }, {}};
    EXPECT_TRUE(ProjectFile::open(file, types).project);
    EXPECT_TRUE(typed.isEmpty());
    EXPECT_EQ(ProjectFile::open(file).error, GetLangString(320));

    project.settings()->abilautorun = 1;
    ASSERT_EQ(ProjectFile::save(project, file), QString());
    EXPECT_TRUE(ProjectFile::open(file).project);

    // One that another program has enciphered can't be read. The project opens without it.
    const QByteArray foreign = documentWith("<abilpwd>1</abilpwd><pwd>0F3A51</pwd><qbl_config>"
                                            "</qbl_config><layer id=\"1\" nome=\"A\"></layer>");
    EXPECT_TRUE(ProjectFile::open(write(u"a.xml"_s, foreign)).project);

    project.settings()->abilautorun = 0;
    project.settings()->pwd = u"Abc\n"_s; // Pasted as a whole line in an older version.
    ASSERT_EQ(ProjectFile::save(project, file), QString());
    typed = QStringList{u"Abc"_s};
    EXPECT_TRUE(ProjectFile::open(file, types).project);
}

TEST_F(ProjectFileTest, IncompleteProjectIsUntitled)
{
    const QString file = path(u"a.qvr"_s);
    const auto project = sample();
    project->sheet(3)->add(new SheetShape);
    ASSERT_EQ(ProjectFile::save(*project, file), QString());
    for (const QString &limit : {u"MAXSHAPE4LAYER"_s, u"MAXFOGLI"_s}) {
        Limits::set(limit, 1);
        const ProjectFile::Opened opened = ProjectFile::open(file);
        Limits::reset();
        ASSERT_TRUE(opened.project);
        EXPECT_TRUE(opened.isIncomplete && opened.project->ProjectUntitled())
            << limit.toStdString();
    }

    const QByteArray many = QByteArray("<element><tipo>Robot</tipo></element>").repeated(10'001);
    const ProjectFile::Opened opened = ProjectFile::open(
        write(u"a.xml"_s, documentWith("<layer id=\"1\" nome=\"A\">" + many + "</layer>")));
    ASSERT_TRUE(opened.project);
    EXPECT_TRUE(opened.isIncomplete);
}

TEST_F(ProjectFileTest, PicturesOutsideTheProjectAreNone)
{
    write(u"secret.gif"_s, "secret");
    const QByteArray sheet = "<enable_bannerleftfile>../secret.gif</enable_bannerleftfile>"
                             "<layer id=\"1\" nome=\"A\"><element><tipo>Immagine</tipo><picture>"
                             "../secret.gif</picture></element><element><tipo>Robot</tipo>"
                             "<pictureon>"
        + path(u"secret.gif"_s).toLatin1() + "</pictureon></element></layer>";
    const auto project = openDocument(documentWith(sheet));
    ASSERT_TRUE(project);
    EXPECT_EQ(
        qobject_cast<SheetPicture *>(project->sheet(1)->objects().first())->Picture, QString());
    EXPECT_EQ(project->settings()->enable_bannerleftfile, QString());
    const QString file = path(u"a.qvr"_s);
    ASSERT_EQ(ProjectFile::save(*project, file), QString());
    EXPECT_EQ(Zip::unpack(file, path(u"out"_s), password).files, QStringList(u"PRJ1.XML"_s));
}

/// Damages a project in many ways. More rounds find more: FUZZ_ROUNDS=1000000.
TEST_F(ProjectFileTest, DamagedDocumentsNeitherCrashNorHang)
{
    const QString file = path(u"a.qvr"_s);
    ASSERT_EQ(ProjectFile::save(*sample(), file), QString());
    const QByteArray whole = document(file);
    const QByteArray pieces[] = {"<", ">", "</", "\"", "&#", "&#x110000;", "<element>", "</layer>",
        "<layer id=\"-1\" nome=\"", "99999999999999999999", "-1e308", "<![CDATA[", "<!--",
        "\0\xFF"};
    const int rounds = std::max(200, qEnvironmentVariableIntValue("FUZZ_ROUNDS"));
    std::mt19937 random(1);
    const auto below = [&](qsizetype end) { return qsizetype(random() % quint64(end)); };
    for (int round = 0; round < rounds; ++round) {
        QByteArray damaged = whole;
        for (qsizetype i = below(8); i >= 0; --i) {
            const qsizetype at = below(damaged.size());
            if (below(2) == 0)
                damaged.replace(at, below(40), pieces[below(std::size(pieces))]);
            else
                damaged.insert(at, damaged.mid(below(damaged.size()), below(400)));
        }
        const ProjectFile::Opened opened = ProjectFile::open(write(u"a.xml"_s, damaged));
        ASSERT_EQ(opened.error.isEmpty(), bool(opened.project));
        if (opened.project && round % 20 == 0) {
            ASSERT_EQ(ProjectFile::save(*opened.project, file), QString());
            ASSERT_EQ(complaint(u"xmllint"_s, {u"--noout"_s, write(u"b.xml"_s, document(file))}),
                QString());
        }
    }
}

TEST_F(ProjectFileTest, PicturesMayDifferInLetterCaseAlone)
{
    const auto element = [](const QByteArray &picture) {
        return "<element><tipo>Immagine</tipo><picture>" + picture + "</picture></element>";
    };
    const QByteArray sheet = "<layer id=\"1\" nome=\"A\">" + element("A.gif") + element("a.gif")
        + element("B.GIF") + "</layer>";
    const QString file = path(u"a.qvr"_s);
    const QStringList files{write(u"p.xml"_s, documentWith(sheet)), write(u"A.gif"_s, "1"),
        write(u"a.gif"_s, "2"), write(u"b.gif"_s, "3")};
    ASSERT_TRUE(Zip::pack(file, files, password));
    const ProjectFile::Opened opened = ProjectFile::open(file);
    ASSERT_TRUE(opened.project);
    QByteArray pictures;
    for (const SheetObject *object : opened.project->sheet(1)->objects())
        pictures += read(qobject_cast<const SheetPicture *>(object)->Picture);
    EXPECT_EQ(pictures, "321");
}

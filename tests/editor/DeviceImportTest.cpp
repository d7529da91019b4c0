/*
 * Tests how elements dragged in as an XML file become objects on a sheet. device and gateway build
 * the XML, drop writes it to a file and imports it at a place, and last fetches properties of the
 * newest object. drop returns the message of the import, which is empty when there is nothing to
 * tell. The sheet lasts for one test, so objects of earlier drops stay and later counts build on
 * them.
 */
#include "editor/import/DeviceImport.h"

#include "common/Language.h"
#include "objects/Limits.h"
#include "objects/buttons/SendVelk.h"
#include "project/Project.h"
#include "project/SheetGeometry.h"

#include <QTemporaryDir>

namespace {

// Limits are global, so the destructor resets them; a limit set in one test would otherwise hold
// for the next.
class DeviceImportTest : public testing::Test
{
protected:
    ~DeviceImportTest() override { Limits::reset(); }

    /// A device of a kind with its configurators, "A=1 PL=5", and other elements.
    static QString device(int kind, const QString &configurators, const QString &elements = {})
    {
        QString text;
        for (const QString &entry : configurators.split(' ', Qt::SkipEmptyParts)) {
            text += "<CONF><KEYCONF>" + entry.section('=', 0, 0) + "</KEYCONF><KEYVALUE>"
                + entry.section('=', 1) + "</KEYVALUE></CONF>";
        }
        return "<DEVICE><OBJECT><KEYOBJECT>" + QString::number(kind) + "</KEYOBJECT>" + elements
            + "<USERDESCRIPTION>Hall</USERDESCRIPTION><CONFTABLE>" + text
            + "</CONFTABLE></OBJECT></DEVICE>";
    }
    static QString gateway(const QString &configurators)
    {
        return "<GATEWAY>" + device(150, configurators) + "</GATEWAY>";
    }

    QString drop(const QString &elements, const QPointF &place = {})
    {
        QFile file(folder.filePath("dragged.xml"));
        EXPECT_TRUE(file.open(QFile::WriteOnly));
        file.write("<draggedElements>" + elements.toUtf8() + "</draggedElements>");
        // Closing flushes the text to disk; the import opens the file by name and could otherwise
        // find it incomplete.
        file.close();
        return DropConfigElements(file.fileName(), *sheet, geometry, place);
    }
    /// The properties of the object on top, which came last.
    QString last(const QStringList &properties) const
    {
        QStringList values;
        for (const QString &property : properties)
            values.append(
                sheet->objects().first()->property(property.toUtf8().constData()).toString());
        return values.join(' ');
    }

    QTemporaryDir folder;
    Project project;
    // Members are initialised in the order of declaration, so project has to stand before the
    // sheet that it creates.
    Sheet *sheet = project.addSheet("House");
    SheetGeometry geometry{QSize(1000, 600), 5};
};

} // namespace

TEST_F(DeviceImportTest, DevicesBecomeObjects)
{
    // The second row shows several rules at once: a later "pl=7" does not replace PL=5, the 9
    // given for two groups appears twice in Gruppi, and I1 and I2 are joined to "12". Without a
    // BUSLEVEL element, as in the first row, LivelloQBL is 3.
    const struct
    {
        int kind;
        const char *configurators;
        const char *elements;
        const char *array;
        QStringList properties;
        const char *values;
    } devices[] = {
        {7, "A=2 PL=5 M=16", "", "MovimentaW",
            {"Configuratore_A", "Configuratore_PL", "Configuratore_M", "LivelloQBL", "Gruppi"},
            "2 5 15 3 "},
        {8, "A=2 PL=5 G10=9 G1=9 G3=1 pl=7", "<BUSLEVEL>4</BUSLEVEL><I1>1</I1><I2>2</I2>",
            "AttLuciW", {"Configuratore_PL", "AttMode", "LivelloQBL", "AddInterFaceQBL", "Gruppi"},
            "5 2 4 12 |9|9|1|"},
        {165, "A=1 PL=1", "", "LuxmetroW", {"ShowLux", "ShowPresence"}, "false true"},
        {36, "ZAZB=23 MOD=sla SLA=2", "", "SondaW",
            {"Configuratore_ZA", "Configuratore_ZB", "Configuratore_MOD", "Configuratore_SLA",
                "Etichetta"},
            "2 3 1 2 Hall"},
        {40, "CC=5", "", "ElettroDLNK", {"ADDCarico", "TagString"}, "5 Hall"},
        {42, "A=1 PF=3", "", "AmpliW", {"Configuratore_A", "Configuratore_PF"}, "1 3"},
        {44, "", "", "SorgenteW", {"Canale", "TipoSorgente"}, "0 2"},
        {47, "P=3.5", "", "pctCameraW", {"ADDTelecamera", "LevelTelecamera"}, "4 2"},
        {150, "", "", "pctWsW", {"Attivo", "SystemAddress"}, "true 3"},
        {35, "", "", "CentraleTW", {"Etichetta"}, "Hall"},
        {109, "", "", "CentraleAILNK", {"Etichetta"}, "Hall"},
        {400, "M=11 A=1 PL=5", "", "SendVelkW",
            {"VELKCMDdwn", "SeguiDimmer", "VediSlider", "CaptionDown"},
            "*1*1*15## false false Hall"},
    };
    // The local name hides the member function, hence this->. The gateway adds no object of its
    // own, but each device dropped with it takes its server address and system address.
    const QString gateway =
        this->gateway("LAN_IP_ADDRESS=10.0.0.7 SYSADDRESS=3 LAN_IP_ADDR_TYPE=DYNAMIC_IP");
    for (const auto &[kind, configurators, elements, array, properties, values] : devices) {
        const qsizetype before = sheet->objects().size();
        EXPECT_EQ(drop(gateway + device(kind, configurators, elements)), "");
        // Without a new object, first() would be that of the previous row and the checks below
        // would judge the wrong one.
        ASSERT_EQ(sheet->objects().size(), before + 1) << kind;
        EXPECT_STREQ(sheet->objects().first()->kind().array, array);
        EXPECT_EQ(last(properties), values) << kind;
        EXPECT_EQ(last({"ServerIp", "AddressMode", "SystemAddress"}), "10.0.0.7 1 3") << kind;
    }
}

TEST_F(DeviceImportTest, OneDropLiesInSteps)
{
    const QString lamp = device(6, "A=1 PL=5");
    drop(lamp + device(2, "") + device(405, "PPT_SCE_1=1 PPT_SCE_2=2"), {1000, 500});
    QList<QPointF> places;
    for (const SheetObject *object : sheet->objects())
        places.prepend(object->bounds().topLeft());
    EXPECT_THAT(
        places, testing::ElementsAre(QPointF(1000, 500), QPointF(1150, 650), QPointF(1300, 800)));

    drop(lamp, geometry.area().bottomRight());
    EXPECT_TRUE(geometry.area().contains(sheet->objects().first()->bounds()));
}

TEST_F(DeviceImportTest, TellsWhatIsMissing)
{
    const QString lamp = device(6, "A=1 PL=5");
    EXPECT_EQ(drop(lamp + "<GATEWAY/>" + lamp), GetLangString(1954));
    EXPECT_EQ(sheet->objects().size(), 1);

    // One lamp is already on the sheet, so a limit of 2 admits only one of the three. With the
    // device of kind 1, which does not count towards this limit, the sheet ends with 3 objects.
    Limits::set("MAXATTUATORI4LAYER", 2);
    const QString message = drop(lamp + lamp + lamp + device(1, "A=1 PL=1"));
    EXPECT_EQ(message, GetLangString(300).arg("House", "2", GetLangString(1613)));
    EXPECT_EQ(sheet->objects().size(), 3) << "the rest is imported all the same";

    EXPECT_EQ(DropConfigElements(folder.filePath("none.xml"), *sheet, geometry, {}), "");
}

#include "editor/kavro/KavroObjects.h"

#include "objects/Limits.h"
#include "objects/actuators/AttLuciQBL30.h"
#include "project/Project.h"
#include "toolkit/Members.h"

#include <QTemporaryDir>

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {
class KavroTest : public testing::Test
{
protected:
    ~KavroTest() override { Limits::reset(); }

    /// Kind, place and addresses of all objects, from the bottom up.
    QStringList objects() const
    {
        QStringList result;
        for (const SheetObject *object : sheet.objects()) {
            const auto text = [&](const QString &name) {
                return GetProp(object, name)->toString();
            };
            result.prepend(
                u"%1 %2 A%3 PL%4 %5"_s.arg(object->Name())
                    .arg(object->Left() / 150)
                    .arg(text(u"Configuratore_A"_s), text(u"Configuratore_PL"_s), text(u"Gruppi"_s))
                    .trimmed());
        }
        return result;
    }

    Project project;
    Sheet &sheet = *project.addSheet(u"Hall"_s);
    KavroObjects made{sheet, SheetGeometry({1500, 1500}, 5)};
};

TEST_F(KavroTest, TheSampleBecomesLightsAndShutters)
{
    const auto devices = ReadKavroFile(QStringLiteral(EXAMPLES "/kavro.tpl"));
    ASSERT_TRUE(devices);
    QStringList labels;
    for (const KavroDevice &device : *devices) {
        labels.append(device.code + u' ' + device.label);
        EXPECT_TRUE(made.add(device));
    }
    EXPECT_EQ(labels.join(u'|'),
        u"C1 Pendant lamp|C3 Dining table|C2 Bedroom shutter|C8 Garden blind|C9 Cellar|C4 Hall");
    EXPECT_EQ(objects().join(u'\n'),
        u"AttLuciW 0 A1 PL1 |3|\n"
        "AttLuciW 1 A1 PL2 |3|5|\n"
        "MovimentaW 2 A2 PL1\n"
        "MovimentaW 3 A3 PL4 |1|\n"
        "AttLuciW 4 A4 PL1\n"
        "MovimentaW 5 A4 PL2\n"
        "AttLuciW 6 A4 PL3\n"
        "AttLuciW 8 A5 PL9");
    const auto *dimmer = qobject_cast<AttLuciQBL30 *>(sheet.objects()[6]);
    EXPECT_EQ(dimmer->AttMode(), 1);
    EXPECT_EQ(dimmer->TagString(), u"Dining table");
    EXPECT_EQ(dimmer->WhatsThisHelpID, 1);
}

TEST_F(KavroTest, FieldsAreForgivingAndAFullSheetKeepsTheRest)
{
    EXPECT_TRUE(made.add({u" c8 "_s, {}, u"a = 2,pl1=5,pl2=x,G=1,G1=2"_s}));
    EXPECT_THAT(objects(), ElementsAre(u"AttLuciW 0 A2 PL5 |2|", u"AttLuciW 1 A2 PL0 |2|"));
    Limits::set(u"MAXATTUATORI4LAYER"_s, 3);
    EXPECT_FALSE(made.add({u"C8"_s, {}, u"A=1,PL1=1,PL2=2"_s})) << "There is room for half of it.";
    EXPECT_STREQ(made.full()->array, "AttLuciW");
    EXPECT_EQ(sheet.objects().size(), 2);
    Limits::reset();
    for (int i = 0; i < 38; ++i)
        EXPECT_TRUE(made.add({u"C10"_s, {}, {}})) << i;
    EXPECT_FALSE(made.add({u"C8"_s, {}, u"A=1,PL1=1,PL2=2"_s}));
    EXPECT_TRUE(made.add({u"C1"_s, {}, {}}));
    EXPECT_FALSE(made.add({u"C1"_s, {}, {}}));
    made.goOn();
    EXPECT_TRUE(made.add({u"C1"_s, {}, {}}));
    EXPECT_EQ(objects().last(), u"AttLuciW 41 A0 PL0") << "behind those before";
}

TEST_F(KavroTest, AnExportThatEndsTooEarlyIsRefused)
{
    const QTemporaryDir folder;
    const struct
    {
        QByteArray text;
        int devices; ///< -1: refused.
    } cases[] = {
        {"", 0},
        {"Number\n7\nArticles\nC1\n\nA=1\n", 0}, // No header.
        {"Dxf file\n1\nNumbers\n7\nArticles\nC1,C2\n\nA=1\nEnd\n", 2},
        {"Dxf file\r1\rNumber\r7\rArticles\rC1\r\rA=1", 1},
        {"Dxf file\n1\nNumber\n7\nArticles\nC1\n", -1},
        {"Dxf file", -1},
    };
    for (const auto &[text, count] : cases) {
        QFile file(folder.filePath(u"a.tpl"_s));
        ASSERT_TRUE(file.open(QFile::WriteOnly));
        file.write(text);
        file.close();
        const auto devices = ReadKavroFile(file.fileName());
        EXPECT_EQ(devices ? int(devices->size()) : -1, count) << text.toStdString();
    }
    EXPECT_FALSE(ReadKavroFile(folder.filePath(u"missing"_s)));
}
} // namespace

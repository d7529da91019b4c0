#include "project/validation/Validation.h"

#include "common/Language.h"
#include "common/Program.h"
#include "objects/buttons/SendVelk.h"
#include "objects/energy/Contaimpulsi.h"
#include "objects/sound/Sorgente.h"
#include "project/Project.h"
#include "project/validation/ValidationRules.h"
#include "toolkit/Members.h"

using namespace Qt::StringLiterals;
using ::testing::ElementsAreArray;

namespace {

/// "Hall-1 The description: the detail (Roof-2)"
std::string line(
    const QString &who, const QString &description, const QString &detail, const QString &reference)
{
    const QString text = who % u' ' % description % u": " % detail % u" (" % reference % u")\n";
    return text.toStdString();
}

struct Finding
{
    const char *who; ///< Sheet and index; "-0" for one about the project.
    int text;
    QString detail = {};
    const char *reference = "";
};

std::string lines(const QList<Finding> &findings)
{
    std::string result;
    for (const auto &[who, text, detail, reference] : findings)
        result += line(QString(who), GetLangString(text), detail, QString(reference));
    return result;
}

std::string lines(const QList<ValidationIssue> &issues)
{
    std::string result;
    for (const ValidationIssue &issue : issues)
        result += line(issue.SheetCaption % u'-' % QString::number(issue.ObjectIndex),
            issue.Description, issue.Detail, issue.Reference);
    return result;
}

/// Meters, sources and targets of an object, which are no properties.
bool setList(SheetObject *object, const QString &name, const QStringList &values)
{
    for (const QString &value : values) {
        if (name == u"meters")
            static_cast<Contaimpulsi *>(object)->SetInterface(
                {.Address = value.toInt(), .TariffID = 1});
        else if (name == u"sources")
            static_cast<Sorgente *>(object)->SetMMSource(value.toInt(), true, u"Source"_s, 1);
        else
            return false;
    }
    return true;
}

/// "Hall AttLuciW A=1 PL=5": the sheet, the kind, its properties, configurators by their letters.
SheetObject *add(Project &project, const QString &description)
{
    const QStringList words = description.split(u' ', Qt::SkipEmptyParts);
    Sheet *sheet = project.sheetNamed(words[0]);
    if (!sheet)
        sheet = project.addSheet(words[0]);
    SheetObject *object = ObjectKind::named(words[1])->maker.create(nullptr);
    for (const QString &word : words.sliced(2)) {
        const QString name = word.section(u'=', 0, 0);
        const QString value = word.section(u'=', 1);
        EXPECT_TRUE(LetProp(object, name, value)
            || LetProp(object, "Configuratore_"_L1 + name, value)
            || setList(object, name, value.split(u',')))
            << qPrintable(word);
    }
    EXPECT_TRUE(sheet->add(object));
    return object;
}

} // namespace

TEST(ValidationTest, TellsWhatContradictsItself)
{
    const QString password = GetLangString(458);
    const auto equals = [](int text, const QString &value) {
        return GetLangString(text) + u'=' + value;
    };
    const struct
    {
        const char *name;
        QStringList objects;
        QList<Finding> findings;
    } cases[] = {
        {"sound objects", {u"Hall AttLuciW A=1 PL=1"_s, u"Roof MovimentaW A=1 PL=2"_s}, {}},
        {"shutters are met first on all sheets, so the lights are blamed",
            {u"Hall AttLuciW A=1 PL=1 PwdVelk=open"_s, u"Hall AttLuciW A=1 PL=2"_s,
                u"Roof MovimentaW A=1 PL=3 PwdVelk=12345"_s},
            {{"Hall-1", 455, password + u"****"_s}, {"Hall-2", 455, password}}},
        {"one place on the bus for two kinds",
            {u"Hall AttLuciW A=1 PL=5"_s,
                u"Hall AttLuciW A=1 PL=5 LivelloQBL=4 AddInterFaceQBL=2"_s,
                u"Roof MovimentaW A=1 PL=5"_s, u"Roof ModScenariW A=1 PL=5"_s},
            {{"Hall-1", 459, u"A=1 PL=5"_s, "Roof-1"}, {"Roof-1", 459, u"A=1 PL=5"_s, "Roof-1"},
                {"Roof-1", 1831, u"A=1 PL=5"_s, "Hall-1"}}},
        {"points and interfaces",
            {u"Hall AttLuciW"_s, u"Hall LuxmetroW A=1 PL=5"_s,
                u"Hall MovimentaW A=2 PL=1 LivelloQBL=4"_s,
                u"Hall ComandoW LivelloQBL=4 AddInterFaceQBL=15"_s,
                u"Hall ComandoW LivelloQBL=4 AddInterFaceQBL=15 AddressMode=1"_s},
            {{"Hall-1", 481, u"PL="_s + GetLangString(702)}, {"Hall-1", 1582, equals(1245, u"0"_s)},
                {"Hall-1", 1581, equals(1245, u"15"_s)}}},
        {"clones are compared with the first one alone",
            {u"Hall AttLuciW A=1 PL=1 G1=3"_s, u"Roof AttLuciW A=1 PL=1 G1=5 AllarmON=1"_s,
                u"Roof AttLuciW A=1 PL=1 MonoDirezionale=1 M=15"_s},
            {{"Roof-1", 469, GetLangString(470), "Hall-1"}, {"Roof-1", 473, u"G1=5"_s, "Hall-1"},
                {"Roof-2", 473, u"G1="_s + GetLangString(714), "Hall-1"},
                {"Roof-2", 476, u"M="_s + GetLangString(713), "Hall-1"},
                {"Roof-2", 477, GetLangString(479), "Hall-1"}}},
        {"another gateway, no clone; a system address tells one as well",
            {u"Hall AttLuciW A=1 PL=1"_s, u"Hall AttLuciW A=1 PL=1 ServerIp=127.0.0.2 AllarmON=1"_s,
                u"Hall AttLuciW A=1 PL=1 AddressMode=1 SystemAddress=4"_s,
                u"Hall AttLuciW A=1 PL=1 AddressMode=1 SystemAddress=4 ServerIp=127.0.0.3 "
                u"AllarmON=1"_s},
            {{"Hall-4", 469, GetLangString(470), "Hall-3"}}},
        {"contacts and breakers",
            {u"Hall PPTSTATW AllarmON=1 AllarmOFF=1"_s, u"Hall StopeGOW A1=1 A2=2 A3=8"_s,
                u"Hall StopeGOW A3=1"_s, u"Hall StopeGOW A3=1 StopGoType=3"_s},
            {{"Hall-1", 1927}, {"Hall-1", 1926, equals(1925, u"0"_s)},
                {"Hall-1", 2146, u"A1=1 A2=2 A3=8"_s},
                {"Hall-3", 2082, GetLangString(2092), "Hall-2"}}},
        {"central units of both types, and zones that two have",
            {u"Hall CentraleTW TermoType=1 ZB=1"_s, u"Hall CentraleTW TermoType=1 ZB=3"_s,
                u"Hall CentraleTW TermoType=1 ZB=7"_s, u"Hall CentraleTW"_s},
            {{"Hall-2", 2075, u"ZA=0 ZB=3"_s}, {"Hall-4", 2068}}},
        {"probes without a unit are told once",
            {u"Hall SondaW ZB=1"_s, u"Hall SondaW ZB=2"_s, u"Roof SondaW ZB=1 ProbeType=2"_s},
            {{"Roof-1", 2074, equals(2073, u"2"_s), "Hall-1"}, {"Hall-1", 2077}}},
        {"probes outside the unit's zones; a wrong one ends the list of its sheet",
            {u"Hall CentraleTW TermoType=1 ZA=1 ZB=2"_s, u"Hall SondaW ZA=1 ZB=5"_s,
                u"Hall SondaW ZA=1 ZB=6"_s, u"Hall SondaW ProbeType=1"_s, u"Hall SondaW"_s,
                u"Roof SondaW ZA=1 ZB=2 MOD=1"_s},
            {{"Hall-2", 2078, u"ZA=1 ZB=6"_s}, {"Hall-3", 2079, GetLangString(2080)},
                {"Roof-1", 2071, GetLangString(2072)}}},
        {"meters of one family, and one that another family has",
            {u"Hall ContaImpulsiW meters=1,2"_s, u"Hall ContaImpulsiW meters=1,2"_s,
                u"Hall ContaImpulsiW meters=1"_s, u"Hall ContaImpulsiW TariffFamilies=2 meters=2"_s,
                u"Hall ContaImpulsiW TariffFamilies=3"_s},
            {{"Hall-3", 2246}, {"Hall-4", 2246}, {"Hall-5", 2248}}},
        {"loads of two types on one gateway, one of them without a tariff",
            {u"Hall ElettroDLNK"_s, u"Hall ElettroDLNK ActuatorType=1 ADDCarico=2"_s},
            {{"Hall-2", 2315, GetLangString(2316)}, {"-0", 2313, GetLangString(2314), "Hall-1"}}},
        {"loads of two types with one number",
            {u"Hall ElettroDLNK"_s,
                u"Hall ElettroDLNK ActuatorType=1 ActuatorVerBValorization=0"_s},
            {{"Hall-2", 2313, GetLangString(2314), "Hall-1"}}},
        {"loads of one address",
            {u"Hall ElettroDLNK TagString=First"_s, u"Hall ElettroDLNK"_s,
                u"Hall ElettroDLNK TagString=Third"_s},
            {{"Hall-2", 519, GetLangString(504), "Hall-1"},
                {"Hall-3", 519, GetLangString(505) + u"Third"_s, "Hall-1"}}},
        {"one gateway in two objects", {u"Hall pctWsW"_s, u"Hall pctWsW TimeRefresh=4"_s},
            {{"Hall-2", 514, equals(515, GetLangString(798)), "Hall-1"}}},
        {"air conditioners: a wrong address ends the list of its sheet",
            {u"Hall IrSplitW ZB=1 N=0"_s, u"Hall IrSplitW"_s,
                u"Roof IrSplitW ZB=1 GUID_Config={1}"_s},
            {{"Hall-1", 2382, GetLangString(2383)}, {"Roof-1", 2380, GetLangString(2381)}}},
        {"sound systems: the first source is told",
            {u"Hall SorgenteW SystemType=1 sources=3"_s, u"Hall SorgenteW"_s,
                u"Roof SorgenteW TipoSorgente=1 PwdVelk=12"_s},
            {{"Roof-1", 455, password + u"**"_s}, {"Hall-1", 2023, GetLangString(2024), "Hall-2"},
                {"Hall-1", 2023, GetLangString(2024), "Roof-1"},
                {"Hall-2", 2032, GetLangString(2034), "Roof-1"}}},
        {"matrices without sources",
            {u"Hall SorgenteW SystemType=1"_s, u"Hall SorgenteW SystemType=1"_s},
            {{"Hall-1", 2510, GetLangString(2509)}, {"Hall-2", 2510, GetLangString(2509)},
                {"Hall-1", 2035}, {"Hall-2", 2035}}},
        {"command buttons",
            {u"Hall SendVelkW SingleIP=0"_s,
                u"Hall SendVelkW CmdMultiIP=1 VELKCMDdwn=x@127.0.0.1,"_s,
                u"Hall ComandoW PwdVelk=1"_s},
            {{"Hall-1", 455, password + u'*'}, {"Hall-1", 455, password + u'*'},
                {"Hall-1", 2561, GetLangString(2562)}, {"Hall-2", 2564, GetLangString(2562)},
                {"Hall-2", 2565, GetLangString(2566)}}},
    };
    for (const auto &[name, objects, findings] : cases) {
        Project project;
        for (const QString &object : objects)
            add(project, object);
        project.setProjectModified(false);
        EXPECT_EQ(lines(ValidateConfiguration(project)), lines(findings)) << name;
        EXPECT_FALSE(project.ProjectModified()) << name;
    }
}

TEST(ValidationTest, CountsTheGateways)
{
    Program::MAXSERVER = 1;
    Project project;
    add(project, u"Hall VelkClockW"_s);
    EXPECT_EQ(lines(ValidateConfiguration(project)), "");
    add(project, u"Hall VelkClockW ServerIp=127.0.0.2"_s);
    EXPECT_EQ(lines(ValidateConfiguration(project)), lines({{"-0", 1588}}));
    Program::MAXSERVER = 32;
}

TEST(ValidationTest, ComparesAnEditedSourceAlone)
{
    Project project;
    add(project, u"Hall SorgenteW SystemType=1 sources=1"_s);
    auto *edited =
        static_cast<Sorgente *>(add(project, u"Hall SorgenteW SystemType=1 sources=1"_s));
    add(project, u"Hall SorgenteW"_s);
    add(project, u"Hall SorgenteW ServerIp=127.0.0.2"_s);
    edited->SetMMAmbiente(2, u"Kitchen"_s);
    EXPECT_EQ(lines(ValidateEditedSource(project, *edited)),
        lines({{"Hall-2", 2030, GetLangString(2031).replace(u"%1"_s, u"2"_s), "Hall-1"},
            {"Hall-2", 2023, GetLangString(2024), "Hall-3"}}));
}

/// A mistyped name would let a fault pass in silence, and so would a kind without the rule's turn.
TEST(ValidationTest, EveryRuleNamesKindsPropertiesAndTextsThatExist)
{
    const QString missing = GetLangString(99'999);
    const auto isText = [&](int number) { return GetLangString(number) != missing; };
    const auto objectsOf = [](const char *kinds, std::span<const CheckedKind> turn) {
        std::vector<std::unique_ptr<SheetObject>> objects;
        for (const QString &name : QString(kinds).split(u' ')) {
            const ObjectKind *kind = ObjectKind::named(name);
            EXPECT_TRUE(kind) << qPrintable(name);
            EXPECT_TRUE(std::ranges::count(turn, name, &CheckedKind::kind))
                << qPrintable(name) << " isn't checked in this turn";
            if (kind)
                objects.emplace_back(kind->maker.create(nullptr));
        }
        return objects;
    };
    const auto checkDetail = [&](const IssueDetail &detail, const SheetObject &object, int text) {
        EXPECT_TRUE(isText(text)) << text;
        EXPECT_TRUE(detail.text == 0 || isText(detail.text)) << text;
        EXPECT_TRUE(detail.emptyText == 0 || isText(detail.emptyText)) << text;
        for (const QString &name : QString(detail.properties).split(u' ', Qt::SkipEmptyParts))
            EXPECT_TRUE(GetProp(&object, name)) << text << ' ' << qPrintable(name);
        EXPECT_FALSE(detail.of(static_cast<const DeviceObject &>(object)).contains(missing))
            << text;
    };
    for (const CloneRule &rule : ValidationRules::forClones()) {
        for (const auto &object : objectsOf(rule.kinds, ValidationRules::kindsWithClones())) {
            EXPECT_TRUE(object->property(rule.property).isValid()) << rule.property;
            checkDetail(rule.detail, *object, rule.text);
        }
    }
    for (const ObjectRule &rule : ValidationRules::forObjects()) {
        const auto turn = rule.turn == ObjectRule::WithClones ? ValidationRules::kindsWithClones()
                                                              : ValidationRules::kindsBySheet();
        for (const auto &object : objectsOf(rule.kinds, turn))
            checkDetail(rule.detail, *object, rule.text);
    }
    for (const ClashRule &rule : ValidationRules::forPlaces()) {
        EXPECT_TRUE(isText(rule.text)) << rule.text;
        objectsOf(rule.kinds, ValidationRules::kindsOnAllSheets());
        objectsOf(rule.holder, ValidationRules::kindsOnAllSheets());
    }
    for (const auto kinds : {ValidationRules::kindsOnAllSheets(), ValidationRules::kindsBySheet(),
             ValidationRules::kindsWithClones()}) {
        for (const auto &[kind, type, action] : kinds) {
            EXPECT_TRUE(isText(type) && (action == 0 || isText(action))) << kind;
            objectsOf(kind, kinds);
        }
    }

    QSet<QString> checked;
    for (const auto kinds :
        {ValidationRules::kindsOnAllSheets(), ValidationRules::kindsBySheet()}) {
        for (const CheckedKind &kind : kinds)
            checked.insert(kind.kind);
    }
    for (const ObjectKind &kind : ObjectKind::all()) {
        if (kind.maker.meta && kind.maker.meta->inherits(&DeviceObject::staticMetaObject)) {
            EXPECT_TRUE(checked.contains(kind.array)) << kind.array << " may have a wrong password";
        }
    }
}

#include "project/MeterInterfaces.h"

#include "objects/energy/Contaimpulsi.h"
#include "project/Project.h"

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;

namespace {

/// Three meters of one family behind a gateway, and one of another family.
class MeterInterfacesTest : public testing::Test
{
protected:
    Contaimpulsi &add(const QList<int> &addresses, int family = Contaimpulsi::Energy)
    {
        auto *meter = new Contaimpulsi;
        meter->setProperty("TariffFamilies", family);
        meter->setServerIp(u"10.0.0.1"_s);
        for (const int address : addresses)
            meter->SetInterface({.Address = address});
        sheet.add(meter);
        return *meter;
    }
    static QString addresses(const Contaimpulsi &meter)
    {
        QString result;
        for (const MeterInterface &interface : meter.interfaces())
            result += QString::number(interface.Address);
        return result;
    }

    Project project;
    Sheet &sheet = *project.addSheet(u"Hall"_s);
    Contaimpulsi &changed = add({1, 2});
    Contaimpulsi &empty = add({});
    Contaimpulsi &other = add({2, 5});
    Contaimpulsi &gas = add({7}, Contaimpulsi::Gas);
};

}

TEST_F(MeterInterfacesTest, TheInstallerChoosesWhatMetersOfAFamilyShare)
{
    struct
    {
        MeterChoice choice;
        QString changed, empty, other;
    } const cases[] = {
        {MeterChoice::Cancel, u"12"_s, u""_s, u"25"_s},
        {MeterChoice::Join, u"125"_s, u"125"_s, u"125"_s},
        {MeterChoice::Refresh, u"12"_s, u"12"_s, u"12"_s},
        {MeterChoice::Restore, u"25"_s, u""_s, u"25"_s},
    };
    for (const auto &expected : cases) {
        changed.setInterfaces({{.Address = 1}, {.Address = 2}});
        empty.setInterfaces({});
        other.setInterfaces({{.Address = 2}, {.Address = 5}});
        int questions = 0;
        SetMeterInterfaces(project, {&changed}, {}, [&] {
            ++questions;
            return expected.choice;
        });
        EXPECT_EQ(questions, 1);
        EXPECT_EQ(addresses(changed), expected.changed);
        EXPECT_EQ(addresses(empty), expected.empty);
        EXPECT_EQ(addresses(other), expected.other);
        EXPECT_EQ(addresses(gas), u"7"_s);
    }
}

TEST_F(MeterInterfacesTest, MetersThatMoveTogetherTakeTheListThatIsThere)
{
    Contaimpulsi &second = add({1, 2});
    int questions = 0;
    const auto restore = [&questions] {
        ++questions;
        return MeterChoice::Restore;
    };
    SetMeterInterfaces(project, {&second, &gas, &changed}, {}, restore);
    EXPECT_EQ(addresses(changed), u"25"_s);
    EXPECT_EQ(addresses(second), u"25"_s);
    EXPECT_EQ(addresses(gas), u"7"_s);
    EXPECT_EQ(questions, 1);

    // Nobody else is there.
    for (Contaimpulsi *meter : {&changed, &second})
        meter->setServerIp(u"10.0.0.9"_s);
    changed.setInterfaces({{.Address = 1}});
    SetMeterInterfaces(project, {&changed, &second}, {}, restore);
    EXPECT_EQ(addresses(changed), u"25"_s);
    EXPECT_EQ(addresses(second), u"25"_s);
}

TEST_F(MeterInterfacesTest, OnlyWhatWasEditedReplacesWhatOthersHave)
{
    const MeterInterface garden{.Address = 1, .Description = u"Garden"_s};
    const MeterInterface car{.Address = 2, .Description = u"Car"_s};
    const MeterInterface pool{.Address = 1, .Description = u"Pool"_s};
    const MeterInterface sauna{.Address = 2, .Description = u"Sauna"_s};
    using Interfaces = QList<MeterInterface>;
    const struct
    {
        const char *what;
        Interfaces there, edited;
        int questions;
        Interfaces joined;
    } cases[] = {
        {"a meter that comes", {pool, sauna}, {}, 1, {pool, sauna}},
        {"it has the same names", {car, garden}, {}, 0, {garden, car}},
        {"a name is edited", {pool, car}, {garden}, 0, {garden, car}},
        {"others have another name, too", {pool, sauna}, {garden}, 1, {garden, sauna}},
        {"others haven't got it", {sauna}, {garden}, 1, {garden, sauna}},
    };
    empty.setServerIp(u"10.0.0.2"_s);
    for (const auto &expected : cases) {
        SCOPED_TRACE(expected.what);
        for (const MeterChoice choice : {MeterChoice::Cancel, MeterChoice::Join}) {
            changed.setInterfaces({garden, car});
            other.setInterfaces(expected.there);
            int questions = 0;
            SetMeterInterfaces(project, {&changed}, expected.edited, [&] {
                ++questions;
                return choice;
            });
            EXPECT_EQ(questions, expected.questions);
            const bool isLeft = questions > 0 && choice == MeterChoice::Cancel;
            EXPECT_EQ(other.interfaces(), isLeft ? expected.there : expected.joined);
            EXPECT_EQ(changed.interfaces(), isLeft ? Interfaces({garden, car}) : expected.joined);
        }
    }
}

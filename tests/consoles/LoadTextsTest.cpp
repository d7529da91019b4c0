#include "consoles/loads/LoadTexts.h"

#include "../objects/DeviceTest.h"
#include "objects/household/ElettroDLNK.h"
#include "project/Tariffs.h"

using namespace Qt::StringLiterals;

TEST(LoadTextsTest, TellForHowLongALoadIsForced)
{
    const QHash<int, QString> times = {
        {1, u"10'"_s}, {5, u"50'"_s}, {6, u"1h 0'"_s}, {9, u"1h 30'"_s}, {254, u"42h 20'"_s}};
    for (const auto &[steps, text] : times.asKeyValueRange())
        EXPECT_EQ(forcingTime(steps), text);
}

class ConsumptionTest : public DeviceTest
{
protected:
    ConsumptionTest() { load->setActuatorType(ElettroDLNK::Managed); }

    QString written(const Tariff *tariff = nullptr) const
    {
        QStringList lines;
        for (const QStringList &row : consumptionTexts(*load, tariff))
            lines.append(row.join(u' ').trimmed());
        return lines.join(u", "_s);
    }

    std::unique_ptr<ElettroDLNK> load = make<ElettroDLNK>();
};

TEST_F(ConsumptionTest, IsPowerAndEnergyOrMoney)
{
    EXPECT_EQ(written(),
        "Power Consumption ??, From ??, Counter 1 (kWh): ??, From ??, Counter 2 (kWh): ??");
    EXPECT_EQ(countersDate(*load), QString());
    receive("*#18*71#0*113*1250##*#18*71#0*72#1*2000*3*3*2024*14*5##"
            "*#18*71#0*72#2*0*29*2*2024*0*0##");
    EXPECT_EQ(written(),
        "Power Consumption 1.25 kW, From 03/03/2024 14:05, Counter 1 (kWh): 2.00, "
        "From 29/02/2024 00:00, Counter 2 (kWh): 0.00");
    EXPECT_TRUE(countersDate(*load).startsWith(u"Update on "));
    Tariff tariff;
    tariff.TariffValue = 0.25;
    EXPECT_EQ(written(&tariff),
        "Power Consumption 0.31 EUR/h, From 03/03/2024 14:05, Counter 1 (EUR): 0.50, "
        "From 29/02/2024 00:00, Counter 2 (EUR): 0.00");
}

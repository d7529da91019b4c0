#include "common/Temperature.h"
#include "simulator/DeviceKind.h"

#include <QRandomGenerator>

using namespace Qt::StringLiterals;

namespace {

/// A temperature probe that belongs to no zone: "outdoor 3 temperature=125" (tenths of a degree).
class OutdoorProbe : public Device
{
public:
    explicit OutdoorProbe(DeviceSettings &settings)
        : m_address(settings.address() + "00"_L1),
          m_temperature(settings.takeNumber(u"temperature"_s, 125))
    {
    }

    QStringList answer(const VelkFrame &request) override
    {
        if (request.where() != m_address)
            return {};
        const QString dimension = request.dimension().toString();
        if (request.who() == u"#1004")
            return {diagnosis(request, m_address, "0043", "0000")};
        return dimension == u"15#1" ? QStringList(temperature()) : QStringList();
    }

    bool changeByItself() override
    {
        m_temperature += QRandomGenerator::global()->bounded(2) ? 1 : -1;
        report(temperature());
        return true;
    }

private:
    QString temperature() const
    {
        return frame("#4", m_address, 15, 1, TemperatureField(m_temperature / 10.0));
    }

    const QString m_address;
    int m_temperature;
};

const DeviceKind::Entry<OutdoorProbe> entry("outdoor", {4});

} // namespace

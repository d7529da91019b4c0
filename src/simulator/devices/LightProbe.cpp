#include "simulator/DeviceKind.h"

#include <QRandomGenerator>

using namespace Qt::StringLiterals;

namespace {

/// Measures the light and sees whether somebody is there: "lightprobe 15 lux=250".
class LightProbe : public Device
{
public:
    explicit LightProbe(DeviceSettings &settings)
        : m_address(settings.address()), m_lux(settings.takeNumber(u"lux"_s, 250))
    {
    }

    QStringList answer(const VelkFrame &request) override
    {
        if (request.who() == u"#24") {
            // Lighting management has the address behind the dimension.
            const bool isMeant = request.dimension() == QString(u"18#" % m_address);
            return isMeant ? QStringList(managementFrame()) : QStringList();
        }
        if (request.where() != m_address)
            return {};
        const QString dimension = request.dimension().toString();
        if (request.who() == u"#1001")
            return {diagnosis(request, m_address, "1234", "00000000")};
        if (dimension == u"5")
            return {frame("#1", m_address, 5, 2)};
        if (dimension == u"6")
            return {lightFrame()};
        if (dimension == u"7")
            return {frame("#1", m_address, 7, 0, 0, 5)}; // Hours, minutes, seconds.
        return {};
    }

    bool changeByItself() override
    {
        if (QRandomGenerator::global()->bounded(2)) {
            m_isSomebodyThere = !m_isSomebodyThere;
            report(frame("1", m_isSomebodyThere ? 34 : 39, m_address));
        } else {
            m_lux = QRandomGenerator::global()->bounded(1000);
            report(lightFrame());
            report(managementFrame());
        }
        return true;
    }

private:
    QString lightFrame() const { return frame("#1", m_address, 6, m_lux); }
    QString managementFrame() const
    {
        return frame("#24", "0#8#00#1000#4", QString(u"18#" % m_address), m_lux);
    }

    const QString m_address;
    int m_lux;
    bool m_isSomebodyThere = false;
};

const DeviceKind::Entry<LightProbe> entry("lightprobe", {1, 24});

} // namespace

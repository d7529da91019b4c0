#include "simulator/DeviceKind.h"

using namespace Qt::StringLiterals;

namespace {

/// A zone of the lighting management: "lightingzone 1 operation=2" (0 stopped, 1 automatic,
/// 2 manual, 3 modified).
class LightingZone : public Device
{
public:
    explicit LightingZone(DeviceSettings &settings)
        : m_address(1000 + settings.address().toInt()),
          m_operation(settings.takeNumber(u"operation"_s, 1))
    {
    }

    QStringList answer(const VelkFrame &request) override
    {
        const bool isMeant =
            request.dimension() == u"17" && request.pieces(2)[0].toInt() == m_address;
        return isMeant ? QStringList(stateFrame()) : QStringList();
    }

    bool changeByItself() override
    {
        m_operation = (m_operation + 1) % 4;
        report(stateFrame());
        return true;
    }

private:
    QString stateFrame() const
    {
        return frame("#24", u"0#8#00#%1#4"_s.arg(m_address), 17, m_operation);
    }

    const int m_address;
    int m_operation;
};

const DeviceKind::Entry<LightingZone> entry("lightingzone", {24});

} // namespace

#include "simulator/DeviceKind.h"

using namespace Qt::StringLiterals;

namespace {

/// An appliance that is detached when too much power is used: "load 5 state=1" (0 detached, 1 on,
/// 2 forced).
class Load : public Device
{
public:
    explicit Load(DeviceSettings &settings)
        : m_address(u'#' + settings.address()), m_state(settings.takeNumber(u"state"_s, 1))
    {
    }

    QStringList answer(const VelkFrame &request) override
    {
        const bool isMeant = request.where().isEmpty() || request.where() == m_address;
        return isMeant ? QStringList(stateFrame()) : QStringList();
    }

    void carryOut(const VelkFrame &command) override
    {
        if (command.where() == m_address)
            setState(command.whatPiece(0).toInt());
    }

    bool changeByItself() override
    {
        setState(m_state == 0);
        return true;
    }

private:
    void setState(int state)
    {
        m_state = state;
        report(stateFrame());
    }

    QString stateFrame() const { return frame("3", m_state, m_address); }

    const QString m_address;
    int m_state;
};

const DeviceKind::Entry<Load> entry("load", {3});

} // namespace

#include "simulator/DeviceKind.h"

using namespace Qt::StringLiterals;

namespace {

/// A door, a window, a detector: "contact 7 on=1".
class Contact : public Device
{
public:
    explicit Contact(DeviceSettings &settings)
        : m_where(u'3' + settings.address()), m_isOn(settings.takeNumber(u"on"_s, 0) != 0)
    {
    }

    QStringList answer(const VelkFrame &request) override
    {
        return request.where() == m_where ? QStringList(stateFrame(Answer)) : QStringList();
    }

    bool changeByItself() override
    {
        m_isOn = !m_isOn;
        report(stateFrame(Event));
        return true;
    }

private:
    enum Occasion { Answer = 0, Event = 1 };

    QString stateFrame(Occasion occasion) const
    {
        return frame("25", u"%1#%2"_s.arg(m_isOn ? 32 : 31).arg(occasion), m_where);
    }

    const QString m_where;
    bool m_isOn;
};

const DeviceKind::Entry<Contact> entry("contact", {25});

} // namespace

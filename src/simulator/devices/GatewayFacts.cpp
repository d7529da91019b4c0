#include "simulator/DeviceKind.h"
#include "toolkit/Clock.h"

#include <QHash>

using namespace Qt::StringLiterals;

namespace {

/// What a gateway says of itself: "gateway 127.0.0.1 model=2 firmware=3.1.21 idcode=77".
class GatewayFacts : public Device
{
public:
    explicit GatewayFacts(DeviceSettings &settings)
        : m_fixed({
            {u"10"_s, settings.address().section(u':', 0, 0).replace(u'.', u'*')},
            {u"11"_s, settings.take(u"mask"_s, u"255.0.0.0"_s).replace(u'.', u'*')},
            {u"12"_s, settings.take(u"mac"_s, u"0.3.80.1.2.3"_s).replace(u'.', u'*')},
            {u"13"_s, settings.take(u"idcode"_s, u"77"_s)},
            {u"15"_s, settings.take(u"model"_s, u"2"_s)},
            {u"16"_s, settings.take(u"firmware"_s, u"3.1.21"_s).replace(u'.', u'*')},
        }),
          m_startedAt(Clock::monotonic())
    {
    }

    QStringList answer(const VelkFrame &request) override
    {
        const QString dimension = request.dimension().toString();
        const QString value = m_fixed.value(dimension, changing(dimension));
        return value.isEmpty() ? QStringList()
                               : QStringList(frame("#13", QString(), dimension, value));
    }

    void carryOut(const VelkFrame &command) override
    {
        const auto value = [&](int index) { return command.value(index).toInt(); };
        QDateTime moment = now();
        if (command.dimension() == u"#0") {
            moment.setTime({value(0), value(1), value(2)});
            m_timeZone = command.value(3).toString();
        } else if (command.dimension() == u"#1") {
            moment.setDate({value(3), value(2), value(1)});
        } else {
            return;
        }
        if (!moment.isValid())
            return;
        m_offset = Clock::now().secsTo(moment);
        const QString dimension = command.dimension().mid(1).toString();
        report(frame("#13", QString(), dimension, changing(dimension)));
    }

private:
    QDateTime now() const { return Clock::now().addSecs(m_offset); }

    QString changing(const QString &dimension) const
    {
        if (dimension == u"0")
            return now().toString(u"hh*mm*ss*"_s) + m_timeZone;
        if (dimension == u"1")
            return u"0%1*"_s.arg(now().date().dayOfWeek() % 7) + now().toString(u"dd*MM*yyyy"_s);
        if (dimension != u"19")
            return {};
        const qint64 seconds = (Clock::monotonic() - m_startedAt) / 1000;
        return u"%1*%2*%3*%4"_s.arg(seconds / 86400)
            .arg(seconds / 3600 % 24)
            .arg(seconds / 60 % 60)
            .arg(seconds % 60);
    }

    const QHash<QString, QString> m_fixed; ///< By dimension.
    const qint64 m_startedAt;
    qint64 m_offset = 0; ///< Seconds by which its clock goes before this computer's.
    QString m_timeZone = u"001"_s;
};

const DeviceKind::Entry<GatewayFacts> entry("gateway", {13});

} // namespace

#include "simulator/DeviceKind.h"
#include "simulator/PointAddress.h"
#include "toolkit/Clock.h"

using namespace Qt::StringLiterals;

namespace {

/// "shutter 13", which runs for 20 seconds; "shutter 13 seconds=5 group=2".
class Shutter : public Device
{
public:
    explicit Shutter(DeviceSettings &settings)
        : m_address(settings.address(), settings.take(u"group"_s))
    {
        m_run.setSingleShot(true);
        m_run.setInterval(1000 * settings.takeNumber(u"seconds"_s, 20));
        QObject::connect(&m_run, &Timer::timeout, &m_run, [this] { move(Stop); });
    }

    QStringList answer(const VelkFrame &request) override
    {
        if (!m_address.isCoveredBy(request.where().toString()))
            return {};
        if (request.who() == u"#1001")
            return {diagnosis(request, m_address.text(), "1235", "00000000")};
        return {stateFrame()};
    }

    void carryOut(const VelkFrame &command) override
    {
        const int direction = command.whatPiece(0).toInt();
        if (direction <= Down && m_address.isCoveredBy(command.where().toString()))
            move(direction);
    }

    bool changeByItself() override
    {
        move(m_last == Up ? Down : Up);
        return true;
    }

private:
    enum Direction { Stop = 0, Up = 1, Down = 2 };

    void move(int direction)
    {
        // A command against its movement stops it; the next one turns it.
        const bool isMoving = m_direction != Stop;
        m_direction = isMoving && direction != m_direction ? Stop : direction;
        m_run.stop();
        if (m_direction != Stop) {
            m_last = m_direction;
            m_run.start();
        }
        report(stateFrame());
    }

    QString stateFrame() const { return frame("2", m_direction, m_address.text()); }

    const PointAddress m_address;
    int m_direction = Stop;
    int m_last = Down; ///< Where it moved last.
    Timer m_run;
};

const DeviceKind::Entry<Shutter> entry("shutter", {2});

} // namespace

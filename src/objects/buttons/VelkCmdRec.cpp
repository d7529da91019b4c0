#include "objects/buttons/VelkCmdRec.h"

#include "common/VelkFrame.h"

using namespace Qt::StringLiterals;

VelkCmdRec::VelkCmdRec(const QString &text, bool inPercent) : m_text(text)
{
    const QStringList frames = this->frames();
    if (frames.size() != 1)
        return;
    const VelkFrame frame(frames.first());
    if (frame.count() == 4) {
        Who = frame.field(1).toString();
        Where = frame.field(3).toString();
        m_inPercent = inPercent && Who == u"1";
        readCommand(frame.field(2).toString());
    } else if (inPercent && frame.count() == 6 && frame.who() == u"#1"
        && frame.dimension() == u"#1") {
        Who = u"1"_s;
        Where = frame.where().toString();
        What = QString::number(std::clamp(frame.value(0).toInt() - 100, 0, 100));
        Speed = frame.value(1).toString();
        m_inPercent = IsDimension = true;
    }
    m_isOff = isLight() && What == u"0";
    AltWhat = What != u"0" ? u"0"_s : m_inPercent ? u"100"_s : u"1"_s;
}

void VelkCmdRec::readCommand(const QString &what)
{
    if (!m_inPercent) {
        What = what;
    } else if (what.startsWith("0#"_L1) || what.startsWith("1#"_L1)) {
        What = what.startsWith(u'0') ? u"0"_s : u"100"_s;
        Speed = what.sliced(2);
    }
}

QStringList VelkCmdRec::frames() const
{
    QStringList frames = m_text.split("##"_L1, Qt::SkipEmptyParts);
    for (QString &frame : frames)
        frame += "##"_L1;
    return frames;
}

int VelkCmdRec::level() const
{
    return What.toInt() * (m_inPercent ? 1 : 10);
}

QString VelkCmdRec::frame() const
{
    if (m_inPercent && What != u"0")
        return u"*#1*%1*#1*%2*%3##"_s.arg(Where).arg(What.toInt() + 100).arg(Speed);
    return u"*%1*%2*%3##"_s.arg(Who, What, Where);
}

QString VelkCmdRec::frameAtSpeed() const
{
    return IsDimension && What == u"0" ? u"*1*0#%1*%2##"_s.arg(Speed, Where) : frame();
}

void VelkCmdRec::obeyed(QStringView what)
{
    if (isLight() && What == what)
        std::swap(What, AltWhat);
}

void VelkCmdRec::dimmed(int percent, bool inSteps)
{
    if (!isLight())
        return;
    What = u"0"_s;
    AltWhat = QString::number(m_inPercent ? percent : inSteps ? 1 : std::max(1, percent / 10));
}

void VelkCmdRec::setLevel(int percent)
{
    What = QString::number(m_inPercent ? percent : percent / 10);
    m_text = frame();
    m_isOff = false;
}

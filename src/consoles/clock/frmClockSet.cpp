#include "consoles/clock/frmClockSet.h"

#include "common/Dialogs.h"
#include "common/Formats.h"
#include "common/Language.h"
#include "connection/ClassQBL.h"
#include "connection/ImpiantoQBL20.h"
#include "connection/WebServer.h"
#include "consoles/RunConsoles.h"
#include "objects/household/VelkClock.h"
#include "toolkit/MyButton.h"

using namespace Qt::StringLiterals;

namespace {
constexpr int NotConnected = 222; // A text for the user.

enum Code {
    Send = 57,
    Day = 123,
    Month,
    Year,
    Hour,
    Minutes,
    Title = 140,
    AllGateways = 152,
    Zone = 154,
    ComputerTime = 156,
};

constexpr struct
{
    int label;
    int text;
} headings[] = {{141, 1643}, {153, 1659}, {155, 1660}, {157, 1661}};

QString zoneText(double hours)
{
    const int text = hours == 0 ? 1662 : hours < 0 ? 1663 : 1664;
    return GetLangString(text).replace("%1"_L1, QString::number(std::abs(int(hours))));
}

QList<Adjusters::Row> fields()
{
    return {Adjusters::part(Adjusters::Day, Day, 58, 59),
        Adjusters::part(Adjusters::Month, Month, 60, 61),
        {.label = Year, .up = 62, .down = 63, .least = 2000, .greatest = 2099, .name = 2610},
        Adjusters::part(Adjusters::Hour, Hour, 64, 65),
        Adjusters::part(Adjusters::Minute, Minutes, 66, 67),
        {.label = Zone,
            .up = 150,
            .down = 151,
            .least = -12,
            .greatest = 12,
            .name = 1662,
            .text = zoneText}};
}
} // namespace

frmClockSet::frmClockSet(RunConsoles &run, const QString &)
    : ConsoleWindow(
        u"frmClockSet"_s, u"//synoptic/set_clock/main"_s, u"frmClockSet"_s, &run.mainWindow()),
      m_run(run), m_fields(face(), fields())
{
    connect(&m_fields, &Adjusters::changed, this, [this] { m_isSet = true; });
}

void frmClockSet::openFor(RunConsoles &run, VelkClock &clock)
{
    auto *const console = run.console<frmClockSet>();
    if (clock.WhichData != VelkClock::Gateway)
        return console->CloseMe();
    console->MyObj = &clock;
    const bool isOpen = console->isVisible();
    console->open();
    if (!isOpen)
        console->resetOptions();
    console->m_isSet = false;
    console->LoadData();
}

void frmClockSet::tick()
{
    if (MyObj && !m_isSet)
        LoadData();
}

void frmClockSet::skinLoaded()
{
    for (const auto &[label, text] : headings)
        face().setCaption(label, GetLangString(text));
}

/// Nobody sets every clock because he did so the last time.
void frmClockSet::resetOptions()
{
    for (const int option : {AllGateways, ComputerTime}) {
        if (auto *const button = face().control<MyButton>(option)) {
            button->AppearanceMode = 1;
            button->setToggleValue(false);
        }
    }
}

QDateTime frmClockSet::presentTime() const
{
    const QDateTime now = Clock::now();
    const QDate date = MyObj->GetDate();
    const QTime time = MyObj->GetTime();
    return {date.isValid() ? date : now.date(), time.isValid() ? time : now.time(), Qt::UTC};
}

void frmClockSet::LoadData()
{
    face().setCaption(Title, GetLangString(1642).replace("%1"_L1, MyObj->shownAddress()));
    const QDateTime present = presentTime();
    const QDate date = present.date();
    const QTime time = present.time();
    const std::pair<int, int> values[] = {{Day, date.day()}, {Month, date.month()},
        {Year, date.year()}, {Hour, time.hour()}, {Minutes, time.minute()},
        {Zone, MyObj->GetGMT()}};
    for (const auto &[field, value] : values)
        m_fields.setValue(field, value);
}

bool frmClockSet::isChosen(int option) const
{
    const auto *const button = face().control<MyButton>(option);
    return button && button->ToggleValue();
}

bool frmClockSet::isReached(bool all) const
{
    const Connector connection;
    return std::ranges::any_of(connection->WebServers(), [&](const auto &gateway) {
        return gateway->IsOnLine
            && (all || (gateway->IP == MyObj->ServerIp() && gateway->PwdVelk == MyObj->PwdVelk));
    });
}

QDateTime frmClockSet::chosenTime() const
{
    if (!m_isSet)
        return presentTime();
    const auto field = [this](int label) { return int(m_fields.value(label)); };
    return {QDate(field(Year), field(Month), field(Day)), QTime(field(Hour), field(Minutes)),
        Qt::UTC}; // No hour is missing there.
}

void frmClockSet::setTime()
{
    QDateTime time = Clock::now();
    int zone = GetTimeZoneBias();
    if (!isChosen(ComputerTime)) {
        time = chosenTime();
        zone = int(m_fields.value(Zone));
    }
    if (!time.isValid())
        return tell(GetLangString(Adjusters::InvalidTime), MsgInformation);
    const bool all = isChosen(AllGateways);
    if (!isReached(all))
        return tell(GetLangString(NotConnected));
    if (all)
        m_run.installation().SetDateTimaAllWS(time, zone);
    else
        MyObj->SetDateTime(time, zone);
    CloseMe();
}

void frmClockSet::click(ConsoleFace &, int code, int)
{
    if (code == Send && MyObj)
        setTime();
}

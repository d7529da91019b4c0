/*
 * Turns scenario operations into frames "*0*what*where##" for one module and follows what the
 * module reports back. Commands leave the shown state alone: frameReceived takes the reports, and
 * enter() stores, announces and logs the new state. Beside that state runs m_lesson, the
 * programming that this object itself began: StartScenarioProgramm makes it Wanted, a report 40
 * turns it into GoesOn, and the reported end brings it back to None. The service type of the
 * gateway session has to move with it, to ScenarioService for the lesson and back to normal
 * afterwards.
 */
#include "objects/scenarios/ModScenari.h"

#include "common/Language.h"
#include "objects/BusCall.h"
#include "objects/PropertyRow.h"
#include "protocol/OutgoingFrame.h"

using namespace Qt::StringLiterals;

namespace {
constexpr int NormalService = 0;
// The one result of SendVelkCmd that sendWhat takes as a failure; other negative results count as
// sent.
constexpr int NothingSent = -100;
} // namespace

ModScenari::ModScenari(QObject *parent) : PointDevice(parent)
{
    m_unconfirmed.setSingleShot(true);
    connect(&m_unconfirmed, &Timer::timeout, this, [this] {
        // The session becomes normal again but the lesson stays Wanted. So runEnds still sends a
        // stop, and a late report 40 still brings the session back to ScenarioService.
        if (m_lesson == Lesson::Wanted) // It may never confirm.
            changeService(NormalService);
    });
}

ShownPicture ModScenari::shownPicture() const
{
    switch (m_status) {
    case Programming:
        return {PicturePROGRAMMING, skinFile(u"PROGRAMMING"_s), Look::On};
    case Ready:
        return {PictureREADY, skinFile(u"READY"_s), Look::On};
    case Unknown:
        return {PictureUnknow, skinFile(u"UNKNOWN"_s), Look::Unknown};
    // Off ends here: the state at the start, and after a loss other than that of the gateway.
    default:
        return {PictureOff, skinFile(u"OFF"_s), Look::Off};
    }
}

QString ModScenari::shownText() const
{
    return m_status == Programming ? GetLangString(1506) : PointDevice::shownText();
}

void ModScenari::VerStato(bool send, int &step, int object)
{
    if (send)
        request("*#0*"_L1 % address.where() % "##"_L1, u"PP"_s, step, object);
}

bool ModScenari::StartScenarioProgramm(int ID_Scenario)
{
    // Checked before the session is touched, so a start that is turned down here has nothing to
    // undo.
    if (!isReady())
        return false;
    // What is operated from now on is meant for the lesson, however late the module confirms it.
    changeService(OutgoingFrame::ScenarioService);
    // Scenario 5 gives "*0*40#5*where##". If it can't be sent, the session has to go back at once:
    // m_lesson isn't set yet, so no later report would do it.
    if (!sendWhat(u"40#%1"_s.arg(ID_Scenario), programmingService())) {
        changeService(NormalService);
        return false;
    }
    // From here on the reports and runEnds treat the programming as this object's own. runEnds
    // will stop m_taught, which a report 40 may still replace by another number.
    m_lesson = Lesson::Wanted;
    m_taught = ID_Scenario;
    m_unconfirmed.start(OutgoingFrame::LongestWait);
    return true;
}

bool ModScenari::StopScenarioProgramm(int ID_Scenario)
{
    // m_lesson isn't cleared here: awaitsAnswer stays true until the module reports the end or the
    // connection is lost.
    const bool isSent = sendWhat(u"41#%1"_s.arg(ID_Scenario), programmingService());
    // Only the end of a run of its own sets the session back later.
    if (isSent && m_lesson == Lesson::None)
        changeService(NormalService);
    return isSent;
}

void ModScenari::runEnds()
{
    if (m_lesson != Lesson::None)
        StopScenarioProgramm(m_taught);
}

bool ModScenari::RunScenarioProgramm(int ID_Scenario)
{
    return sendWhat(QString::number(ID_Scenario));
}

bool ModScenari::DeleteSingleScenario(int ID_Scenario)
{
    return sendWhat(u"42#%1"_s.arg(ID_Scenario));
}

bool ModScenari::DeleteAllScenario()
{
    // Without a number behind 42 the command is for all scenarios; DeleteSingleScenario adds "#"
    // and the number.
    return sendWhat(u"42"_s);
}

bool ModScenari::LockModule()
{
    // MSLock doesn't change here but when the module reports 43, or 44 after UnlockModule.
    return sendWhat(u"43"_s);
}

bool ModScenari::UnlockModule()
{
    return sendWhat(u"44"_s);
}

int ModScenari::programmingService() const
{
    // -1 is also the default of sendWhat, so with a suffix in the address the programming commands
    // go out like the ordinary ones.
    return address.suffix().isEmpty() ? OutgoingFrame::ScenarioService : -1;
}

void ModScenari::changeService(int serviceType)
{
    // Server, port and password have to be the same as in sendWhat, or the type would change for
    // another session than the one that carries the commands.
    qbl()->ChangeACTServiceType(ServerIp(), PortIp(), PwdVelk, serviceType);
}

bool ModScenari::sendWhat(const QString &what, int serviceType)
{
    if (!isReady())
        return false;
    const QString frame = "*0*"_L1 % what % u'*' % address.where() % "##"_L1;
    // True means that the command went out, not that the module obeyed; that shows in
    // frameReceived.
    return qbl()->SendVelkCmd(ServerIp(), PortIp(), PwdVelk, frame, 1, serviceType) != NothingSent;
}

void ModScenari::frameReceived(const Delivery &delivery)
{
    const VelkFrame &frame = delivery.frame;
    if (frame.count() < 4 || (frame.who() != u"0" && frame.who() != u"#1001"))
        return;
    const BusCall call(frame.where());
    if (call.whom != BusCall::Point || !address.hears(call, {.plainGroups = -1}))
        return;
    if (frame.who() == u"#1001") {
        keepDiagnostic(frame);
        return;
    }
    switch (frame.whatPiece(0).toInt()) {
    case 40:
        // A report without a number gives 0 here, and m_taught keeps what StartScenarioProgramm
        // put there.
        if (const int scenario = frame.whatPiece(1).toInt(); scenario > 0)
            m_taught = scenario;
        enter(Programming);
        followProgramming(true);
        break;
    case 41: {
        // Has to be read before enter() overwrites m_status. It lets the end of programming begun
        // elsewhere reach followProgramming too, while a 41 from a module that wasn't programming,
        // with no lesson open, has no further effect.
        const bool wasProgramming = m_status == Programming;
        enter(Ready);
        if (m_lesson != Lesson::None || wasProgramming)
            followProgramming(false);
        break;
    }
    case 43:
    case 44:
        MSLock = frame.whatPiece(0) == u"43";
        emit changed();
        break;
    case 45:
    case 46:
        // A lesson that is still Wanted survives 45 and 46, because its report 40 may be yet to
        // come.
        enter(Ready);
        if (m_lesson == Lesson::GoesOn) // It wasn't heard that it ended.
            followProgramming(false);
        break;
    }
}

void ModScenari::followProgramming(bool begins)
{
    // Programming begun elsewhere leaves this session alone, and its end is announced by
    // gatewayProgrammed. The end of a lesson of this object doesn't emit that signal.
    if (m_lesson == Lesson::None) {
        if (!begins)
            emit gatewayProgrammed();
        return;
    }
    // What is operated in this session until the end is what the module learns.
    changeService(begins ? OutgoingFrame::ScenarioService : NormalService);
    m_lesson = begins ? Lesson::GoesOn : Lesson::None;
}

void ModScenari::enter(State state)
{
    // Repeated reports stop here, so they cause neither a second signal nor a second log entry.
    if (state == m_status)
        return;
    m_status = state;
    emit changed();
    if (state == Programming)
        logActivity(u"SCENARIUS"_s, address.logFields(), u"100"_s, {}, u"PROGRAMMING"_s);
    else if (state == Ready)
        logActivity(u"SCENARIUS"_s, address.logFields(), u"0"_s, {}, u"READY"_s);
}

void ModScenari::forgetState(Loss reason)
{
    // The lesson and MSLock are kept here, so a lesson that was begun can still be ended later.
    if (reason == Loss::Gateway) {
        enter(Unknown);
        return;
    }
    // m_unconfirmed may still be running; its handler then finds None and leaves the session
    // alone. Other reasons keep the lesson.
    if (reason == Loss::Connection)
        m_lesson = Lesson::None;
    MSLock = true;
    enter(Off);
}

DocumentRows ModScenari::documentRows()
{
    static constexpr DocumentRow rows[] = {
        {"tipo", "ModScenari", Form::Constant},
        {"index", "Index", Form::Number},
        {"txtetichetta", "Etichetta", Form::Hex},
        {"Configuratore_A", "Configuratore_A", Form::Number},
        {"Configuratore_PL", "Configuratore_PL", Form::Number},
        {"MaskColor", "MaskColor", Form::Number},
        {"ServerIp", "ServerIp", Form::Text},
        {"pwdvelk", "PwdVelk", Form::Text},
        {"tagstring", "TagString", Form::Hex},
        {"TipoIMM", "TipoIMM", Form::Number},
        {"height", "Height", Form::Decimal},
        {"left", "Left", Form::Decimal},
        {"top", "Top", Form::Decimal},
        {"visible", "1", Form::Constant},
        {"azionabile", "Azionabile", Form::Flag},
        {"width", "Width", Form::Decimal},
        {"layer", "WhatsThisHelpID", Form::Decimal},
        {"levelqbl", "LivelloQBL", Form::Decimal},
        {"addinterfaceqbl", "AddInterFaceQBL", Form::Decimal},
        {"invisibleruntime", "InvisibleRunTime", Form::Flag},
        {"addressmode", "AddressMode", Form::Number},
        {"systemaddress", "SystemAddress", Form::Number},
        {"pictureready", "PictureREADY", Form::Picture},
        {"pictureprogramming", "PicturePROGRAMMING", Form::Picture},
        {"pictureunknow", "PictureUnknow", Form::Picture},
    };
    return rows;
}

const PropertyRows &ModScenari::propertyRows()
{
    // Built at the first call and kept, since the caller gets a reference to it.
    static const PropertyRows rows{
        .appearance = Rows::size + Rows::invisible + Rows::notes()
            + Rows::List{{1306, "PICTUREGUASTO", Edit::Window{604}, Rows::always},
                {1984, "PicturePROGRAMMING", Edit::Picture{604, 603}},
                {1983, "PictureREADY", Edit::Picture{604, 603}},
                {1230, "PictureUnknow", Edit::Picture{604, 603}},
                {607, "TipoIMM", Edit::List{ValueLists::PictureSize}},
                {598, "MaskColor", Edit::Colour()}, {564, "Etichetta", Edit::Text()}},
        .configuration = Rows::level + Rows::gateway
            + Rows::List{{621, "Configuratore_PL", Edit::List{ValueLists::Addr9}},
                {622, "Configuratore_A", Edit::List{ValueLists::Digit9}}},
    };
    return rows;
}

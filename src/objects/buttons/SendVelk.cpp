#include "objects/buttons/SendVelk.h"

#include "common/Addresses.h"
#include "common/Program.h"
#include "common/document/DocumentElement.h"
#include "common/document/DocumentLines.h"
#include "objects/BusCall.h"
#include "objects/PropertyRow.h"
#include "objects/buttons/CommandFunction.h"

using namespace Qt::StringLiterals;

constexpr int StepQueue = 2; // Of ClassQBL::SendVelkCmdTAG.

SendVelk::SendVelk(QObject *parent) : CommandButton(parent)
{
    for (const Side side : {Up, Down}) {
        Action &action = this->action(side);
        connect(&action.steps, &HeldSteps::step, this,
            [this, side](const QString &TAG) { sendStep(side, TAG); });
        action.repeat.setInterval(500);
        connect(&action.repeat, &Timer::timeout, this, [this, side] { repeat(side); });
        action.delay.setSingleShot(true);
        connect(&action.delay, &Timer::timeout, this, [this, &action] { sendDelayed(action); });
    }
    // It loses each gateway, but a button for several doesn't hear of that.
    connect(&Sleep::instance(), &Sleep::ended, this, [this] {
        stop();
        emit changed();
    });
    setVELKCMDdwn(u"*1*1*1##"_s);
}

void SendVelk::setVELKCMDdwn(const QString &text)
{
    store(m_down, text);
    emit edited();
}

void SendVelk::setVELKCMDUp(const QString &text)
{
    store(m_up, text);
    emit edited();
}

void SendVelk::store(Action &action, const QString &text)
{
    action.command = VelkCmdRec(text, m_isDimmer100);
    if (&action == &m_down && action.command.isLight())
        m_level = action.command.level();
}

void SendVelk::setIsDimmer100(bool inPercent)
{
    m_isDimmer100 = inPercent;
    setVELKCMDUp(VELKCMDUp());
    setVELKCMDdwn(VELKCMDdwn());
}

int SendVelk::Appearance() const
{
    const int style = CommandButton::Appearance();
    return style == ButtonLook::Form ? 10 : style;
}

CommandButton::Arrangement SendVelk::arrangement() const
{
    if (CMD_Doppio)
        return Arrangement::TwoButtons;
    if (!VediSlider)
        return Arrangement::OneButton;
    return SliderPos == 0 ? Arrangement::SliderAbove : Arrangement::SliderBelow;
}

// Sending

bool SendVelk::canSend() const
{
    return Program::mode().isRun() && m_isOnline;
}

void SendVelk::send(const QString &frame, const QString &TAG)
{
    if (frame.isEmpty())
        return;
    if (SingleIP) {
        command(frame, StepQueue, TAG);
        return;
    }
    for (const auto &target : m_gateways)
        sendTo(*target, frame, TAG);
}

void SendVelk::sendTo(const cServerData &target, const QString &frame, const QString &TAG)
{
    // Without an address its system hasn't been found yet.
    if (!target.RemoteIP.isEmpty()) {
        qbl()->SendVelkCmdTAG(target.RemoteIP, PortIp(), target.RemotePWD, frame, StepQueue, TAG);
    }
}

void SendVelk::sendScript()
{
    if (SingleIP)
        return;
    for (const auto &target : m_gateways) {
        for (const QString &frame : target->CollVELKCMD)
            sendTo(*target, frame);
    }
}

void SendVelk::sendStored(const Action &action)
{
    if (isScript(action)) {
        sendScript();
        return;
    }
    for (const QString &frame : action.command.frames())
        send(frame);
}

void SendVelk::sendPull(const Action &action, PullMode::Moment moment)
{
    if (!isScript(action))
        send(PullMode::text(action.ISPULL, moment, action.command.text()));
    else if (moment == PullMode::Press)
        sendScript();
}

void SendVelk::clickButton(Side side)
{
    const Action &action = this->action(side);
    if (!canSend() || action.EnableReg || action.ISPULL != 0 || action.DelayAction > 0)
        return; // Those act on press and release.
    const bool sendsNext = action.IsCiclico || (side == Down && SeguiDimmer);
    if (sendsNext && !action.command.What.isEmpty())
        send(action.command.frame());
    else
        sendStored(action);
}

void SendVelk::pressButton(Side side, Qt::MouseButton)
{
    if (!canSend())
        return;
    Action &action = this->action(side);
    if (action.DelayAction > 0) {
        if (action.delay.isActive())
            return;
        constexpr int longest = std::numeric_limits<int>::max() / 1000;
        action.delayed = action.command.text();
        action.delay.start(std::min(action.DelayAction, longest) * 1000);
        emit changed();
    } else if (action.ISPULL != 0) {
        sendPull(action, PullMode::Press);
        action.ticks = 0;
        if (PullMode::repeats(action.ISPULL) && !isScript(action))
            action.repeat.start();
    } else if (action.EnableReg) {
        action.steps.press();
    }
}

void SendVelk::interruptButton(Side side)
{
    Action &action = this->action(side);
    const bool hasSent = action.ticks > 0
        || !PullMode::text(action.ISPULL, PullMode::Press, action.command.text()).isEmpty();
    if (!hasSent)
        action.ticks = NothingSent;
}

void SendVelk::releaseButton(Side side)
{
    Action &action = this->action(side);
    const bool wasDimming = action.steps.release();
    const int ticks = std::exchange(action.ticks, 0);
    action.repeat.stop();
    if (wasDimming)
        m_dimsDown = !m_dimsDown;
    if (!canSend() || wasDimming || ticks == NothingSent)
        return;

    if (action.ISPULL != 0) {
        if (action.ISPULL != PullMode::Channels || action.DelayAction == 0)
            sendPull(action, ticks > 0 ? PullMode::Release : PullMode::ShortRelease);
    } else if (action.EnableReg) {
        if ((action.IsCiclico || SeguiDimmer) && !action.command.What.isEmpty())
            send(action.command.frameAtSpeed());
        else
            sendStored(action);
    }
}

void SendVelk::sendStep(Side side, const QString &TAG)
{
    const QString where = (CMD_Doppio ? m_down : action(side)).command.Where;
    const bool isDown = CMD_Doppio ? side == Down : m_dimsDown;
    if (canSend() && !where.isEmpty())
        send(u"*1*%1*%2##"_s.arg(isDown ? 31 : 30).arg(where), TAG);
}

void SendVelk::sendDelayed(Action &action)
{
    if (canSend() && isScript(action)) {
        sendScript();
    } else if (canSend()) {
        send(action.delayed);
        if (action.delayed.startsWith("*25*11"_L1) || action.delayed.startsWith("*25*12"_L1))
            send(PullMode::end(action.delayed));
    }
    emit changed();
}

void SendVelk::repeat(Side side)
{
    Action &action = this->action(side);
    if (!canSend())
        return;
    const auto moment = action.ticks++ == 0 ? PullMode::FirstTick : PullMode::NextTick;
    if (action.ISPULL == PullMode::Channels)
        sendChannels(side);
    else
        sendPull(action, moment);
}

void SendVelk::sendChannels(Side side)
{
    const auto sendChannel = [&](int channel) {
        send(u"*25*%1#%2#%3*%4##"_s.arg(side == Up ? 13 : 14)
                 .arg(channel)
                 .arg(Param2)
                 .arg(action(side).command.Where));
    };
    constexpr int all = 7;
    if (Param1 == all) {
        sendChannel(0);
        return;
    }
    for (const int channel : {1, 2, 3}) {
        if (Param1 & (1 << (channel - 1)))
            sendChannel(channel);
    }
}

// The connection

void SendVelk::stop()
{
    for (Action *action : {&m_up, &m_down}) {
        action->steps.interrupt();
        if (action->repeat.isActive())
            ++action->ticks; // The release to come isn't that of a short press.
        action->repeat.stop();
        action->delay.stop();
    }
    m_dimsDown = false;
}

void SendVelk::connectionOpened()
{
    m_isOnline = true;
    stop();
    CommandButton::connectionOpened();
}

void SendVelk::forgetState(Loss reason)
{
    if (reason == Loss::Gateway && !SingleIP && isConnected())
        return; // Nothing is sent there.
    if (reason != Loss::Refresh) {
        m_isOnline = false;
        stop();
    }
    // What clicks sent next followed the devices of that run.
    if (reason == Loss::Connection) {
        for (const Side side : {Up, Down})
            store(action(side), action(side).command.text());
    }
    CommandButton::forgetState(reason);
}

// The level of a dimmer

CommandButton::Levels SendVelk::levels() const
{
    return m_isDimmer100 ? Levels{1, 100, 1} : Levels{};
}

int SendVelk::level() const
{
    return std::clamp(m_level, levels().least, levels().greatest);
}

void SendVelk::slideTo(int percent)
{
    if (Program::mode().isRun() && m_down.command.takesLevel()) {
        m_level = percent / levels().step * levels().step;
        learnLevel(level());
    }
    emit changed();
}

void SendVelk::learnLevel(int percent)
{
    keepOwn("VELKCMDdwn");
    m_down.command.setLevel(percent);
}

void SendVelk::frameReceived(const Delivery &delivery)
{
    if (!SingleIP)
        return;
    m_up.steps.answered(delivery.TAG);
    m_down.steps.answered(delivery.TAG);

    const VelkFrame &frame = delivery.frame;
    const bool isCommand = frame.who() == u"1";
    const bool isLevel =
        frame.who() == u"#1" && (frame.dimension() == u"1" || frame.dimension() == u"#1");
    const bool follows = (hasSlider() && SeguiDimmer) || m_down.IsCiclico;
    if (follows && (isCommand || isLevel) && isMeant(frame.where()))
        follow(isCommand ? frame.whatPiece(0) : frame.value(0).split(u'#').first());
}

bool SendVelk::isMeant(QStringView where) const
{
    const BusCall call(where);
    return where == m_down.command.Where || isCalledTogether(call, m_down.command.Where)
        || isCalledTogether(call, m_up.command.Where);
}

void SendVelk::follow(QStringView value)
{
    bool isNumber = false;
    const int number = value.toInt(&isNumber);
    if (!isNumber)
        return;
    if (number >= 2 && number <= 10) {
        followLevel(number * 10, true);
    } else if (number > 100 && number <= 200) {
        followLevel(number - 100, false);
    } else if (number == 0 || number == 1 || (number >= 11 && number <= 18) || number == 100) {
        for (Action *action : {&m_up, &m_down}) {
            if (action->IsCiclico)
                action->command.obeyed(number == 100 ? u"0" : value);
        }
    }
}

void SendVelk::followLevel(int percent, bool inSteps)
{
    if (hasSlider() && m_down.command.takesLevel() && (inSteps || m_isDimmer100)) {
        m_level = percent;
        if (SeguiDimmer && !m_down.command.isOff())
            learnLevel(percent);
        emit changed();
    }
    for (Action *action : {&m_up, &m_down}) {
        if (action->IsCiclico)
            action->command.dimmed(percent, inSteps);
    }
}

// Several gateways

void SendVelk::setCmdMultiIP(int isScript)
{
    m_cmdMultiIP = isScript != 0 ? 1 : 0;
    emit edited();
}

void SendVelk::ServerDataSetAll(const ServerDataList &gateways)
{
    m_gateways = gateways;
    emit edited();
}

void SendVelk::ServerDataSet(const std::shared_ptr<cServerData> &gateway)
{
    m_gateways.append(gateway);
    emit edited();
}

bool SendVelk::ResetServerMultiIPFromScript()
{
    for (const auto &gateway : m_gateways) {
        gateway->FromScript = 0;
        gateway->CollVELKCMD.clear();
    }
    emit edited();
    return true;
}

int SendVelk::ValidateCMDMultiIP(const QString &script, bool validateOnly)
{
    const GatewayScript read(script, m_gateways);
    if (read.result() == GatewayScript::Valid && !validateOnly)
        ServerDataSetAll(read.gateways());
    return read.result();
}

bool SendVelk::IsCompatibleMultiIP() const
{
    return !m_down.EnableReg && !m_down.IsCiclico && !SeguiDimmer
        && !(CMD_Doppio && (m_up.EnableReg || m_up.IsCiclico));
}

int SendVelk::refusal(QStringView name, const QVariant &value) const
{
    constexpr int NotWithThisCommand = 2560;
    const bool can = value.toBool() ? IsCompatibleSingleIP() : IsCompatibleMultiIP();
    return name != u"SingleIP" || can ? 0 : NotWithThisCommand;
}

// Documents

namespace {

void writeGateways(const SheetObject &object, DocumentLines &lines)
{
    lines.open("multiip");
    int id = 0;
    for (const auto &gateway : static_cast<const SendVelk &>(object).ServerDataGetAll()) {
        lines.open("server");
        lines.number("id", ++id);
        lines.number("addressmode", gateway->AddressMode);
        lines.text("ServerIp", gateway->RemoteIP);
        lines.text("pwdvelk", gateway->RemotePWD);
        lines.text("systemaddress", gateway->SystemAddress());
        lines.number("fromscript", gateway->FromScript);
        lines.close("server");
    }
    lines.close("multiip");
}

void readGateways(SheetObject &object, const DocumentElement &list)
{
    auto &button = static_cast<SendVelk &>(object);
    button.ServerDataReset();
    for (const DocumentElement &element : list.children) {
        if (!element.is("server"_L1))
            continue;
        const auto text = [&element](QLatin1StringView name) {
            const DocumentElement *child = element.child(name);
            return child ? child->text.toString() : QString();
        };
        auto gateway = std::make_shared<cServerData>();
        gateway->AddressMode = text("addressmode"_L1).toInt();
        gateway->RemoteIP = withoutZeros(text("serverip"_L1));
        gateway->RemotePWD = text("pwdvelk"_L1);
        gateway->setSystemAddress(text("systemaddress"_L1));
        gateway->FromScript = text("fromscript"_L1).toInt();
        // Two spellings of an address would send it everything twice.
        const QString identity = gateway->gateway().identity();
        if (std::ranges::none_of(button.ServerDataGetAll(),
                [&](const auto &known) { return known->gateway().identity() == identity; }))
            button.ServerDataSet(gateway);
    }
    if (button.CmdMultiIP() != 0) // The script alone says which frames each of them gets.
        button.ValidateCMDMultiIP(button.VELKCMDdwn(), false);
}

} // namespace

QList<ServerEntry> SendVelk::gateways() const
{
    if (SingleIP)
        return CommandButton::gateways();
    QList<ServerEntry> targets;
    for (const auto &target : m_gateways) {
        targets.append({target->gateway()});
    }
    return targets;
}

void SendVelk::gatewayFound(int address, const QString &IP)
{
    CommandButton::gatewayFound(address, IP);
    placeTargets(address, IP);
}

void SendVelk::runBegins(const QList<DeviceObject *> &)
{
    placeTargets({}, {});
}

void SendVelk::placeTargets(std::optional<int> system, const QString &IP)
{
    for (auto &target : m_gateways) {
        const GatewayId gateway = target->gateway();
        if (gateway.AddressMode == 0 || (system && gateway.SystemAddress != system))
            continue;
        keepOwn("lcServerData");
        // A copy, since the installer's records are shared.
        target = std::make_shared<cServerData>(*target);
        target->RemoteIP = IP;
    }
}

DocumentRows SendVelk::documentRows()
{
    static constexpr DocumentGroup gateways = {writeGateways, readGateways};
    static constexpr DocumentRow rows[] = {
        {"tipo", "SendVelk", Form::Constant},
        {"index", "Index", Form::Number},
        {"isdimmer100", "IsDimmer100", Form::Flag},
        {"Appearance", "Appearance", Form::Number},
        {"MaskColor", "MaskColor", Form::Number},
        {"BackColordown", "BackColorDown", Form::Number},
        {"BackColorup", "BackColorUp", Form::Number},
        {"Captiondown", "CaptionDown", Form::Hex},
        {"Captionup", "CaptionUp", Form::Hex},
        {"tagstring", "TagString", Form::Hex},
        {"ServerIp", "ServerIp", Form::Text},
        {"pwdvelk", "PwdVelk", Form::Text},
        {"velkcmddown", "VELKCMDdwn", Form::Text},
        {"velkcmdup", "VELKCMDUp", Form::Text},
        {"height", "Height", Form::Decimal},
        {"left", "Left", Form::Decimal},
        {"top", "Top", Form::Decimal},
        {"SliderHeight", "SliderHeight", Form::Number},
        {"PercSliderHeight", "PercSliderHeight", Form::Number},
        {"visible", "1", Form::Constant},
        {"width", "Width", Form::Decimal},
        {"layer", "WhatsThisHelpID", Form::Decimal},
        {"Backover", "Backover", Form::Number},
        {"UseMaskColor", "1", Form::Constant},
        {"CaptionEffect", "CaptionEffect", Form::Number},
        {"ForeColor", "ForeColor", Form::Number},
        {"PicturePosition", "PicturePosition", Form::Number},
        {"Captionalign", "CaptionAlign", Form::Number},
        {"FontBold", "Font.Bold", Form::Flag},
        {"FontItalic", "Font.Italic", Form::Flag},
        {"FontName", "Font.Name", Form::Text},
        {"fontcharset", "FontCharset", Form::Number},
        {"FontSize", "Font.Size", Form::Decimal},
        {"FontStrikethru", "Font.Strikethru", Form::Flag},
        {"FontUnderline", "Font.Underline", Form::Flag},
        {"invisibleruntime", "InvisibleRunTime", Form::Flag},
        {"addressmode", "AddressMode", Form::Number},
        {"systemaddress", "SystemAddress", Form::Number},
        {"singleip", "SingleIP", Form::Flag},
        {"cmdmultiip", "CmdMultiIP", Form::Number},
        {"multiip", "", Form::Group, DocumentRow::None, &gateways},
        {"picturedown", "PictureDown", Form::Picture},
        {"pictureup", "PictureUp", Form::Picture},
        {"VediSlider", "VediSlider", Form::Flag},
        {"SeguiDimmer", "SeguiDimmer", Form::Flag},
        {"CMD_Doppio", "CMD_Doppio", Form::Flag},
        {"IsCiclico", "IsCiclicoDWN", Form::Flag},
        {"IsCiclicoUP", "IsCiclicoUP", Form::Flag},
        {"DelayActionDWN", "DelayActionDWN", Form::Number},
        {"DelayActionUP", "DelayActionUP", Form::Number},
        {"Param1", "Param1", Form::Number},
        {"Param2", "Param2", Form::Number},
        {"SliderPos", "SliderPos", Form::Number},
        {"IsPullDWN", "ISPULLDWN", Form::Number},
        {"IsPullUP", "ISPULLUP", Form::Number},
        {"EnableRegDWN", "EnableRegDWN", Form::Flag},
        {"EnableRegUP", "EnableRegUP", Form::Flag},
    };
    return rows;
}

namespace {
bool hasManyGateways(const QObject &o)
{
    return o.property("SingleIP") == false;
}
bool hasOneGateway(const QObject &o)
{
    return !hasManyGateways(o);
}
int functionName(const QObject &o)
{
    return CommandFunction::of(o.property("VELKCMDdwn").toString(), o.property("Param1").toInt())
        .name;
}
bool hasNoAddress(const QObject &o)
{
    return hasManyGateways(o) || o.property("AddressMode") != 0;
}
bool hasNoSystemAddress(const QObject &o)
{
    return hasManyGateways(o) || o.property("AddressMode") == 0;
}
} // namespace

const PropertyRows &SendVelk::propertyRows()
{
    static const PropertyRows rows{
        .appearance = Rows::size + Rows::invisible
            + Rows::List{{1443, "VediSlider", Edit::YesNo{640, 641}, Rows::always},
                {1444, "SeguiDimmer", Edit::YesNo{640, 641}, Rows::always},
                {1445, "CMD_Doppio", Edit::YesNo{640, 641}, Rows::always},
                {1452, "IsCiclicoDWN", Edit::YesNo{640, 641}, Rows::always, nullptr, "DWN"},
                {1452, "IsCiclicoUP", Edit::YesNo{640, 641}, Rows::always, nullptr, "UP"},
                {1446, "SliderPos", Edit::List{ValueLists::SliderSide}, Rows::always}}
            + Rows::notes()
            + Rows::List{{1438, "CaptionDown", Edit::Text{1024}},
                {1439, "CaptionUp", Edit::Text{1024}}}
            + Rows::buttonLook(1440, 1441)
            + Rows::List{{1253, "Appearance", Edit::List{ValueLists::ButtonStyle}}},
        .configuration = Rows::List{{1449, "COMANDOVELK", Edit::Window{0, functionName}},
            {525, "PwdVelk", Edit::Text{9, "0-9", true}, hasManyGateways},
            {526, "ServerIp", Edit::Address(), hasNoAddress},
            {1934, "SystemAddress", Edit::Number{1, 100000}, hasNoSystemAddress},
            {1931, "AddressMode", Edit::List{ValueLists::AddressMode}, hasManyGateways},
            {2545, "CUSTOMMULTIIP", Edit::Window(), hasOneGateway},
            {2542, "SingleIP", Edit::YesNo{2544, 2543}},
            {1436, "VELKCMDdwn", Edit::Command(), Rows::always},
            {1437, "VELKCMDUp", Edit::Command(), Rows::always}},
    };
    return rows;
}

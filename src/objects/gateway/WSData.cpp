#include "objects/gateway/WSData.h"

#include "common/Dialogs.h"
#include "common/GatewayModel.h"
#include "common/Language.h"
#include "common/OtherPrograms.h"
#include "objects/PropertyRow.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

QString labelled(int label, const QString &value = GetLangString(884))
{
    return GetLangString(label) % u' ' % value;
}

/// The first values of an answer, or none when it has fewer.
QStringList firstValues(const VelkFrame &answer, int count)
{
    QStringList values;
    for (int i = 0; i < count; ++i)
        values.append(answer.value(i).toString());
    return values.contains(QString()) ? QStringList() : values;
}

/// The same behind their label, or nothing.
QString labelled(int label, const VelkFrame &answer, int count)
{
    const QStringList values = firstValues(answer, count);
    return values.isEmpty() ? QString() : labelled(label, values.join(u'.'));
}

QString labelledMac(const VelkFrame &answer)
{
    QStringList bytes = firstValues(answer, 6);
    for (QString &byte : bytes)
        byte = u"%1"_s.arg(byte.toInt(), 2, 16, '0'_L1).toUpper();
    return bytes.isEmpty() ? QString() : GetLangString(881) % bytes.join(u'-');
}

} // namespace

WSData::Facts::Facts()
    : IP(labelled(880)), MASK(labelled(879)), MAC(labelled(881)), IDCODE(labelled(882)),
      TIPO(labelled(883)), VERFRW(labelled(885))
{
}

WSData::WSData(QObject *parent) : LabelledDevice(u"Web Server"_s, parent)
{
    m_timer.setInterval(1000);
    connect(&m_timer, &Timer::timeout, this, &WSData::askWhenDue);
}

QString WSData::Ora() const
{
    return facts.clock.hasTime ? facts.clock.now().toString(u"hh:mm:ss"_s) : u"--,--,--"_s;
}

QString WSData::Data() const
{
    return facts.clock.hasDate ? facts.clock.now().toString(u"dd/MM/yyyy"_s) : u"--/--/----"_s;
}

void WSData::setDisabled(bool disabled)
{
    m_disabled = disabled;
    show(disabled ? Look::Off : Look::On);
}

void WSData::joinGateway(ServerEntry &gateway)
{
    gateway.Etichetta = Etichetta;
    // Of several objects for one gateway only the first asks it.
    setDisabled(!isMaster());
    gatewaySilenced();
}

void WSData::gatewayIdentified(const QList<int> &)
{
    DisableRic = false;
    LastRun = {};
}

void WSData::gatewayOnline()
{
    if (!m_disabled)
        show(Look::On);
    LastRun = {};
    m_timer.start();
}

void WSData::forgetState(Loss reason)
{
    if (reason == Loss::Gateway)
        facts.clock = {}; // It would go on by itself.
    else
        facts = {}; // The next run may be with another gateway.
    if (reason == Loss::Refresh) {
        LastRun = {};
        return;
    }
    show(m_disabled || reason == Loss::Connection ? Look::Off : Look::Unknown);
    m_timer.stop();
}

void WSData::askWhenDue()
{
    static constexpr int seconds[] = {0, 60, 120, 180, 300, 600, 900, 1800, 3600};
    if (m_disabled || DisableRic || TimeRefresh <= 0 || TimeRefresh >= int(std::size(seconds)))
        return;
    const QDateTime now = Clock::now();
    const bool isFirst = !LastRun.isValid();
    // The computer's clock may have been set back.
    if (!isFirst && std::abs(LastRun.secsTo(now)) < seconds[TimeRefresh])
        return;

    const struct
    {
        int dimension;
        bool isWanted;
    } questions[] = {{15, isFirst}, {10, isFirst && VediIP}, {12, isFirst && VediMAC},
        {11, isFirst && VediMASK}, {13, isFirst}, {16, isFirst}, {27, isFirst}, {0, true},
        {1, true}, {19, true}};
    for (const auto &question : questions) {
        if (question.isWanted && ask(u"*#13**%1##"_s.arg(question.dimension)))
            LastRun = now;
    }
}

void WSData::frameReceived(const Delivery &delivery)
{
    const VelkFrame &answer = delivery.frame;
    if (answer.who() != u"#13" || answer.count() < 5)
        return;
    const QString first = answer.value(0).toString();
    const auto number = [&answer](int index) { return answer.value(index).toInt(); };
    // Who sets the clock writes "#0" and "#1".
    switch (answer.dimension().toString().remove(u'#').toInt()) {
    case 0:
        if (const QTime time(number(0), number(1), number(2)); time.isValid())
            facts.clock.setTime(time);
        break;
    case 1:
        if (const QDate date(number(3), number(2), number(1)); date.isValid())
            facts.clock.setDate(date);
        break;
    case 10:
        facts.IP = labelled(880, answer, 4);
        break;
    case 11:
        facts.MASK = labelled(879, answer, 4);
        break;
    case 12:
        facts.MAC = labelledMac(answer);
        break;
    case 13:
        facts.IDCODE = first.toInt() != 0 ? labelled(882, first) : QString();
        break;
    case 15: {
        const QString model = GatewayModel(first.toInt());
        facts.TIPO = model.isEmpty() ? labelled(883) : labelled(883, model);
        break;
    }
    case 16:
        facts.VERFRW = labelled(885, answer, 3);
        break;
    case 19:
        facts.UPTIME = firstValues(answer, answer.count() - 4).join(u':');
        break;
    }
}

void WSData::NavigatortoHomePage()
{
    static const QRegularExpression hostName(u"^[A-Za-z0-9][A-Za-z0-9.-]*$"_s);
    if (ServerIp().isEmpty() || (AddressMode == 1 && !UPNPResolved()))
        return;
    if (hostName.match(ServerIp()).hasMatch())
        OpenUrlInBrowser(ServerIp());
    else
        tell(GetLangString(PageNotOpen) + u'\n' + ServerIp());
}

DocumentRows WSData::documentRows()
{
    static constexpr DocumentRow rows[] = {
        {"tipo", "webserver", Form::Constant},
        {"index", "Index", Form::Number},
        {"ServerIp", "ServerIp", Form::Text},
        {"pwdvelk", "PwdVelk", Form::Text},
        {"tagstring", "TagString", Form::Hex},
        {"attivo", "Attivo", Form::Flag},
        {"timerefresh", "TimeRefresh", Form::Number},
        {"homepagepresent", "HomePagepresent", Form::Flag},
        {"txtetichetta", "Etichetta", Form::Hex},
        {"TipoIMM", "TipoIMM", Form::Number},
        {"MaskColor", "MaskColor", Form::Number},
        {"left", "Left", Form::Decimal},
        {"top", "Top", Form::Decimal},
        {"width", "Width", Form::Decimal},
        {"height", "Height", Form::Decimal},
        {"visible", "1", Form::Constant},
        {"layer", "WhatsThisHelpID", Form::Number},
        {"invisibleruntime", "InvisibleRunTime", Form::Flag},
        {"addressmode", "AddressMode", Form::Number},
        {"systemaddress", "SystemAddress", Form::Number},
        {"pictureon", "PictureOn", Form::Picture},
        {"pictureoff", "PictureOff", Form::Picture},
        {"pictureunknow", "PictureUnknow", Form::Picture},
        {"vediip", "VediIP", Form::Flag, DocumentRow::ReadOnly},
        {"vedimac", "VediMAC", Form::Flag, DocumentRow::ReadOnly},
        {"vedimask", "VediMASK", Form::Flag, DocumentRow::ReadOnly},
    };
    return rows;
}

const PropertyRows &WSData::propertyRows()
{
    static const PropertyRows rows{
        .appearance = Rows::size + Rows::invisible + Rows::notes()
            + Rows::List{{530, "Etichetta", Edit::Label{1024}}} + Rows::states,
        .configuration = Rows::gateway
            + Rows::List{{2506, "HomePagepresent", Edit::YesNo{2507, 2508}},
                {527, "TimeRefresh", Edit::List{ValueLists::Refresh}}},
    };
    return rows;
}

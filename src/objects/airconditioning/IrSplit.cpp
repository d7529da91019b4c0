#include "objects/airconditioning/IrSplit.h"

#include "common/Addresses.h"
#include "common/document/DocumentElement.h"
#include "common/document/DocumentLines.h"
#include "objects/PropertyRow.h"
#include "objects/airconditioning/IrModelLibrary.h"
#include "toolkit/Numbers.h"

using namespace Qt::StringLiterals;

namespace {
bool holds(const IrModel &model, const QString &GUID)
{
    return !model.modes.isEmpty() && model.ID_MODEL.compare(GUID, Qt::CaseInsensitive) == 0;
}
} // namespace

IrSplit::IrSplit(QObject *parent) : LabelledDevice(u"IrSplit"_s, parent) { }

int IrSplit::zone() const
{
    return JoinDigits({Configuratore_ZA, Configuratore_ZB});
}

void IrSplit::setAddress(int &part, int value)
{
    if (value < 0 || value > std::numeric_limits<qint16>::max())
        return;
    part = value;
    emit edited();
}

QString IrSplit::where() const
{
    return u"3#%1#%2"_s.arg(zone()).arg(Configuratore_N);
}

bool IrSplit::ReloadConfig(const QString &GUID)
{
    IrModelLibrary library;
    if (!library.isThere())
        return holds(m_model, GUID);
    const std::optional<IrModel> known = library.model(GUID);
    if (known)
        m_model = *known;
    return known.has_value();
}

void IrSplit::SetSingleConfig(const IrModel &model, int mode, const cIrSplitConfig &config)
{
    if (m_model.modes.isEmpty())
        m_model = model;
    if (!m_model.modes.contains(mode))
        m_model.modes.insert(mode, config);
}

bool IrSplit::MakeSetUp(int Mode, int Temp, int Speed, int Swing)
{
    if (!qbl()->isNetwork())
        return false;
    if (Mode < 0 && Temp < 0 && Speed < 0 && Swing < 0)
        return true;
    // A unit that starts gets all its settings, and automatic mode has no temperature of its own.
    const bool isOff = running.Mode == 0;
    if (isOff || Mode == 5)
        Temp = running.Temp > 0 ? running.Temp : 200;
    if (isOff)
        Speed = Swing = 0;

    const auto field = [](int value) { return value < 0 ? QString() : QString::number(value); };
    command(u"*#4*%1*#22*%2*%3*%4*%5##"_s.arg(
        where(), field(Mode), field(Temp), field(Speed), field(Swing)));
    return true;
}

void IrSplit::VerStato(bool send, int &step, int object)
{
    if (!qbl()->isNetwork())
        return;
    show(Look::Unknown);
    if (send)
        request("*#4*"_L1 % where() % "*22##"_L1, u"TERMO"_s, step, object);
}

void IrSplit::frameReceived(const Delivery &delivery)
{
    const VelkFrame &frame = delivery.frame;
    if (frame.who() != u"#4" || frame.where() != where() || frame.dimension() != u"22")
        return;
    int position = 0;
    for (int *value : {&running.Mode, &running.Temp, &running.Speed, &running.Swing}) {
        const QStringView field = frame.value(position++);
        if (!field.isEmpty())
            *value = RoundEven(LeadingNumber(field)).value_or(*value);
    }
    show(Look::On);
    emit changed();
}

void IrSplit::forgetState(Loss reason)
{
    running = {-1, -1, -1, -1};
    show(reason == Loss::Connection ? Look::Off : Look::Unknown);
    emit changed();
}

// Documents

namespace {

/// A project brings the abilities of its models along, for computers whose library lacks them.
void writeModes(const SheetObject &object, DocumentLines &lines)
{
    const auto &unit = static_cast<const IrSplit &>(object);
    if (unit.GUID_Config.isEmpty())
        return;
    const IrModel own = holds(unit.model(), unit.GUID_Config) ? unit.model() : IrModel();
    const IrModel model = IrModelLibrary().model(unit.GUID_Config).value_or(own);
    for (const auto &[number, mode] : model.modes.asKeyValueRange()) {
        DocumentLines::Attributes attributes = {
            {"id_mode", QByteArray::number(number)},
            {"id_brand", DocumentLines::escaped(model.ID_BRAND)},
            {"describrand", UnicodeToHex(model.DescriBrand)},
            {"id_model", DocumentLines::escaped(model.ID_MODEL)},
            {"descrimodel", UnicodeToHex(model.DESCRI)},
            {"protect", QByteArray::number(model.PROTECT)},
        };
        for (const auto &column : cIrSplitConfig::columns)
            attributes.append(
                {QByteArray(column.name).toLower(), QByteArray::number(mode.*column.value)});
        lines.attributes("modecaps", attributes);
    }
}

void readMode(SheetObject &object, const DocumentElement &element)
{
    const auto number = [&element](
                            QLatin1StringView name) { return LeadingInt(element.attribute(name)); };
    if (element.attribute("id_mode"_L1).isEmpty())
        return;
    const IrModel model = {element.attribute("id_model"_L1).toString(),
        HexToUnicodeStr(element.attribute("descrimodel"_L1)),
        element.attribute("id_brand"_L1).toString(),
        HexToUnicodeStr(element.attribute("describrand"_L1)), number("protect"_L1) != 0};
    cIrSplitConfig mode;
    for (const auto &column : cIrSplitConfig::columns)
        mode.set(column, number(QLatin1StringView(column.name)));
    static_cast<IrSplit &>(object).SetSingleConfig(model, number("id_mode"_L1), mode);
}

} // namespace

DocumentRows IrSplit::documentRows()
{
    static constexpr DocumentGroup modes = {writeModes, readMode};
    static constexpr DocumentRow rows[] = {
        {"tipo", "IrSplit", Form::Constant},
        {"index", "Index", Form::Number},
        {"txtetichetta", "Etichetta", Form::Hex},
        {"MaskColor", "MaskColor", Form::Number},
        {"ServerIp", "ServerIp", Form::Text},
        {"pwdvelk", "PwdVelk", Form::Text},
        {"tagstring", "TagString", Form::Hex},
        {"TipoIMM", "TipoIMM", Form::Number},
        {"height", "Height", Form::Decimal},
        {"left", "Left", Form::Decimal},
        {"top", "Top", Form::Decimal},
        {"visible", "1", Form::Constant},
        {"width", "Width", Form::Decimal},
        {"layer", "WhatsThisHelpID", Form::Decimal},
        {"invisibleruntime", "InvisibleRunTime", Form::Flag},
        {"addressmode", "AddressMode", Form::Number},
        {"systemaddress", "SystemAddress", Form::Number},
        {"configuratore_za", "Configuratore_ZA", Form::Number},
        {"configuratore_zb", "Configuratore_ZB", Form::Number},
        {"configuratore_n", "Configuratore_N", Form::Number},
        {"guid_config", "GUID_Config", Form::Text},
        {"modecaps", "", Form::Group, DocumentRow::None, &modes},
        {"pictureunknown", "PictureUNKNOWN", Form::Picture},
        {"pictureon", "PictureOn", Form::Picture},
        {"pictureoff", "PictureOff", Form::Picture},
    };
    return rows;
}

const PropertyRows &IrSplit::propertyRows()
{
    static const PropertyRows rows{
        .appearance = Rows::size + Rows::invisible + Rows::notes() + Rows::switched,
        .configuration = Rows::gateway
            + Rows::List{{2156, "CUSTOMIRSPLIT", Edit::Window()},
                {2325, "Configuratore_N", Edit::List{ValueLists::Addr15}},
                {2324, "Configuratore_ZB", Edit::List{ValueLists::Addr9}},
                {2323, "Configuratore_ZA", Edit::List{ValueLists::Addr9}}},
    };
    return rows;
}

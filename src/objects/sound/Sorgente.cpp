#include "objects/sound/Sorgente.h"

#include "common/Language.h"
#include "common/Windows1252.h"
#include "common/document/DocumentElement.h"
#include "common/document/DocumentLines.h"
#include "objects/PropertyRow.h"
#include "toolkit/Clock.h"
#include "toolkit/Numbers.h"

using namespace Qt::StringLiterals;

namespace {

/// The characters whose codes an answer holds behind its dimension.
QString textIn(const VelkFrame &frame)
{
    QByteArray codes;
    for (int i = 4; i < frame.count(); ++i) {
        const auto code = RoundEven(wholeNumber(frame.field(i)).value_or(-1));
        if (code && *code >= 0 && *code <= 255)
            codes += char(std::max<int>(*code, ' ')); // Lower ones only arrange the text.
    }
    return fromWindows1252(codes);
}

} // namespace

Sorgente::Sorgente(QObject *parent) : SoundDevice(u"Sonda"_s, parent)
{
    for (int i = 0; i < MaxSorgentiMM; ++i)
        m_sources[i].Descri = GetLangString(2004).replace("%1"_L1, QString::number(i + 1));
    for (int i = 0; i < MaxAmbientiMM; ++i)
        m_rooms[i] = GetLangString(2005).replace("%1"_L1, QString::number(i + 1));
}

void Sorgente::setSystemType(int type)
{
    if (type == m_type)
        return;
    m_type = type;
    LoadSkin();
    emit edited();
}

QString Sorgente::skinKey() const
{
    return isMatrix() ? u"multichn_sound_source"_s : SoundDevice::skinKey();
}

MMSource *Sorgente::source(int IdSource)
{
    return IdSource >= 1 && IdSource <= MaxSorgentiMM ? &m_sources[IdSource - 1] : nullptr;
}

const MMSource *Sorgente::GetMMSource(int IdSource) const
{
    return const_cast<Sorgente *>(this)->source(IdSource);
}

bool Sorgente::SetMMSource(
    int IdSource, bool EnabledSource, const QString &DescriSource, int TypeSource)
{
    MMSource *const changed = source(IdSource);
    if (!changed)
        return false;
    changed->Enabled = EnabledSource;
    changed->Descri = DescriSource;
    changed->TypeSource = TypeSource;
    emit edited();
    return true;
}

std::optional<QString> Sorgente::GetMMAmbiente(int IdAmbiente) const
{
    if (IdAmbiente < 1 || IdAmbiente > MaxAmbientiMM)
        return {};
    return m_rooms[IdAmbiente - 1];
}

bool Sorgente::SetMMAmbiente(int IdAmbiente, const QString &DescriAmbiente)
{
    if (IdAmbiente < 1 || IdAmbiente > MaxAmbientiMM)
        return false;
    m_rooms[IdAmbiente - 1] = DescriAmbiente;
    emit edited();
    return true;
}

// Commands

QString Sorgente::matrixWhere(int NumSourceMM) const
{
    return "2#"_L1 % QString::number(isMatrix() ? NumSourceMM : Canale);
}

Tuner *Sorgente::tunerFor(int NumSourceMM)
{
    if (!isOnline())
        return nullptr;
    if (!isMatrix())
        return &m_tuner;
    MMSource *const chosen = source(NumSourceMM);
    return chosen ? &chosen->tuner : nullptr;
}

void Sorgente::sendWhat(const char *matrixWhat, const char *plainWhat, int NumSourceMM)
{
    if (isMatrix())
        command(u"*22*%1*%2##"_s.arg(QLatin1StringView(matrixWhat), matrixWhere(NumSourceMM)));
    else
        command(u"*16*%1*%2##"_s.arg(QLatin1StringView(plainWhat), plainWhere()));
}

void Sorgente::ChangeSourse()
{
    if (isOnline())
        command(u"*16*23*100##"_s);
}

void Sorgente::SetSource()
{
    if (!isOnline())
        return;
    m_tuner.text.clear();
    command("*16*3*"_L1 % plainWhere() % "##"_L1);
}

void Sorgente::ONSourceMM(int NumSourceMM)
{
    if (isMatrix() && tunerFor(NumSourceMM))
        command(u"*22*1#4#1#2#%1##"_s.arg(NumSourceMM));
}

void Sorgente::UpdateFreq(int NumSourceMM)
{
    if (!tunerFor(NumSourceMM))
        return;
    if (isMatrix())
        command("*#22*"_L1 % matrixWhere(NumSourceMM) % "*5##"_L1);
    else
        command("*#16*"_L1 % plainWhere() % "*6##"_L1);
}

void Sorgente::ScanFreq(int Direction, int Mode, int NumSourceMM)
{
    Tuner *const tuner = tunerFor(NumSourceMM);
    if (!tuner || (Direction != Up && Direction != Down))
        return;
    const bool up = Direction == Up;
    if (Mode == Search) {
        tuner->seek(up);
        sendWhat(up ? "5" : "6", up ? "5000" : "5100", NumSourceMM);
    } else if (Mode == Step) {
        if (!isMatrix())
            tuner->text.clear();
        sendWhat(up ? "5#1" : "6#1", up ? "5001" : "5101", NumSourceMM);
        // Shown until the tuner tells where it is.
        tuner->step(up, !isMatrix());
    }
}

void Sorgente::ChangeStation(int Direction, int NumSourceMM)
{
    Tuner *const tuner = tunerFor(NumSourceMM);
    if (!tuner)
        return;
    tuner->text.clear();
    if (Direction == Up)
        sendWhat("9", "6001", NumSourceMM);
    else if (Direction == Down)
        sendWhat("10", "6101", NumSourceMM);
}

void Sorgente::SetStation(int Numstation, int NumSourceMM)
{
    Tuner *const tuner = tunerFor(NumSourceMM);
    if (!tuner)
        return;
    if (!isMatrix())
        tuner->text.clear();
    if (isMatrix() || Numstation >= 6)
        command(u"*#22*%1*#6*%2##"_s.arg(matrixWhere(NumSourceMM)).arg(Numstation));
    else
        command(u"*#16*%1*#7*%2##"_s.arg(plainWhere()).arg(Numstation));
}

void Sorgente::SaveFreq(int NumberChannel, int NumSourceMM)
{
    if (!tunerFor(NumSourceMM))
        return;
    if (isMatrix() || NumberChannel >= 6)
        command(u"*22*33#%1*%2##"_s.arg(NumberChannel).arg(matrixWhere(NumSourceMM)));
    else
        command(u"*#16*%1*#10*%2##"_s.arg(plainWhere()).arg(NumberChannel));
}

void Sorgente::UpdateAmb()
{
    if (isMatrix() && isOnline())
        command(u"*#22*6*13##"_s);
}

void Sorgente::askActiveSource()
{
    ask(u"*#16*100*5##"_s);
}

void Sorgente::SetMMAmb(int NumSourceMM, int AmbienteMM)
{
    if (isMatrix() && tunerFor(NumSourceMM))
        command(u"*22*35#4#%1#%2*3#%1#0##"_s.arg(AmbienteMM).arg(NumSourceMM));
}

// Requests

void Sorgente::GetDiagnostic()
{
    const auto askFor = [this](int number) {
        if (ask(u"*#1022*2#%1*7##"_s.arg(number)))
            diagnostics.DateDiagnostic = Clock::now();
    };
    if (!isMatrix())
        return askFor(Canale);
    for (int i = 1; i <= MaxSorgentiMM; ++i) {
        if (source(i)->Enabled)
            askFor(i);
    }
}

std::optional<QString> Sorgente::identity() const
{
    return isMatrix() ? u"matrix"_s : QString::number(Canale);
}

QList<AddressPart> Sorgente::addressParts() const
{
    if (!isMatrix())
        return SoundDevice::addressParts();
    QList<AddressPart> parts;
    for (int k = 1; k <= MaxSorgentiMM; ++k) {
        const MMSource &source = *GetMMSource(k);
        if (source.Enabled)
            parts.append({GetLangString(2575), u"%1 %2"_s.arg(k).arg(source.Descri)});
    }
    return parts;
}

void Sorgente::VerStato(bool send, int &step, int object)
{
    if (!send || Disabled)
        return;
    QStringList requests;
    if (isMatrix()) {
        requests = {u"*#22*6*12##"_s, u"*#22*6*13##"_s, u"*#22*6*6##"_s, u"*#22*6*5##"_s};
        for (int i = 1; i <= MaxSorgentiMM; ++i) {
            if (source(i)->Enabled && source(i)->TypeSource == Radio)
                requests += {u"*#1022*2#%1*4##"_s.arg(i), u"*22*31*2#%1##"_s.arg(i)};
        }
    } else if (isTuner()) {
        requests = {"*#1022*"_L1 % matrixWhere(0) % "*4##"_L1,
            "*#16*"_L1 % plainWhere() % "*7##"_L1, "*#16*"_L1 % plainWhere() % "*6##"_L1};
    }
    for (const QString &frame : std::as_const(requests))
        request(frame, u"DIFF"_s, step, object);
}

// Reports

void Sorgente::frameReceived(const Delivery &delivery)
{
    const VelkFrame &frame = delivery.frame;
    if (frame.who() == u"#1022")
        followDiagnostic(frame);
    else if (isMatrix())
        followMatrix(frame);
    else if (frame.who() == u"16")
        followSwitch(frame);
    else if (frame.who() == u"#16" && LeadingInt(frame.where()) == 100 + Canale)
        followPlain(frame);
}

void Sorgente::followSwitch(const VelkFrame &frame)
{
    const int number = LeadingInt(frame.where()) - 100;
    const bool isOn = frame.what() == u"3" || frame.what() == u"0";
    if (isOn && number > 0)
        m_activeSource = number;
    if (number != Canale || (!isOn && frame.what() != u"13"))
        return;
    show(isOn ? Look::On : Look::Off);
    if (isOn && isTuner() && !Disabled)
        command("*16*101*"_L1 % plainWhere() % "##"_L1, 3);
}

void Sorgente::followPlain(const VelkFrame &frame)
{
    const QStringView first = frame.value(0);
    if (frame.dimension() == u"8") {
        m_tuner.text = textIn(frame);
        m_tuner.isSeeking = false;
    } else if (frame.count() < 6) {
        return;
    } else if (frame.dimension() == u"6") {
        constexpr double unit = 10; // It tells kilohertz.
        m_tuner.tune(first, 0, LeadingNumber(frame.value(1)) / unit);
        m_tuner.endSearch();
    } else if (frame.dimension() == u"7" && first == u"0") {
        m_tuner.station = LeadingInt(frame.value(1));
    }
}

void Sorgente::followMatrix(const VelkFrame &frame)
{
    if (frame.who() != u"22" && frame.who() != u"#22")
        return;
    const QList<QStringView> address = frame.pieces(frame.hasDimension() ? 2 : 3);
    const int number = LeadingInt(address.last());
    // "3#2#1" is no source but amplifier 2/1.
    const bool isAmplifier = address.size() == 3 && address[0] == u"3";
    if (!source(number) || address.size() > 3 || isAmplifier || !endsWith(address, {2, number}))
        return;
    if (!frame.hasDimension()) {
        const QList<QStringView> what = frame.pieces(2);
        if (what[0] == u"2" && (what.size() == 2 || what.size() == 3))
            giveRoom(LeadingInt(what.last()), number);
        return;
    }
    followValue(number, frame);
}

void Sorgente::followValue(int number, const VelkFrame &frame)
{
    static const QHash<int, int> values{
        {5, 2}, {6, 1}, {10, 1}, {11, 3}, {12, 1}, {13, 1 + MaxAmbientiMM}};
    const int dimension = frame.dimension().toInt();
    const QStringView first = frame.value(0);
    if (first.isEmpty() || frame.count() < 4 + values.value(dimension))
        return;
    MMSource &reporting = *source(number);
    Tuner &tuner = reporting.tuner;
    switch (dimension) {
    case 5:
        tuner.tune(first, 1, LeadingNumber(frame.value(1)));
        return tuner.endSearch();
    case 6:
        tuner.station = LeadingInt(first);
        return;
    case 10:
        tuner.text = textIn(frame);
        tuner.isSeeking = false;
        return;
    case 11:
        tuner.tune(first, 1, LeadingNumber(frame.value(1)));
        tuner.station = LeadingInt(frame.value(2));
        return;
    case 12:
        reporting.State = LeadingInt(first);
        return;
    case 13:
        reporting.RoomMask = 0;
        for (int room = 1; room <= MaxAmbientiMM; ++room) {
            if (frame.value(room) == u"1")
                giveRoom(room, number);
        }
        return;
    }
}

void Sorgente::giveRoom(int room, int IdSource)
{
    if (room < 1 || room > MaxAmbientiMM)
        return;
    const int bit = 1 << (room - 1);
    for (MMSource &each : m_sources)
        each.RoomMask &= ~bit;
    source(IdSource)->RoomMask |= bit;
}

void Sorgente::followDiagnostic(const VelkFrame &frame)
{
    const QList<QStringView> address = frame.pieces(2);
    const int number = LeadingInt(address.last());
    MMSource *const reporting = isMatrix() ? source(number) : nullptr;
    if (address.size() != 3 || !endsWith(address, {5, 2, number})
        || (isMatrix() ? !reporting : number != Canale))
        return;
    if (frame.dimension() == u"4") {
        static const QHash<QString, int> kinds{{u"0"_s, 0}, {u"1"_s, 0}, {u"2"_s, 1}, {u"3"_s, 2}};
        int &kind = reporting ? reporting->NumRadioChannels : m_numRadioChannels;
        kind = kinds.value(frame.value(1).toString(), kind);
    } else if (frame.dimension() == u"7" && !frame.value(0).isEmpty()) {
        if (reporting)
            reporting->Diagnostic = frame.value(0).toString();
        else
            keepDiagnostic(frame);
    }
}

void Sorgente::connectionOpened()
{
    SoundDevice::connectionOpened();
    if (isMatrix())
        show(Look::On);
}

void Sorgente::gatewayOnline()
{
    SoundDevice::gatewayOnline();
    if (isMatrix())
        show(Look::On);
}

void Sorgente::forgetState(Loss reason)
{
    SoundDevice::forgetState(reason);
    m_tuner = {};
    m_activeSource = 0;
    m_numRadioChannels = 0;
    for (MMSource &each : m_sources) {
        each.tuner = {.band = 1};
        each.RoomMask = 0;
        each.State = 0;
        if (reason != Loss::Refresh)
            each.Diagnostic.clear();
    }
}

// The document

namespace {

void writeSources(const SheetObject &object, DocumentLines &lines)
{
    const auto &matrix = static_cast<const Sorgente &>(object);
    for (int i = 1; i <= Sorgente::MaxSorgentiMM; ++i) {
        const MMSource &source = *matrix.GetMMSource(i);
        const QByteArray name = "sourcemm_" + QByteArray::number(i);
        lines.number(name + "_enabled", source.Enabled);
        lines.hex(name + "_descri", source.Descri);
        lines.number(name + "_typesource", source.TypeSource);
    }
}

void readSource(SheetObject &object, const DocumentElement &element)
{
    auto &matrix = static_cast<Sorgente &>(object);
    const QList<QStringView> name = element.name.split(u'_');
    const int number = name.value(1).toInt();
    const MMSource *const source = matrix.GetMMSource(number);
    if (!source)
        return;
    const auto is = [&](QLatin1StringView field) {
        return name.value(2).compare(field, Qt::CaseInsensitive) == 0;
    };
    matrix.SetMMSource(number, is("enabled"_L1) ? element.text.toInt() != 0 : source->Enabled,
        is("descri"_L1) ? element.decodedText() : source->Descri,
        is("typesource"_L1) ? element.text.toInt() : source->TypeSource);
}

void writeRooms(const SheetObject &object, DocumentLines &lines)
{
    const auto &matrix = static_cast<const Sorgente &>(object);
    for (int i = 1; i <= Sorgente::MaxAmbientiMM; ++i)
        lines.hex("ambientemm_" + QByteArray::number(i), *matrix.GetMMAmbiente(i));
}

void readRoom(SheetObject &object, const DocumentElement &element)
{
    static_cast<Sorgente &>(object).SetMMAmbiente(
        element.name.split(u'_').value(1).toInt(), element.decodedText());
}

constexpr DocumentGroup sources{writeSources, readSource};
constexpr DocumentGroup rooms{writeRooms, readRoom};

} // namespace

DocumentRows Sorgente::documentRows()
{
    static constexpr DocumentRow all[] = {
        {"tipo", "Sorgente", Form::Constant},
        {"index", "Index", Form::Number},
        {"MaskColor", "MaskColor", Form::Number},
        {"txtetichetta", "Etichetta", Form::Hex},
        {"tagstring", "TagString", Form::Hex},
        {"ServerIp", "ServerIp", Form::Text},
        {"pwdvelk", "PwdVelk", Form::Text},
        {"canale", "Canale", Form::Number},
        {"tiposorgente", "TipoSorgente", Form::Number},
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
        {"systemtype", "SystemType", Form::Number, DocumentRow::Selector},
        {"sourcemm_", "", Form::Group, DocumentRow::None, &sources},
        {"ambientemm_", "", Form::Group, DocumentRow::None, &rooms},
        {"pictureon", "PictureOn", Form::Picture},
        {"pictureoff", "PictureOff", Form::Picture},
        {"pictureunknow", "PictureUnknow", Form::Picture},
        {"pictureguasto", "PictureGuasto", Form::Picture},
    };
    return all;
}

namespace {
bool isMultichannel(const QObject &o)
{
    return o.property("SystemType") != 0;
}
bool isMonochannel(const QObject &o)
{
    return !isMultichannel(o);
}
} // namespace

const PropertyRows &Sorgente::propertyRows()
{
    static const PropertyRows rows{
        .appearance = Rows::size + Rows::invisible + Rows::notes() + Rows::label(1024) + Rows::fault
            + Rows::states,
        .configuration = Rows::gateway
            + Rows::List{{1308, "TipoSorgente", Edit::List{ValueLists::SourceKind}, isMultichannel},
                {1307, "Canale", Edit::List{ValueLists::Sources}, isMultichannel},
                {2012, "CUSTOMSOURCEMM", Edit::Window{2011}, isMonochannel},
                {2009, "SystemType", Edit::List{{{2010, 0, 2}}}, Rows::always}},
    };
    return rows;
}

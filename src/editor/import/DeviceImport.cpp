#include "editor/import/DeviceImport.h"

#include "common/Language.h"
#include "common/XmlElement.h"
#include "editor/import/ImportedButton.h"
#include "editor/import/ImportedDevice.h"
#include "objects/buttons/SendVelk.h"
#include "project/NewObject.h"
#include "project/Outline.h"
#include "project/Sheet.h"
#include "project/SheetGeometry.h"
#include "toolkit/Members.h"
#include "toolkit/Numbers.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

int tens(const QString &text)
{
    return LeadingInt(text) / 10;
}

int ones(const QString &text)
{
    return LeadingInt(text) % 10;
}

int isSlave(const QString &text)
{
    return text.compare("SLA"_L1, Qt::CaseInsensitive) == 0;
}

/// Whether an actuator is deaf to common calls.
int mode(const QString &text)
{
    const double M = LeadingNumber(text);
    return M == 15 || M == 16 ? 15 : 0;
}

struct Configurator
{
    const char *key;
    const char *property;
    int (*read)(const QString &text) = [](const QString &text) { return LeadingInt(text); };
};

/// How devices become objects.
struct Row
{
    QList<int> kinds;
    const char *array;
    QList<Configurator> configurators = {};
    QList<std::pair<const char *, QVariant>> properties = {};
    bool isOnBus = false; ///< Has groups, a level and an interface.
    bool isLabelled = true;
};

const Row *rowOf(int kind)
{
    static const QList<Configurator> actuator = {
        {"A", "Configuratore_A"}, {"PL", "Configuratore_PL"}, {"M", "Configuratore_M", mode}};
    static const QList<Configurator> sensor = {
        {"A", "Configuratore_A"}, {"PL", "Configuratore_PL"}};
    static const QList<Row> rows = {
        {{1, 7}, "MovimentaW", actuator, {}, true, false},
        {{6}, "AttLuciW", actuator, {}, true, false},
        {{8}, "AttLuciW", actuator, {{"AttMode", 2}}, true, false},
        {{128}, "LuxmetroW", sensor, {{"ShowLux", 1}, {"ShowPresence", 1}}, true, false},
        {{164}, "LuxmetroW", sensor, {{"ShowLux", 1}, {"ShowPresence", 0}}, true, false},
        {{165}, "LuxmetroW", sensor, {{"ShowLux", 0}, {"ShowPresence", 1}}, true, false},
        {{36}, "SondaW",
            {{"ZAZB", "Configuratore_ZA", tens}, {"ZAZB", "Configuratore_ZB", ones},
                {"MOD", "Configuratore_MOD", isSlave}, {"SLA", "Configuratore_SLA"}}},
        {{35}, "CentraleTW"},
        {{11, 12, 13, 14, 109}, "CentraleAILNK"},
        {{39, 40}, "ElettroDLNK", {{"CC", "ADDCarico"}}},
        {{42}, "AmpliW", {{"A", "Configuratore_A"}, {"PF", "Configuratore_PF"}}, {}, false, false},
        {{43}, "SorgenteW", {{"S1", "Canale"}}, {{"TipoSorgente", 1}}},
        {{44, 45}, "SorgenteW", {{"S1", "Canale"}}, {{"TipoSorgente", 2}}},
        {{47, 48, 53, 62, 67, 70}, "pctCameraW", {{"P", "ADDTelecamera"}},
            {{"LevelTelecamera", 2}}},
        {{150}, "pctWsW", {}, {{"Attivo", 1}}},
        {{400, 401, 403, 404, 405, 406, 410}, "SendVelkW", {}, {}, false, false},
    };
    const auto found = std::find_if(
        rows.begin(), rows.end(), [kind](const Row &row) { return row.kinds.contains(kind); });
    return found == rows.end() ? nullptr : &*found;
}

/// The gateway that the devices behind it in the document are reached through.
struct Gateway
{
    QString LAN_IP_ADDRESS;
    QString SYSADDRESS;
    QString LAN_IP_ADDR_TYPE;

    /// Keeps what the element doesn't tell. False for an element that tells nothing.
    bool read(const XmlElement &gateway)
    {
        bool isFound = false;
        for (const XmlElement &device : gateway.children) {
            for (const XmlElement &object : device.children) {
                const ImportedDevice configuration(object);
                for (const auto &[key, value, isParameter] : configuration.entries) {
                    isFound = true;
                    if (key == u"LAN_IP_ADDRESS")
                        LAN_IP_ADDRESS = value;
                    else if (key == u"SYSADDRESS")
                        SYSADDRESS = value;
                    else if (key == u"LAN_IP_ADDR_TYPE")
                        LAN_IP_ADDR_TYPE = value;
                }
            }
        }
        return isFound;
    }

    void bind(SheetObject &object) const
    {
        LetProp(&object, u"AddressMode", LAN_IP_ADDR_TYPE == u"DYNAMIC_IP" ? 1 : 0);
        LetProp(&object, u"ServerIp", LAN_IP_ADDRESS);
        LetProp(&object, u"SystemAddress", SYSADDRESS);
    }
};

void configure(SheetObject &object, const Row &row, const ImportedDevice &device)
{
    for (const auto &[key, property, read] : row.configurators)
        LetProp(&object, QString(property), read(device.value(QString(key))));
    if (!row.isOnBus)
        return;
    QString groups;
    static const QRegularExpression group(u"^G([1-9]|10)$"_s);
    for (const auto &[key, value, isParameter] : device.entries) {
        if (!isParameter && group.match(key).hasMatch())
            groups += u'|' % NumText(LeadingNumber(value));
    }
    LetProp(&object, u"Gruppi", groups.isEmpty() ? groups : groups + u'|');
    LetProp(&object, u"LivelloQBL", device.BUSLEVEL == 4 ? 4 : 3);
    LetProp(&object, u"AddInterFaceQBL", device.I1 * 10 + device.I2);
}

/// One drop: each object lies two steps of the grid below and beside the one before.
class DeviceImport
{
public:
    DeviceImport(Sheet &sheet, const SheetGeometry &geometry, const QPointF &place)
        : m_sheet(sheet), m_geometry(geometry), m_place(place)
    {
    }

    void add(const XmlElement &object)
    {
        const ImportedDevice device(object);
        for (const XmlElement &element : object.children) {
            if (element.is(u"KEYOBJECT"))
                add(LeadingInt(element.text), device);
        }
    }

    Gateway gateway;
    QList<const ObjectKind *> full; ///< Kinds that the sheet can't take more of.

private:
    void add(int kind, const ImportedDevice &device)
    {
        const Row *row = rowOf(kind);
        if (!row)
            return;
        if (kind < 400) {
            if (SheetObject *object = insert(*row, device))
                configure(*object, *row, device);
            return;
        }
        for (int button = 1; button <= (kind == 405 ? 2 : 1); ++button) {
            const auto command = importedCommand(kind, device, button);
            auto *object = command ? static_cast<SendVelk *>(insert(*row, device)) : nullptr;
            if (!object)
                return;
            command->storeIn(*object);
            LetProp(object, u"CaptionDown", device.description);
            if ((*command)[StoredCommand::CMD_Doppio])
                LetProp(object, u"CaptionUp", device.description);
        }
    }

    SheetObject *insert(const Row &row, const ImportedDevice &device)
    {
        const ObjectKind &kind = *ObjectKind::named(QString(row.array));
        SheetObject *object =
            InsertObject(m_sheet, kind, {"", 0, row.properties}, {m_place, m_place}, m_geometry);
        if (!object) {
            if (!full.contains(&kind))
                full.append(&kind);
            return nullptr;
        }
        m_place += QPointF(2, 2) * m_geometry.step();
        gateway.bind(*object);
        LetProp(object, u"TagString", device.description);
        if (row.isLabelled)
            LetProp(object, u"Etichetta", device.description);
        return object;
    }

    Sheet &m_sheet;
    const SheetGeometry &m_geometry;
    QPointF m_place;
};

} // namespace

QString DropConfigElements(
    const QString &path, Sheet &sheet, const SheetGeometry &geometry, const QPointF &place)
{
    const auto document = XmlElement::load(path);
    if (!document || !document->is(u"DRAGGEDELEMENTS"))
        return {};
    DeviceImport import(sheet, geometry, place);
    for (const XmlElement &element : document->children) {
        if (element.is(u"GATEWAY") && !import.gateway.read(element))
            return GetLangString(1954);
        if (!element.is(u"DEVICE"))
            continue;
        for (const XmlElement &object : element.children) {
            if (object.is(u"OBJECT"))
                import.add(object);
        }
    }
    QStringList messages;
    for (const ObjectKind *kind : import.full)
        messages.append(FullSheetText(sheet, *kind));
    return messages.join(u'\n');
}

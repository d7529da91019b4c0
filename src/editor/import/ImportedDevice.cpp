#include "editor/import/ImportedDevice.h"

#include "common/XmlElement.h"
#include "toolkit/Numbers.h"

static void readEntries(
    const XmlElement &conf, bool isParameter, QList<ImportedDevice::Entry> &entries)
{
    QString key;
    for (const XmlElement &element : conf.children) {
        if (element.is(isParameter ? u"PARCONF" : u"KEYCONF"))
            key = element.text;
        else if (element.is(isParameter ? u"PARVALUE" : u"KEYVALUE"))
            entries.append({key, element.text, isParameter});
        else if (element.is(u"KEYPAR"))
            readEntries(element, true, entries);
    }
}

ImportedDevice::ImportedDevice(const XmlElement &object)
{
    for (const XmlElement &element : object.children) {
        if (element.is(u"USERDESCRIPTION"))
            description = element.text;
        else if (element.is(u"BUSLEVEL"))
            BUSLEVEL = LeadingInt(element.text);
        else if (element.is(u"I1"))
            I1 = std::max(0, LeadingInt(element.text));
        else if (element.is(u"I2"))
            I2 = std::max(0, LeadingInt(element.text));
        else if (element.is(u"CONFTABLE")) {
            for (const XmlElement &conf : element.children) {
                if (conf.is(u"CONF"))
                    readEntries(conf, false, entries);
            }
        }
    }
}

QString ImportedDevice::value(QStringView key) const
{
    for (auto entry = entries.rbegin(); entry != entries.rend(); ++entry) {
        if (!entry->isParameter && entry->key == key)
            return entry->value;
    }
    return {};
}

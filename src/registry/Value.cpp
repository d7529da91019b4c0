#include "registry/Value.h"

#include "registry/RegistryObject.h"

using namespace Qt::StringLiterals;

namespace {

int sizeOf(const QVariant &data)
{
    switch (data.typeId()) {
    case QMetaType::QByteArray:
        return int(data.toByteArray().size());
    case QMetaType::QStringList: {
        const QStringList texts = data.toStringList();
        return int(texts.size() * texts.value(0).size());
    }
    case QMetaType::QString:
        return int(data.toString().size());
    default:
        return int(data.metaType().sizeOf());
    }
}

} // namespace

QVariant Value::data()
{
    if (!m_isLoaded && m_autoSet)
        GetValue();
    return m_data;
}

void Value::setData(const QVariant &data)
{
    m_data = data;
    if (m_autoSet)
        SetValue();
}

void Value::setAutoSet(bool on)
{
    m_autoSet = on;
    if (on && !m_isLoaded)
        GetValue();
}

void Value::GetValue()
{
    m_data = m_registry.GetValue(ParentKey, ValueName);
    if (m_data.isValid())
        m_size = sizeOf(m_data);
    m_isLoaded = true;
}

void Value::SetValue()
{
    m_registry.SetValue(ParentKey, ValueName, m_data);
    m_isLoaded = true;
}

QString Value::TypeWord(bool Friendly) const
{
    static const struct
    {
        QString word;
        QString friendly;
    } words[] = {{u"NONE"_s, u"None"_s}, {u"SZ"_s, u"String"_s},
        {u"EXPANDSZ"_s, u"String With Environment Variables"_s}, {u"BINARY"_s, u"Binary"_s},
        {u"DWORD"_s, u"DWord"_s}, {u"DWORD(B)"_s, u"DWord (Big Endian)"_s}, {u"LINK"_s, u"Link"_s},
        {u"MULTISZ"_s, u"Multiple Strings"_s}};
    const auto &[word, friendly] = words[DataType <= rdMultiSZ ? DataType : rdNone];
    return Friendly ? friendly : word;
}

#include "project/BoundRows.h"

#include "common/document/DocumentElement.h"
#include "common/document/DocumentLines.h"
#include "objects/ObjectKind.h"
#include "objects/SheetObject.h"
#include "toolkit/Members.h"
#include "toolkit/Numbers.h"

#include <QMetaProperty>

#include <unordered_map>

using namespace Qt::StringLiterals;

namespace {
/// For all kinds that have the property.
constexpr DocumentRow everyKind[] = {
    {"tagstring", "ToolTipText", Form::Hex, DocumentRow::ReadOnly},
    {"tooltiptext", "ToolTipText", Form::Text, DocumentRow::ReadOnly},
};

template<typename T> T readValue(const QObject &object, int index)
{
    T value{};
    int status = -1;
    int flags = 0;
    void *arguments[] = {&value, nullptr, &status, &flags};
    QMetaObject::metacall(
        const_cast<QObject *>(&object), QMetaObject::ReadProperty, index, arguments);
    return value;
}

template<typename T> void writeValue(QObject &object, int index, T value)
{
    int status = -1;
    int flags = 0;
    void *arguments[] = {&value, nullptr, &status, &flags};
    QMetaObject::metacall(&object, QMetaObject::WriteProperty, index, arguments);
}

/// Beyond all places on a sheet, colours and settings, yet safe to reckon with.
constexpr double largest = 4294967295.0;

/// With a point or a comma; nothing when the text doesn't begin with a number.
std::optional<double> numberIn(QStringView text)
{
    bool isWhole = false;
    if (const int whole = text.toInt(&isWhole); isWhole)
        return whole;
    if (text.compare("true"_L1, Qt::CaseInsensitive) == 0)
        return 1;
    if (text.compare("false"_L1, Qt::CaseInsensitive) == 0)
        return 0;
    const auto digit = std::find_if_not(text.begin(), text.end(),
        [](QChar c) { return c == u'-' || c == u'+' || c == u'.' || c == u','; });
    if (digit == text.end() || *digit < u'0' || *digit > u'9')
        return {};
    return std::clamp(LeadingNumber(text.toString().replace(u',', u'.')), -largest, largest);
}
} // namespace

BoundRows::BoundRows(const QMetaObject &type, DocumentRows rows) : m_rows(bind(type, rows))
{
    for (size_t i = m_rows.size(); i-- > 0;) {
        const QString name = QString::fromLatin1(m_rows[i].element).toLower();
        m_rows[i].next = m_byName.value(name, -1);
        m_byName[name] = int(i);
        m_hasSelectors |= (m_rows[i].marks & DocumentRow::Selector) != 0;
    }
}

const BoundRows &BoundRows::of(const ObjectKind &kind)
{
    static std::unordered_map<const ObjectKind *, BoundRows> kinds;
    const auto known = kinds.find(&kind);
    if (known != kinds.end())
        return known->second;

    const QMetaObject &type = *kind.maker.meta;
    const DocumentRows own = kind.maker.rows();
    std::vector<DocumentRow> rows(own.begin(), own.end());
    std::copy_if(std::begin(everyKind), std::end(everyKind), std::back_inserter(rows),
        [&](const DocumentRow &row) { return type.indexOfProperty(row.property) >= 0; });
    return kinds.try_emplace(&kind, type, rows).first->second;
}

std::vector<BoundRows::Row> BoundRows::bind(const QMetaObject &type, DocumentRows rows)
{
    std::vector<Row> result;
    for (const DocumentRow &row : rows) {
        Row bound{row, QString::fromLatin1(row.property)};
        if (row.form != Form::Constant && row.form != Form::Group) {
            const QMetaProperty property = type.property(type.indexOfProperty(row.property));
            const int id = property.isValid() ? property.metaType().id() : 0;
            const bool isPlain = id == QMetaType::Int || id == QMetaType::Bool
                || id == QMetaType::Double || id == QMetaType::QString;
            bound.index = isPlain ? property.propertyIndex() : -1;
            bound.type = id;
        }
        result.push_back(bound);
    }
    return result;
}

void BoundRows::write(const QObject &object, DocumentLines &lines, const PictureNames &names) const
{
    for (const Row &row : m_rows) {
        if (!(row.marks & DocumentRow::ReadOnly))
            writeRow(object, row, lines, names);
    }
}

void BoundRows::writeRow(
    const QObject &object, const Row &row, DocumentLines &lines, const PictureNames &names) const
{
    const auto number = [&]() -> double {
        switch (row.index < 0 ? 0 : row.type) {
        case QMetaType::Int:
            return readValue<int>(object, row.index);
        case QMetaType::Bool:
            return readValue<bool>(object, row.index);
        case QMetaType::Double:
            return readValue<double>(object, row.index);
        default:
            const QVariant value = GetProp(&object, row.path).value_or(0);
            return value.typeId() == QMetaType::Bool ? value.toBool() : value.toDouble();
        }
    };
    const auto text = [&]() -> QString {
        if (row.index >= 0 && row.type == QMetaType::QString)
            return readValue<QString>(object, row.index);
        return GetProp(&object, row.path).value_or(QVariant()).toString();
    };

    switch (row.form) {
    case Form::Constant:
        return lines.text(row.element, QString::fromLatin1(row.property));
    case Form::Number:
        return lines.number(row.element, RoundEven(number()).value_or(0));
    case Form::Decimal:
        return lines.decimal(row.element, number());
    case Form::Flag:
        return lines.number(row.element, number() != 0);
    case Form::Text:
        return lines.text(row.element, text());
    case Form::Hex:
        return lines.hex(row.element, text());
    case Form::Lines:
        return lines.hex(row.element, text().replace("\r\n"_L1, "\n"_L1).replace(u'\n', "\\n"_L1));
    case Form::Picture:
        return lines.text(row.element, names(text()));
    case Form::Group:
        return row.group->write(static_cast<const SheetObject &>(object), lines);
    }
}

int BoundRows::find(QStringView element, size_t expected) const
{
    if (expected < m_rows.size() && element == QLatin1StringView(m_rows[expected].element))
        return int(expected);
    const QString name = element.toString().toLower();
    if (const auto found = m_byName.find(name); found != m_byName.end())
        return *found;
    // The elements of a list have names with numbers.
    for (size_t i = 0; i < m_rows.size(); ++i) {
        if (m_rows[i].group
            && element.startsWith(QLatin1StringView(m_rows[i].element), Qt::CaseInsensitive))
            return int(i);
    }
    return -1;
}

void BoundRows::read(
    QObject &object, const DocumentElement &element, const PictureNames &paths) const
{
    for (const bool isSelecting : {true, false}) {
        if (isSelecting && !m_hasSelectors)
            continue;
        size_t expected = 0;
        for (const DocumentElement &child : element.children) {
            const int found = find(child.name, expected);
            for (int i = found; i >= 0; i = m_rows[size_t(i)].next) {
                const Row &row = m_rows[size_t(i)];
                if (((row.marks & DocumentRow::Selector) != 0) == isSelecting)
                    readRow(object, row, child, paths);
            }
            expected = size_t(found + 1);
        }
    }
}

void BoundRows::readOne(
    QObject &object, const DocumentElement &element, const PictureNames &paths) const
{
    for (int i = find(element.name, 0); i >= 0; i = m_rows[size_t(i)].next)
        readRow(object, m_rows[size_t(i)], element, paths);
}

void BoundRows::readRow(QObject &object, const Row &row, const DocumentElement &element,
    const PictureNames &paths) const
{
    const auto setNumber = [&] {
        const auto number = numberIn(element.text);
        if (!number)
            return;
        if (row.index >= 0 && row.type == QMetaType::Int) {
            if (const auto whole = RoundEven(*number))
                writeValue<int>(object, row.index, *whole);
        } else if (row.index >= 0 && row.type == QMetaType::Bool) {
            writeValue<bool>(object, row.index, *number != 0);
        } else if (row.index >= 0 && row.type == QMetaType::Double) {
            writeValue<double>(object, row.index, *number);
        } else {
            LetProp(&object, row.path, *number);
        }
    };
    const auto setText = [&](const QString &text) {
        if (row.index >= 0 && row.type == QMetaType::QString)
            writeValue<QString>(object, row.index, text);
        else
            LetProp(&object, row.path, text);
    };

    switch (row.form) {
    case Form::Constant:
        return;
    case Form::Number:
    case Form::Decimal:
    case Form::Flag:
        return setNumber();
    case Form::Text:
        return setText(element.text.toString());
    case Form::Hex:
        return setText(element.decodedText());
    case Form::Lines:
        return setText(element.decodedText().replace("\\n"_L1, "\n"_L1));
    case Form::Picture:
        return setText(paths(element.text.toString()));
    case Form::Group:
        return row.group->read(static_cast<SheetObject &>(object), element);
    }
}

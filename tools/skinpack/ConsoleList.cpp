#include "ConsoleList.h"

#include "skin/SkinValue.h"

#include <QRegularExpression>
#include <QTextStream>

using namespace Qt::StringLiterals;

namespace {

constexpr int StripHeight = 40;
// Blue, green, red, as all colours of a skin.
constexpr int StripColour = 0x3D3022;
constexpr int StripOver = 0x5C4A36;
constexpr int PaneColour = 0xF7F4F1;
constexpr int PaneOver = 0xF0E6DC;
constexpr int Accent = 0xE07F2F;
constexpr int Pressed = 0xF8E3CF;
constexpr int Chosen = 0xF5C39C; ///< Stays pressed.
constexpr int Edge = 0x96887A;
constexpr int PictureSize = 20; ///< In cells, where the line doesn't say another.

constexpr struct
{
    char16_t letter;
    const char *element;
} controls[] = {
    {u'b', "MY_COMMAND_BUTTON"},
    {u'l', "LABEL"},
    {u'g', "GRID_PARAMETER"},
    {u's', "GSLIDER"},
    {u'i', "IMAGE"},
    {u'c', "CHART2D"},
};

/// Where the description has the pictures that consoles put into cells.
constexpr struct
{
    const char *name;
    const char *path;
} pictures[] = {
    {"imgchecked", "CHECK_LIST/STATUS_IMG/CHECKED_IMG"},
    {"imgunchecked", "CHECK_LIST/STATUS_IMG/UNCHECKED_IMG"},
    {"imgFanP", "STATIC_IMG/FAN_IMG/PRESSED"},
    {"imgFanUP", "STATIC_IMG/FAN_IMG/UNPRESSED"},
    {"imgForceCUp", "PROPERTY_OBJECT_1/FORCE_LOAD_STATUS/STATUS_IMG/FORCE_LOAD_UP"},
    {"imgForceCDown", "PROPERTY_OBJECT_1/FORCE_LOAD_STATUS/STATUS_IMG/FORCE_LOAD_DOWN"},
    {"imgInfoCUp", "PROPERTY_OBJECT_1/INFO_LOAD_STATUS/STATUS_IMG/INFO_LOAD_UP"},
    {"imgInfoCDown", "PROPERTY_OBJECT_1/INFO_LOAD_STATUS/STATUS_IMG/INFO_LOAD_DOWN"},
};

/// How a cell shows that something is on, in alarm or not known.
constexpr struct
{
    const char *name;
    int back;
    int text;
} shades[] = {
    {"plain", 0xFFFFFF, 0x46382B},
    {"active", 0xF8E3CF, 0x7A3F12},
    {"alarm", 0x3C3CD6, 0xFFFFFF},
    {"grey", 0xEFEBE7, 0x8D8176},
};

} // namespace

ConsoleList::ConsoleList(QIODevice *description, const QStringList &drawings)
    : m_xml(description), m_drawings(drawings)
{
    m_xml.setAutoFormatting(true);
}

void ConsoleList::fail(const QString &word) const
{
    QTextStream(stderr) << "skinpack: " << m_place << ": \"" << word << "\" isn't understood\n";
    exit(1);
}

void ConsoleList::add(const QString &file, const QString &text)
{
    // A caption in quotes is one word.
    static const QRegularExpression word(uR"((?:[^\s"]|"[^"]*")+)"_s);
    const QStringList lines = text.split(u'\n');
    for (qsizetype i = 0; i < lines.size(); ++i) {
        m_place = file + u':' + QString::number(i + 1);
        const QString line = lines[i].section(u'|', 0, 0);
        QStringList words;
        for (const auto &match : word.globalMatch(line))
            words.append(match.captured());
        if (!words.isEmpty() && words.first() != u"#")
            writeLine(words);
    }
    endWindow();
}

void ConsoleList::writeLine(const QStringList &words)
{
    if (words.first().contains(u'/'))
        return beginWindow(words);
    if (m_window.isEmpty())
        fail(words.first());
    m_lines[m_window.join(u'/')].append(words);
    if (words.first() == "look"_L1)
        writeLook(words);
    else if (words.first() == "picture"_L1)
        writePicture(words);
    else
        writeControl(words);
}

void ConsoleList::beginWindow(const QStringList &words)
{
    if (words.value(1) == "like"_L1) {
        const QList<QStringList> other = m_lines.value(words.value(2));
        if (other.isEmpty())
            fail(words.value(2));
        const QStringList places = words.size() > 3 ? words.sliced(3) : other.first().sliced(2);
        beginWindow(QStringList{words.first(), other.first().value(1)} + places);
        for (const QStringList &line : other.sliced(1))
            writeLine(line);
        return;
    }
    endWindow();
    m_lines.insert(words.first(), {words});
    m_window = words.first().split(u'/');
    m_hasStrip = m_window.last() == "main"_L1;
    const auto [width, height] = pair(words.value(1), u'x');
    const QString panel = (m_hasStrip ? "console-"_L1 : "pane-"_L1) + words.value(1);
    m_panels.insert(panel, {QSize(width, height), m_hasStrip});
    for (const QString &element : std::as_const(m_window))
        m_xml.writeStartElement(element);
    m_xml.writeStartElement(u"BACKGROUND"_s);
    write(u"PICTURE"_s, int(SkinType::Picture), panel + ".gif"_L1);
    m_xml.writeEndElement();

    m_xml.writeStartElement(u"POSITION"_s);
    for (qsizetype i = 2; i + 1 < words.size(); i += 2) {
        const QString state = words[i].toUpper();
        if (state != "HIDDEN"_L1 && state != "EXPOSED"_L1)
            fail(words[i]);
        const auto [left, top] = pair(words[i + 1], u',');
        write("LEFT_"_L1 + state, int(SkinType::HorizontalPixels), QString::number(left));
        write("TOP_"_L1 + state, int(SkinType::VerticalPixels), QString::number(top));
    }
    m_xml.writeEndElement();
    m_xml.writeStartElement(u"OBJECT_LIST"_s);
}

void ConsoleList::endWindow()
{
    if (m_window.isEmpty())
        return;
    for (qsizetype i = 0; i <= m_window.size(); ++i)
        m_xml.writeEndElement();
    m_window.clear();
}

void ConsoleList::writeControl(const QStringList &words)
{
    static const QRegularExpression name(uR"(^([a-z])(\d+)(?:\.(\d+))?$)"_s);
    const auto parts = name.match(words.first());
    const auto kind = std::ranges::find_if(controls,
        [&](const auto &each) { return parts.captured(1) == QStringView(&each.letter, 1); });
    if (!parts.hasMatch() || kind == std::end(controls))
        fail(words.first());
    const auto [left, top] = pair(words.value(1), u',');
    const auto [width, height] = pair(words.value(2), u'x');

    m_xml.writeStartElement(u"OBJECT_1"_s);
    m_xml.writeTextElement(u"ID_OBJECT"_s, parts.captured(2));
    m_xml.writeStartElement(u"PROPERTY_OBJECT_1"_s);
    write(u"LEFT"_s, int(SkinType::HorizontalPixels), QString::number(left));
    write(u"TOP"_s, int(SkinType::VerticalPixels), QString::number(top));
    write(u"WIDTH"_s, int(SkinType::HorizontalPixels), QString::number(width));
    write(u"HEIGHT"_s, int(SkinType::VerticalPixels), QString::number(height));
    if (parts.hasCaptured(3))
        m_xml.writeTextElement(u"FUNCTION_PARAM"_s, parts.captured(3));
    m_xml.writeStartElement(QString::fromLatin1(kind->element));
    m_isInStrip = m_hasStrip && top + height <= StripHeight;
    writeStyle(kind->letter, words);
    const int side = std::min(width, height);
    const int room = kind->letter == u'b' ? side * 7 / 10 : side - 2 * std::min(6, side / 8);
    for (const QString &word : words.sliced(3))
        writeWord(word, room);
    for (int i = 0; i < 3; ++i)
        m_xml.writeEndElement();
}

void ConsoleList::writeStyle(char16_t kind, const QStringList &words)
{
    const auto writeColour = [this](const QString &member, int colour) {
        writeValue(member, QString::number(colour));
    };
    writeValue(u"Font.Size"_s, u"10"_s); // Read from across the room.
    if (m_isInStrip) {
        writeColour(u"ForeColor"_s, 0xFFFFFF);
        writeValue(u"Font.Bold"_s, u"true"_s);
    }
    if (kind == u'g') {
        write(u"Rows"_s, int(SkinType::Number), u"0"_s); // Unless the line says more.
        writeColour(u"BackColor"_s, m_hasStrip ? 0xFFFFFF : PaneColour);
    } else if (kind == u's') {
        writeColour(u"ForeColor"_s, Accent);
    } else if (kind == u'b' && (m_isInStrip || words.contains(u"close"_s))) {
        writeValue(u"ButtonStyle"_s, u"1"_s); // Only the mouse shows its face.
        writeColour(u"BackColor"_s, m_isInStrip ? StripColour : PaneColour);
        writeColour(u"Backover"_s, m_isInStrip ? StripOver : PaneOver);
    } else if (kind == u'b') {
        writeColour(u"BorderColor"_s, Edge);
        writeColour(u"Backdown"_s, words.contains(u"toggle"_s) ? Chosen : Pressed);
    }
}

void ConsoleList::writeWord(const QString &word, int room)
{
    static const QRegularExpression text(u"^#(\\d+)(t?)$"_s);
    const auto number = text.match(word);
    const QString name = word.section(u'=', 0, 0);
    const QString value = word.section(u'=', 1).remove(u'"');
    if (number.hasMatch())
        write(number.captured(2).isEmpty() ? u"Tag"_s : u"ToolTipText"_s, int(SkinType::Text),
            number.captured(1));
    else if (word.startsWith(u'"'))
        write(u"Caption"_s, int(SkinType::Text), QString(word).remove(u'"'));
    else if (word == "toggle"_L1)
        write(u"AppearanceMode"_s, int(SkinType::Code), u"1"_s);
    else if (name == "held"_L1)
        write(u"DownPicture"_s, int(SkinType::Picture), icon(value, room));
    else if (name == "pointers"_L1)
        writePointers(value.split(u','));
    else if (value.isEmpty())
        write(u"Picture"_s, int(SkinType::Picture), icon(word, room));
    else if (!writeGridWord(name, value.split(u',')))
        writeValue(name, value);
}

bool ConsoleList::writeGridWord(const QString &name, const QStringList &items)
{
    const bool isRows = name == "rows"_L1;
    if (!isRows && name != "columns"_L1)
        return false;
    write(isRows ? u"Rows"_s : u"Cols"_s, int(SkinType::Number), QString::number(items.size()));
    for (qsizetype i = 0; i < items.size(); ++i) {
        // "code:pixels"; of a column alone the pixels, of a row alone the code.
        const bool isCentred = items[i].endsWith(u'c');
        const QString item = items[i].chopped(isCentred);
        const bool hasBoth = item.contains(u':');
        const QString code = hasBoth || isRows ? item.section(u':', 0, 0) : QString();
        const QString pixels = hasBoth || !isRows ? item.section(u':', -1) : QString();
        const QString line = QString::number(i);
        if (!pixels.isEmpty()) {
            m_xml.writeStartElement(isRows ? u"ROW"_s : u"COL"_s);
            m_xml.writeAttribute(u"INDEX"_s, line);
            write(isRows ? u"Height"_s : u"Width"_s,
                int(isRows ? SkinType::VerticalPixels : SkinType::HorizontalPixels),
                QString::number(number(pixels)));
            if (isCentred)
                write(u"Alignment"_s, int(SkinType::Code), u"4"_s);
            m_xml.writeEndElement();
        }
        if (!code.isEmpty()) {
            m_xml.writeStartElement(u"CELL"_s);
            m_xml.writeAttribute(u"ID_VALUE"_s, QString::number(number(code)));
            m_xml.writeTextElement(isRows ? u"ROW1"_s : u"COL1"_s, line);
            m_xml.writeTextElement(isRows ? u"ROW2"_s : u"COL2"_s, line);
            m_xml.writeEndElement();
        }
    }
    return true;
}

void ConsoleList::writePointers(const QStringList &items)
{
    constexpr int pointerSize = 32;
    m_xml.writeStartElement(u"MOUSE"_s);
    for (const QString &item : items)
        write(u"POINTER"_s, int(SkinType::Picture), icon(item.section(u':', 1), pointerSize),
            u"ID_OBJECT"_s, item.section(u':', 0, 0));
    m_xml.writeEndElement();
}

void ConsoleList::writeLook(const QStringList &words)
{
    // What a console gives to a cell by number, it gives to another control by name.
    constexpr int backColor = 6;
    constexpr int foreColor = 7;
    m_xml.writeStartElement(u"OBJECT_1"_s);
    m_xml.writeStartElement(u"CONST"_s);
    m_xml.writeStartElement(u"VAR_1"_s);
    m_xml.writeAttribute(u"ID_VALUE"_s, QString::number(number(words.value(1))));
    m_xml.writeStartElement(u"STATE"_s);
    m_xml.writeAttribute(u"ID"_s, QString::number(number(words.value(2))));
    for (const QString &word : words.sliced(3)) {
        const QString part = word.contains(u'=') ? word.section(u'=', 0, 0) : QString();
        const QString wanted = word.section(u'=', -1);
        const auto shade =
            std::ranges::find_if(shades, [&](const auto &each) { return wanted == each.name; });
        if (shade == std::end(shades) || (!part.isEmpty() && part != u"back" && part != u"text"))
            fail(word);
        if (part != u"text")
            write(u"BackColor"_s, int(SkinType::Code), QString::number(shade->back), u"INDEX"_s,
                QString::number(backColor));
        if (part != u"back")
            write(u"ForeColor"_s, int(SkinType::Code), QString::number(shade->text), u"INDEX"_s,
                QString::number(foreColor));
    }
    for (int i = 0; i < 4; ++i)
        m_xml.writeEndElement();
}

void ConsoleList::writePicture(const QStringList &words)
{
    const auto picture = std::ranges::find_if(
        pictures, [&](const auto &each) { return words.value(1) == each.name; });
    if (picture == std::end(pictures))
        fail(words.value(1));
    const QStringList path = QString::fromLatin1(picture->path).split(u'/');
    m_xml.writeStartElement(u"OBJECT_1"_s);
    for (const QString &element : path.first(path.size() - 1))
        m_xml.writeStartElement(element);
    const int size = words.size() > 3 ? number(words[3]) : PictureSize;
    write(path.last(), int(SkinType::Picture), icon(words.value(2), size));
    for (qsizetype i = 0; i < path.size(); ++i)
        m_xml.writeEndElement();
}

void ConsoleList::writeValue(const QString &name, const QString &text)
{
    const bool isFlag = text == "true"_L1 || text == "false"_L1;
    bool isNumber = false;
    text.toDouble(&isNumber);
    const SkinType type = isFlag ? SkinType::Flag : isNumber ? SkinType::Code : SkinType::Text;
    const bool isFont = name.startsWith("Font."_L1);
    if (isFont)
        m_xml.writeStartElement(u"STDFONT"_s);
    write(name.section(u'.', -1), int(type), text);
    if (isFont)
        m_xml.writeEndElement();
}

void ConsoleList::write(const QString &name, int type, const QString &text)
{
    write(name, type, text, {}, {});
}

void ConsoleList::write(const QString &name, int type, const QString &text,
    const QString &attribute, const QString &value)
{
    m_xml.writeStartElement(name);
    m_xml.writeAttribute(u"TYPE"_s, QString::number(type));
    if (!attribute.isEmpty())
        m_xml.writeAttribute(attribute, value);
    m_xml.writeCharacters(text);
    m_xml.writeEndElement();
}

QString ConsoleList::icon(const QString &drawing, int size)
{
    if (!m_drawings.contains(drawing))
        fail(drawing);
    const QString file = u"%1-%2%3"_s.arg(drawing).arg(size).arg(m_isInStrip ? "-light"_L1 : ""_L1);
    m_icons.insert(file, {drawing, size, m_isInStrip ? "#ffffff" : "#2b3846"});
    return file + ".gif"_L1;
}

int ConsoleList::number(const QString &text) const
{
    bool isNumber = false;
    const int number = text.toInt(&isNumber);
    if (!isNumber)
        fail(text);
    return number;
}

QPair<int, int> ConsoleList::pair(const QString &text, QChar between) const
{
    if (text.count(between) != 1)
        fail(text);
    return {number(text.section(between, 0, 0)), number(text.section(between, 1))};
}

#include "skin/WindowSkin.h"

#include "skin/SkinValue.h"
#include "toolkit/Numbers.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int LastCell = 999;     ///< A skin can't have more rows or columns filled than this.
constexpr double Farthest = 5000; ///< Pixels. A larger window could never be painted.

/// Where the pictures of states stand in an object, and what consoles call them.
constexpr struct
{
    const char *element; ///< "*" is any end of its name.
    const char *inside;  ///< Elements in between; empty for none.
    const char *picture;
    const char *name;
} statePictures[] = {
    {"CHECK_LIST*", "STATUS_IMG", "CHECKED_IMG", "imgchecked"},
    {"CHECK_LIST*", "STATUS_IMG", "UNCHECKED_IMG", "imgunchecked"},
    {"STATIC_IMG*", "FAN_IMG", "PRESSED", "imgFanP"},
    {"STATIC_IMG*", "FAN_IMG", "UNPRESSED", "imgFanUP"},
    {"STATIC_IMG*", "VOLTAGE_IMG", "UNPRESSED", "imgunchecked"},
    {"ELECTRIC_LOAD_STATUS", "", "LOAD_ACTIVE", "imgchecked"},
    {"ELECTRIC_LOAD_STATUS", "", "LOAD_DISABLE", "imgunchecked"},
    {"FORCE_LOAD_STATUS", "STATUS_IMG", "FORCE_LOAD_UP", "imgForceCUp"},
    {"FORCE_LOAD_STATUS", "STATUS_IMG", "FORCE_LOAD_DOWN", "imgForceCDown"},
    {"INFO_LOAD_STATUS", "STATUS_IMG", "INFO_LOAD_UP", "imgInfoCUp"},
    {"INFO_LOAD_STATUS", "STATUS_IMG", "INFO_LOAD_DOWN", "imgInfoCDown"},
};

constexpr const char *controlKinds[] = {
    "MY_COMMAND_BUTTON", "LABEL", "GRID_PARAMETER", "IMAGE", "GSLIDER", "CHART2D"};

/// A chart has its parts deep inside its element; the control has them as members of its own.
constexpr struct
{
    const char *path;
    const char *member;
} chartMembers[] = {
    {"HEADER.INTERIOR.", "Title"},
    {"HEADER.Font.", "TitleFont."},
    {"CHARTGROUP.STYLES.LINE.", "Edge"},
    {"CHARTGROUP.STYLES.", "Bar"},
    {"CHARTAREA.INTERIOR.", "Plot"},
    {"CHARTAREA.AXESX.", "AxisX."},
    {"CHARTAREA.AXESY.", "AxisY."},
    {"AXISSTYLE.LINESTYLE.", ""},
    {"MAJORGRID.STYLE.", "Grid"},
    {"LABELFORMAT.", ""},
};

std::optional<int> numberOf(const XmlElement &element, QStringView attribute)
{
    const auto written = element.attribute(attribute);
    return written ? std::optional(LeadingInt(*written)) : std::nullopt;
}

/// A value that counts only when it has this type.
std::optional<double> number(const XmlElement &element, SkinType type)
{
    if (numberOf(element, u"TYPE") != int(type))
        return {};
    return std::clamp(LeadingNumber(element.text), -Farthest, Farthest);
}

class Reader
{
public:
    explicit Reader(WindowSkin &window) : m_window(window) { }

    void readNode(const XmlElement &node)
    {
        for (const XmlElement &part : node.children) {
            if (part.is(u"BACKGROUND"))
                readBackground(part);
            else if (part.is(u"POSITION"))
                readPosition(part);
            else if (part.is(u"OBJECT_LIST"))
                readObjects(part);
        }
    }

private:
    void readBackground(const XmlElement &background)
    {
        for (const XmlElement &value : background.children) {
            if (value.is(u"TRANSPARENT_COLOR") && number(value, SkinType::Code))
                m_window.transparentColor = LeadingInt(value.text);
            else if (value.is(u"PICTURE") && number(value, SkinType::Picture))
                m_window.picture = value.text;
        }
    }

    void readPosition(const XmlElement &position)
    {
        const struct
        {
            const char *name;
            SkinType type;
            double &target;
        } edges[] = {
            {"LEFT_HIDDEN", SkinType::HorizontalPixels, m_window.hidden.rx()},
            {"TOP_HIDDEN", SkinType::VerticalPixels, m_window.hidden.ry()},
            {"LEFT_EXPOSED", SkinType::HorizontalPixels, m_window.exposed.rx()},
            {"TOP_EXPOSED", SkinType::VerticalPixels, m_window.exposed.ry()},
        };
        for (const XmlElement &value : position.children) {
            for (const auto &edge : edges) {
                if (value.matches(QLatin1StringView(edge.name)))
                    edge.target = number(value, edge.type).value_or(edge.target);
            }
        }
    }

    void readObjects(const XmlElement &list)
    {
        for (const XmlElement &object : list.children) {
            if (!object.matches("OBJECT_*"_L1))
                continue;
            for (const XmlElement &part : object.children) {
                if (part.is(u"ID_OBJECT"))
                    m_code = LeadingInt(part.text);
                else if (part.matches("CONST*"_L1))
                    readLooks(part);
                else if (part.matches("PROPERTY_OBJECT_*"_L1))
                    readGroup(part);
                else
                    readPictures(part);
            }
        }
    }

    void readLooks(const XmlElement &block)
    {
        for (const XmlElement &variable : block.children) {
            const auto group = numberOf(variable, u"ID_VALUE");
            if (!variable.matches("VAR_*"_L1) || !group)
                continue;
            for (const XmlElement &state : variable.children) {
                if (const auto id = numberOf(state, u"ID"))
                    readLook(state, *group, *id);
            }
        }
    }

    void readLook(const XmlElement &state, int group, int id)
    {
        const qint64 key = qint64(group) * 10'000 + id;
        for (const XmlElement &value : state.children) {
            const auto type = numberOf(value, u"TYPE");
            const auto index = numberOf(value, u"INDEX");
            if (!type || !index || key != int(key))
                continue;
            Var_Status &record = m_window.looks[int(key)].record(*index);
            record.VarName = value.name;
            record.Key = int(key);
            record.ID = id;
            record.PropertyType = *type;
            record.Value = value.text;
        }
    }

    void readPictures(const XmlElement &element)
    {
        for (const auto &place : statePictures) {
            if (!element.matches(QLatin1StringView(place.element)))
                continue;
            if (*place.inside == '\0')
                readPicture(element, place.picture, place.name);
            for (const XmlElement &inner : element.children) {
                if (*place.inside != '\0' && inner.matches(QLatin1StringView(place.inside)))
                    readPicture(inner, place.picture, place.name);
            }
        }
    }

    void readPicture(const XmlElement &around, const char *element, const char *name)
    {
        for (const XmlElement &picture : around.children) {
            if (picture.matches(QLatin1StringView(element)) && !picture.text.isEmpty()
                && number(picture, SkinType::Picture))
                m_window.pictures.insert(QString::fromLatin1(name), picture.text);
        }
    }

    /// Places and index count for the controls that follow them in the same group.
    void readGroup(const XmlElement &group)
    {
        WindowSkin::Control next;
        next.code = m_code;
        constexpr double notGiven = -1000;
        const auto edge = [&](const XmlElement &element, SkinType type) {
            const auto pixels = number(element, type);
            return pixels == notGiven ? std::nullopt : pixels;
        };
        for (const XmlElement &part : group.children) {
            if (part.is(u"TOP"))
                next.top = edge(part, SkinType::VerticalPixels);
            else if (part.is(u"LEFT"))
                next.left = edge(part, SkinType::HorizontalPixels);
            else if (part.is(u"WIDTH"))
                next.width = edge(part, SkinType::HorizontalPixels);
            else if (part.is(u"HEIGHT"))
                next.height = edge(part, SkinType::VerticalPixels);
            else if (part.is(u"FUNCTION_PARAM"))
                next.index = LeadingInt(part.text);
            else if (isControl(part))
                readControl(part, next);
            else
                readPictures(part);
        }
    }

    static bool isControl(const XmlElement &element)
    {
        return std::ranges::any_of(controlKinds,
            [&](const char *kind) { return element.matches(QLatin1StringView(kind)); });
    }

    void readControl(const XmlElement &element, WindowSkin::Control control)
    {
        control.kind = element.name.toUpper();
        for (const XmlElement &setting : element.children) {
            if (setting.is(u"MOUSE"))
                readPointers(setting);
            else if (setting.is(u"COL") || setting.is(u"ROW"))
                readLine(setting, control);
            else if (setting.is(u"CELL"))
                readCells(setting, control);
            else
                readValue(setting, {}, control);
        }
        if (control.kind == "CHART2D"_L1) {
            for (WindowSkin::Value &value : control.values) {
                for (const auto &[path, member] : chartMembers)
                    value.member.replace(
                        QLatin1StringView(path), QLatin1StringView(member), Qt::CaseInsensitive);
            }
        }
        m_window.controls.append(control);
    }

    void readPointers(const XmlElement &mouse)
    {
        for (const XmlElement &picture : mouse.children) {
            const auto id = picture.attribute(u"ID_OBJECT");
            if (id && number(picture, SkinType::Picture))
                m_window.pictures.insert("image"_L1 + *id, picture.text);
        }
    }

    /// Elements without a type only lead to the values inside them.
    void readValue(const XmlElement &element, const QString &around, WindowSkin::Control &control)
    {
        const QString member = around + (element.is(u"STDFONT") ? u"Font"_s : element.name);
        const auto type = numberOf(element, u"TYPE");
        for (const XmlElement &inner : element.children)
            readValue(inner, member + u'.', control);
        if (!type || !element.children.empty() || element.text.isEmpty())
            return;
        control.values.append({member, {}, *type, element.text});
        if (element.is(u"ROWS"))
            m_lastRow = std::clamp(LeadingInt(element.text) - 1, 0, LastCell);
        else if (element.is(u"COLS"))
            m_lastColumn = std::clamp(LeadingInt(element.text) - 1, 0, LastCell);
    }

    static void readLine(const XmlElement &line, WindowSkin::Control &control)
    {
        const auto index = numberOf(line, u"INDEX");
        for (const XmlElement &value : line.children) {
            const auto type = numberOf(value, u"TYPE");
            if (index && type && *type != int(SkinType::Picture))
                control.values.append({line.name + value.name, {*index}, *type, value.text});
        }
    }

    /// The range holds until another one is given, also for the next grid.
    void readCells(const XmlElement &cells, WindowSkin::Control &control)
    {
        const auto code = cells.attribute(u"ID_VALUE");
        if (!code)
            return;
        const auto mark = [&](const char *member, int first, int last) {
            for (int i = first; i <= last; ++i)
                control.values.append(
                    {QString::fromLatin1(member), {i}, int(SkinType::Number), *code});
        };
        for (const XmlElement &value : cells.children) {
            const int line = std::clamp(LeadingInt(value.text), -1, LastCell);
            if (value.is(u"ROW1")) {
                m_range.row1 = std::max(0, line);
            } else if (value.is(u"COL1")) {
                m_range.column1 = std::max(0, line);
            } else if (value.is(u"ROW2")) {
                m_range.row2 = line < 0 ? m_lastRow : line;
                mark("RowData", m_range.row1, m_range.row2);
            } else if (value.is(u"COL2")) {
                m_range.column2 = line < 0 ? m_lastColumn : line;
                mark("ColData", m_range.column1, m_range.column2);
            } else if (const auto setting = numberOf(value, u"INDEX")) {
                if (const auto type = numberOf(value, u"TYPE"))
                    control.values.append({u"Cell"_s,
                        {*setting, m_range.row1, m_range.column1, m_range.row2, m_range.column2},
                        *type, value.text});
            }
        }
    }

    WindowSkin &m_window;
    int m_code = 0; ///< Stays for an object that has none of its own.
    int m_lastRow = 0;
    int m_lastColumn = 0;
    struct
    {
        int row1 = 0;
        int column1 = 0;
        int row2 = 0;
        int column2 = 0;
    } m_range;
};

} // namespace

std::optional<WindowSkin> WindowSkin::read(const XmlElement *node)
{
    if (!node)
        return {};
    WindowSkin window;
    Reader(window).readNode(*node);
    return window;
}

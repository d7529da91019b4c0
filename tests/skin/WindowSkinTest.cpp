#include "skin/WindowSkin.h"

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;
using ::testing::ElementsAre;

namespace {

WindowSkin read(const QByteArray &parts)
{
    QString error;
    const auto node = XmlElement::parse("<main>" + parts + "</main>", &error);
    EXPECT_TRUE(node) << error.toStdString();
    return WindowSkin::read(node ? &*node : nullptr).value_or(WindowSkin());
}

/// "LABEL 7.2 at 10,20 60x-: Caption=Hall; ColWidth(0)=80"
std::string written(const WindowSkin::Control &control)
{
    const auto edge = [](const auto &given) { return given ? QString::number(*given) : u"-"_s; };
    QStringList values;
    for (const WindowSkin::Value &value : control.values) {
        QStringList indexes;
        for (const QVariant &index : value.indexes)
            indexes.append(index.toString());
        values.append(value.member
            + (indexes.isEmpty() ? QString() : u'(' + indexes.join(u',') + u')') + u'='
            + value.text);
    }
    return u"%1 %2.%3 at %4,%5 %6x%7: %8"_s.arg(control.kind)
        .arg(control.code)
        .arg(control.index)
        .arg(edge(control.left), edge(control.top), edge(control.width), edge(control.height),
            values.join(u"; "_s))
        .toStdString();
}

std::vector<std::string> controls(const QByteArray &objects)
{
    std::vector<std::string> found;
    for (const WindowSkin::Control &control :
        read("<OBJECT_LIST>" + objects + "</OBJECT_LIST>").controls)
        found.push_back(written(control));
    return found;
}

} // namespace

TEST(WindowSkinTest, PlacesTheControlsOfEachGroup)
{
    EXPECT_THAT(controls(R"(
        <object_1><ID_OBJECT>7</ID_OBJECT><PROPERTY_OBJECT_1>
            <TOP TYPE="7">20</TOP><LEFT TYPE="6">10</LEFT><WIDTH TYPE="6">60</WIDTH>
            <HEIGHT TYPE="7">-1000</HEIGHT><FUNCTION_PARAM>2.5</FUNCTION_PARAM>
            <LABEL><Caption TYPE="1">Hall</Caption><Empty TYPE="1"/><Bare>x</Bare></LABEL>
            <TOP TYPE="6">30</TOP><my_command_button/></PROPERTY_OBJECT_1></object_1>
        <OBJECT_2><PROPERTY_OBJECT_2><GSLIDER/></PROPERTY_OBJECT_2></OBJECT_2>
        <OBJECTS><PROPERTY_OBJECT_2><GSLIDER/></PROPERTY_OBJECT_2></OBJECTS>)"),
        ElementsAre("LABEL 7.2 at 10,20 60x-: Caption=Hall",
            "MY_COMMAND_BUTTON 7.2 at 10,- 60x-: ", "GSLIDER 7.0 at -,- -x-: "));
}

TEST(WindowSkinTest, ReadsMembersWithIndexesAndPartsOfParts)
{
    EXPECT_THAT(controls(R"(<OBJECT_1><PROPERTY_OBJECT_1>
        <GRID_PARAMETER><Rows TYPE="2">3</Rows><Cols TYPE="2">2</Cols>
            <COL INDEX="0"><Width TYPE="6">80</Width><Picture TYPE="5">a</Picture></COL>
            <COL><Width TYPE="6">90</Width></COL>
            <CELL ID_VALUE="41"><ROW1>1</ROW1><COL1>1</COL1><ROW2>-1</ROW2><COL2>1</COL2>
                <Back TYPE="4" INDEX="6">255</Back></CELL>
            <CELL><ROW1>0</ROW1></CELL></GRID_PARAMETER>
        <CHART2D><HEADER><STDFONT><Size TYPE="4">9</Size></STDFONT><Color TYPE="4">5</Color></HEADER>
            <ChartArea><AXESY><MAJORGRID><STYLE><Width TYPE="4">2</Width></STYLE></MAJORGRID></AXESY>
            </ChartArea></CHART2D>
        </PROPERTY_OBJECT_1></OBJECT_1>)"),
        ElementsAre("GRID_PARAMETER 0.0 at -,- -x-: Rows=3; Cols=2; COLWidth(0)=80; RowData(1)=41; "
                    "RowData(2)=41; ColData(1)=41; Cell(6,1,1,2,1)=255",
            "CHART2D 0.0 at -,- -x-: TitleFont.Size=9; HEADER.Color=5; AxisY.GridWidth=2"));
    const auto greedy = controls(R"(<OBJECT_1><PROPERTY_OBJECT_1><GRID_PARAMETER>
        <CELL ID_VALUE="1"><ROW1>0</ROW1><ROW2>2000000000</ROW2></CELL></GRID_PARAMETER>
        </PROPERTY_OBJECT_1></OBJECT_1>)");
    EXPECT_LT(greedy.front().size(), 20'000) << "a skin can't fill the memory";
}

TEST(WindowSkinTest, ReadsPlacesLooksAndPictures)
{
    const WindowSkin window = read(R"(
        <BACKGROUND><TRANSPARENT_COLOR TYPE="1">5</TRANSPARENT_COLOR>
            <PICTURE TYPE="5">panel.gif</PICTURE></BACKGROUND>
        <POSITION><TOP_HIDDEN TYPE="6">9</TOP_HIDDEN><LEFT_EXPOSED TYPE="6">12.5</LEFT_EXPOSED>
            <LEFT_HIDDEN TYPE="6">1e9</LEFT_HIDDEN></POSITION>
        <OBJECT_LIST><OBJECT_1>
            <Const_1><var_1 ID_VALUE="211"><OFF ID="2"><BackColor TYPE="4" INDEX="6">1</BackColor>
                <Fore TYPE="4" INDEX="6">2</Fore><Lost TYPE="4">3</Lost></OFF></var_1></Const_1>
            <CHECK_LIST_2><CHECKED_IMG TYPE="5">no</CHECKED_IMG><STATUS_IMG>
                <checked_img TYPE="5">on</checked_img><UNCHECKED_IMG TYPE="1">no</UNCHECKED_IMG>
                </STATUS_IMG></CHECK_LIST_2>
            <PROPERTY_OBJECT_1>
                <ELECTRIC_LOAD_STATUS><LOAD_DISABLE TYPE="5">off</LOAD_DISABLE></ELECTRIC_LOAD_STATUS>
                <IMAGE><MOUSE><X TYPE="5" ID_OBJECT="701">cursor</X></MOUSE></IMAGE>
            </PROPERTY_OBJECT_1></OBJECT_1></OBJECT_LIST>)");
    EXPECT_EQ(window.picture, u"panel.gif");
    EXPECT_EQ(window.transparentColor, 0xFF00FF);
    EXPECT_EQ(window.hidden, QPointF(5000, 0));
    EXPECT_EQ(window.exposed, QPointF(12.5, 0));
    ASSERT_EQ(window.looks.size(), 1);
    const Vars_Status &look = window.looks[2110002];
    ASSERT_EQ(std::distance(look.begin(), look.end()), 1);
    EXPECT_EQ(look.begin()->VarName, u"Fore");
    EXPECT_EQ(look.begin()->Value, u"2"_s);
    const QHash<QString, QString> pictures = {
        {u"imgchecked"_s, u"on"_s}, {u"imgunchecked"_s, u"off"_s}, {u"image701"_s, u"cursor"_s}};
    EXPECT_EQ(window.pictures, pictures);
}

TEST(WindowSkinTest, StatusValuesAreReplacedInPlace)
{
    VarStatusTable looks;
    looks[10110001].record(7).Value = u"first"_s;
    looks[10110001].record(0).Value = u"second"_s;
    looks[10110001].record(7).Value = u"again"_s;
    QStringList values;
    for (const Var_Status &record : looks.value(10110001))
        values.append(QString::number(record.PropertyIndex) + record.Value.toString());
    EXPECT_THAT(values, ElementsAre("7again", "0second"));
}

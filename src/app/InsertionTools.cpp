#include "app/InsertionTools.h"

#include "app/toolbar/ToolbarControl.h"
#include "sheets/DesignMode.h"

using namespace Qt::StringLiterals;

namespace {
struct InsertionTool
{
    QString key;
    int code;
    int subType = 0; ///< Entries of a popup: their variant.
};

const QList<InsertionTool> &insertionTools()
{
    static const QList<InsertionTool> tools{
        {u"btPuntatore"_s, 0},
        {u"btLinea"_s, 1},
        {u"btForma"_s, 2},
        {u"btLabel"_s, 3},
        {u"btImmagine"_s, 4},
        {u"btAttuatoreQBL"_s, 31},
        {u"btMovimentatore"_s, 32},
        {u"btCommandQBL"_s, 33},
        {u"btCamera"_s, 38},
        {u"btOrologio"_s, 39},
        {u"btAi"_s, 40},
        {u"btElettroVerA"_s, 41, 1},
        {u"btElettroVerB"_s, 41, 2},
        {u"btPPTSTAT"_s, 42},
        {u"btVelkScenari"_s, 43, 0},
        {u"btVelkIll"_s, 43, 1},
        {u"btVelkAutom"_s, 43, 2},
        {u"btCarichi"_s, 43, 3},
        {u"btTermo"_s, 43, 4},
        {u"btVideocontrollo"_s, 43, 6},
        {u"btDiffusione"_s, 43, 16},
        {u"btVelkScenariPlus"_s, 43, 25},
        {u"btCustom"_s, 43, 9999},
        {u"Btprobe"_s, 44, 1},
        {u"Btexternal"_s, 44, 2},
        {u"btCentrTermo"_s, 45, 1},
        {u"btCentr4Termo"_s, 45, 2},
        {u"Btmono"_s, 46, 1},
        {u"Btmulti"_s, 46, 2},
        {u"Btpampl"_s, 47, 1},
        {u"BtamplPot"_s, 47, 2},
        {u"btclock"_s, 48},
        {u"btLuxPres"_s, 49, 51},
        {u"btLux"_s, 49, 52},
        {u"btPres"_s, 49, 53},
        {u"btModScenari"_s, 50},
        {u"btSG"_s, 51},
        {u"btContaElett"_s, 52, 1},
        {u"btContaGas"_s, 52, 2},
        {u"btContaCalore"_s, 52, 3},
        {u"btContaAcqua"_s, 52, 4},
        {u"btContaDHW"_s, 52, 5},
        {u"btIrSplit"_s, 53},
        {u"btLMZone"_s, 54},
        {u"btCameraURL"_s, 55},
    };
    return tools;
}

/// Buttons and menu entries of one key are pressed together; an entry of a popup never is, since
/// the button above it shows the choice.
void press(ToolbarControl &ab, const QString &chosen)
{
    const Band buttons = ab.Bands(u"BandProgettazione"_s);
    for (const InsertionTool &tool : insertionTools()) {
        if (buttons.Tools(tool.key))
            ab.Tools(tool.key).setPressed(tool.key == chosen);
    }
}
} // namespace

QList<Commands::Row> insertionCommands(ToolbarControl &ab)
{
    QList<Commands::Row> rows;
    for (const InsertionTool &tool : insertionTools()) {
        rows.append({tool.key, [&ab, &tool](const Tool &) {
                         DesignMode::glCurrentTool = tool.code;
                         DesignMode::glCurrentSubType = tool.subType;
                         press(ab, tool.key);
                         return tool.code == 0 ? Selection::Kept : Selection::Cleared;
                     }});
    }
    return rows;
}

#include "app/ToolStates.h"

#include "app/toolbar/ToolbarControl.h"

using namespace Qt::StringLiterals;

namespace {
/// What a mode does to a tool; what it doesn't name stays as it is.
enum Change { Nothing = 0, Enable = 1, Disable = 2, Show = 4, Hide = 8 };

struct ToolState
{
    QString band;      ///< Empty: every copy of the tools.
    QStringList tools; ///< Empty: every tool of the band.
    int run;
    int design;
};

const QList<ToolState> &toolStates()
{
    static const QList<ToolState> states{
        {u"BandPrj"_s, {}, Disable, Enable},
        {u"BandProgettazione"_s,
            {u"btPuntatore"_s, u"btLinea"_s, u"btForma"_s, u"btLabel"_s, u"btImmagine"_s,
                u"btAttuatoreQBL"_s, u"btMovimentatore"_s, u"btOrologio"_s, u"btCamera"_s},
            Hide | Disable, Show | Enable},
        // After a run these two are left to the menus.
        {u"BandProgettazione"_s, {u"btCommandQBL"_s}, Hide | Disable, Enable},
        {u"BandDisegno"_s, {u"btCaptureColor"_s}, Disable, Nothing},
        {u"BandProgettazione"_s, {u"btVelk"_s, u"btSonda"_s, u"btSorgente"_s, u"btAmpli"_s}, Hide,
            Show},
        {u"BandProgettazione"_s,
            {u"btToolProp"_s, u"btToolPrj"_s, u"btConfigPRJ"_s, u"btconfigQBL"_s}, Disable, Enable},
        {u"BandDisegno"_s,
            {u"btInFront"_s, u"btBotton"_s, u"btAllinea"_s, u"btBlocca"_s, u"btCentra"_s,
                u"btRidimensiona"_s},
            Disable, Enable},
        {u"BandInterazione"_s, {u"btLayer"_s}, Disable, Enable},
        {{}, {u"btUpdQBL"_s}, Enable, Disable},
        {u"PopModifica"_s, {}, Disable, Enable},
        {u"PopFile"_s, {}, Disable, Enable},
    };
    return states;
}

void apply(const Tool &tool, int change)
{
    if (change & (Enable | Disable))
        tool.setEnabled(change & Enable);
    if (change & (Show | Hide))
        tool.setVisible(change & Show);
}
} // namespace

void setToolStates(ToolbarControl &ab, bool runMode)
{
    for (const ToolState &state : toolStates()) {
        const int change = runMode ? state.run : state.design;
        const Band band = ab.Bands(state.band);
        for (const QString &key : state.tools)
            apply(band ? band.Tools(key) : ab.Tools(key), change);
        if (state.tools.isEmpty()) {
            for (const Tool &tool : band.tools())
                apply(tool, change);
        }
    }
}

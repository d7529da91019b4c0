#include "app/RepeatButtons.h"

#include "app/toolbar/ToolbarControl.h"

using namespace Qt::StringLiterals;

namespace {
struct Button
{
    QString key;
    QString popup;
    QString firstEntry;
};

const QList<Button> &buttons()
{
    static const QList<Button> buttons{
        {u"btAllinea"_s, u"PopAllinea"_s, u"btAllTop"_s},
        {u"btCentra"_s, u"PopCentra"_s, u"btCentraOrizz"_s},
        {u"btRidimensiona"_s, u"PopRidimensiona"_s, u"btRidAll"_s},
        {u"btVelk"_s, u"PopupCMDVELK"_s, u"btVelkIll"_s},
        {u"btContaImpulsi"_s, u"Popcontaimpulsi"_s, u"btContaElett"_s},
        {u"btSensorLux"_s, u"PopupLux"_s, u"btLuxPres"_s},
        {u"BtThermo"_s, u"PopupTherm"_s, u"btCentrTermo"_s},
        {u"btSonda"_s, u"PopupThermprob"_s, u"Btprobe"_s},
        {u"btSorgente"_s, u"PopupAudio"_s, u"Btmono"_s},
        {u"btAmpli"_s, u"PopupAmpl"_s, u"Btpampl"_s},
        {u"btElettro"_s, u"popElettro"_s, u"btElettroVerB"_s},
    };
    return buttons;
}

void choose(ToolbarControl &ab, const Button &button, const Tool &entry)
{
    const Tool copies = ab.Tools(button.key);
    copies.setTagVariant(entry.key());
    copies.setPicture(entry.picture());
}
} // namespace

QList<Commands::Row> RepeatButtons::commands(ToolbarControl &ab, Commands &commands)
{
    QList<Commands::Row> rows;
    for (const Button &button : buttons()) {
        rows.append(
            {button.key, When::Edit, [&ab, &commands, popup = button.popup](const Tool &tool) {
                 if (const Tool entry = ab.Bands(popup).Tools(tool.TagVariant().toString()))
                     commands.ab_ToolClick(entry);
                 return Selection::Kept;
             }});
    }
    return rows;
}

void RepeatButtons::showFirstEntries(ToolbarControl &ab)
{
    for (const Button &button : buttons())
        choose(ab, button, ab.Bands(button.popup).Tools(button.firstEntry));
}

void RepeatButtons::remember(ToolbarControl &ab, const Tool &clicked)
{
    for (const Button &button : buttons()) {
        if (const Tool entry = ab.Bands(button.popup).Tools(clicked.key()))
            choose(ab, button, entry);
    }
}

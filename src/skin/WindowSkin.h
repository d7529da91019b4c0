#pragma once

#include "common/XmlElement.h"
#include "skin/Vars_Status.h"

#include <QPointF>
#include <QVariantList>

#include <optional>

/// What a skin says of one window of a run, a console or one of its panes. Places are pixels.
struct WindowSkin
{
    /// One member of a control, by name.
    struct Value
    {
        QString member;       ///< Parts of parts too: "Font.Bold", "ChartArea.AxesX.Color".
        QVariantList indexes; ///< For members such as ColWidth and Cell.
        int type = 0;         ///< See SkinType.
        QString text;
    };

    struct Control
    {
        QString kind; ///< Its element in the skin, in capitals: "LABEL", "GSLIDER".
        int code = 0; ///< What the window knows it by, together with the index.
        int index = 0;
        // What isn't given is left to the control.
        std::optional<double> left;
        std::optional<double> top;
        std::optional<double> width;
        std::optional<double> height;
        QList<Value> values;
    };

    /// Nothing for a window that the skin doesn't have.
    static std::optional<WindowSkin> read(const XmlElement *node);

    QString picture; ///< File of the background, whose outline is the window's.
    int transparentColor = 0xFF00FF;
    // Where a pane lies, seen from its console.
    QPointF hidden;
    QPointF exposed;
    QList<Control> controls; ///< In the order of the skin.
    VarStatusTable looks;
    /// Files of the pictures that the window puts into cells and pointers, by the names of old:
    /// "imgchecked", "imgFanP", "image700".
    QHash<QString, QString> pictures;
};

#pragma once

#include <QObject>

#include <array>

/// The seven layers to which the objects of a project belong. Each can be hidden.
class Layers : public QObject
{
    Q_OBJECT

public:
    struct Layer
    {
        const char *key; ///< Name in project documents.
        int name;        ///< Text.
        int description; ///< Text.
    };
    static constexpr std::array<Layer, 7> All = {{
        {"Comune", 773, 787},
        {"Automazione", 774, 788},
        {"Antifurto", 775, 789},
        {"Videocontrollo", 776, 790},
        {"Carichi", 777, 791},
        {"Termoregolazione", 778, 792},
        {"DiffusioneSonora", 1289, 1290},
    }};

    using QObject::QObject;

    /// An unknown layer counts as visible, so that no object is out of reach.
    bool isVisible(int layer) const { return !isLayer(layer) || m_visible[layer]; }
    void setVisible(int layer, bool visible);

signals:
    void edited();

private:
    static constexpr bool isLayer(int layer) { return layer >= 0 && layer < int(All.size()); }

    std::array<bool, All.size()> m_visible = {true, true, true, true, true, true, true};
};

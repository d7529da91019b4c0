#pragma once

#include <QObject>

#include <array>

/// The seven layers to which the objects of a project belong. The installer hides some of them;
/// until the end of a run an operator may see others.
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

    /// As it is seen now. An unknown layer counts as visible, so that no object is out of reach.
    bool isVisible(int layer) const { return !isLayer(layer) || m_seen[layer]; }
    void setVisible(int layer, bool visible);
    /// The installer's choice, which is stored.
    bool isStoredVisible(int layer) const { return m_stored[layer]; }

    void setVisibleToOperator(int layer, bool visible);
    /// The installer sees his own layers again.
    void endRun() { m_seen = m_stored; }

signals:
    /// The installer has chosen others.
    void edited();
    /// What is seen may be another now.
    void chosen();

private:
    static constexpr bool isLayer(int layer) { return layer >= 0 && layer < int(All.size()); }

    std::array<bool, All.size()> m_stored = {true, true, true, true, true, true, true};
    std::array<bool, All.size()> m_seen = m_stored;
};

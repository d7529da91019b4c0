#pragma once

#include "consoles/sound/SoundSource.h"
#include "toolkit/HeldButton.h"

class ConsolePane;

/// Tunes the radio that a sound console shows, stores stations and recalls them. The stations are
/// in the tuner; nothing is kept here.
class TunerPane : public QObject
{
    Q_OBJECT

public:
    explicit TunerPane(ConsolePane &pane);

    /// Another source begins with its first memories and stores nothing.
    void setSource(const SoundSource &source);
    void setExposed(bool exposed);
    bool isExposed() const;
    void refresh();
    void click(int code);
    /// The memory buttons recall stations again.
    void endStoring();

signals:
    void stationRecalled();

private:
    void press(int code);
    void release();
    void clickMemory(int number);

    ConsolePane &m_pane;
    SoundSource m_source;
    bool m_goesInSteps = false; ///< The arrows; else they search.
    int m_page = 0;
    Timer tmrMEM; ///< Runs while the next memory button stores.
    HeldButton tmrScan;
    SoundSource m_stepped; ///< The one whose arrow is held.
    int m_direction = 0;
};

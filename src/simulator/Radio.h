#pragma once

#include <QHash>
#include <QString>

/// The radio in a sound source, with a few stations of its own.
class Radio
{
public:
    int frequency() const { return m_frequency; } ///< In hundredths of a megahertz.
    int station() const { return m_station; }
    /// What the station sends along, as the character codes of an answer: "72*105" is "Hi".
    QString text() const;

    void step(bool up) { tuneTo(m_frequency + (up ? 5 : -5)); }
    /// To the next station on the air.
    void search(bool up) { tuneTo(m_frequency + (up ? 170 : -170)); }
    void changeStation(bool up) { setStation(m_station + (up ? 1 : -1)); }
    void setStation(int station);
    /// Keeps the frequency under the number of a station.
    void store(int station) { m_stored[station] = m_frequency; }

private:
    void tuneTo(int frequency);

    int m_frequency = 10130;
    int m_station = 4;
    QHash<int, int> m_stored; ///< Frequencies by station.
};

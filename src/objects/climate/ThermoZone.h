#pragma once

#include "common/VelkFrame.h"

/// A zone of a thermoregulation unit, as the unit and the zone's probe report it.
class ThermoZone
{
public:
    QString ZoneName;
    int ProbeType = 0; ///< See Sonda.

    bool Valido = false; ///< It has answered since the state was last forgotten.
    double T_Measure = 0;
    int T_Mode = 303;  ///< What the zone's probe does: 102 antifreeze, 303 off, …
    int T_Profile = 0; ///< What the unit tells it to do: 111 automatic heating, …

    // All temperatures are in degrees Celsius.
    double T_SetPoint() const { return inForce().T_SetPoint; }
    /// With what the knob in the zone adds or takes away.
    double T_SetPoint_OffSet() const { return inForce().T_SetPoint_OffSet; }
    /// Of that knob: 1 to 3 warmer, 11 to 13 colder, in degrees; -1, 4 and 5 are positions of their
    /// own.
    int T_Offset() const { return inForce().T_Offset; }
    /// 0 automatic, 1 to 3; -1 when there is no fan or it has told nothing.
    int FanMode() const { return Valido && ProbeType == 2 ? m_fanMode : -1; }

    /// A command that the zone's probe has taken.
    void takeMode(int what);
    /// An answer or a report with a dimension.
    void takeValue(const VelkFrame &frame);
    /// The unit holds its only zone at this temperature.
    void holdAt(double temperature) { m_sets[0].T_SetPoint_OffSet = temperature; }

private:
    struct Set
    {
        double T_SetPoint = 0;
        double T_SetPoint_OffSet = 0;
        int T_Offset = 0;
    };
    const Set &inForce() const { return m_sets[m_isSpecial]; }

    /// The second counts while the knob is in a position of its own.
    Set m_sets[2];
    bool m_isSpecial = false;
    int m_fanMode = 0;
};

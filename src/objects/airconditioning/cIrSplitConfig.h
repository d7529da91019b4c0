#pragma once

/// What a model of air conditioner can do in one mode. Flags are 0 or 1, so that one table reaches
/// all members.
struct cIrSplitConfig
{
    /// The modes as models number them; the bus has other numbers.
    enum Mode { Heating = 0, Cooling = 1, Fan = 5, Dry = 6, Automatic = 7 };

    int IsEnabled = 1;
    int LowestTemperature = 16; ///< In degrees Celsius.
    int HighestTemperature = 30;
    int HalfDegree = 0; ///< The temperature is set in steps of half a degree, else of a whole one.
    int TemperatureSetpoint = 1;
    int FanAutoAvailable = 1;
    int FanHighSpeedAvailable = 0;
    int FanMediumAvailable = 0;
    int FanSilentAvailable = 0;
    int FanSlowAvailable = 0;
    int SwingAvailable = 0;

    bool operator==(const cIrSplitConfig &) const = default;

    /// A member by the name that it has in the model library and, in small letters, in project
    /// documents.
    struct Column
    {
        const char *name;
        int cIrSplitConfig::*value;
        bool isNumber = false; ///< Else a flag.
    };
    static const Column columns[11];

    void set(const Column &column, int value)
    {
        this->*column.value = column.isNumber ? value : value != 0;
    }
};

/// In the order of project documents.
inline constexpr cIrSplitConfig::Column cIrSplitConfig::columns[] = {
    {"IsEnabled", &cIrSplitConfig::IsEnabled},
    {"LowestTemperature", &cIrSplitConfig::LowestTemperature, true},
    {"HighestTemperature", &cIrSplitConfig::HighestTemperature, true},
    {"HalfDegree", &cIrSplitConfig::HalfDegree},
    {"TemperatureSetpoint", &cIrSplitConfig::TemperatureSetpoint},
    {"FanAutoAvailable", &cIrSplitConfig::FanAutoAvailable},
    {"FanHighSpeedAvailable", &cIrSplitConfig::FanHighSpeedAvailable},
    {"FanMediumAvailable", &cIrSplitConfig::FanMediumAvailable},
    {"FanSilentAvailable", &cIrSplitConfig::FanSilentAvailable},
    {"FanSlowAvailable", &cIrSplitConfig::FanSlowAvailable},
    {"SwingAvailable", &cIrSplitConfig::SwingAvailable},
};

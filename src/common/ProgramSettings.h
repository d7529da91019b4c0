#pragma once

#include <QString>

/// What the user chose in the program's options. Everything reads these values; the option dialogs
/// change them together with the settings file.
namespace ProgramSettings {
inline bool HOMETHEATRE = false; ///< Run mode opens the home-theatre window.
inline QString HOMETHEATRERUN;   ///< The program that it starts.
inline QString HOMETHEATRERUNPARAM;
inline bool VediGriglia = true; ///< The sheets show their grid.
inline int GridWidth = 5;       ///< Its step in pixels.
inline QString FolderMovie;     ///< Snapshots and clips of the cameras.
inline int TipoAreaPredef = 6;  ///< Sheet size of new projects; 6 is the one given below.
inline int W_AreaPredef = 1500;
inline int H_AreaPredef = 1500;
inline QString WavAllarm;   ///< Sound of an alarm; empty for none.
inline QString skindefault; ///< The skin in use.
} // namespace ProgramSettings

/// Reads the settings file, where it also leaves the version of this program. Another version than
/// the last one starts with the standard toolbars.
void ReadProgramSettings();

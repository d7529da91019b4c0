#pragma once

#include <QString>
#include <QVariant>

/// What the user chose in the program's options. Everything reads these values; the dialogs
/// change them by StoreProgramSettings().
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
inline QString WavAllarm;   ///< Sound of an alarm; empty for the standard one.
inline QString skindefault; ///< The skin in use.
} // namespace ProgramSettings

/// Reads the settings file, where it also leaves the version of this program. Another version than
/// the last one starts with the standard toolbars.
void ReadProgramSettings();

/// Takes the settings that have a value here, by their names in the file, and writes them there.
/// Gives the names of those that changed. The user is told when the file can't be written.
QStringList StoreProgramSettings(const QMap<QString, QVariant> &values);

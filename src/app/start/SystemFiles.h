#pragma once

#include <QString>

class SkinPackages;

// The files without which the program can't run. Each start looks for them in the user's folders
// and brings back what is missing from what was installed.

/// False when something is missing for good. The error then tells of a damaged default skin.
bool RestoreSystemFiles(SkinPackages &skins, QString &error);

/// What the system says when the files of a start have no room; empty when they have.
QString LackOfRoom();
/// The first of the user's folders that can't be written, with the reason; empty when all can.
QString UnwritableFolder();

/// Deletes what an earlier run left unpacked. The window positions of projects stay.
void CleanTempFolders();

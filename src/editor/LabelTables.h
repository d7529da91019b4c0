#pragma once

#include <QList>

class CentraleT;
class Sorgente;
class QWidget;

// Tables of texts inside devices, in a window. A cell is empty where they differ, and changes them
// only if it is filled. False when the installer cancels.

/// The names of the programs and scenarios of thermoregulation units.
bool editProgramLabels(const QList<CentraleT *> &units, QWidget *owner);
/// The sources and rooms of sound systems with several channels.
bool editSources(const QList<Sorgente *> &systems, QWidget *owner);

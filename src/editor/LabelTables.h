#pragma once

#include <QList>

class CentraleT;
class Sorgente;
class QWidget;

// Tables of texts inside a device, in a window. False when the installer cancels.

/// The names of the programs and scenarios of a thermoregulation unit. The others get them too.
bool editProgramLabels(const QList<CentraleT *> &units, QWidget *owner);
/// The sources and rooms of a sound system with several channels.
bool editSources(const QList<Sorgente *> &systems, QWidget *owner);

#pragma once

#include "project/validation/ValidationIssue.h"

#include <QList>

class RunDevices;
class Sorgente;

/// Whether the installer has enabled one of the matrix's sources.
bool HasEnabledSource(const Sorgente &matrix);

/// Compares the sound sources behind one gateway, which belong to one system: its type, its sources
/// and its rooms. With a source that was edited, that one alone is compared with the others.
QList<ValidationIssue> CheckSoundSystems(
    const RunDevices &devices, const Sorgente *edited = nullptr);

#pragma once

#include "project/MeterInterfaces.h"

/// Asks the installer what to do with meters whose interfaces differ. Closing it changes nothing.
MeterChoice askAboutMeters();

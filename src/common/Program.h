#pragma once

#include "common/ProgramMode.h"

#include <QString>

/// What the command line and the mode say, known to the whole program.
namespace Program {
inline bool LogEnabled = false;         ///< "/LOG"
inline bool DebugMode = false;          ///< "/DEBUG"
inline bool SkinReload = false;         ///< "/SKIN": consoles rebuild their skin when shown.
inline bool ActivityLogEnabled = false; ///< "/ACTIVITYLOG"
inline bool ShowTextIds = false;        ///< "/TEXTID": texts show their numbers.
inline int GatewayLogLevel = 1;         ///< "/LEVELLOG="

inline QString ProjectFilePath; ///< The file of the open project.

/// Name and version of the product, in every line about the gateways.
inline QString AppVersionText;
inline int MAXSERVER = 32; ///< Gateways that a project may have.

inline ProgramMode &mode()
{
    static ProgramMode mode;
    return mode;
}
}

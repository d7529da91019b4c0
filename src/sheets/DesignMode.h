#pragma once

/// What the installer's tools are set to. The toolbar writes it, every sheet reads it.
namespace DesignMode {
inline int glCurrentTool = 0;       ///< What the next press on a sheet inserts; 0 is the pointer.
inline int glCurrentSubType = 0;    ///< The variant of it, with a meaning of its own for each tool.
inline bool glDesignLocked = false; ///< Nothing on the sheets can be moved or inserted.
inline bool glCaptureColor = false; ///< The next press on a sheet takes up a colour.
}

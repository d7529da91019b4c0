#pragma once

class ToolbarControl;

/// Which tools can be used while the installer designs and while a project runs.
void setToolStates(ToolbarControl &ab, bool runMode);

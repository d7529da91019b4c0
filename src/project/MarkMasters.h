#pragma once

class RunDevices;

/// Marks one master (-1) in each group of objects that stand for the same device; the others are
/// its clones (1). Alarms, requests and clicks rely on the marks.
void MarkMasters(const RunDevices &devices);

#pragma once

class Project;
class QSize;

/// Prepares the objects of all sheets for another sheet size, in pixels, which the caller then
/// gives to the project. They keep their places when `keepObjects` is set and all of them fit, else
/// they move with the size. False, with nothing changed, when the user doesn't let them.
bool BuildMonitorConfig(Project &project, const QSize &size, bool keepObjects);

#pragma once

#include <QList>
#include <QString>

class DeviceObject;
class ProjectSettings;

/// What an object is and how it is, for people: its name, configuration, gateway and values.
struct ObjectDetails
{
    struct Row
    {
        QString caption;
        QString value = {};
        bool isHeading = false;
    };

    /// Which parts are wanted.
    struct Parts
    {
        bool description = false;
        bool configuration = false;
        bool gateway = false;
        bool information = false;
        bool diagnostic = false;

        /// What the project allows in this program; in debug mode everything.
        static Parts allowed(const ProjectSettings &settings);
    };

    static ObjectDetails of(const DeviceObject &device, const Parts &parts);

    QString title;
    QList<Row> rows;
    bool canAsk = false; ///< The device can be asked for some of the values.
};

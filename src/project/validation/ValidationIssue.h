#pragma once

#include <QPointer>

class DeviceObject;

/// What a check of the project found wrong.
struct ValidationIssue
{
    enum Severity { Warning = 1, Error };

    Severity severity = Error;
    QString SheetCaption = {}; ///< Empty when it is about the whole project.
    QString ObjectType = {};
    int ObjectIndex = 0;
    QString Reference = {}; ///< The other object involved: "Hall-3".
    QString Description = {};
    QString Detail = {};
    QPointer<const DeviceObject> device = {}; ///< That it is about.

    /// A finding about a device. Its type and the description are numbers of texts.
    static ValidationIssue about(const DeviceObject &device, int type, int description,
        const QString &detail = {}, const DeviceObject *reference = nullptr);
};

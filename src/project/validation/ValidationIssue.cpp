#include "project/validation/ValidationIssue.h"

#include "common/Language.h"
#include "objects/DeviceObject.h"
#include "project/Sheet.h"

namespace {
QString captionOfSheet(const DeviceObject &device)
{
    const auto *sheet = qobject_cast<const Sheet *>(device.parent());
    return sheet ? sheet->Caption() : QString();
}
} // namespace

ValidationIssue ValidationIssue::about(const DeviceObject &device, int type, int description,
    const QString &detail, const DeviceObject *reference)
{
    return {
        .SheetCaption = captionOfSheet(device),
        .ObjectType = GetLangString(type),
        .ObjectIndex = device.Index,
        .Reference = reference
            ? captionOfSheet(*reference) + u'-' + QString::number(reference->Index)
            : QString(),
        .Description = GetLangString(description),
        .Detail = detail,
        .device = &device,
    };
}

#pragma once

#include "objects/airconditioning/cIrSplitConfig.h"

#include <QMap>
#include <QString>

/// A model of air conditioner.
struct IrModel
{
    QString ID_MODEL; ///< A GUID in braces, as all identities here.
    QString DESCRI;
    QString ID_BRAND;
    QString DescriBrand;
    bool PROTECT = false; ///< Can't be edited.
    QMap<int, cIrSplitConfig> modes = {};

    bool operator==(const IrModel &) const = default;
};

#pragma once

#include "objects/SheetObject.h"

/// An object that only decorates a sheet. A new one takes its look from the skin's defaults.
class Drawing : public SheetObject
{
    Q_OBJECT

public:
    using SheetObject::SheetObject;

    bool SetProp(const QString &name, int type, const QString &value, const QString &parent,
        const QString &grandparent, const QString &greatGrandparent) override;
};

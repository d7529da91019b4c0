#pragma once

#include "objects/SheetObject.h"

/// An object that only decorates a sheet. A new one takes its look from the skin's defaults.
class Drawing : public SheetObject
{
    Q_OBJECT
    Q_PROPERTY(QString ToolTipText MEMBER ToolTipText NOTIFY edited)

public:
    using SheetObject::SheetObject;

    QString ToolTipText;
    QString toolTip() const override { return ToolTipText; }

    /// Nothing of it can be seen on a sheet of this colour: design mode marks it.
    virtual bool isUnseen(int /*ground*/) const { return false; }

    bool SetProp(const SkinValue &value) override;
};

#pragma once

#include "objects/ObjectView.h"

class SheetLabel;

/// A text, on its colour or on the sheet.
class LabelView : public ObjectView
{
    Q_OBJECT

public:
    LabelView(SheetLabel *object, QWidget *parent);

protected:
    void refresh() override;
    void paintEvent(QPaintEvent *event) override;

private:
    /// The label's, or a smaller one that takes its place on a computer without it.
    QFont shownFont() const;

    const SheetLabel &m_label;
};

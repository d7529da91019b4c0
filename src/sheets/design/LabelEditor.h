#pragma once

#include "toolkit/TextField.h"

class SheetLabel;

/// A field exactly over a label, in which its text is written. It lives until another widget of
/// this program gets the focus.
class LabelEditor : public TextField
{
    Q_OBJECT

public:
    /// On a colour that hides the label below.
    LabelEditor(SheetLabel &label, const QColor &ground, QWidget *surface);

    /// Gives the keyboard back to the sheet.
    void finish();

protected:
    void insertFromMimeData(const QMimeData *source) override;
    void inputMethodEvent(QInputMethodEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void hideEvent(QHideEvent *event) override;

private:
    void follow();
    void change();

    SheetLabel &m_label;
};

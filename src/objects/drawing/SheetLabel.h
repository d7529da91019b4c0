#pragma once

#include "objects/DocumentRow.h"
#include "objects/drawing/LinkedDrawing.h"

#include <QFont>

/// A text on a sheet.
class SheetLabel : public LinkedDrawing
{
    Q_OBJECT
    Q_PROPERTY(QString Caption MEMBER Caption NOTIFY edited)
    Q_PROPERTY(int Orientation MEMBER Orientation NOTIFY edited)
    Q_PROPERTY(int Alignment MEMBER Alignment NOTIFY edited)
    Q_PROPERTY(bool WordWrap MEMBER WordWrap NOTIFY edited)
    Q_PROPERTY(bool AutoSize MEMBER AutoSize NOTIFY edited)
    Q_PROPERTY(QFont Font MEMBER Font NOTIFY edited)
    Q_PROPERTY(int FontCharset MEMBER FontCharset NOTIFY edited)
    Q_PROPERTY(int ForeColor MEMBER ForeColor NOTIFY edited)
    Q_PROPERTY(int BackColor MEMBER BackColor NOTIFY edited)
    Q_PROPERTY(int BackStyle MEMBER BackStyle NOTIFY edited)
    Q_PROPERTY(int BorderStyle MEMBER BorderStyle NOTIFY edited)

public:
    using LinkedDrawing::LinkedDrawing;
    static DocumentRows documentRows();
    static const PropertyRows &propertyRows();

    void propertyEdited(QStringView name, const QSizeF &sheet) override;

    QString Caption;     ///< A vertical one has a line break after each character.
    int Orientation = 0; ///< 1: vertical.
    int Alignment = 0;   ///< 0 left, 1 right, 2 centre.
    bool WordWrap = false;
    bool AutoSize = false;
    QFont Font = QFont(QStringLiteral("Arial"), 8);
    int FontCharset = 0;
    int ForeColor = 0;
    int BackColor = 0xFFFFFF;
    int BackStyle = 0;   ///< 0 transparent, 1 opaque.
    int BorderStyle = 0; ///< 0 none, 1 a single line.

    bool isUnseen(int ground) const override;
    /// The caption in one line.
    QString shownText() const override;

    /// How the text lies in the label, as for QPainter::drawText().
    int textFlags() const;
    int margin() const { return BorderStyle == 1 ? 2 : 0; } ///< Between border and text, in pixels.
    /// The room that the caption takes in a font, with the margin, in pixels.
    QSize captionSize(const QFont &font) const;

private:
    void arrangeCaption(const QString &line);
    void fitCaption();
};

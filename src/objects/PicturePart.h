#pragma once

#include <QFont>
#include <QObject>

/// A text or a mark that a device shows on its picture. The skin places it and gives its look, the
/// installer perhaps the font.
class PicturePart
{
    Q_GADGET
    Q_PROPERTY(double Left MEMBER Left)
    Q_PROPERTY(double Top MEMBER Top)
    Q_PROPERTY(double Width MEMBER Width)
    Q_PROPERTY(double Height MEMBER Height)
    Q_PROPERTY(int ForeColor MEMBER ForeColor)
    Q_PROPERTY(int BackColor MEMBER BackColor)
    Q_PROPERTY(QFont Font MEMBER Font)

public:
    double Left = 0; ///< In percent of the object. A text has its centre there, a mark its corner.
    double Top = 0;
    double Width = 0; ///< Of a mark, in twips.
    double Height = 0;
    int ForeColor = 0x46382B;
    int BackColor = 0xFFFFFF;
    QFont Font = QFont(QStringLiteral("Arial"), 8);

    bool operator==(const PicturePart &) const = default;
};

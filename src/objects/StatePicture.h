#pragma once

#include <QHash>
#include <QString>

struct SkinValue;

/// Names the skin's pictures for an object's states, and the sizes in which they exist. Part of
/// every kind of object that shows its state as a picture.
class StatePicture
{
public:
    /// Values of the property TipoIMM.
    enum Size {
        Small = 1,
        Medium,
        Large,
        Free, ///< The object's own size.
    };

    /// Takes the values of the skin's element STATUS_IMG: base names by state.
    bool SetProp(const SkinValue &value);

    /// The skin's picture for a state such as "ON": "lightM.gif", or nothing when it has none.
    QString file(const QString &state, int TipoIMM) const;
    /// The skin's picture for the state whose own picture a property such as "PictureOn" is.
    QString fileInPlaceOf(QStringView property, int TipoIMM) const;
    /// "lightM.gif" for "light"; nothing without a name.
    static QString fileName(const QString &baseName, int TipoIMM);

    /// Side of the square picture in twips; 0 for a free size.
    static double side(int TipoIMM);

private:
    QHash<QString, QString> m_baseNames;
};

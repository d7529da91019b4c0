#pragma once

#include <QRectF>
#include <QString>

/// What a state looks like when there is no picture for it, and to everyone who counts states.
enum class Look {
    Off,
    On,
    Unknown,
    Damaged,
    Tripped, ///< Switched off by a fault of the installation.
};

/// The picture that an object shows now.
struct ShownPicture
{
    QString ownFile; ///< The installer's, with its path; empty for the skin's.
    QString skinFile;
    Look look = Look::Unknown;
};

/// An object that shows its state as a picture, see StatePictureView.
class PictureSource
{
public:
    virtual ShownPicture shownPicture() const = 0;
    /// The skin's picture for the state whose own picture this property is.
    virtual QString skinPicture(QStringView property) const = 0;
    /// Where the picture lies in the object, in twips.
    virtual QRectF pictureArea() const = 0;

protected:
    ~PictureSource() = default;
};

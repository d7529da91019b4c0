#pragma once

#include <QVariant>
#include <QWidget>

class QComboBox;
class QLabel;
class QLineEdit;
class SheetSizePicture;

/// Chooses the size of sheets, and shows how large the window of a run becomes with it.
class SheetSizeSelector : public QWidget
{
    Q_OBJECT

public:
    /// What surrounds a sheet in a run, in pixels.
    struct Surroundings
    {
        QSize frame; ///< What the window's frame adds to its inside.
        int banner;
    };
    /// The numbers of its texts.
    struct Texts
    {
        int sizes;
        int width;
        int height;
        int other; ///< The entry for a size of one's own.
    };
    SheetSizeSelector(const Surroundings &around, const Texts &texts);

    /// The entry is 1 to 5 for the usual sizes and 6 for another one.
    void choose(int entry, const QSize &size);
    /// No value while the list doesn't have the entry that was to be chosen.
    QVariant entry() const;
    QSize size() const;
    /// Smaller sheets are no use.
    bool isLargeEnough() const;
    static constexpr int InvalidSize = 116; ///< Text: what the user is told then.

    void setFullScreen(bool fullScreen);

private:
    void takeEntry();
    void showSizes();

    const Surroundings m_around;
    bool m_isFullScreen = false;
    QComboBox *cmbDimArea;
    QLineEdit *txtW;
    QLineEdit *txtH;
    QLabel *lblMinSize;
    SheetSizePicture *m_picture;
};

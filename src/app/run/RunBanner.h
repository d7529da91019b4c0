#pragma once

#include "skin/SkinTarget.h"

#include <QPixmap>
#include <QWidget>

#include <array>

class MDIForm1;
class MyButton;

/// The strip above the sheets while a project runs. Its look comes from the skin, its three
/// pictures perhaps from the project. Its buttons run commands of the main window; one whose
/// command doesn't exist stays hidden.
class RunBanner : public QWidget, public SkinTarget
{
    Q_OBJECT

public:
    explicit RunBanner(MDIForm1 &window);

    /// Takes the look of the skin and of the open project.
    void LoadSkin();
    void showPause(bool paused);
    /// The sign of alarms can be clicked as long as there are any, also between two flashes.
    void showAlarm(bool hasAlarm, bool isLit = true);
    /// The button of the gateways blinks while one of them is being asked.
    void showAsking(bool isAsking);

    bool SetProp(const SkinValue &value) override;

protected:
    void paintEvent(QPaintEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;

private:
    /// The distance of an item from the left edge of a part. The skin names none for most: they
    /// count from the left end.
    struct Anchor
    {
        int part = -1;
        int offset = 0;
    };
    struct Item
    {
        MyButton *button = nullptr;
        Anchor anchor = {};
        int width = 0; ///< In the skin.
        bool isInSkin = false;
    };

    Item *item(int id);
    /// Many logos are made for paper: without a ground they would vanish on a dark banner.
    void showDarkLogos();
    void showItems();
    void showLinks();
    /// Outside programs, whose files may lie on a network share: each button comes when it answers.
    void findFunctions();
    void showFunctions();
    void placeItems();
    /// Places what this skin leaves out: where the default skin has it, or beside what lies there.
    void placeLeftOut();
    void placeBesideOwnPictures();
    /// A narrow screen has no room for all: what stands at the left moves together between these.
    void squeeze(int from, int to);
    /// Not a link, which belongs to the picture below it.
    bool isAtLeft(int id) const;
    int endOfLeft() const;
    /// Whether it is shown, or may be at any time.
    bool needsRoom(int id) const;
    int left(int part) const;
    /// Of the project; null while the skin's is shown.
    QPixmap ownPicture(int part) const;

    MDIForm1 &m_window;
    std::array<QPixmap, 3> m_parts;
    std::array<int, 3> m_ownWidths = {}; ///< Of the project's pictures; 0 without one.
    std::map<int, Item> m_items;         ///< By their numbers in the skin.
    std::map<int, QPixmap> m_functions;  ///< Icons of the outside programs that are there.
    QPixmap m_statusPicture;             ///< Of the button of the gateways, while it doesn't blink.
    bool m_hasAlarm = false;
};

#include "app/run/RunBanner.h"

#include "app/MDIForm1.h"
#include "app/run/FileIcon.h"
#include "common/AppConfig.h"
#include "common/Folders.h"
#include "common/Language.h"
#include "common/OtherPrograms.h"
#include "project/Project.h"
#include "skin/SkinReader.h"
#include "skin/SkinValue.h"
#include "toolkit/FileWork.h"
#include "toolkit/MyButton.h"
#include "toolkit/Numbers.h"
#include "toolkit/PictureFile.h"

#include <QMouseEvent>
#include <QPainter>
#include <QStyle>

using namespace Qt::StringLiterals;

namespace {

enum Part { Left, Middle, Right };
constexpr const char *partNames[] = {"SX_PART", "MID_PART", "DX_PART"};

constexpr int FirstButton = 86;
constexpr int Pause = 89;
constexpr int Alarm = 90;
constexpr int Status = 91;
constexpr int Prices = 182;
constexpr int Navigation = 187;
constexpr int FirstFunction = 92;
constexpr int LastFunction = 96;
constexpr int atRightEnd[] = {Alarm, Navigation, Status}; ///< From the right.
constexpr int Gap = 3; ///< Beside items that don't lie where the skin has them.
/// What buttons keep of their width beside a project's own logo.
constexpr double LeastShare = 0.75;

using Condition = bool (*)(const Project &);

/// A button and the command that it runs; a notice has none.
struct Button
{
    int id;
    const char *name;
    int text;
    int toolTip; ///< Of one that has a picture alone.
    const char *command;
    Condition isWanted;
};

constexpr Condition always = [](const Project &) { return true; };
constexpr Condition onDemand = [](const Project &) { return false; };

constexpr Button buttons[] = {
    {FirstButton, "smbutton0", 1001, 0, "ShowTelecomando", always},
    {87, "smbutton1", 1002, 0, "btAllarme",
        [](const Project &project) { return project.settings()->enable_alarmmanager; }},
    {88, "smbutton2", 1208, 0, "frmOptRunTime", always},
    // What can't be saved would be lost without a word.
    {Prices, "smbutton3", 2311, 0, "LoadConfigTariffeRunTime",
        [](const Project &project) { return !project.settings()->isReadOnly(); }},
    {Pause, "lblPausa", 0, 0, nullptr, onDemand},
    {Alarm, "imgAllarm", 0, 1002, "btAllarme", onDemand},
    {Status, "smbuttonFunction91", 0, 1856, "frmStatus",
        [](const Project &project) {
            const ProjectSettings &settings = *project.settings();
            return settings.abilitato && settings.enable_showsyncstartup;
        }},
    {Navigation, "smbuttonFunction187", 0, 2590, "frmNavigation",
        [](const Project &project) {
            const ProjectSettings &settings = *project.settings();
            return settings.enable_navigationtoolbar
                || (settings.enable_delaypresentation > 0 && settings.enable_presentationtoolbar);
        }},
};

/// A part of the banner that leads to an address of the program's own, where the skin wants it. It
/// may have a picture or lie on what the banner shows there.
struct Link
{
    int id;
    const char *name;
    int address;
};
constexpr Link links[] = {{37, "imgLinkSite1", 5}, {38, "imgLinkSite2", 4}};

/// On the screen.
QSize sizeOf(const QPixmap &picture)
{
    return picture.deviceIndependentSize().toSize();
}

bool hasLightPart(const QPixmap &picture)
{
    const QImage image = picture.toImage().convertToFormat(QImage::Format_ARGB32);
    const auto *const pixels = reinterpret_cast<const QRgb *>(image.constBits());
    return std::any_of(pixels, pixels + image.width() * image.height(),
        [](QRgb pixel) { return qAlpha(pixel) >= 128 && qGray(pixel) >= 128; });
}

int partNamed(const QString &name)
{
    for (int part = Left; part <= Right; ++part) {
        if (name.compare(QLatin1StringView(partNames[part]), Qt::CaseInsensitive) == 0)
            return part;
    }
    return -1;
}

} // namespace

RunBanner::RunBanner(MDIForm1 &window) : m_window(window)
{
    setObjectName(u"pctDummy"_s);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    for (const Button &button : buttons) {
        MyButton *shown = m_items[button.id].button = new MyButton(this);
        shown->setObjectName(button.name);
        if (button.command)
            connect(shown, &MyButton::clicked, this,
                [this, command = QString(button.command)] { m_window.commands.run(command); });
    }
    // The keyboard would be gone at the next flash. "Alarms" does the same.
    m_items[Alarm].button->setFocusPolicy(Qt::NoFocus);
    for (const Link &link : links) {
        MyButton *shown = m_items[link.id].button = new MyButton(this);
        shown->setObjectName(link.name);
        connect(shown, &MyButton::clicked, this, [shown] { OpenUrlInBrowser(shown->Tag); });
    }
    for (int id = FirstFunction; id <= LastFunction; ++id) {
        MyButton *shown = m_items[id].button = new MyButton(this);
        shown->setObjectName(u"smbuttonFunction%1"_s.arg(id));
        connect(shown, &MyButton::clicked, this, [shown] {
            if (IsFile(shown->Tag))
                RunProgram(shown->Tag, u"/nosplash"_s);
        });
    }
}

RunBanner::Item *RunBanner::item(int id)
{
    const auto found = m_items.find(id);
    return found == m_items.end() ? nullptr : &found->second;
}

void RunBanner::LoadSkin()
{
    m_parts = {};
    m_ownWidths = {};
    for (auto &[id, item] : m_items) {
        item.anchor = {};
        item.isInSkin = false;
        ButtonLook look; // The new skin may not name all of it.
        if (id < FirstButton)
            look.ButtonStyle = ButtonLook::Form;
        item.button->setLook(look);
        item.button->move(0, item.button->y());
    }
    ApplySkinXml(u"//synoptic/banner"_s, this, APPConfig.Target.toUpper());
    for (auto &[id, item] : m_items) {
        if (item.anchor.part < 0)
            item.anchor = {Left, item.button->x()};
        item.width = item.button->width();
    }
    if (m_window.project()->settings()->enable_bannercustom != 0) {
        for (const int id : atRightEnd)
            m_items[id].anchor.part = Right; // See placeBesideOwnPictures().
    }
    showDarkLogos();
    int height = 0;
    for (const QPixmap &part : m_parts)
        height = std::max(height, sizeOf(part).height());
    setFixedHeight(height > 0 ? height : 60);
    m_statusPicture = m_items[Status].button->look().Picture;
    showItems();
    showLinks();
    findFunctions();
    placeItems();
    update();
}

bool RunBanner::SetProp(const SkinValue &value)
{
    if (Item *item = this->item(value.objectId)) {
        item->isInSkin = value.isOwn;
        if (!value.is("LEFT_ALIGNMENTOIMG"_L1))
            return SetSkinProp(
                item->button, value, value.isIn("STDFONT"_L1) ? "Font."_L1 : QLatin1StringView());
        item->anchor = {partNamed(value.image), int(LeadingNumber(value.text))};
        return true;
    }
    const int part = partNamed(value.grandparent);
    if (part < 0 || !value.isIn("BACKGROUND"_L1) || !value.is("PICTURE"_L1)
        || SkinType(value.type) != SkinType::Picture)
        return false;
    const QPixmap own = ownPicture(part);
    m_parts[part] = own.isNull() ? LoadSkinPicture(value.text) : own;
    m_ownWidths[part] = sizeOf(own).width();
    return true;
}

QPixmap RunBanner::ownPicture(int part) const
{
    const ProjectSettings &settings = *m_window.project()->settings();
    const QString files[] = {settings.enable_bannerleftfile, settings.enable_bannercenterfile,
        settings.enable_bannerrightfile};
    if (settings.enable_bannercustom == 0)
        return {};
    // A photograph would leave no room for the sheet.
    constexpr QSize room(QWIDGETSIZE_MAX, 200);
    return FitPicture(
        ReadPicture(FindFile(m_window.project()->folder(), files[part])), room, devicePixelRatio());
}

void RunBanner::showDarkLogos()
{
    const QImage ground = m_parts[Middle].toImage();
    if (ground.isNull() || qGray(ground.pixel(ground.rect().center())) >= 128)
        return;
    for (const int part : {Left, Right}) {
        QPixmap &logo = m_parts[part];
        if (m_ownWidths[part] == 0 || hasLightPart(logo))
            continue;
        QPainter painter(&logo);
        painter.setCompositionMode(QPainter::CompositionMode_DestinationOver);
        painter.fillRect(logo.rect(), Qt::white);
    }
}

void RunBanner::showItems()
{
    for (const Button &button : buttons) {
        MyButton &shown = *m_items[button.id].button;
        shown.setCaption(button.text != 0 ? GetLangString(button.text) : QString());
        shown.setToolTip(button.toolTip != 0 ? GetLangString(button.toolTip) : QString());
        shown.setVisible(button.isWanted(*m_window.project()));
    }
    m_items[Prices].button->setEnabled(m_window.project()->tariffs().Count() > 0);
    // A notice that looks like the buttons beside it, but for the colour of the skin.
    ButtonLook pause = m_items[FirstButton].button->look();
    pause.Caption = GetLangString(322);
    pause.ForeColor = m_items[Pause].button->look().ForeColor;
    m_items[Pause].button->setLook(pause);
}

void RunBanner::showLinks()
{
    const bool isOwnBanner = m_window.project()->settings()->enable_bannercustom != 0;
    for (const Link &link : links) {
        const Item &item = m_items[link.id];
        MyButton &shown = *item.button;
        QString name;
        APPConfig.GetURL(link.address, shown.Tag, name);
        shown.setToolTip(name);
        shown.setVisible(!isOwnBanner && !shown.Tag.isEmpty() && item.isInSkin);
    }
}

void RunBanner::findFunctions()
{
    const ProjectSettings &settings = *m_window.project()->settings();
    const int wanted[] = {settings.function_0, settings.function_1};
    m_functions.clear();
    showFunctions();
    for (int function = 0; function < int(std::size(wanted)); ++function) {
        if (wanted[function] == 0)
            continue;
        const QString path = APPConfig.GetFunctionPath(function);
        const auto find = [path] { return FileIcon::find(path, {32, 32}); };
        FileWork().run(find, this, [this, function](const FileIcon &icon) {
            if (!icon.isOfFile)
                return;
            m_functions[function] = icon.pixmap();
            showFunctions();
            placeItems();
        });
    }
}

void RunBanner::showFunctions()
{
    int id = FirstFunction;
    for (const auto &[function, icon] : m_functions) {
        MyButton &shown = *m_items[id++].button;
        ButtonLook look = shown.look();
        look.Caption.clear();
        look.Picture =
            icon.isNull() ? style()->standardIcon(QStyle::SP_ComputerIcon).pixmap(32) : icon;
        shown.setLook(look);
        shown.setToolTip(APPConfig.GetFunctionName(function));
        shown.Tag = APPConfig.GetFunctionPath(function);
        shown.show();
    }
    for (; id <= LastFunction; ++id)
        m_items[id].button->hide();
}

void RunBanner::showPause(bool paused)
{
    m_items[Pause].button->setVisible(paused);
    m_items[Status].button->setEnabled(!paused); // No gateway is asked then.
    placeItems();
}

void RunBanner::showAlarm(bool hasAlarm, bool isLit)
{
    m_hasAlarm = hasAlarm;
    m_items[Alarm].button->setVisible(hasAlarm && isLit);
}

void RunBanner::mouseReleaseEvent(QMouseEvent *event)
{
    MyButton &sign = *m_items[Alarm].button;
    if (m_hasAlarm && event->button() == Qt::LeftButton && sign.geometry().contains(event->pos()))
        emit sign.clicked();
}

void RunBanner::showAsking(bool isAsking)
{
    MyButton &button = *m_items[Status].button;
    ButtonLook look = button.look();
    const bool isNormal = look.Picture.cacheKey() == m_statusPicture.cacheKey();
    if (look.DisablePicture.isNull() || (isNormal && !isAsking))
        return;
    look.Picture = isNormal ? look.DisablePicture : m_statusPicture;
    button.setLook(look);
}

int RunBanner::left(int part) const
{
    if (part == Left)
        return 0;
    return part == Middle ? sizeOf(m_parts[Left]).width()
                          : width() - sizeOf(m_parts[Right]).width();
}

bool RunBanner::needsRoom(int id) const
{
    return id == Alarm || !m_items.at(id).button->isHidden();
}

void RunBanner::placeLeftOut()
{
    QRegion taken[2]; // At the left, where all is squeezed in afterwards, and at the right.
    for (const auto &[id, item] : m_items) {
        if (item.isInSkin && needsRoom(id))
            taken[item.anchor.part == Right] += item.button->geometry();
    }
    for (const auto &[id, item] : m_items) {
        if (item.isInSkin || !needsRoom(id))
            continue;
        const bool isAtRight = item.anchor.part == Right;
        // This banner may be lower than the default one, and its right end narrower.
        QRect place = item.button->geometry();
        place.setHeight(std::min(place.height(), height()));
        place.moveBottom(std::min(place.bottom(), height() - 1));
        if (isAtRight)
            place.moveRight(std::min(place.right(), width() - 1));
        while (taken[isAtRight].intersects(place))
            place.translate(isAtRight ? -Gap : Gap, 0);
        item.button->setGeometry(place);
        taken[isAtRight] += place;
    }
}

void RunBanner::placeItems()
{
    for (const auto &[id, item] : m_items) {
        const QPoint corner(left(item.anchor.part) + item.anchor.offset, item.button->y());
        item.button->setGeometry({corner, QSize(item.width, item.button->height())});
    }
    placeLeftOut();
    if (m_window.project()->settings()->enable_bannercustom != 0)
        return placeBesideOwnPictures();
    int right = width();
    for (const auto &[id, item] : m_items) {
        if (item.anchor.part == Right && needsRoom(id))
            right = std::min(right, item.button->x());
    }
    squeeze(0, right);
}

/// The places of the skin don't suit the project's own pictures. These are seen whole, unless they
/// leave no room for the buttons.
void RunBanner::placeBesideOwnPictures()
{
    int room = width() - int(endOfLeft() * LeastShare);
    for (const int id : atRightEnd)
        room -= needsRoom(id) ? m_items[id].button->width() + Gap : 0;
    const int indent = m_ownWidths[Left] <= room ? m_ownWidths[Left] : 0;
    for (const auto &[id, item] : m_items) {
        if (item.anchor.part == Left)
            item.button->move(item.button->x() + indent, item.button->y());
    }
    int right = width() - (m_ownWidths[Right] <= room - indent ? m_ownWidths[Right] : 0);
    for (const int id : atRightEnd) {
        if (!needsRoom(id))
            continue;
        MyButton &button = *m_items[id].button;
        right -= button.width() + Gap;
        button.move(right, button.y());
    }
    squeeze(indent, right);
}

bool RunBanner::isAtLeft(int id) const
{
    return id >= FirstButton && m_items.at(id).anchor.part != Right;
}

int RunBanner::endOfLeft() const
{
    int end = 0;
    for (const auto &[id, item] : m_items) {
        if (isAtLeft(id) && needsRoom(id))
            end = std::max(end, item.button->geometry().right() + 1);
    }
    return end;
}

void RunBanner::squeeze(int from, int to)
{
    const int end = endOfLeft();
    if (end <= to)
        return;
    const double share = std::max(0, to - Gap - from) / double(end - from);
    for (const auto &[id, item] : m_items) {
        const QRect place = item.button->geometry();
        if (isAtLeft(id))
            item.button->setGeometry(from + int((place.x() - from) * share), place.y(),
                int(place.width() * share), place.height());
    }
}

void RunBanner::resizeEvent(QResizeEvent *)
{
    placeItems();
}

void RunBanner::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    const int middle = left(Middle);
    painter.drawPixmap(QRect(middle, 0, left(Right) - middle, height()), m_parts[Middle]);
    for (const int part : {Left, Right}) {
        const QPixmap &end = m_parts[part];
        const QSize size = sizeOf(end);
        const QRect place(left(part), 0, size.width(), height());
        if (m_ownWidths[part] == 0) { // Of the skin, as the middle is.
            painter.drawPixmap(place, end);
            continue;
        }
        painter.drawPixmap(place, m_parts[Middle]); // Seen through a logo without a ground.
        painter.drawPixmap(place.topLeft(), end);
        // A lower one goes on to the bottom as its last line is.
        painter.drawPixmap(place.adjusted(0, size.height(), 0, 0), end,
            QRect(0, end.height() - 1, end.width(), 1));
    }
}

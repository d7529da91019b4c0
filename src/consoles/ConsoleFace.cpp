#include "consoles/ConsoleFace.h"

#include "common/Dialogs.h"
#include "common/Language.h"
#include "consoles/ScrollButtons.h"
#include "skin/Skin.h"
#include "skin/SkinReader.h"
#include "toolkit/BarChart.h"
#include "toolkit/GSlider.h"
#include "toolkit/MaskedPicture.h"
#include "toolkit/Members.h"
#include "toolkit/MyButton.h"
#include "toolkit/SkinnedImage.h"
#include "toolkit/SkinnedLabel.h"

#include <QBitmap>
#include <QLoggingCategory>
#include <QPainter>

using namespace Qt::StringLiterals;

namespace {

Q_LOGGING_CATEGORY(lcSkin, "quorvane.skin", QtInfoMsg)

/// Skins may leave out how many rows it has, or say it behind what they say of the rows.
SkinnedControl *makeGrid(QWidget *parent)
{
    auto *const grid = new SkinnedGrid(parent);
    grid->setRows(100);
    return grid;
}

/// The controls that a skin can make, and their names in windows.
const struct
{
    const char *kind;
    const char *name;
    SkinnedControl *(*make)(QWidget *parent);
} makers[] = {
    {"MY_COMMAND_BUTTON", "smbutton",
        [](auto *parent) -> SkinnedControl * { return new MyButton(parent); }},
    {"LABEL", "label", [](auto *parent) -> SkinnedControl * { return new SkinnedLabel(parent); }},
    {"GRID_PARAMETER", "grid", &makeGrid},
    {"GSLIDER", "GSlider", [](auto *parent) -> SkinnedControl * { return new GSlider(parent); }},
    {"IMAGE", "imgImage",
        [](auto *parent) -> SkinnedControl * { return new SkinnedImage(parent); }},
    {"CHART2D", "Chart2D", [](auto *parent) -> SkinnedControl * { return new BarChart(parent); }},
};

void apply(SkinnedControl &control, const WindowSkin::Value &value)
{
    if (value.indexes.isEmpty())
        SetSkinProp(&control, value.member, value.text, value.type);
    else if (const auto converted = skinValue(value.member, value.text, value.type))
        LetProp(&control, value.member, *converted, value.indexes);
}

/// Puts texts in place of the numbers by which a skin names them.
void localize(SkinnedControl &control)
{
    if (const int caption = control.Tag.toInt(); caption > 0)
        LetProp(&control, u"Caption", GetLangString(caption));
    if (const int toolTip = control.toolTip().toInt(); toolTip > 0)
        control.setToolTip(GetLangString(toolTip));
}

int lookKey(int group, int state)
{
    return group * SkinnedControl::CodeStep + state;
}

/// Whether the control's text is the title. That of the clock has a code of its own.
bool isTitle(int code)
{
    return code == 101 || code == 140;
}

} // namespace

ConsoleFace::ConsoleFace(const QString &name, const QString &skinKey, QWidget *parent)
    : QWidget(parent), m_skinKey(skinKey), m_scrollButtons(new ScrollButtons(*this))
{
    setObjectName(name);
}

void ConsoleFace::leave(const QWidget &part)
{
    const QWidget *const focused = part.window()->focusWidget();
    if (focused && (focused == &part || part.isAncestorOf(focused)))
        part.window()->setFocus();
}

void ConsoleFace::LoadSkin()
{
    qDeleteAll(std::exchange(m_controls, {}));
    m_skin = Skin::active().window(m_skinKey);
    m_background = maskedPicture(LoadSkinPicture(m_skin.picture), m_skin.transparentColor);
    resize(m_background.deviceIndependentSize().toSize());
    // Without the nearly transparent pixels at its edge, which some desktops paint black.
    m_outline = QRegion(rect());
    if (m_background.hasAlpha())
        m_outline = QRegion(
            QBitmap::fromImage(m_background.toImage()
                                   .scaled(size(), Qt::IgnoreAspectRatio, Qt::SmoothTransformation)
                                   .createAlphaMask(Qt::ThresholdDither)));
    for (const WindowSkin::Control &control : std::as_const(m_skin.controls))
        make(control);
    for (SkinnedControl *control : std::as_const(m_controls)) {
        localize(*control);
        if (control->accessibleName().isEmpty())
            control->setAccessibleName(control->toolTip());
        if (isTitle(control->code()))
            setWindowTitle(control->property("Caption").toString());
    }
    m_scrollButtons->follow();
}

void ConsoleFace::make(const WindowSkin::Control &control)
{
    const auto maker =
        std::ranges::find_if(makers, [&](const auto &each) { return control.kind == each.kind; });
    if (maker == std::end(makers))
        return;
    SkinnedControl *made = maker->make(holderOf(control.code));
    m_controls.append(made);
    made->setObjectName(QString::fromLatin1(maker->name) + QString::number(control.code));
    made->WhatsThisHelpID = control.code * SkinnedControl::CodeStep + control.index;
    made->resize(made->sizeHint());
    const auto pixels = [](const auto &given, int own) { return given ? qRound(*given) : own; };
    made->setGeometry(pixels(control.left, 0), pixels(control.top, 0),
        pixels(control.width, made->width()), pixels(control.height, made->height()));
    for (const WindowSkin::Value &value : control.values)
        apply(*made, value);
    connectControl(made, control.code, control.index);
    made->show();
}

void ConsoleFace::connectControl(SkinnedControl *control, int code, int index)
{
    if (auto *button = qobject_cast<MyButton *>(control)) {
        connect(button, &MyButton::clicked, this, [=, this] { emit clicked(code, index); });
        connect(button, &MyButton::pressed, this, [=, this] { emit pressed(code, index); });
        connect(button, &MyButton::released, this, [=, this] { emit released(code, index); });
    } else if (auto *grid = qobject_cast<SkinnedGrid *>(control)) {
        connect(grid, &SkinnedGrid::clicked, this,
            [=, this](int row, int column) { emit cellClicked(code, row, column); });
        connect(grid, &SkinnedGrid::chosen, this,
            [=, this](const QVariant &key) { emit chosen(code, key); });
        connect(grid, &SkinnedGrid::ticked, this,
            [=, this](const QVariant &key) { emit ticked(code, key); });
    } else if (auto *slider = qobject_cast<GSlider *>(control)) {
        connect(
            slider, &GSlider::changed, this, [=, this](double value) { emit slid(code, value); });
    }
}

SkinnedControl *ConsoleFace::match(const QMetaObject *kind, int code, int index) const
{
    const auto found = std::ranges::find_if(m_controls, [&](const SkinnedControl *control) {
        return control->code() == code && control->index() == index
            && control->metaObject()->inherits(kind);
    });
    return found == m_controls.end() ? nullptr : *found;
}

SkinnedControl *ConsoleFace::find(const QMetaObject *kind, int code, int index) const
{
    SkinnedControl *found = match(kind, code, index);
    if (!found)
        qCDebug(lcSkin).noquote() << objectName() << "has no control" << code;
    return found;
}

void ConsoleFace::setCaption(int code, int index, const QString &text)
{
    SkinnedControl *shown = find(&SkinnedControl::staticMetaObject, code, index);
    if (shown && GetProp(shown, u"Caption") != text)
        LetProp(shown, u"Caption", text);
    if (isTitle(code))
        setWindowTitle(text);
}

void ConsoleFace::setShown(int code, bool shown, int index)
{
    if (SkinnedControl *found = find(&SkinnedControl::staticMetaObject, code, index)) {
        if (!shown)
            leave(*found);
        found->setVisible(shown);
    }
}

void ConsoleFace::setUsable(int code, bool usable, int index)
{
    if (SkinnedControl *found = find(&SkinnedControl::staticMetaObject, code, index)) {
        if (!usable)
            leave(*found);
        found->setEnabled(usable);
    }
}

void ConsoleFace::setPressed(int code, bool pressed)
{
    if (auto *const button = control<MyButton>(code))
        button->setToggleValue(pressed);
}

void ConsoleFace::makeList(int code, SkinnedGrid::Arrows arrows, int ticks)
{
    if (auto *const list = control<SkinnedGrid>(code))
        list->makeList(arrows, ticks == 0 ? -1 : list->columnOf(ticks));
}

void ConsoleFace::writeList(
    int code, const QVariantList &keys, const QStringList &names, const QVariant &chosen)
{
    auto *const list = control<SkinnedGrid>(code);
    if (!list)
        return;
    list->setKeys(keys);
    for (int i = 0; i < int(names.size()); ++i)
        list->setText(list->FixedRows() + i, list->nameColumn(), names[i]);
    list->setChosen(chosen);
}

void ConsoleFace::writeTick(int code, const QVariant &key, bool isTicked)
{
    if (auto *const list = control<SkinnedGrid>(code))
        list->setPicture(list->rowOfKey(key), list->tickColumn(),
            picture(isTicked ? u"imgchecked"_s : u"imgunchecked"_s));
}

bool ConsoleFace::confirm(int code, const QString &what) const
{
    const auto *const button = control<MyButton>(code);
    QStringList lines{button ? button->Caption() : QString(), what, GetLangString(Continue)};
    lines.removeAll(QString());
    return ask(lines.join(u'\n'), MsgQuestion | MsgDefaultNo);
}

QPixmap ConsoleFace::picture(const QString &name) const
{
    return LoadSkinPicture(m_skin.pictures.value(name));
}

void ConsoleFace::applyLook(
    SkinnedGrid &grid, int group, int state, int row1, int column1, int row2, int column2) const
{
    for (const Var_Status &value : m_skin.looks.value(lookKey(group, state))) {
        if (const auto converted =
                skinValue(value.VarName, value.Value.toString(), value.PropertyType))
            grid.setCell(value.PropertyIndex, row1, column1, row2, column2, *converted);
    }
}

void ConsoleFace::applyLook(QObject &control, int group, int state) const
{
    for (const Var_Status &value : m_skin.looks.value(lookKey(group, state)))
        SetSkinProp(&control, value.VarName, value.Value.toString(), value.PropertyType);
}

void ConsoleFace::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.drawPixmap(0, 0, m_background);
}

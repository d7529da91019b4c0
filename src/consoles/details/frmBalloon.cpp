#include "consoles/details/frmBalloon.h"

#include "common/Language.h"
#include "toolkit/FittingFont.h"
#include "toolkit/MyButton.h"
#include "toolkit/PlainToolTip.h"

#include <QGuiApplication>
#include <QHelpEvent>
#include <QMouseEvent>
#include <QPainter>
#include <QToolTip>

using namespace Qt::StringLiterals;

namespace {

const QColor Dark(0x22, 0x30, 0x3D);
constexpr int Width = 332;
constexpr int TitleHeight = 28;
constexpr int RowHeight = 20;
constexpr int Pointer = 20; ///< Its height; as much room is left on the other side.
constexpr int PointerBase = 30;
constexpr int Margin = 8;
constexpr int ValueAt = 162; ///< Captions and values have the same room.

MyButton *makeButton(QWidget *parent, const QString &name, const QString &caption, int x)
{
    ButtonLook look;
    look.Caption = caption;
    look.Font.setPointSize(14);
    look.ButtonStyle = ButtonLook::Flat;
    look.BackColor = fromColour(Dark);
    look.Backover = fromColour(Dark.lighter());
    look.ForeColor = fromColour(Qt::white);
    auto *button = new MyButton(parent);
    button->setObjectName(name);
    button->setFocusPolicy(Qt::NoFocus); // The sheet keeps the keyboard.
    button->setLook(look);
    button->setGeometry(x, Pointer, TitleHeight, TitleHeight);
    return button;
}

} // namespace

frmBalloon::frmBalloon(QWidget *parent)
    : QWidget(parent,
        Qt::Tool | Qt::FramelessWindowHint | Qt::NoDropShadowWindowHint
            | Qt::WindowDoesNotAcceptFocus),
      cmdRefresh(makeButton(this, u"cmdRefresh"_s, u"↻"_s, Width - 60)),
      cmdExit(makeButton(this, u"cmdExit"_s, u"×"_s, Width - 30))
{
    setObjectName(u"frmBalloon"_s);
    setAttribute(Qt::WA_TranslucentBackground);
    setAttribute(Qt::WA_ShowWithoutActivating);
    setMouseTracking(true);
    cmdRefresh->setToolTip(GetLangString(2251));
    cmdExit->setToolTip(GetLangString(354));
    connect(cmdRefresh, &MyButton::clicked, this, &frmBalloon::askAgain);
    connect(cmdExit, &MyButton::clicked, this, &QWidget::hide);
}

void frmBalloon::RefreshData(const ObjectDetails &details)
{
    m_details = details;
    cmdRefresh->setVisible(details.canAsk);
    const int height =
        2 * Pointer + TitleHeight + int(details.rows.size()) * RowHeight + Margin / 2;
    if (height != this->height()) {
        setFixedSize(Width, height);
        MakeCallOut();
    }
    update();
}

void frmBalloon::pointAt(const QPoint &tip, const QRect &room)
{
    m_tip = tip;
    const int below = room.bottom() - tip.y();
    const int above = tip.y() - room.top();
    m_isAbove = below < height() && (above >= height() || above >= below);
    const int left = tip.x() - room.left();
    const int right = room.right() - tip.x();
    m_isLeft = left >= Width || (right < Width && left > right);
    MakeCallOut();
}

QRect frmBalloon::body() const
{
    return rect().adjusted(0, Pointer, 0, -Pointer);
}

void frmBalloon::MakeCallOut()
{
    const QRect body = this->body();
    // Of the pointer: its tip and where it begins at the body.
    const int tip = m_isLeft ? body.right() : body.left();
    const int base = m_isLeft ? Width * 4 / 5 : Width / 10;
    const QPolygon edge = m_isAbove
        ? QPolygon({body.topLeft(), body.topRight(), body.bottomRight(),
            {base + PointerBase, body.bottom()}, {tip, height() - 1}, {base, body.bottom()},
            body.bottomLeft()})
        : QPolygon({body.topLeft(), {base, body.top()}, {tip, 0}, {base + PointerBase, body.top()},
            body.topRight(), body.bottomRight(), body.bottomLeft()});
    m_outline = edge;
    move(m_tip - QPoint(tip, m_isAbove ? height() - 1 : 0));
    if (QGuiApplication::platformName() != "offscreen"_L1) // It can't cut windows.
        setMask(QRegion(edge).united(body));
    update();
}

QRect frmBalloon::rowPlace(int row) const
{
    return {0, Pointer + TitleHeight + row * RowHeight, Width, RowHeight};
}

void frmBalloon::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    const auto write = [&](const QRect &place, const QString &text) {
        const QFont usual = painter.font();
        QFont font = usual;
        if (FitFont(font, [&](const QFont &tried) {
                return QFontMetrics(tried).horizontalAdvance(text) <= place.width();
            }))
            painter.setFont(font);
        painter.drawText(place, Qt::AlignVCenter,
            painter.fontMetrics().elidedText(text, Qt::ElideRight, place.width()));
        painter.setFont(usual);
    };
    painter.setPen(QColor(0x7E, 0x8C, 0x9A));
    painter.setBrush(m_isAbove ? Qt::white : Dark);
    painter.drawPolygon(m_outline);
    const QRect title(0, Pointer, Width, TitleHeight);
    painter.setBrush(Qt::white);
    painter.drawRect(body().adjusted(0, 0, -1, -1));
    painter.fillRect(title, Dark);
    QFont bold = font();
    bold.setBold(true);
    painter.setFont(bold);
    painter.setPen(Qt::white);
    write(title.adjusted(Margin, 0, -64, 0), m_details.title);
    for (int row = 0; row < m_details.rows.size(); ++row) {
        const ObjectDetails::Row &each = m_details.rows[row];
        const QRect place = rowPlace(row);
        if (each.isHeading)
            painter.fillRect(place.adjusted(1, 0, -1, 0), QColor(0xE3, 0xE8, 0xED));
        painter.setFont(each.isHeading ? bold : font());
        painter.setPen(QColor(0x2B, 0x38, 0x46));
        write(
            place.adjusted(Margin, 0, each.isHeading ? -Margin : ValueAt - Width, 0), each.caption);
        write(place.adjusted(ValueAt + Margin, 0, -Margin, 0), each.value);
    }
}

QString frmBalloon::cutText(const QPoint &at) const
{
    const int row = (at.y() - Pointer - TitleHeight) / RowHeight;
    const bool isTitle = at.y() < Pointer + TitleHeight;
    const QString whole = isTitle ? m_details.title
        : row < m_details.rows.size()
        ? (at.x() < ValueAt ? m_details.rows[row].caption : m_details.rows[row].value)
        : QString();
    const int room = isTitle ? Width - 64 - Margin : ValueAt - Margin;
    return fontMetrics().horizontalAdvance(whole) > room ? whole : QString();
}

bool frmBalloon::event(QEvent *event)
{
    if (event->type() == QEvent::ToolTip) {
        const auto *help = static_cast<QHelpEvent *>(event);
        QToolTip::showText(help->globalPos(), plainToolTip(cutText(help->pos())));
        return true;
    }
    return QWidget::event(event);
}

void frmBalloon::mousePressEvent(QMouseEvent *event)
{
    m_grip = event->globalPosition().toPoint() - m_tip;
}

void frmBalloon::mouseMoveEvent(QMouseEvent *event)
{
    emit touched();
    if (!event->buttons().testFlag(Qt::LeftButton))
        return;
    m_tip = event->globalPosition().toPoint() - m_grip;
    MakeCallOut();
}

#include "common/ToolIcon.h"

#include <QFile>
#include <QGuiApplication>
#include <QIconEngine>
#include <QPainter>
#include <QPalette>
#include <QSvgRenderer>

using namespace Qt::StringLiterals;

namespace {
constexpr double Cell = 32; ///< The sheet is a grid of such cells, …
constexpr double Size = 24; ///< … with an icon of this size in the corner of each.

/// Dark lines would vanish on a dark desktop.
QByteArray withLighterLines()
{
    QFile sheet(u":/icons/tools.svg"_s);
    sheet.open(QFile::ReadOnly);
    return sheet.readAll().replace("#3f4d63", "#7b8eab");
}

QSvgRenderer &iconSheet()
{
    const QPalette desktop = QGuiApplication::palette();
    if (desktop.window().color().lightness() < desktop.windowText().color().lightness()) {
        static QSvgRenderer light(withLighterLines());
        return light;
    }
    static QSvgRenderer sheet(u":/icons/tools.svg"_s);
    return sheet;
}

class SheetIconEngine : public QIconEngine
{
public:
    explicit SheetIconEngine(const QString &id) : id(id) { }

    void paint(QPainter *painter, const QRect &rect, QIcon::Mode mode, QIcon::State) override
    {
        const QRectF drawing = iconSheet().boundsOnElement(id);
        const QPointF corner(std::floor(drawing.center().x() / Cell) * Cell,
            std::floor(drawing.center().y() / Cell) * Cell);
        const double scale = std::min(rect.width(), rect.height()) / Size;
        QRectF icon({}, QSizeF(Size, Size) * scale);
        icon.moveCenter(QRectF(rect).center());
        painter->save();
        painter->setRenderHint(QPainter::Antialiasing);
        if (mode == QIcon::Disabled)
            painter->setOpacity(0.35);
        iconSheet().render(painter, id,
            {icon.topLeft() + (drawing.topLeft() - corner) * scale, drawing.size() * scale});
        painter->restore();
    }

    QPixmap pixmap(const QSize &size, QIcon::Mode mode, QIcon::State state) override
    {
        QPixmap pixmap(size);
        pixmap.fill(Qt::transparent);
        QPainter painter(&pixmap);
        paint(&painter, pixmap.rect(), mode, state);
        return pixmap;
    }

    QIconEngine *clone() const override { return new SheetIconEngine(*this); }

private:
    QString id;
};
} // namespace

QIcon toolIcon(const QString &id)
{
    return iconSheet().elementExists(id) ? QIcon(new SheetIconEngine(id)) : QIcon();
}

#include "simulator/DeviceKind.h"
#include "toolkit/Clock.h"

#include <QBuffer>
#include <QPainter>

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr QSize pictureSize(640, 480);
constexpr int columns = 4; ///< A view can be enlarged to one of so many columns and rows.

/// The square before a house: its colour tells the camera, a clock that time passes, a car that it
/// is alive.
QImage scene(int camera)
{
    const QTime time = Clock::now().time();
    const double turn = time.msecsSinceStartOfDay() / 1000.0;
    QImage image(pictureSize, QImage::Format_RGB32);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.fillRect(image.rect(), QColor(150, 190, 225));
    painter.fillRect(0, 300, 640, 180, QColor(110, 112, 116));
    painter.fillRect(0, 300, 640, 34, QColor(96, 140, 84));
    for (int x = 0; x < 640; x += 80) // The middle of the road.
        painter.fillRect(x + 20, 404, 40, 6, Qt::white);

    const QColor wall = QColor::fromHsv(camera * 67 % 360, 90, 225);
    painter.fillRect(180, 130, 280, 180, wall);
    painter.setBrush(wall.darker(160));
    painter.drawPolygon(QPolygon({{160, 130}, {320, 40}, {480, 130}}));
    painter.fillRect(296, 220, 48, 90, wall.darker(200));
    for (const int x : {206, 372})
        painter.fillRect(x, 200, 60, 50, QColor(250, 240, 190));

    painter.setBrush(Qt::white);
    painter.drawEllipse(QPoint(320, 96), 24, 24);
    const auto hand = [&](double part, int length, int width) {
        const double angle = 2 * M_PI * part;
        painter.setPen(QPen(Qt::black, width));
        painter.drawLine(QPointF(320, 96),
            QPointF(320 + length * std::sin(angle), 96 - length * std::cos(angle)));
    };
    hand(turn / 43200, 11, 4);
    hand(turn / 3600, 17, 3);
    hand(turn / 60, 20, 1);

    painter.setPen(Qt::NoPen);
    const double car = std::fmod(turn * 90, 840) - 120;
    painter.setBrush(QColor(190, 40, 40));
    painter.drawRoundedRect(QRectF(car, 366, 110, 30), 8, 8);
    painter.drawRoundedRect(QRectF(car + 24, 346, 58, 30), 8, 8);
    painter.setBrush(Qt::black);
    for (const int wheel : {24, 86})
        painter.drawEllipse(QPointF(car + wheel, 396), 10, 10);
    return image;
}

/// A camera at the door: "camera 1 password=1234". The gateway shows the one that was switched on
/// last.
class Camera : public Device
{
public:
    explicit Camera(DeviceSettings &settings)
        : m_number(settings.address().toInt()), m_password(settings.take(u"password"_s))
    {
    }

    QStringList answer(const VelkFrame &) override { return {}; }

    void carryOut(const VelkFrame &command) override
    {
        const int what = command.whatPiece(0).toInt();
        if (command.who() == u"6" && what == 0) {
            m_isOn = command.where().toString().section(u'#', 0, 0).toInt() == 4000 + m_number;
            m_view = {};
        }
        if (!m_isOn)
            return;
        if (command.who() == u"6")
            m_isOn = what != 9;
        else
            adjust(what);
        report(command.text());
    }

    bool isCamera() const override { return true; }

    QByteArray picture(const std::optional<QString> &password) const override
    {
        if (!m_isOn || password.value_or(m_password) != m_password)
            return {};
        QImage image = scene(m_number);
        if (m_view.isEnlarged) {
            const QSize part = pictureSize / columns;
            const QPoint corner(m_view.column * part.width(), m_view.row * part.height());
            image = image.copy({corner, part}).scaled(pictureSize);
        }
        if (m_view.brightness != 0) {
            QPainter painter(&image);
            const int shade = m_view.brightness > 0 ? 255 : 0;
            painter.fillRect(
                image.rect(), QColor(shade, shade, shade, std::abs(m_view.brightness) * 25));
        }
        QBuffer buffer;
        image.save(&buffer, "JPG", 80);
        return buffer.data();
    }

private:
    struct View
    {
        bool isEnlarged = false;
        double column = 0;
        double row = 0;
        int brightness = 0;
    };

    void adjust(int what)
    {
        constexpr int last = columns - 1;
        const auto move = [](double &place, double step) {
            place = std::clamp<double>(place + step, 0, last);
        };
        if (what > 310 && what < 345) {
            m_view.isEnlarged = true;
            m_view.column = std::clamp(what / 10 % 10 - 1, 0, last);
            m_view.row = std::clamp(what % 10 - 1, 0, last);
        } else if (what == 120 || what == 121) {
            m_view.isEnlarged = what == 120;
            m_view.column = m_view.row = last / 2.0;
        } else if (what == 130 || what == 131) {
            move(m_view.column, what == 130 ? 0.5 : -0.5);
        } else if (what == 140 || what == 141) {
            move(m_view.row, what == 140 ? 0.5 : -0.5);
        } else if (what == 150 || what == 151) {
            m_view.brightness = std::clamp(m_view.brightness + (what == 150 ? 1 : -1), -5, 5);
        }
    }

    const int m_number;
    const QString m_password;
    bool m_isOn = false;
    View m_view;
};

const DeviceKind::Entry<Camera> entry("camera", {6, 7});

} // namespace

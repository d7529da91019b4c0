#include "toolkit/Announcement.h"

#include "toolkit/Clock.h"

#include <QAccessibleObject>
#include <QWidget>

namespace {

constexpr int TimeToBeRead = 60'000; ///< Readers hear that it is there, and ask for it afterwards.

class Notification : public QAccessibleObject
{
public:
    using QAccessibleObject::QAccessibleObject;

    QAccessible::Role role() const override { return QAccessible::Notification; }
    QAccessible::State state() const override { return {}; }
    QString text(QAccessible::Text kind) const override
    {
        return kind == QAccessible::Name ? static_cast<Announcement *>(object())->text : QString();
    }
    QAccessibleInterface *parent() const override
    {
        return QAccessible::queryAccessibleInterface(object()->parent());
    }
    QAccessibleInterface *child(int) const override { return nullptr; }
    int childCount() const override { return 0; }
    int indexOfChild(const QAccessibleInterface *) const override { return -1; }
};

QAccessibleInterface *makeAccessible(const QString &className, QObject *object)
{
    return className == u"Announcement" ? new Notification(object) : nullptr;
}

} // namespace

Announcement::Announcement(const QString &text, QWidget &window) : QObject(&window), text(text)
{
    QAccessible::installFactory(&makeAccessible);
}

void Announcement::make(const QString &text, QWidget &window)
{
    auto *const made = new Announcement(text, window);
    QAccessibleEvent shown(made, QAccessible::ObjectShow);
    QAccessible::updateAccessibility(&shown);
    Timer::singleShot(TimeToBeRead, made, [made] { made->deleteLater(); });
}

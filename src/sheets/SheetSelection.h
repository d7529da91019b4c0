#pragma once

#include <QObject>

class Sheet;
class SheetObject;
struct Outline;

/// What the installer has chosen on the sheet that is shown: objects, one of which is current, or
/// none of them.
class SheetSelection : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;

    Sheet *sheet() const { return m_sheet; }
    /// The one whose properties are shown and which the others are aligned to; always one of
    /// objects(). Null when no object is chosen.
    SheetObject *current() const { return m_current; }
    /// In the order in which they were chosen.
    const QList<SheetObject *> &objects() const { return m_objects; }
    /// How they lie on the sheet, the current one first.
    QList<Outline> outlines() const;
    bool contains(SheetObject *object) const { return m_objects.contains(object); }
    /// Were chosen when their own layer hid them. No command takes them, but until something else
    /// is chosen their properties are still shown, so that they can be given another layer.
    const QList<SheetObject *> &hidden() const { return m_hidden; }

    /// Follows another sheet, or none, on which nothing is chosen yet.
    void setSheet(Sheet *sheet);

    /// The first one becomes current.
    void select(const QList<SheetObject *> &objects);
    void select(SheetObject *object) { select(QList{object}); }
    void clear();
    /// Takes out those that are chosen and adds the others. The current one stays current as long
    /// as it is chosen.
    void toggle(const QList<SheetObject *> &objects);
    /// Chosen objects may be hidden or seen again.
    void followLayers();

signals:
    void changed();

private:
    void set(const QList<SheetObject *> &objects, SheetObject *current,
        const QList<SheetObject *> &hidden = {});
    /// The one that is current now, if it is among them.
    SheetObject *currentOf(const QList<SheetObject *> &objects) const;

    Sheet *m_sheet = nullptr;
    QList<SheetObject *> m_objects;
    SheetObject *m_current = nullptr;
    QList<SheetObject *> m_hidden;
};

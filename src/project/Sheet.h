#pragma once

#include "objects/ObjectKind.h"
#include "objects/SheetObject.h"

/// An object of a document that this program doesn't know. It isn't shown, but written back as it
/// was read, at its place among the others.
struct StoredElement
{
    QString tipo;
    QByteArray lines;
    QStringList pictures;         ///< Names of files in the project's folder.
    SheetObject *below = nullptr; ///< The object that it lies upon; null for the sheet.
};

/// A page of the project with its objects. It knows no window.
class Sheet : public QObject
{
    Q_OBJECT
    Q_PROPERTY(QString Caption READ Caption NOTIFY edited)
    Q_PROPERTY(int BackColor MEMBER BackColor NOTIFY edited)
    Q_PROPERTY(QString Picture MEMBER Picture NOTIFY edited)
    Q_PROPERTY(bool Stretch MEMBER Stretch NOTIFY edited)

public:
    static const PropertyRows &propertyRows();

    int BackColor = 0xFFFFFF;
    QString Picture; ///< File of the background picture, with its path.
    bool Stretch = false;

    /// By this number the sheet is known, whatever its name.
    int number() const { return m_number; }
    QString Caption() const { return m_Caption; }

    /// In stacking order, the topmost first.
    const QList<SheetObject *> &objects() const { return m_objects; }
    SheetObject *object(const ObjectKind &kind, int Index) const;
    /// It holds as many of the kind as it may.
    bool isFull(const ObjectKind &kind) const { return freeIndex(kind) == 0; }

    /// Takes the object, on top of all others, and gives it the lowest free Index of its kind.
    /// False when the sheet holds as many of the kind as it may; the object is then left alone.
    bool add(SheetObject *object);
    /// Deletes the object.
    void remove(SheetObject *object);
    /// One after the other, so that the last one lies outermost.
    void bringToFront(const QList<SheetObject *> &objects);
    void sendToBack(const QList<SheetObject *> &objects);

    const QList<StoredElement> &storedElements() const { return m_storedElements; }
    /// On top of all objects.
    void store(const StoredElement &element) { store(element, m_objects.value(0)); }
    /// Upon that object, or on the sheet itself.
    void store(StoredElement element, SheetObject *below);

signals:
    /// A stored property of the sheet or of an object was assigned, or objects came, went or moved.
    void edited();
    void objectAdded(SheetObject *object);
    /// The object is deleted after this.
    void objectRemoved(SheetObject *object);
    void orderChanged();

private:
    friend class Project;
    Sheet(int number, const QString &name, QObject *parent);

    int freeIndex(const ObjectKind &kind) const;
    void move(const QList<SheetObject *> &objects, qsizetype place);
    void letDown(const SheetObject *object);

    int m_number;
    QString m_Caption;
    QList<SheetObject *> m_objects;
    QList<StoredElement> m_storedElements;
};

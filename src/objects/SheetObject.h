#pragma once

#include "objects/DocumentRow.h"
#include "skin/SkinTarget.h"

#include <QMap>
#include <QObject>
#include <QRectF>
#include <QVariant>

#include <functional>

struct ObjectKind;
struct PropertyRows;

/// Anything that an installer places on a sheet. It knows no window: an ObjectView shows it.
///
/// Stored properties are Qt properties that notify edited(). Skins, documents, the clipboard and
/// the property windows reach them by name, in any letter case.
class SheetObject : public QObject, public SkinTarget
{
    Q_OBJECT
    Q_PROPERTY(QString Name READ Name)
    Q_PROPERTY(int Index MEMBER Index)
    Q_PROPERTY(double Left READ Left WRITE setLeft NOTIFY edited)
    Q_PROPERTY(double Top READ Top WRITE setTop NOTIFY edited)
    Q_PROPERTY(double Width READ Width WRITE setWidth NOTIFY edited)
    Q_PROPERTY(double Height READ Height WRITE setHeight NOTIFY edited)
    Q_PROPERTY(int WhatsThisHelpID MEMBER WhatsThisHelpID NOTIFY edited)
    Q_PROPERTY(bool Enabled MEMBER Enabled NOTIFY edited)
    Q_PROPERTY(QString Tag MEMBER Tag)
    Q_PROPERTY(bool Visible READ Visible WRITE setVisible)

public:
    explicit SheetObject(QObject *parent = nullptr);
    ~SheetObject() override;

    const ObjectKind &kind() const;
    /// Name of the kind's array on a sheet, such as "AttLuciW".
    QString Name() const;
    /// How the installer knows it among those of its sheet: "Actuator -3-".
    QString numberedName() const;

    int Index = 0;           ///< Number among the objects of its kind on its sheet, from 1.
    int WhatsThisHelpID = 0; ///< Number of the object's layer.
    bool Enabled = true;     ///< Stored, but never keeps an object from the mouse.
    QString Tag;

    /// Place and size on the sheet, in twips; of a line, the box of its ends.
    virtual QRectF bounds() const { return m_bounds; }
    virtual void moveTo(const QPointF &corner);
    /// Takes the nearest size that the object allows.
    virtual void setSize(const QSizeF &size);
    void setBounds(const QRectF &bounds);

    double Left() const { return bounds().x(); }
    double Top() const { return bounds().y(); }
    double Width() const { return bounds().width(); }
    double Height() const { return bounds().height(); }
    void setLeft(double left) { moveTo({left, Top()}); }
    void setTop(double top) { moveTo({Left(), top}); }
    void setWidth(double width) { setSize({width, Height()}); }
    void setHeight(double height) { setSize({Width(), height}); }

    /// What it tells the mouse that rests on it.
    virtual QString toolTip() const { return {}; }
    /// What it shows, for people who can't see it: its state, its reading or its text.
    virtual QString shownText() const { return {}; }
    /// Where clicks do different things, in twips, and what. Empty when the place doesn't matter.
    virtual QList<std::pair<QString, QPointF>> clickPlaces() const { return {}; }

    bool Visible() const { return m_visible; }
    void setVisible(bool visible);

    // The mouse, in twips from the object's upper left corner. An object sends its frames here; the
    // sheet learns of the same events from the view.
    virtual void press(const QPointF &) { }
    virtual void release(const QPointF &) { }
    /// The press ends and is no click: the finger has slid off, the sheet was left, or a message
    /// lies over it. What has begun has to end.
    virtual void interrupt() { release({-1, -1}); }
    virtual void click() { }

    /// The installer has given the property another value, as no document does. What belongs to
    /// such a change follows, on a sheet of this size.
    virtual void propertyEdited(QStringView /*name*/, const QSizeF & /*sheet*/) { }
    /// Text: why the installer can't give the property this value, as the object is now; 0: he can.
    virtual int refusal(QStringView /*name*/, const QVariant & /*value*/) const { return 0; }
    /// For an object that comes into another project, where its tariffs have other numbers.
    virtual void renumberTariffs(const std::function<int(int)> & /*newNumber*/) { }

    /// Takes all that the active skin has for it, also for stored properties: for a new object.
    virtual void LoadSkin() { }
    /// Takes the look of another skin that has become the active one. What is stored stays.
    void changeSkin();

    /// A run begins or goes on; else it ends or pauses, and the stored properties that it has
    /// replaced get their own values back.
    virtual void setRunning(bool isRunning);
    /// The installer takes over: the object looks as if it had never been in a run.
    virtual void forgetRun() { }

    bool SetProp(const SkinValue &value) override;

signals:
    /// A stored property was assigned: the project is modified.
    void edited();
    /// What the object shows has changed.
    void changed();

protected:
    /// The size that the object takes when it is given this one.
    virtual QSizeF allowedSize(const QSizeF &wanted) const { return wanted; }
    /// For a property that the allowed size depends on.
    void refit() { setSize(m_bounds.size()); }
    /// Comes before a run replaces a stored property: what the installer set returns at its end.
    void keepOwn(const char *property);

private:
    using StoredValues = QMap<int, QVariant>; ///< By the number of the property.
    void putBack(const StoredValues &values);

    StoredValues m_own; ///< Of the properties that the run has replaced.
    QRectF m_bounds;
    bool m_visible = true;
};

#pragma once

#include "objects/DocumentRow.h"
#include "objects/StatusInquiry.h"

#include <QList>
#include <QSize>
#include <QString>
#include <QVariant>

class ObjectView;
class QWidget;
struct PropertyRows;

/// What the whole program needs to know about a kind of object. The picker, insertion, the
/// clipboard, the documents and the checks walk the table of kinds; none of them names a kind
/// itself.
struct ObjectKind
{
    const char *array; ///< Name of its array on a sheet.
    const char *tipo;  ///< Name in project documents.
    /// How many of them a sheet has, in project documents.
    struct
    {
        const char *element;
        int place; ///< Among the elements of all kinds: other programs may count on it.
    } count;
    int picker; ///< Text: the kind in the list of a sheet's objects.

    struct
    {
        const char *key; ///< In the customization file: how many a sheet may hold.
        int complete;
        int reduced;
    } limit;

    /// What a run asks of the kind. DeviceObject has a function for each, for kinds whose objects
    /// differ. The lists are names of properties with blanks between; an empty one means that a
    /// gateway has one such device, null that every object is one for itself.
    struct
    {
        QList<BusSystem> systems = {};       ///< Those in which its gateway is asked.
        StatusInquiry inquiry = {};          ///< In the first of them.
        const char *identity = nullptr;      ///< Equal in objects that one request serves.
        const char *configuration = nullptr; ///< Equal in the clones of a master.
    } run = {};

    /// The parts of a device's address: the text before each, and its property. DeviceObject has a
    /// function for kinds whose objects differ.
    QList<std::pair<int, const char *>> address = {};

    /// A button of the toolbar that inserts an object of the kind.
    struct Tool
    {
        const char *key;
        int subtype = 0;
        /// What this variant of the kind is: the stored properties that make a new object one.
        QList<std::pair<const char *, QVariant>> properties = {};
    };

    struct
    {
        int code; ///< Of the chosen tool; no two kinds have the same.
        QList<Tool> tools;
        int errorName;           ///< Text: the kind in the message about a full sheet.
        int label = 0;           ///< Text: what a new object shows; 0 for none.
        bool isNumbered = false; ///< The label ends with the numbers of sheet and object.
        QSize size = {};         ///< Of a new object, in twips; empty when it sizes itself.
        int layer = 0;
    } insertion;

    const char *skinKey = ""; ///< Element of the skin, behind "//synoptic/".
    /// The selection handles always resize it, not only with a free picture size.
    bool freelySized = false;
    bool shownInDesign = false; ///< Its layer hides it only from operators.
    /// What is told of it when the mouse rests on it in run mode.
    struct
    {
        const char *title = nullptr; ///< Its property; null: nothing is told.
        bool hasDiagnostic = false;
    } details = {};

    /// What makes and describes an object.
    struct Maker
    {
        const QMetaObject *meta;
        SheetObject *(*create)(QObject *parent);
        ObjectView *(*createView)(SheetObject *object, QWidget *parent);
        DocumentRows (*rows)();
        const PropertyRows &(*propertyRows)();
    } maker;

    const char *className() const { return maker.meta->className(); }

    static const QList<ObjectKind> &all();
    /// The kind with this array name, in any letter case, or null.
    static const ObjectKind *named(QStringView array);
    /// The kind with this name in project documents, in any letter case, or null.
    static const ObjectKind *inDocument(QStringView tipo);
    static const ObjectKind *of(const QMetaObject *meta);
};

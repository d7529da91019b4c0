/*
 * Makes a new object from its kind and tool, fits it to the drawn outline and hands it to the
 * sheet. Defaults of the skin come first, so that the tool's properties can override them, and the
 * size is settled after the skin is loaded. The label comes last because its number depends on the
 * sheet.
 */
#include "project/NewObject.h"

#include "common/Language.h"
#include "objects/Limits.h"
#include "objects/drawing/Drawing.h"
#include "project/Outline.h"
#include "project/Sheet.h"
#include "skin/SkinReader.h"
#include "toolkit/Members.h"

using namespace Qt::StringLiterals;

namespace {
constexpr int SheetIsFull = 300; // A text for the user.

void showLabel(SheetObject &object)
{
    const QString label = DefaultLabel(object);
    if (label.isEmpty())
        return;
    for (const QString &name : {u"Caption"_s, u"Etichetta"_s, u"CaptionUp"_s, u"CaptionDown"_s})
        LetProp(&object, name, label);
}

void place(SheetObject &object, const Outline &outline, const SheetGeometry &geometry)
{
    // Tells a drawn outline from a mere click. With a grid step of 10 the limit is 40: an outline
    // of 5 by 60 is taken as drawn, one of 5 by 30 as a click.
    const double least = 4 * geometry.step();
    const QRectF drawn = outline.bounds();
    const QSizeF standard = object.kind().insertion.size;
    if (drawn.width() >= least || drawn.height() >= least) {
        outline.applyTo(object);
        // A box that was drawn level or upright could never be seen or clicked again.
        if (!outline.isLine)
            object.setSize({drawn.width() > 0 ? drawn.width() : standard.width(),
                drawn.height() > 0 ? drawn.height() : standard.height()});
    } else {
        // Kinds without a standard width keep the size that they have after loading their skin.
        if (standard.width() > 0)
            object.setSize(standard);
        object.moveTo(outline.begin);
    }
    // Done in both cases, as a click near the edge or a substituted size may reach beyond the
    // sheet.
    object.moveTo(geometry.cornerInside(object.bounds()));
}
} // namespace

SheetObject *InsertObject(Sheet &sheet, const ObjectKind &kind, const ObjectKind::Tool &tool,
    const Outline &outline, const SheetGeometry &geometry)
{
    std::unique_ptr<SheetObject> object(kind.maker.create(nullptr));
    if (qobject_cast<Drawing *>(object.get()))
        ApplySkinDefaults("//synoptic/"_L1 + QLatin1StringView(kind.skinKey), object.get());
    object->WhatsThisHelpID = kind.insertion.layer;
    for (const auto &[name, value] : tool.properties)
        LetProp(object.get(), QString(name), value);
    object->LoadSkin(); // It may depend on them.
    place(*object, outline, geometry);
    // The pointer still owns the object here, so one that the sheet refuses is deleted on return.
    if (!sheet.add(object.get()))
        return nullptr;
    // DefaultLabel looks for the sheet in the object's parent, and the object was created without
    // one.
    showLabel(*object);
    return object.release();
}

QString FullSheetText(const Sheet &sheet, const ObjectKind &kind)
{
    const QString limit = QString::number(Limits::objects(kind));
    // All three texts go in with one call, so a caption that contains "%2" isn't filled in itself.
    return GetLangString(SheetIsFull)
        .arg(sheet.Caption(), limit, GetLangString(kind.insertion.errorName));
}

QString DefaultLabel(const SheetObject &object)
{
    const auto &insertion = object.kind().insertion;
    const QString label = insertion.label == 0 ? QString() : GetLangString(insertion.label);
    const auto *const sheet = qobject_cast<const Sheet *>(object.parent());
    // Without a sheet as parent there is no number to show, and the plain text is returned.
    return insertion.isNumbered && sheet
        ? u"%1 %2-%3"_s.arg(label).arg(sheet->number()).arg(object.Index)
        : label;
}

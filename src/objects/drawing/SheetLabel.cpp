#include "objects/drawing/SheetLabel.h"

#include "common/Formats.h"
#include "objects/PropertyRow.h"
#include "toolkit/Units.h"

#include <QFontMetrics>
#include <QTextBoundaryFinder>

using namespace Qt::StringLiterals;

namespace {
/// Between the letters of a vertical label there is nothing else.
QString lineOf(const QString &caption, bool isVertical)
{
    return isVertical ? QString(caption).remove(u'\r').remove(u'\n') : inOneLine(caption);
}
} // namespace

int SheetLabel::textFlags() const
{
    constexpr int horizontal[] = {Qt::AlignLeft, Qt::AlignRight, Qt::AlignHCenter};
    const bool isKnown = Alignment >= 0 && Alignment < 3;
    return Qt::AlignTop | horizontal[isKnown ? Alignment : 0] | (WordWrap ? Qt::TextWordWrap : 0);
}

bool SheetLabel::isUnseen(int ground) const
{
    return Caption.trimmed().isEmpty() && BorderStyle == 0
        && (BackStyle == 0 || BackColor == ground);
}

QString SheetLabel::shownText() const
{
    return lineOf(Caption, Orientation == 1);
}

void SheetLabel::propertyEdited(QStringView name, const QSizeF &)
{
    if (name == u"Caption")
        arrangeCaption(shownText());
    else if (name == u"Orientation")
        arrangeCaption(lineOf(Caption, Orientation != 1)); // As it was before.
    if (AutoSize)
        fitCaption();
}

/// Puts the characters of a vertical label below each other.
void SheetLabel::arrangeCaption(const QString &line)
{
    Caption = line;
    if (Orientation != 1)
        return;
    QStringList characters;
    QTextBoundaryFinder finder(QTextBoundaryFinder::Grapheme, line);
    for (qsizetype from = 0; finder.toNextBoundary() > 0; from = finder.position())
        characters.append(line.sliced(from, finder.position() - from));
    Caption = characters.join(u'\n');
}

QSize SheetLabel::captionSize(const QFont &font) const
{
    const int border = 2 * margin();
    const int room = WordWrap ? toPixels(Width()) - border : QWIDGETSIZE_MAX;
    // An emptied one stays large enough for the mouse.
    const QString shown = Caption.trimmed().isEmpty() ? u"MM"_s : Caption;
    const QRect text = QFontMetrics(toPixels(font))
                           .boundingRect({0, 0, room, QWIDGETSIZE_MAX}, textFlags(), shown);
    return text.size() + QSize(border, border);
}

void SheetLabel::fitCaption()
{
    QSize size = captionSize(Font);
    if (WordWrap)
        size.setWidth(toPixels(Width()));
    setSize(QSizeF(size) * TwipsPerPixel);
}

DocumentRows SheetLabel::documentRows()
{
    static constexpr DocumentRow rows[] = {
        {"tipo", "Etichetta", Form::Constant},
        {"index", "Index", Form::Number},
        {"alignment", "Alignment", Form::Number},
        {"autosize", "AutoSize", Form::Flag},
        {"backcolor", "BackColor", Form::Number},
        {"borderstyle", "BorderStyle", Form::Number},
        {"caption", "Caption", Form::Lines},
        {"fontname", "Font.Name", Form::Text},
        {"fontcharset", "FontCharset", Form::Number},
        {"fontsize", "Font.Size", Form::Decimal},
        {"forecolor", "ForeColor", Form::Number},
        {"fontitalic", "Font.Italic", Form::Flag},
        {"fontstrikethru", "Font.Strikethru", Form::Flag},
        {"fontunderline", "Font.Underline", Form::Flag},
        {"fontbold", "Font.Bold", Form::Flag},
        {"wordwrap", "WordWrap", Form::Flag},
        {"backstyle", "BackStyle", Form::Number},
        {"height", "Height", Form::Decimal},
        {"left", "Left", Form::Decimal},
        {"layer", "WhatsThisHelpID", Form::Decimal},
        {"top", "Top", Form::Decimal},
        {"visible", "1", Form::Constant},
        {"width", "Width", Form::Decimal},
        {"orientation", "Orientation", Form::Number},
        {"linkitem", "LinkSheet", Form::Number},
        {"linkmode", "LinkType", Form::Decimal},
        {"weburl", "LinkAddress", Form::Hex},
    };
    return rows;
}

const PropertyRows &SheetLabel::propertyRows()
{
    static constexpr auto caption = [](const QObject &label) {
        return static_cast<const SheetLabel &>(label).shownText();
    };
    static const PropertyRows rows{
        .appearance = Rows::size
            + Rows::List{{558, "Orientation", Edit::List{{{559, 0, 2}}}},
                {561, "BackStyle", Edit::List{{{562, 0, 2}}}},
                {564, "Caption", Edit::Text{.length = 1024, .textOf = caption}},
                {565, "BackColor", Edit::Colour()}, {566, "ForeColor", Edit::Colour()},
                {567, "Font", Edit::Font()}, {568, "BorderStyle", Edit::List{{{569, 0, 2}}}},
                {571, "AutoSize", Edit::YesNo()}, {572, "Alignment", Edit::List{ValueLists::Align}},
                {573, "WordWrap", Edit::YesNo()}},
        .configuration = Rows::linkedSheet(557) + Rows::link,
    };
    return rows;
}

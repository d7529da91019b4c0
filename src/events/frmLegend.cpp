#include "events/frmLegend.h"

#include "events/EventLists.h"
#include "events/EventTexts.h"

#include <QGridLayout>
#include <QLabel>

using namespace Qt::StringLiterals;

namespace {

/// A picture with its text where operators treat alarms and its text in homes, if it is seen there.
struct Entry
{
    int text;
    int homeText;
};
constexpr Entry entries[] = {{187, 180}, {188, 0}, {189, 181}, {190, 182}, {191, 183}, {132, 132},
    {193, 185}, {192, 184}, {194, 186}};

} // namespace

frmLegend::frmLegend(bool hasOperators, QWidget *owner) : QDialog(owner)
{
    setObjectName(u"frmLegend"_s);
    setWindowTitle(EventText(195));
    auto *grid = new QGridLayout(this);
    grid->setColumnMinimumWidth(0, 32);
    grid->setHorizontalSpacing(10);
    const auto add = [grid](const QPixmap &picture, const QString &text) {
        const int row = grid->rowCount();
        auto *shown = new QLabel;
        shown->setPixmap(picture);
        grid->addWidget(shown, row, 0, Qt::AlignCenter);
        grid->addWidget(new QLabel(text), row, 1);
    };
    const auto addTitle = [grid](int text) {
        grid->addWidget(new QLabel(u"<b>"_s + EventText(text).toHtmlEscaped() + u"</b>"_s),
            grid->rowCount(), 0, 1, 2);
    };

    addTitle(196);
    for (const Entry &entry : entries) {
        if (const int text = hasOperators ? entry.text : entry.homeText)
            add(EventIcon::of(entry.text).picture().pixmap(24), EventText(text));
    }
    if (!hasOperators)
        return;
    addTitle(112);
    for (const StateColour &state : stateColours) {
        QPixmap colour(14, 14);
        colour.fill(QColor(state.colour));
        add(colour, EventText(state.text));
    }
}

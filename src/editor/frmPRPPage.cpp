#include "editor/frmPRPPage.h"

#include "common/ConfirmButtons.h"
#include "common/Dialogs.h"
#include "common/Language.h"
#include "common/WindowPos.h"
#include "toolkit/PropertyGrid.h"
#include "toolkit/TabPages.h"

#include <QVBoxLayout>

using namespace Qt::StringLiterals;

frmPRPPage::frmPRPPage(int title, const QList<Page> &pages, QWidget *owner) : QDialog(owner)
{
    setObjectName(u"frmPRPPage"_s);
    setWindowTitle(GetLangString(title));
    auto *const tabs = new TabPages;
    for (const Page &page : pages) {
        auto *const grid = new PropertyGrid;
        grid->setObjectName(u"PRP"_s);
        grid->setRows(page.rows);
        connect(grid, &PropertyGrid::refused, this, [] { tell(GetLangString(WrongEntry)); });
        tabs->addTab(grid, GetLangString(page.caption));
        PRP.append(grid);
    }
    auto *const layout = new QVBoxLayout(this);
    layout->addWidget(tabs);
    layout->addWidget(new ConfirmButtons(*this, 1433, 1451));
    resize(
        WithinScreen(*this, {fontMetrics().averageCharWidth() * 80, fontMetrics().height() * 29}));
}

QVariant frmPRPPage::value(const QString &key) const
{
    for (const PropertyGrid *grid : PRP) {
        if (const PropertyModel::Row *row = grid->rows().row(key))
            return row->value;
    }
    return {};
}

void frmPRPPage::accept()
{
    for (PropertyGrid *grid : PRP)
        grid->finishEditing();
    if (const int refusal = check ? check(*this) : 0)
        tell(GetLangString(refusal));
    else
        QDialog::accept();
}

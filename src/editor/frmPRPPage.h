#pragma once

#include "toolkit/PropertyModel.h"

#include <QDialog>

class PropertyGrid;

/// Values that belong together, in tables on several pages.
class frmPRPPage : public QDialog
{
    Q_OBJECT

public:
    struct Page
    {
        int caption; ///< Text.
        QList<PropertyModel::Category> rows;
    };
    frmPRPPage(int title, const QList<Page> &pages, QWidget *owner = nullptr);

    QVariant value(const QString &key) const;
    /// Gives the text that tells why the values can't be confirmed, or 0.
    std::function<int(const frmPRPPage &page)> check;

    void accept() override;

private:
    QList<PropertyGrid *> PRP;
};

#pragma once

#include "objects/airconditioning/cIrSplitConfig.h"

#include <QMap>
#include <QTableWidget>

/// What a model of air conditioner can do, a mode a row.
class ModeGrid : public QTableWidget
{
    Q_OBJECT

public:
    explicit ModeGrid(QWidget *parent = nullptr);

    void setModes(const QMap<int, cIrSplitConfig> &modes, bool isReadOnly);

signals:
    /// The user has changed a cell.
    void edited(int mode, const cIrSplitConfig &config);

protected:
    /// The columns share what they don't need.
    void resizeEvent(QResizeEvent *event) override;

private:
    void addRow(int mode, bool isReadOnly);
    void takeOver(QTableWidgetItem *cell);
    void showCell(QTableWidgetItem &cell);

    QMap<int, cIrSplitConfig> m_modes;
    QList<int> m_needed; ///< The width of each column with room for its longest word.
};

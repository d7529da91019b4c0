#include "sheets/frmLayer.h"

#include "common/ConfirmButtons.h"
#include "common/Language.h"
#include "project/Layers.h"
#include "toolkit/ListRoom.h"

#include <QPushButton>
#include <QTreeWidget>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

frmLayer::frmLayer(Layers &layers, QWidget *owner)
    : QDialog(owner), m_layers(layers), LWLayer(new QTreeWidget)
{
    setObjectName(u"frmLayer"_s);
    setWindowTitle(GetLangString(940));
    LWLayer->setObjectName(u"LWLayer"_s);
    LWLayer->setRootIsDecorated(false);
    giveRoom(*LWLayer);
    LWLayer->setHeaderLabels({GetLangString(1171), GetLangString(1172)});
    for (int i = 0; i < int(Layers::All.size()); ++i) {
        const Layers::Layer &layer = Layers::All[i];
        auto *row = new QTreeWidgetItem(
            LWLayer, {GetLangString(layer.name), GetLangString(layer.description)});
        row->setCheckState(0, layers.isVisible(i) ? Qt::Checked : Qt::Unchecked);
    }
    LWLayer->setCurrentItem(LWLayer->topLevelItem(0));
    LWLayer->resizeColumnToContents(0);
    LWLayer->setSizeAdjustPolicy(QTreeWidget::AdjustToContents); // All layers are seen.

    auto *buttons = new ConfirmButtons(*this, 943, 941);
    QPushButton *cmdApply = buttons->addButton(GetLangString(942), QDialogButtonBox::ApplyRole);
    cmdApply->setObjectName(u"cmdApply"_s);
    connect(cmdApply, &QPushButton::clicked, this, &frmLayer::ApplyLayerChecks);
    connect(this, &QDialog::accepted, this, &frmLayer::ApplyLayerChecks);
    auto *layout = new QVBoxLayout(this);
    layout->addWidget(LWLayer);
    layout->addWidget(buttons);
    resize(fontMetrics().averageCharWidth() * 75, sizeHint().height());
}

void frmLayer::ApplyLayerChecks()
{
    for (int i = 0; i < LWLayer->topLevelItemCount(); ++i)
        m_layers.setVisible(i, LWLayer->topLevelItem(i)->checkState(0) == Qt::Checked);
}

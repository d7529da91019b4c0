#include "connection/frmServer.h"

#include "common/Language.h"
#include "connection/GatewayLog.h"

#include <QCheckBox>
#include <QHBoxLayout>
#include <QListView>
#include <QPushButton>

using namespace Qt::StringLiterals;

frmServer::frmServer(GatewayLog &log) : QWidget(nullptr, Qt::Window | Qt::WindowStaysOnTopHint)
{
    setObjectName(u"frmServer"_s);
    setWindowTitle(u"Logging TCP/IP Velk"_s);

    auto *lstLog = new QListView;
    lstLog->setObjectName(u"lstLog"_s);
    lstLog->setModel(&log);
    lstLog->setEditTriggers(QListView::NoEditTriggers);
    lstLog->setHorizontalScrollMode(QListView::ScrollPerPixel);
    connect(&log, &GatewayLog::dataChanged, lstLog, &QListView::scrollToBottom);

    auto *cmdClear = new QPushButton(GetLangString(988));
    cmdClear->setObjectName(u"cmdClear"_s);
    connect(cmdClear, &QPushButton::clicked, &log, &GatewayLog::clear);

    auto *chkLog = new QCheckBox(GetLangString(987));
    chkLog->setObjectName(u"chkLog"_s);
    chkLog->setChecked(log.isOn);
    connect(chkLog, &QCheckBox::toggled, &log, [&log](bool isOn) { log.isOn = isOn; });

    auto *buttons = new QVBoxLayout;
    buttons->addWidget(cmdClear);
    buttons->addWidget(chkLog);
    buttons->addStretch();
    auto *layout = new QHBoxLayout(this);
    layout->addWidget(lstLog, 1);
    layout->addLayout(buttons);
    cmdClear->setFocus();
    resize(900, 320);
}

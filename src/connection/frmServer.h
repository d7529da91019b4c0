#pragma once

#include <QWidget>

class GatewayLog;

/// Shows the activity log of the gateways. Closing it only hides it.
class frmServer : public QWidget
{
    Q_OBJECT

public:
    explicit frmServer(GatewayLog &log);
};

#pragma once

#include <QString>

/// What a gateway is called that reports this type; empty for an unknown one.
QString GatewayModel(int type);

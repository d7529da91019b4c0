#pragma once

#include "connection/GatewayId.h"

class Project;

/// Whether a gateway can be reached there: an address of four numbers, a name where the program
/// allows them, or a system address from 1 to 100000.
bool isValidPlace(const GatewayId &gateway);

/// Gives a gateway another address or another password in all objects of the project. A new address
/// reaches the objects of every password.
void changeGateway(Project &project, const GatewayId &before, const GatewayId &after);

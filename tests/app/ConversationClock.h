#pragma once

#include "toolkit/Clock.h"

#include <QCoreApplication>

/// A clock turned by hand in steps that are short enough for conversations with simulated gateways.
class ConversationClock : public ManualClock
{
public:
    void pass(int milliseconds)
    {
        for (int passed = 0; passed < milliseconds; passed += 10) {
            advance(10);
            for (int i = 0; i < 4; ++i)
                QCoreApplication::processEvents();
        }
    }
};

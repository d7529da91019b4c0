#pragma once

#include <QString>

/// How far the request cycle has come with a gateway, for the windows that show it.
struct UpdateProgress
{
    enum Phase {
        Waiting,     ///< To be identified as soon as it is on line.
        Identifying, ///< Asked for its model.
        Asking,      ///< Asked for the state of its devices.
        Updated,
    };
    Phase phase = Waiting;

    // While it is asked: the first system that it still owes an answer for.
    int system = 0; ///< From 1.
    int systems = 0;
    QString systemName = {};
    int answered = 0; ///< Objects of that system.
    int objects = 0;
};

#pragma once

/// A system of the installation. At each gateway the request cycle asks for one after the other.
enum class BusSystem { SS = 1, ILL, AI, DIFF, TERMO, LOAD, GE, PP };

/// How the state of a device is learned when a run begins.
struct StatusInquiry
{
    bool alone = false; ///< VerStato() asks for it.
    bool whole = false; ///< One request asks for all devices of the system.
    int turn = 0;       ///< The lowest is asked first.
};

#pragma once
// A game master's commands. The server refuses them from other players.

#include "core/net/Packet.h"

struct SC_GM_RIGHT {  // sent after the login, and after each change
    int gm = 0;       // 1: the player is a game master
    RECORD(gm)
};
struct CS_GM_COMMAND {
    std::string command;
    RECORD(command)
};

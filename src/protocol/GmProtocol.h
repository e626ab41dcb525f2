#pragma once
// A game master's commands. What they mean is the server's affair, and so is who may give them.

#include "core/net/Packet.h"

struct SC_GM_RIGHT {  // when the game is entered, and when it changes
    int gm = 0;       // 1: he is a game master
    RECORD(gm)
};
struct CS_GM_COMMAND {
    std::string command;
    RECORD(command)
};

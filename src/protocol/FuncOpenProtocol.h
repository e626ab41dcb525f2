#pragma once
// The functions that are open to the player, and the next one. Numbers are those of SYSFUNCDEFINE.

#include "core/net/Packet.h"

struct CS_FUNCTION_OPENLIST {
    RECORD()
};
struct SC_FUNCTION_OPEN_LIST {
    std::vector<int> functionList;
    RECORD(functionList)
};

struct SC_OPEN_FUNCTION {  // a function has just opened
    int functionId = 0;
    RECORD(functionId)
};

struct CS_FUNCTION_NOTICE {
    RECORD()
};
struct SC_FUNCTION_NOTICE {
    int functionId = 0;  // 0: all functions are open
    RECORD(functionId)
};

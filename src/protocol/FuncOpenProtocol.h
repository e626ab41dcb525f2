#pragma once
// Function ids are those of SYSFUNCDEFINE.

#include "core/net/Packet.h"

struct CS_FUNCTION_OPENLIST {
    RECORD()
};
struct SC_FUNCTION_OPEN_LIST {
    std::vector<int> functionList;
    RECORD(functionList)
};

struct SC_OPEN_FUNCTION {
    int functionId = 0;
    RECORD(functionId)
};

struct CS_FUNCTION_NOTICE {
    RECORD()
};
struct SC_FUNCTION_NOTICE {
    int functionId = 0;  // the function that opens next; 0: all are open
    RECORD(functionId)
};

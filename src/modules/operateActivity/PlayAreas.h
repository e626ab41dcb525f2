#pragma once
// Where double rewards and special drops apply.

#include "config/FuncOpenDefine.h"
#include "protocol/AreaDefine.h"

struct PlayArea {
    AreaDefine area;
    int name;  // in the text table
    SYSFUNCDEFINE funcId;
    void (*go)() = nullptr;  // nullptr: gainWays() with the function's number
};
const PlayArea* playArea(AreaDefine area);  // nullptr: unknown
std::string nameOfArea(AreaDefine area);

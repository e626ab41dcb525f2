#pragma once
// A part of the game to which double rewards and special drops can apply.

#include "config/FuncOpenDefine.h"
#include "protocol/AreaDefine.h"

#include <string>

struct PlayArea {
    AreaDefine area;
    int name;  // the name's number in the text table
    SYSFUNCDEFINE funcId;
    void (*go)() = nullptr;  // opens the area; nullptr: gainWays() opens it, by the function's number
};
const PlayArea* playArea(AreaDefine area);  // nullptr: unknown
std::string nameOfArea(AreaDefine area);

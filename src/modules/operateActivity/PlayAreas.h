#pragma once
// Where double rewards and special drops apply.

#include "config/FuncOpenDefine.h"
#include "protocol/AreaDefine.h"

struct PlayArea {
    AreaDefine area;
    int name;  // in the text table
    SYSFUNCDEFINE funcId;
    void (*go)() = nullptr;  // nullptr: by the way that has the function's number
};
const PlayArea* playArea(AreaDefine area);  // nullptr: there is no such place
std::string nameOfArea(AreaDefine area);

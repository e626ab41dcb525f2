#pragma once

#include <string>

// Actions that the client runs itself, without sending a command.
enum FrontAction : int {
    FRONT_NONE,
    FRONT_OPEN_FUNCTION,
    FRONT_STOP_DOWNLOAD,
    FRONT_LIST_PACKS,
    FRONT_FPS_60,
    FRONT_FPS_45,
    FRONT_AREA_FIRST,  // up to FRONT_AREA_LAST: saves Config::Area for the next start
    FRONT_AREA_LAST = 10,
};

bool runFrontAction(FrontAction action, const std::string& text);  // true: the panel closes

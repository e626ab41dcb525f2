#pragma once

#include "config/LanguageRow.h"
#include "core/ui/Helpers.h"

// Shows the text whose number a server has answered with. A number without a text only goes into the log.
inline void sayCode(int code) {
    if (conf::language().find(code)) say(code);
    else warnOnce("the server's error " + std::to_string(code) + " has no text");
}

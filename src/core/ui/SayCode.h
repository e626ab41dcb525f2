#pragma once

#include "config/LanguageRow.h"
#include "core/ui/Helpers.h"

// For an error code of the server, which may have no text.
template <class... Args> void sayCode(int code, const Args&... args) {
    if (conf::language().find(code)) refuse(code, args...);
    else warnOnce("the server's error " + std::to_string(code) + " has no text");
}

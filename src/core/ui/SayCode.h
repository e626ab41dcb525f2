#pragma once

#include "config/LanguageRow.h"
#include "core/managers/AudioEngineManager.h"
#include "core/ui/Helpers.h"

// Shows the text whose number a server has refused something with. A number without a text only goes into the log.
template <class... Args> void sayCode(int code, const Args&... args) {
    audioEngineManager().playEffect(Sound::REFUSED);
    if (conf::language().find(code)) say(code, args...);
    else warnOnce("the server's error " + std::to_string(code) + " has no text");
}

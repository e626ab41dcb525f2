#pragma once

#include "config/LanguageRow.h"
#include "core/managers/AudioEngineManager.h"
#include "core/ui/Helpers.h"

// Plays the refusal sound, and shows the text for an error code of the server.
template <class... Args> void sayCode(int code, const Args&... args) {
    audioEngineManager().playEffect(Sound::REFUSED);
    if (conf::language().find(code)) say(code, args...);
    else warnOnce("the server's error " + std::to_string(code) + " has no text");
}

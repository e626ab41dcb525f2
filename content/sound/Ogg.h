#pragma once
// Ogg Vorbis files.

#include "content/sound/Signal.h"

#include <string>

namespace content::sound {

// The bytes of a file; `channels` 1 mixes both sides together.
std::string ogg(const Stereo& sound, int channels, float quality);

}

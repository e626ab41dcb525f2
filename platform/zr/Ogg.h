#pragma once
// Voice clips: from the recogniser's raw recording to what the voice server keeps.

#include <string>

namespace zr {

// `pcm` holds 16 bit samples, low byte first, of `channels` at 16 kHz, which is what speech recognisers record;
// `step` is how many of them are encoded at a time. False: a file can't be read or written, and there is no `ogg`.
bool pcm2ogg(const std::string& pcm, const std::string& ogg, int step, int channels);

bool isWholeOgg(std::string_view data);  // a sound from its first page to its last, none of them damaged

}  // namespace zr

#pragma once
// Encodes sounds and recorded speech as Ogg Vorbis.

#include <functional>
#include <string>
#include <string_view>

namespace zr {

struct OggSettings {
    int channels = 2, rate = 44100;
    float quality = 0.3f;  // from -0.1 to 1
    int step = 4096;       // samples of each channel that are encoded at a time
};
// The bytes of a file. `sample` gives each sample, from -1 to 1.
std::string oggOf(const OggSettings& settings, std::size_t length,
                  const std::function<float(std::size_t place, int channel)>& sample);

// Converts the file `pcm` (16 bit samples at 16 kHz, low byte first) to the file `ogg`. `step` is as in OggSettings.
// False: it failed, and `ogg` wasn't written.
bool pcm2ogg(const std::string& pcm, const std::string& ogg, int step, int channels);

bool isWholeOgg(std::string_view data);  // a sound from its first page to its last, none of them damaged

}

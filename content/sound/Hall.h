#pragma once
// A wooden hall: sixteen echoes that feed one another, losing treble on the way.

#include "content/sound/Signal.h"

namespace content::sound {

struct HallSize {
    double ring = 2.0;    // seconds until the reverberation has fallen by 60 dB
    double treble = 0.9;  // the same for tones of 5 kHz
    double size = 1.0;    // stretches all echoes
};

// Adds `amount` of reverberation of `send` to `out`; both are equally long.
void addHall(const Stereo& send, const HallSize&, double amount, Stereo& out);

}

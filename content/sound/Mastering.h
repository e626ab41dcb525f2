#pragma once
// Brings all sounds to one loudness, without clipping or seams.

#include "content/sound/Signal.h"

namespace content::sound {

// Perceived loudness (ITU BS.1770), in dB; 0 is full scale.
double loudnessOf(const Stereo&);
// Loudness of the loudest `window` seconds, for short sounds.
double loudestMoment(const Stereo&, double window);

void amplify(Stereo&, double gain);
// Turns peaks down smoothly so that none passes `ceiling`; `loops`: the end meets the start.
void limitPeaks(Stereo&, double ceiling, bool loops);
// Mixes what rings from `seconds` to twice that into the start, so that the loop has no seam.
void foldTail(Stereo&, double seconds);

}

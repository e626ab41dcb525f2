#pragma once
// Sound effects, each written as layers in a line or two of text (see texts/world.sounds).

#include "content/shared/Source.h"
#include "content/sound/Signal.h"

namespace content::sound {

struct Effect {
    std::string name;
    std::string layers;
    int variants = 1;
    double level = 0;  // dB relative to the common loudness
    double hall = 0;
    bool wide = false;  // stereo, for sounds that come from the interface rather than the world
    double loop = 0;    // seconds after which it begins anew; 0: it doesn't
    Line line{"", 0, 0, ""};
};

std::vector<Effect> readEffects(std::vector<Line> lines);
Stereo renderEffect(const Effect&, int variant);

}

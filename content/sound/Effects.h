#pragma once
// Sound effects, each written as layers in a line or two of text (see texts/world.sounds).

#include "content/shared/Source.h"
#include "content/sound/Signal.h"

#include <memory>

namespace content::sound {

// A part of an effect, such as a stroke on wood.
struct Layer {
    double at = 0;  // seconds after the effect's start
    virtual ~Layer() = default;
    // Adds the layer to `out`. Variants of an effect differ in `pitch`, a factor.
    virtual void play(double start, double pitch, Dice& dice, Stereo& out) const = 0;
};

struct Effect {
    std::string name;
    std::string source;  // its lines
    std::vector<std::shared_ptr<const Layer>> layers;
    int variants = 1;
    double level = 0;  // dB relative to the common loudness
    double hall = 0;
    bool wide = false;  // stereo, for sounds that come from the interface rather than the world
    double loop = 0;    // seconds after which it begins anew; 0: it doesn't
};

std::vector<Effect> readEffects(std::vector<Line> lines);
Stereo renderEffect(const Effect&, int variant);

}

#pragma once
// Things that sound when struck: a sum of partials, each with its own decay.

#include <span>
#include <string>
#include <vector>

#include "content/sound/Signal.h"

namespace content::sound {

struct Partial {
    double ratio, level;
    double ring;  // decay time, as a share of the material's
};

struct Material {
    std::string name;
    double ring = 1;   // seconds until the fundamental has fallen by 60 dB
    double knock = 0;  // how loud the stick's noise is
    double knockHertz = 1000;
    double bend = 0;      // semitones by which the pitch is off at first; below 0: too low
    double bendTime = 1;  // seconds until two thirds of that are gone
    double bloom = 0;     // seconds until the highest partials have come up, as in gongs
    std::vector<Partial> partials;
};

std::span<const Material> materials();

// `ring` stretches the decay; a softer stroke is duller as well as quieter.
void strike(const Material&, double at, double hertz, double force, double ring, Dice&, Samples& out);

}

#pragma once
// Things that sound when struck: a sum of partials, each with its own decay.

#include <string>
#include <vector>

#include "content/sound/Signal.h"

namespace content::sound {

struct Partial {
    double ratio, level;
    double ring;  // share of the whole decay time
};

struct Material {
    std::string name;
    double ring;   // seconds until the fundamental has fallen by 60 dB
    double knock;  // noise of the stick, and where its colour lies
    double knockHertz;
    double bend;  // semitones that the pitch starts off by, gone after bendTime
    double bendTime;
    double bloom;  // seconds until the highest partials have come up, as in gongs
    std::vector<Partial> partials;
};

// Returns nullptr for an unknown name.
const Material* findMaterial(const std::string& name);

// `ring` stretches the decay; a softer stroke is duller as well as quieter.
void strike(const Material&, double at, double hertz, double force, double ring, Dice&, Samples& out);

}

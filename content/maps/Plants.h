#pragma once
// Foliage and wood, shared by everything that grows.

#include "content/maps/Stage.h"

namespace content::maps {

struct Foliage {
    Colour tones[5];  // from deep shade to sunlit
    Colour tone(float t) const {
        t = std::clamp(t, 0.f, 3.999f);
        return mix(tones[int(t)], tones[int(t) + 1], t - int(t));
    }
};
Foliage foliageOf(const std::string& kind, Dice&);

struct Clump {
    Vec2 at;
    float rx, ry;
    float light = 0;  // how much sun this part of the crown gets, about -1..1
};
enum class LeafKind { leaves, needles, petals };
// Paints a crown: its outline first, then clump after clump from the back to the front.
void paintClumps(Canvas&, std::vector<Clump>, const Foliage&, LeafKind, float leafSize, Dice&);

struct Limb {
    std::vector<Vec2> line;
    float widthFrom, widthTo;  // at its two ends
};
Limb bent(Vec2 from, Vec2 to, float sag, float widthFrom, float widthTo, Dice&);
void paintWood(Canvas&, const std::vector<Limb>&, Dice&);

}

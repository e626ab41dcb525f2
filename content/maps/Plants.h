#pragma once
// Foliage and wood, shared by everything that grows.

#include "content/maps/Things.h"

namespace content::maps {

enum class LeafKind { leaves, needles, petals };

struct Foliage {
    Ink tones[5];  // from deep shade to sunlit
    Ink tone(float t) const {
        t = std::clamp(t, 0.f, 3.999f);
        return mix(tones[int(t)], tones[int(t) + 1], t - int(t));
    }
    Foliage varied(Dice&, float amount) const;  // a little warmer or cooler
};

struct TreeKind {
    std::string_view name;
    Foliage foliage;
    LeafKind leaves = LeafKind::leaves;
    float leafSize = 8.5f;
    float varies = 1;       // how much its trees differ in colour
    bool hasTiers = false;  // flat tiers on a long trunk, instead of a round crown
    bool hasTwigs = false;  // they hang from the crown
};
extern const TreeKind treeKinds[5];  // the first one is also the kind of bushes

struct Clump {
    Vec2 at;
    float rx, ry;
    float light = 0;  // how much sun this part of the crown gets, about -1..1
};
// Paints a crown: its outline first, then clump after clump from the back to the front.
void paintClumps(Raster&, std::vector<Clump>, const Foliage&, LeafKind, float leafSize, Dice&);

struct Limb {
    std::vector<Vec2> line;
    float widthFrom, widthTo;  // at its two ends
    float widthAt(std::size_t i) const {
        return widthFrom + (widthTo - widthFrom) * std::sqrt(i / float(line.size() - 1));
    }
};
Limb bent(Vec2 from, Vec2 to, float sag, float widthFrom, float widthTo, Dice&);
void paintWood(Raster&, const std::vector<Limb>&, Dice&);

}

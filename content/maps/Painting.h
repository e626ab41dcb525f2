#pragma once
// A whole map from its text. How each part is painted stands beside it: Land (ground, paths, water), Plants, Rocks, and
// everything built from Solids; Stage lays down what stands, from far to near.

#include "content/maps/Recipe.h"
#include "platform/formats/Maps.h"

namespace content::maps {

struct PaintedMap {
    Canvas picture;
    MapRecord record;
};

PaintedMap paintMap(const Recipe&);

}

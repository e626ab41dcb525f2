#pragma once
// A whole map from its text. Land paints the ground; Plants, Rocks and Built add what stands on it to a Stage.

#include "content/maps/Recipe.h"
#include "platform/formats/Maps.h"

namespace content::maps {

struct PaintedMap {
    Canvas picture;
    MapRecord record;
};

PaintedMap paintMap(const Recipe&);

}

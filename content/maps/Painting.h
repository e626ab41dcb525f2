#pragma once
// Paints a map from its text: the ground (Land.h) and what stands on it (Stage.h).

#include "content/maps/Recipe.h"
#include "platform/formats/Maps.h"

namespace content::maps {

struct PaintedMap {
    Raster picture;
    MapRecord record;
};

PaintedMap paintMap(const Recipe&);

}

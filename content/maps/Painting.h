#pragma once
// Paints a map from its text: Land.cpp the ground; Plants.cpp, Rocks.cpp and Built.cpp what stands on it.

#include "content/maps/Recipe.h"
#include "platform/formats/Maps.h"

namespace content::maps {

struct PaintedMap {
    Canvas picture;
    MapRecord record;
};

PaintedMap paintMap(const Recipe&);

}

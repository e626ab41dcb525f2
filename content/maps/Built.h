#pragma once
// Builds the buildings and props that a map's text names.

#include "content/maps/Solid.h"
#include <array>

namespace content::maps {

const Colour vermilion = rgb(0xb8402f), darkWood = rgb(0x6e4234), cream = rgb(0xf1e2c3), greyStone = rgb(0xc6bda9);

// Each returns false for words it does not know; `half`: half the thing's length and width on the ground.
bool buildBuilding(const Item&, Solid&, Vec2& half);
bool buildProp(const Item&, Solid&, Vec2& half);
float bridgeHeight(float length, float t);  // the height of the floor; t: from one end (0) to the other (1)
void lantern(Solid&, Vec3 top, float size);

}

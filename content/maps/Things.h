#pragma once
// Everything that a map's text may name, and the functions that add it to the stage.

#include "content/maps/Stage.h"

namespace content::maps {

struct TreeKind;

void addThings(Stage&, const Recipe&);

// Plants.cpp
void addTree(Stage&, const TreeKind&, Vec2 foot, float height, std::uint32_t seed);
void addBamboo(Stage&, Vec2 foot, float height, std::uint32_t seed);
void addBush(Stage&, Vec2 foot, float size, std::uint32_t seed);
void addLotus(Stage&, Vec2 centre, float rx, float ry, std::uint32_t seed);
// Rocks.cpp
void addRock(Stage&, Vec2 foot, float size, std::uint32_t seed, float tall = 1);
void addCliff(Stage&, const std::vector<Vec2>& edge, float height, std::uint32_t seed);
void addShore(Stage&, const std::vector<Vec2>& outline, std::uint32_t seed);  // stones around a pond
void addSpire(Stage&, Vec2 foot, float height, std::uint32_t seed);           // a needle of rock out of the mist
void addWaterfall(Stage&, Vec2 brink, float width, float height, std::uint32_t seed);
void addChasmWalls(Stage&, const std::vector<Vec2>& outline, float height, std::uint32_t seed);

}

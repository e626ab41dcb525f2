#pragma once
// map/<id>/<id>.m: where figures can walk on a map, and the places on it. The same folder has the tiles (Pictures.h)
// and <id>.jpg, a small picture of the whole map. Positions count from the picture's lower left corner, rows from the
// lowest. The grid ends at the picture's upper edge, so a strip at the lower edge (height % cellHeight) has no cells.

#include "platform/base/Geometry.h"

#include <cstdint>
#include <string>
#include <vector>

// The properties of a cell. Without marks it is open ground; only blocked cells can't be entered.
enum GroundMark : std::uint8_t {
    groundBlocked = 1,
    groundHidden = 2,  // behind something: a figure there is drawn translucent
    groundSafe = 4,
    groundSwim = 8,    // deep water
    groundShoal = 16,  // shallow water
    groundSky = 32,
    groundHighSky = 64
};

constexpr bool canWalk(char marks) { return !(marks & groundBlocked); }

struct MapPlace {
    std::string kind, name;  // kinds: entry, relive, exit (to the map `name`), monster, npc, gather, spot
    Vec2 at;
    RECORD(kind, name, at)
};

struct MapJump {  // across blocked ground; can be used in both directions
    Vec2 from, to;
    RECORD(from, to)
};

struct MapRecord {
    int width = 0, height = 0;  // size of the map's picture, in pixels
    int cellWidth = 30, cellHeight = 30;
    int columns = 0, rows = 0;
    std::string ground;   // the marks of each cell, row by row from the lowest
    float tileScale = 1;  // tiles are drawn this much larger than their 256 x 256 pixels
    std::vector<MapJump> jumps;
    std::vector<MapPlace> places;
    RECORD(width, height, cellWidth, cellHeight, columns, rows, ground, tileScale, jumps, places)
};

#pragma once
// map/<id>/<id>.m: where figures can walk on a map, and the places on it. The same folder has the tiles (Pictures.h)
// and <id>.jpg, a small picture of the whole map. Everything counts from the lower left, rows upwards. The cells of 30
// x 30 start at the picture's upper edge, so the rest below them (height % cellHeight) belongs to none.

#include "platform/base/Geometry.h"

#include <cstdint>
#include <string>
#include <vector>

// The properties of a cell. Without marks it is open ground; only blocked cells can't be entered.
enum GroundMark : std::uint8_t {
    groundBlocked = 1,
    groundHidden = 2,  // behind something: a figure there is drawn translucent
    groundSafe = 4,
    groundSwim = 8,
    groundShoal = 16,  // deep and shallow water
    groundSky = 32,
    groundHighSky = 64
};

constexpr bool canWalk(char marks) { return !(marks & groundBlocked); }

struct MapPlace {
    std::string kind, name;  // entry, relive, exit (name: the map it leads to), monster, npc, gather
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

#pragma once
// map/<id>/<id>.m: where one can walk on a map, and what lies where. Beside it lie the tiles (Pictures.h) and <id>.jpg,
// the whole picture in small. Everything counts from the lower left, rows upwards; cells of 30 x 30 cover the picture
// from its upper edge down, so a rest below them (height % cellHeight) belongs to none.

#include "platform/base/Geometry.h"

#include <cstdint>
#include <string>
#include <vector>

// What holds for a cell. One without marks is open ground; only blocked ones can't be walked or swum through.
enum GroundMark : std::uint8_t {
    groundBlocked = 1,
    groundHidden = 2,  // behind something: who stands there is seen through it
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

struct MapJump {  // over ground that nobody can walk on; leads both ways
    Vec2 from, to;
    RECORD(from, to)
};

struct MapRecord {
    int width = 0, height = 0;  // of the picture, in pixels
    int cellWidth = 30, cellHeight = 30;
    int columns = 0, rows = 0;
    std::string ground;   // the marks of each cell, row by row from the lowest
    float tileScale = 1;  // tiles are drawn this much larger than their 256 x 256 pixels
    std::vector<MapJump> jumps;
    std::vector<MapPlace> places;
    RECORD(width, height, cellWidth, cellHeight, columns, rows, ground, tileScale, jumps, places)
};

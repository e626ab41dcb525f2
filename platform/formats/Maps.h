#pragma once
// map/<id>/<id>.m: where one can walk on a map, and what lies where. Cells count from the lower left, rows upwards.

#include "platform/base/Geometry.h"

#include <string>
#include <vector>

enum class Ground : char { free = 0, blocked = 1, hidden = 2, water = 3, safe = 4 };    // hidden: free, but behind something

struct MapPlace {
    std::string kind, name;                     // entry, exit, monsters
    Vec2 at;
    int count = 0;
    float radius = 0;
    RECORD(kind, name, at, count, radius)
};

struct MapRecord {
    int width = 0, height = 0;                  // in pixels
    int cellWidth = 30, cellHeight = 30;
    int columns = 0, rows = 0;
    std::string ground;                         // a Ground for each cell, row by row from the lowest
    int tileWidth = 0, tileHeight = 0;          // of front/pic<column>_<row>.csprite, counted from 1 at the lower left
    std::vector<MapPlace> places;
    RECORD(width, height, cellWidth, cellHeight, columns, rows, ground, tileWidth, tileHeight, places)
};

#pragma once
// The ground of a map: paths, water, stone floors and chasms.

#include "content/maps/Recipe.h"

namespace content::maps {

// A value for every fourth pixel in x and y. at() interpolates.
struct Field {
    static constexpr int step = 4;
    int width = 0, height = 0;
    std::vector<float> values;
    Field() = default;
    Field(int mapWidth, int mapHeight, float value)
        : width(mapWidth / step + 2), height(mapHeight / step + 2), values(std::size_t(width) * height, value) {}
    float& cell(int i, int j) { return values[std::size_t(j) * width + i]; }
    float at(float x, float y) const {
        x = std::clamp(x / step, 0.f, width - 1.01f);
        y = std::clamp(y / step, 0.f, height - 1.01f);
        const int i = int(x), j = int(y);
        const float u = x - i, v = y - j, *p = &values[std::size_t(j) * width + i];
        const float top = p[0] + (p[1] - p[0]) * u, low = p[width] + (p[width + 1] - p[width]) * u;
        return top + (low - top) * v;
    }
};

struct Palette {  // of a kind of land
    std::string_view name;
    Ink sunny, middle, deep, cool;  // large shapes of the ground, warm to cool
    Ink path, pathEdge;
    Ink stoneLight, stoneDark, joint;  // paving stones
    Ink shallow, deepWater, shore;
    Ink mistNear, mistFar;  // the colours to which a chasm fades
    Ink rockLight, rockDark, moss;
    float grass;          // how densely it grows, 0..1
    bool isCave = false;  // no sun: lamps and crystals light it
};
const Palette& paletteOf(const Recipe&);

struct Land {
    Recipe recipe;
    Palette colours;
    // The distance to the thing's edge in pixels: positive inside, negative outside. `water` includes the rivers.
    Field path, water, river, paving, chasm;
    std::vector<std::vector<Vec2>> floors;  // outlines of town squares and terraces, for their kerbs
    Field shadow;                           // 0..1
    explicit Land(const Recipe&);

    void paintGround(Raster&) const;
    void paintPaving(Raster&) const;
    void paintWater(Raster&) const;
    void paintChasms(Raster&) const;
    void paintGrowth(Raster&) const;  // tufts, flowers, pebbles
    void paintShadows(Raster&);

    void castShadow(Vec2 at, float rx, float ry, float strength);
    bool isLand(float x, float y) const { return water.at(x, y) < 0 && chasm.at(x, y) < 0; }
    Ink groundColour(float x, float y) const;

private:
    float strokeAngle(Vec2 at, Dice&) const;
    float chanceOfGrass(Vec2 at) const;
    void paintRipples(Raster&) const;
    void blurShadows();
};

}

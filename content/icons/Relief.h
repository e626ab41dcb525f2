#pragma once
// Makes a flat silhouette look solid and painted: the distance of each pixel from the silhouette's edge gives a height,
// heights give slopes, slopes catch light.
#include "content/icons/Materials.h"
#include <cstdint>
#include <vector>

namespace content::icons {

struct Relief {
    float width = 9;      // how far from the edge the surface still rises, in units of the icon
    bool facets = false;  // straight slopes that meet in ridges, for blades and cut stones
    float height = 1;     // multiplies the usual height
};
constexpr Relief dome(float width, float height = 1) { return {width, false, height}; }
constexpr Relief cut(float width, float height = 1) { return {width, true, height}; }

// A picture; colours are premultiplied 8 bit BGRA, as Cairo keeps them.
struct Pixels {
    std::uint8_t* data;
    int stride;
};
struct Box {
    int x0, y0, x1, y1;
};
enum class Onto { anything, paintedPlaces };

class Sculptor {
public:
    explicit Sculptor(int size) : size_(size), depth_(size * size), height_(size * size), spare_(size * size) {}

    // Paints the silhouette in `mask` (8 bit) onto `target` within `box`; `unit` is pixels per unit.
    void solid(const Pixels& mask, const Pixels& target, Box box, const Paint& paint, Relief relief, float unit,
               unsigned seed, Onto onto);
    // Paints the silhouette as light instead: white core, coloured edge, and a bloom around it.
    void light(const Pixels& mask, const Pixels& target, Box box, const Paint& paint, float core, float bloom,
               float unit);

private:
    void raise(const Pixels& mask, Box box, Relief relief, float unit);
    void measureDepth(const Pixels& mask, Box box);
    void blur(std::vector<float>& field, Box box, int radius);

    int size_;
    std::vector<float> depth_, height_, spare_;
};

}

/*
 * Defines colours as three floats from 0 to 1 and paints as ramps of five such colours. The
 * constexpr functions let whole tables of paints be computed at compile time.
 */
#pragma once
#include <array>
#include <string_view>

namespace content::icons {

struct Shade {
    float r, g, b;
};

constexpr Shade hex(unsigned v) {
    // 0xff8000 gives 1, about 0.502 and 0.
    return {float(v >> 16 & 255) / 255, float(v >> 8 & 255) / 255, float(v & 255) / 255};
}
constexpr Shade mix(Shade a, Shade b, float t) {
    return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t};
}

constexpr Shade plum = hex(0x24121f);

enum class Finish { Soft, Gloss, Metal, Gem, Wood };

struct Paint {
    std::array<Shade, 5> ramp;  // the colour from its deepest shadow to its highlight
    Finish finish = Finish::Soft;

    Shade at(float tone) const;
    Paint as(Finish other) const { return {ramp, other}; }
    Paint darker(float by) const;
};

const Paint* findPaint(std::string_view word);
const Paint& paint(std::string_view word);
void listPaints();

}

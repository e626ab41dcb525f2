// Materials for the surfaces of solids. `u` and `v` are places on the surface in pixels; v runs downwards.
// The last argument of speck(), noise() and clouds() can be any number, but each pattern needs its own.
#include "content/maps/Solid.h"

namespace content::maps {

namespace {

// A surface is divided into pieces of equal size: the number of a piece, and the place in it, 0..1
int pieceAt(float at, float size) { return int(std::floor(at / size)); }
float within(float at, float size) { return at / size - std::floor(at / size); }

// Half-round tiles run down the slope, each row lapping over the next.
Ink tiles(Ink colour, float u, float v) {
    constexpr float width = 17, length = 21, round = 0.62f;  // round: the part of the width that isn't the groove
    const float across = within(u, width), down = within(v, length);
    const float own = speck(pieceAt(u, width), pieceAt(v, length), 3), patch = clouds(u / 90, v / 70, 4);
    const float high = across < round ? std::sin(across / round * pi) : 0;
    float tone = across < round ? 0.74f + 0.42f * high * (1.15f - across) : 0.50f;
    tone *= 0.88f + 0.16f * own + 0.26f * (patch - 0.5f);
    tone *= 1 - 0.34f * smooth(0.80f, 1, down) + 0.12f * smooth(0.25f, 0, down);
    return mix(shaded(colour, tone), rgb(0xfff0d0), 0.22f * smooth(0.9f, 1, high) * (across < 0.36f ? 1 : 0.5f));
}

Ink plaster(Ink colour, float u, float v) {
    const float stain = clouds(u / 70, v / 50, 11);
    return mix(shaded(colour, 0.93f + 0.12f * stain), rgb(0xa58a74), 0.4f * smooth(0.55f, 0.8f, stain));
}

Ink timber(Ink colour, float u, float v) { return shaded(colour, 0.86f + 0.26f * noise(u / 5, v / 60, 13)); }

Ink planks(Ink colour, float u, float v) {
    constexpr float width = 24;
    const float gap = within(u, width) * width;
    const float tone = 0.82f + 0.3f * speck(pieceAt(u, width), 0, 15) + 0.14f * noise(u / 4, v / 50, 16);
    return shaded(colour, tone * (gap < 2.2f ? 0.45f : 1));
}

Ink stone(Ink colour, float u, float v) {
    constexpr float width = 48, height = 22;
    const int row = pieceAt(v, height);
    const float shifted = u + (row & 1) * 24;
    const float gap = std::min(within(shifted, width) * width, within(v, height) * height);
    const float tone =
        0.86f + 0.2f * speck(pieceAt(shifted, width), row, 17) + 0.12f * (noise(u / 12, v / 7, 18) - 0.5f);
    const float rim = gap < 2 ? 0.66f : gap < 4.5f ? 1.07f : 1;
    return shaded(colour, tone * rim);
}

// Paper panes with a warm room behind.
Ink lattice(Ink colour, float u, float v) {
    constexpr float pane = 15, bar = 3.2f;
    if (within(u, pane) * pane < bar || within(v, pane) * pane < bar) return shaded(colour, 0.9f);
    return mix(rgb(0xf2d9a0), rgb(0xd79a5c), clamp01(0.15f + 0.7f * noise(u / 40, v / 40, 19)));
}

Ink cloth(Ink colour, float u, float v) {
    return shaded(colour, 0.86f + 0.24f * std::sin(u / 9 + 0.6f * std::sin(v / 30)) * 0.5f + 0.08f);
}

Ink gold(float u, float v) {
    return mix(inkOf(colors::gold), inkOf(colors::goldWhite), 0.6f * smooth(0.45f, 0.8f, noise(u / 9, v / 9, 21)));
}

Ink carved(Ink colour, float u, float v) {  // a row of rings
    const float x = within(u, 26) - 0.5f, y = within(v, 26) - 0.5f, away = std::sqrt(x * x + y * y);
    return shaded(colour, away > 0.38f ? 0.95f : away > 0.27f ? 1.18f : 0.78f);
}

Ink marble(Ink colour, float u, float v) {
    const float vein = std::fabs(clouds(u / 110 + v / 160, v / 60, 31) - 0.5f);
    const float fineVein = std::fabs(clouds(u / 50, v / 90, 35) - 0.47f);
    const float edge = std::min(within(u, 138) * 138, within(v, 400) * 400 + 3);
    const float veins = 1 - 0.22f * smooth(0.03f, 0, vein) - 0.1f * smooth(0.02f, 0, fineVein);
    return shaded(colour, (0.90f + 0.2f * noise(u / 80, v / 40, 33)) * veins * (edge < 1.6f ? 0.72f : 1));
}

// A meander: nested squares, each open on one side, gold on a darker ground.
Ink fret(Ink colour, float u, float v) {
    const float x = within(u, 30) - 0.5f, y = within(v, 30) - 0.5f, away = std::max(std::fabs(x), std::fabs(y));
    const bool isOpening = x > 0.1f && x < 0.24f && y < 0;
    const bool isRaised = away < 0.09f || (away > 0.2f && away < 0.31f && !isOpening) || away > 0.43f ||
                          (isOpening && away < 0.43f && y < -0.2f && x < 0.17f);
    if (!isRaised) return mix(shaded(colour, 0.5f), inkOf(colors::redDeep), 0.35f);
    return shaded(mix(colour, rgb(0xffe6a0), 0.25f), x + y < 0 ? 1.12f : 1);
}

// Bands of golden clouds.
Ink lacquer(Ink colour, float u, float v) {
    const float down = within(v, 210) * 210;
    if (down > 46) return shaded(colour, 0.92f + 0.16f * noise(u / 6, v / 90, 23));
    if (down < 4 || down > 42) return rgb(0xe2ac50);
    const float wave = down - 23 + 9 * std::sin(u / 7.3f), curl = std::fabs(std::sin(u / 7.3f + wave * 0.16f));
    return mix(rgb(0x7c2a22), rgb(0xffd678), smooth(0.35f, 0.6f, curl) * smooth(20, 13, std::fabs(wave)));
}

}

Ink materialColour(Stuff stuff, Ink colour, float u, float v) {
    switch (stuff) {
    case Stuff::tiles: return tiles(colour, u, v);
    case Stuff::plaster: return plaster(colour, u, v);
    case Stuff::timber: return timber(colour, u, v);
    case Stuff::planks: return planks(colour, u, v);
    case Stuff::stone: return stone(colour, u, v);
    case Stuff::lattice: return lattice(colour, u, v);
    case Stuff::cloth: return cloth(colour, u, v);
    case Stuff::gold: return gold(u, v);
    case Stuff::carved: return carved(colour, u, v);
    case Stuff::marble: return marble(colour, u, v);
    case Stuff::fret: return fret(colour, u, v);
    case Stuff::lacquer: return lacquer(colour, u, v);
    case Stuff::glow:
    case Stuff::none: break;
    }
    return colour;
}

}

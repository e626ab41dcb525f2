/*
 * Defines the shared colours as constants, with helpers to read, fade and mix them. Channels run
 * from 0 to 1 and aren't multiplied by alpha, unlike the pixels of an Image.
 */
#pragma once
// The palette: lacquer and gold, warm light from the upper left, shade towards plum.

#include <charconv>
#include <cstdint>
#include <optional>
#include <string_view>

namespace content {

struct Color {
    double r = 0, g = 0, b = 0, a = 1;
    // Replaces the alpha instead of scaling it.
    constexpr Color alpha(double value) const { return {r, g, b, value}; }
};
// Bits above the lowest 24 are ignored.
constexpr Color rgb(std::uint32_t hex, double alpha = 1) {
    return {(hex >> 16 & 255) / 255.0, (hex >> 8 & 255) / 255.0, (hex & 255) / 255.0, alpha};
}
// "#24121f", or "#24121f80" for half transparent.
inline std::optional<Color> colorOf(std::string_view text) {
    // All characters after the # must be hex digits, and the length decides the form: "#24121f80"
    // gives the colour 0x24121f with alpha 128 / 255, about 0.5. Short forms such as "#fff" give
    // nothing, and so do numbers too long for 32 bits, because their length fits neither form.
    std::uint32_t hex = 0;
    const char* end = text.data() + text.size();
    if (!text.starts_with('#') || std::from_chars(text.data() + 1, end, hex, 16).ptr != end) return {};
    if (text.size() == 7) return rgb(hex);
    if (text.size() == 9) return rgb(hex >> 8, (hex & 255) / 255.0);
    return {};
}
// Mixes alpha like the colours: share 0 gives `from`, 1 gives `to`, and 0.25 between black and
// white gives 0.25 in each colour. Shares outside 0..1 aren't limited and can leave the range.
constexpr Color mix(Color from, Color to, double share) {
    return {from.r + (to.r - from.r) * share, from.g + (to.g - from.g) * share, from.b + (to.b - from.b) * share,
            from.a + (to.a - from.a) * share};
}

namespace colors {
inline constexpr Color plum = rgb(0x24121f);  // outlines and shade, never black
inline constexpr Color lacquer = rgb(0x22161a);
// Within a hue, the Lit tone is the lighter and the Deep tone the darker neighbour of the plain
// name.
inline constexpr Color goldWhite = rgb(0xfff0c2), goldLit = rgb(0xf1cf86), gold = rgb(0xcf9a45),
                       goldDeep = rgb(0x8a5a24);
inline constexpr Color paperLit = rgb(0xf7ecd2), paper = rgb(0xe7d3ab);
inline constexpr Color jadeLit = rgb(0x8fe3b5), jade = rgb(0x35a07a), jadeDeep = rgb(0x14594a);
inline constexpr Color redLit = rgb(0xff9a7a), red = rgb(0xd0402f), redDeep = rgb(0x701b1b);
inline constexpr Color azureLit = rgb(0xa9dcf5), azure = rgb(0x3f88bd), azureDeep = rgb(0x1c4468);
inline constexpr Color textLight = rgb(0xf8ecd4);
}

struct Quality {
    std::string_view name;
    Color color;
};
inline constexpr Quality qualities[] = {{"white", rgb(0xe9e4da)},  {"green", rgb(0x63d471)},  {"blue", rgb(0x4fc8ff)},
                                        {"purple", rgb(0xa566ff)}, {"orange", rgb(0xffab3d)}, {"red", rgb(0xff5f52)}};

}

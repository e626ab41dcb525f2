#include "core/ui/Inks.h"

#include <algorithm>

// A colour is too bright if one of its channels is nearly full and another nearly empty.
static constexpr int full = 205, empty = 78;

static Color toneOf(Color color) {
    if (color.g > color.r + 80) return color.b > 200 ? ink::azure : ink::jade;
    if (color.b > 200) return color.r > 150 ? ink::purple : ink::azure;
    if (color.r > 200 && color.g > 215) return ink::gold;
    if (color.r > 200 && color.g < 90) return ink::red;
    return color;  // orange and amber are soft enough
}

Color inkOf(Color color) {
    auto [min, max] = std::minmax({color.r, color.g, color.b});
    if (max < full || min > empty) return color;
    Color tone = toneOf(color);
    tone.a = color.a;
    return tone;
}

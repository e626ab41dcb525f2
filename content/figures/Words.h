#pragma once
// Numbers and colours in the texts of figures and effects.

#include "content/figures/Space.h"
#include "content/shared/Source.h"

#include <charconv>

namespace content::figures {

inline float number(Line& line) { return float(line.value()); }

inline Vec3 vec(Line& line) {
    float x = number(line), y = number(line), z = number(line);
    return {x, y, z};
}

inline Vec3 colour(Line& line) {  // #24121f
    std::string word = line.word("a colour");
    std::uint32_t hex = 0;
    auto [end, error] = std::from_chars(word.data() + 1, word.data() + word.size(), hex, 16);
    if (word.size() != 7 || word[0] != '#' || error != std::errc() || end != word.data() + 7)
        line.fail("\"" + word + "\" is no colour");
    return Vec3{float(hex >> 16), float(hex >> 8 & 255), float(hex & 255)} * (1 / 255.f);
}

}

/*
 * Holds the named paints of the icons and computes tones from them. A paint is a ramp of five
 * colours from dark to light with a finish; at blends between neighbours on the ramp, and darker
 * builds a new ramp with its help. Words are looked up in a constant table, so pointers and
 * references to its paints stay valid for the whole run.
 */
#include "content/icons/Materials.h"

#include "content/shared/Words.h"

#include <algorithm>
#include <cstdio>

namespace content::icons {

namespace {

struct NamedPaint {
    std::string_view name;
    Paint paint;
};

constexpr Paint paintOf(unsigned a, unsigned b, unsigned c, unsigned d, unsigned e, Finish finish) {
    return {{hex(a), hex(b), hex(c), hex(d), hex(e)}, finish};
}

// Dark tones tend towards plum, light ones towards warm colours, so that all icons match.
constexpr NamedPaint paints[] = {
    {"steel", paintOf(0x2e2444, 0x565a80, 0x8d9bb8, 0xcbd8e4, 0xffffff, Finish::Metal)},
    {"iron", paintOf(0x21182c, 0x40384e, 0x686478, 0x9a98a8, 0xdcdae4, Finish::Metal)},
    {"silver", paintOf(0x4c4670, 0x868cb0, 0xbcc6da, 0xe8eef6, 0xffffff, Finish::Metal)},
    {"gold", paintOf(0x54261a, 0xa2601f, 0xe8aa3e, 0xfbdc80, 0xfff6d0, Finish::Metal)},
    {"bronze", paintOf(0x3c1a20, 0x784224, 0xb27436, 0xdea85e, 0xffe4b0, Finish::Metal)},
    {"jade", paintOf(0x123a48, 0x1a6c5c, 0x38aa82, 0x8fe3b5, 0xf2fff0, Finish::Gloss)},
    {"vermilion", paintOf(0x4c1030, 0x8e1e2a, 0xd0402f, 0xff8c62, 0xffe4c8, Finish::Soft)},
    {"azure", paintOf(0x1c2054, 0x22588e, 0x3f94cc, 0x9cd8f5, 0xf4ffff, Finish::Soft)},
    {"violet", paintOf(0x2c1250, 0x5a2a90, 0x9058cc, 0xcfa0f5, 0xfff0ff, Finish::Soft)},
    {"pink", paintOf(0x5c1c48, 0xa83e68, 0xea7c92, 0xffbeb6, 0xfff2ea, Finish::Soft)},
    {"amber", paintOf(0x5c1c20, 0xa84a1c, 0xec8c2c, 0xffc85e, 0xfff6cc, Finish::Soft)},
    {"leaf", paintOf(0x16302e, 0x2a6030, 0x5c9c3a, 0xaad65e, 0xf6ffc4, Finish::Soft)},
    {"ink", paintOf(0x160c1a, 0x2c1e32, 0x483650, 0x7c6880, 0xd0bcc8, Finish::Soft)},
    {"ivory", paintOf(0x6c4a5c, 0xaa8c88, 0xdecaac, 0xf7ecd2, 0xffffff, Finish::Soft)},
    {"paper", paintOf(0x6e3a2c, 0xb5782e, 0xeeb94a, 0xffe08a, 0xfffbe0, Finish::Soft)},
    {"cloth", paintOf(0x3a2050, 0x5c4684, 0x8a7ab4, 0xc0b4da, 0xf8f0ff, Finish::Soft)},
    {"wood", paintOf(0x36161e, 0x623424, 0x965c34, 0xc88e54, 0xf4d09a, Finish::Wood)},
    {"leather", paintOf(0x3c1822, 0x6e3c2c, 0xa4663e, 0xd29e66, 0xf8daac, Finish::Soft)},
    {"crystal", paintOf(0x2c2a70, 0x5860c0, 0x90a4f0, 0xd0e0ff, 0xffffff, Finish::Gem)},
    {"ice", paintOf(0x20306e, 0x4480c4, 0x84c8f0, 0xd0f2fc, 0xffffff, Finish::Gem)},
    {"flame", paintOf(0x7a1028, 0xd0341c, 0xff7c20, 0xffca44, 0xfffbd8, Finish::Gem)},
    {"thunder", paintOf(0x2c1c78, 0x5648dc, 0x8a90ff, 0xcce4ff, 0xffffff, Finish::Gem)},
};

}

// Spreads 0 to 1 over the four gaps between five colours. Tone 0.6 gives t = 2.4, so 40 percent of
// the way from ramp[2] to ramp[3]. For tone 1 the index is held at 3 and the blend reaches ramp[4]
// without reading past the end.
Shade Paint::at(float tone) const {
    const float t = std::clamp(tone, 0.f, 1.f) * 4;
    const int i = std::min(3, int(t));
    return mix(ramp[i], ramp[i + 1], t - float(i));
}

Paint Paint::darker(float by) const {
    Paint result = *this;
    // Moves each colour towards the tone 0.3 lower. The middle one, at 0.5, goes towards at(0.2);
    // the first two reach below 0 and so go towards ramp[0]. Reading from this paint and not from
    // result keeps finished steps out of later ones.
    for (int i = 0; i < 5; ++i) result.ramp[i] = mix(ramp[i], at(float(i) / 4 - 0.3f), by);
    // At full strength 30 percent plum is added, at half strength 15.
    for (Shade& c : result.ramp) c = mix(c, plum, by * 0.3f);
    return result;
}

// Returns null for an unknown word, so that callers can try it as something else.
const Paint* findPaint(std::string_view word) {
    const NamedPaint* found = findIn(paints, word, &NamedPaint::name);
    return found ? &found->paint : nullptr;
}

// For words that must be a paint: an unknown one is an error.
const Paint& paint(std::string_view word) {
    if (const Paint* found = findPaint(word)) return *found;
    fail("no material is called " + std::string(word));
}

void listPaints() {
    for (const NamedPaint& p : paints) std::printf("%.*s ", int(p.name.size()), p.name.data());
    std::puts("");
}

}

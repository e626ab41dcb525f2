/*
 * Turns an attribute type into its name and picture, and a card's level into its two backgrounds.
 * Both attribute lookups search one constant table, and both backgrounds share one division of
 * levels into four bands, so a card and its title keep the same colour. Nothing here changes at
 * run time, so the calls can come in any order.
 */
#include "modules/atlas/AtlasDefine.h"

#include "core/utils/Lang.h"

namespace AtlasDefine {

struct AtlasAttributeLook {
    int type, name;
    const char* sign;
};
static constexpr AtlasAttributeLook attributeLooks[] = {{21, 301, "qk.type.Atlas07"}, {22, 302, "qk.type.Atlas06"},
                                                        {23, 304, "qk.type.Atlas04"}, {24, 305, "qk.type.Atlas02"},
                                                        {25, 303, "qk.type.Atlas05"}, {26, 306, "qk.type.Atlas03"},
                                                        {27, 307, "qk.type.Atlas01"}};

static const AtlasAttributeLook* lookOf(int type) { return findIn(attributeLooks, type, &AtlasAttributeLook::type); }

std::string attributeName(int type) {
    const AtlasAttributeLook* look = lookOf(type);
    return look ? lang(look->name) : "";
}

std::string signOf(int type) {
    const AtlasAttributeLook* look = lookOf(type);
    return look ? look->sign : attributeLooks[0].sign;
}

// Level 9 is above 4 and 8 but not above 10, so it gets band 2, purple. Level 0 falls into band 0,
// and so does a level above 15.
static int bandOf(int level) {
    constexpr int lastOfBand[] = {4, 8, 10, 15};
    for (int band = 0; band < 4; ++band) {
        if (level <= lastOfBand[band]) return band;
    }
    return 0;
}

std::string cardBackground(int level) {
    constexpr const char* pictures[] = {"AtlasUI.qualityGreen", "AtlasUI.qualityBlue", "AtlasUI.qualityPurple",
                                        "AtlasUI.qualityOrange"};
    return pictures[bandOf(level)];
}

std::string titleBackground(int level) {
    constexpr const char* pictures[] = {"AtlasUI.qualityGreen2", "AtlasUI.qualityBlue2", "AtlasUI.qualityPurple2",
                                        "AtlasUI.qualityOrange2"};
    return pictures[bandOf(level)];
}

}

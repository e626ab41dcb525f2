/*
 * Answers fixed questions about items from constants in the code: where a type is worn, which
 * pills raise a growth line and from which step, and how a quality looks. The functions keep no
 * changing state, so they can be called in any order. Item ids and types that aren't listed get a
 * neutral answer (nullopt, false, 0 or nullptr), while colours, grades and tiers outside their
 * range are mapped to a valid picture or colour, or to an empty text.
 */
#include "config/ItemDefine.h"

#include "core/utils/Lang.h"
#include "protocol/BagProtocol.h"

#include <algorithm>

std::optional<BagType> ItemType2BagType(int type) {
    switch (type) {
    case EQUIP_ROLE: return BagType::EQUIP;
    case EQUIP_FABAO: return BagType::EXTKUNG_EQUIP;
    case EQUIP_HORSE: return BagType::RIDE_EQUIP;
    case EQUIP_GUANG_WU: return BagType::ARMS_EQUIP;
    case EQUIP_PET_CLOTH: return BagType::PET_ARMOUR_EQUIP;
    case EQUIP_PET_WEAPON: return BagType::PET_ARMS_EQUIP;
    case EQUIP_WING: return BagType::WING_EQUIP;
    case EQUIP_TIAN_GANG: return BagType::TIANGANG_EQUIP;
    case EQUIP_PET_HORSE: return BagType::LINGQI_EQUIP;
    case EQUIP_PET_WING: return BagType::PET_WING_EQUIP;
    case EQUIP_PET_CAT: return BagType::PET_CAT_EQUIP;
    case ITEM_RUNE: return BagType::BAG;
    // Equipment types without a case, such as EQUIP_CLIP, end here too, so callers must test the
    // result before they use it.
    default: return {};
    }
}

bool isUsableOutOfDate(int itemTId) {
    // Both ends of a run belong to it: 1100507 is usable, 1100508 is not. The run from 1100601 has
    // no question in directStepUpQuestion().
    constexpr std::pair<int, int> runs[] = {
        {1100001, 1100010}, {1100501, 1100507}, {1100601, 1100607}, {1100701, 1100707}};
    return std::ranges::any_of(runs, [&](auto run) { return itemTId >= run.first && itemTId <= run.second; });
}

int directStepUpQuestion(int itemTId) {
    // The texts follow the order of the pills: 1100503 gives 132700 + 2 = 132702. Seven pills end
    // at 132706, so the next run starts at 132707.
    if (itemTId >= 1100501 && itemTId <= 1100507) return 132700 + itemTId - 1100501;
    if (itemTId >= 1100701 && itemTId <= 1100707) return 132707 + itemTId - 1100701;
    return 0;
}

const ItemLimit* ItemLimitCnf(int itemTId) {
    // Static, because the caller gets a pointer into this array, which must outlive the call.
    static constexpr ItemLimit limits[] = {
        {7110001, EQUIP_FABAO, 4},      {7120001, EQUIP_HORSE, 4},      {7130001, EQUIP_GUANG_WU, 4},
        {7140001, EQUIP_PET_WEAPON, 4}, {7150001, EQUIP_PET_CLOTH, 4},  {7180001, EQUIP_WING, 4},
        {7310001, EQUIP_PET_HORSE, 4},  {7320001, EQUIP_PET_WING, 4},   {7340001, EQUIP_PET_CAT, 4},
        {7190001, EQUIP_TIAN_GANG, 4},  {7210001, EQUIP_FABAO, 3},      {7220001, EQUIP_HORSE, 3},
        {7230001, EQUIP_GUANG_WU, 3},   {7240001, EQUIP_PET_WEAPON, 3}, {7250001, EQUIP_PET_CLOTH, 3},
        {7260001, EQUIP_WING, 3},       {7300001, EQUIP_PET_HORSE, 3},  {7330001, EQUIP_PET_WING, 3},
        {7350001, EQUIP_PET_CAT, 3},    {7290001, EQUIP_TIAN_GANG, 3},
    };
    return findIn(limits, itemTId, &ItemLimit::itemTId);
}

const Quality& qualityOf(int color) {
    static constexpr Quality qualities[] = {
        {{233, 228, 218}, {58, 36, 24}, "", 0},
        {{99, 212, 113}, {30, 110, 48}, "qk.img.qualitygreen", 0},
        {{79, 200, 255}, {20, 100, 150}, "qk.img.qualityblue02", 0},
        {{165, 102, 255}, {104, 28, 160}, "qk.img.qualitypurple02", 34045},
        {{255, 171, 61}, {176, 84, 8}, "qk.img.qualityyellow02", 34001},
        {{255, 99, 84}, {176, 32, 24}, "qk.img.qualityred02", 34002},
    };
    // The colour is the index, so the order of the rows matters; -1 and 6 both give row 0.
    return qualities[color >= 0 && color < int(std::size(qualities)) ? color : 0];
}

// Grades 1 to 3 are their own colour, 4 to 6 share colour 4, and higher ones get 5; a negative
// grade gives 0.
int equipBgColor(int grade) { return grade <= 3 ? std::max(grade, 0) : grade <= 6 ? 4 : 5; }

std::string equipQualityWord(int color) {
    constexpr int words[] = {89327, 89328, 69506, 69507, 69508};  // 优良 精良 卓越 传说 神话
    // White has no entry, hence the shift by one: colour 1 reads words[0], colour 5 reads
    // words[4].
    return color >= 1 && color <= int(std::size(words)) ? lang(words[color - 1]) : "";
}

// A colour above 5 passes this test, but equipQualityWord() turns it into "".
std::string colorTitle(int color) { return color >= 3 ? equipQualityWord(color) : ""; }

const char* starPictureOf(int tier) {
    constexpr const char* stars[] = {"qk.img.starwhitesmall", "qk.img.starbluesmall", "qk.img.starpurplesmall",
                                     "qk.img.staryellowsmall"};
    // Unlike in qualityOf(), a number that is too high gives the last entry, not the first: tier 7
    // is yellow, tier -1 white.
    return stars[std::clamp(tier, 0, 3)];
}

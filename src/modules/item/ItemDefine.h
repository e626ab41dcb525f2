#pragma once
// The vocabulary of items: template ids that mean something of their own, and the colours of quality.

#include "platform/base/Geometry.h"

constexpr int GOLD_TID = 1001, FAME_ITEM_TID = 10003, EXP_ITEM_TID = 10006;
constexpr int GOLD_CARD_TID = 1020001, BINDGOLD_CARD_TID = 1030001, ITEM_STAMINA_ICON = 1030003;
constexpr int ITEM_EXPLORATION = 8300002;  // coupons, which pay in a shop of their own
constexpr int ITEM_SUBTYPE_TITLE = 11;     // of type 0: titles as well
constexpr int TREASURE_MAP_TIDS[] = {17050009, 17050010, 17050011};

enum ItemType : int {  // the column type of item_data
    FAKE_PROPS,
    SPE_PROPS,
    SKILL,
    MATERIA = 7,
    STONE,
    EQUIP_ROLE,
    EQUIP_FABAO,
    EQUIP_HORSE,
    EQUIP_GUANG_WU,
    EQUIP_PET_CLOTH,
    EQUIP_PET_WEAPON,
    EQUIP_WING,
    GIFT_BOX = 19,
    DRESS = 21,
    EQUIP_TIAN_GANG,
    EQUIP_PET_HORSE,
    EQUIP_BETTLEFLAG,
    HONOUR_NAME,
    ATLAS,
    EQUIP_PET_WING,
    EQUIP_CLIP,
    EQUIP_PET_CAT = 30,
};

// How an item is shown: equipment of growth lines and of the player, runes, and all else.
enum class BagUICode : int { EQUIP = 1, ROLE_EQUIP, RUNE, ITEM };

struct Quality {
    Color color, ink;   // of names, on dark ground and on parchment
    const char* frame;  // around the picture; none for plain things
};
const Quality& qualityOf(int color);  // 0 white, green, blue, purple, orange, 5 red; another number: white
int equipBgColor(int grade);          // of equipment for growth lines: its grade, 1 to 9, as one of these

#pragma once
// The vocabulary of items: template ids that mean something of their own, and the colours of quality.

#include "platform/base/Geometry.h"

constexpr int GOLD_TID = 1001, FAME_ITEM_TID = 10003, EXP_ITEM_TID = 10006;
constexpr int GOLD_CARD_TID = 1020001, BINDGOLD_CARD_TID = 1030001, ITEM_STAMINA_ICON = 1030003;
constexpr int ITEM_EXPLORATION = 8300002;               // coupons, which pay in a shop of their own

// How an item is shown: equipment of growth lines and of the player, runes, and all else.
enum class BagUICode : int { EQUIP = 1, ROLE_EQUIP, RUNE, ITEM };

struct Quality {
    Color color, ink;                   // of names, on dark ground and on parchment
    const char* frame;                  // around the picture; none for plain things
};
const Quality& qualityOf(int color);    // 0 white, green, blue, purple, orange, 5 red; another number: white

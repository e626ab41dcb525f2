#pragma once

#include "platform/base/Geometry.h"

#include <cstdint>
#include <optional>
#include <string>

enum class BagType : int;  // protocol/BagProtocol.h

// ---- types

enum ItemType : int {  // values of `type` in the table item_data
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
    HORSEEVOLUTION,
    ITEM_RUNE,
};
constexpr int ITEM_SUBTYPE_EXP_PILL = 9;  // a subtype of SPE_PROPS
constexpr int ITEM_SUBTYPE_TITLE = 11;    // a subtype of FAKE_PROPS: titles, like HONOUR_NAME
constexpr int ITEM_SUBTYPE_DRAWING = 16;  // a subtype of MATERIA: blueprints

// How an item is shown. EQUIP: equipment of the growth lines
enum class BagUICode : int { EQUIP = 1, ROLE_EQUIP, RUNE, ITEM };

enum class BagTab : int { ALL, EQUIP, MATERIAL, OTHER };  // values of `tabid` in item_data

// The bag in which items of a type are worn; for runes, the main bag. nullopt: they can't be worn.
std::optional<BagType> ItemType2BagType(int type);

namespace BagDefine {
constexpr int WORN_PLACES = 8, STONE_HOLES = 3;  // for the player's own equipment
}

constexpr int APPEARANCE_SORTDIFF = 999;                       // the item's tip has a preview
constexpr int APTITUDE_PILL_MINLV = 3, GROWTH_PILL_MINLV = 4;  // minlv of the growth lines' pills
constexpr int MARKET_FTYPE_NO_FAST_USE = 20;

// ---- templates

constexpr int GOLD_TID = 1001, FAME_ITEM_TID = 10003, EXP_ITEM_TID = 10006, GUILD_DONATE_TID = 10007;
constexpr int SWORD_POOL_EXP_TID = 10008;
constexpr int GOLD_CARD_TID = 1020001, BINDGOLD_CARD_TID = 1030001;
constexpr int ITEM_STAMINA_ICON = 1030003;              // stamina, as an award
constexpr std::int64_t DROP_BINDGOLD_TID = 9999999999;  // bound gold on the ground; it has no row
constexpr int FAME_JUNGONG_TID1 = 1033001, FAME_JUNGONG_TID2 = 1033002, FAME_JUNGONG_TID3 = 1033003;
constexpr int ITEM_DATA_BATTFLAGID_TYPP_1 = 24010001;
constexpr int ITEM_EXPLORATION = 8300002;  // coupons, the currency of the exploration shop
constexpr int ITEM_CHANGE_CAMP = 7200002, STRENGTH_STONE_TID = 7170001, EVIL_PILL_TID = 1110001;
constexpr int TREASURE_MAP_TIDS[] = {17050009, 17050010, 17050011};

namespace ItemTId {
constexpr int Boot = 3010001;  // a flight that isn't free uses one up
constexpr int LuomoPart = 1010003, Relive = 18010001;
}

constexpr bool isExpBuffItem(int itemTId) { return itemTId == 5040001 || itemTId == 5040002; }
constexpr bool isFirework(int itemTId) { return itemTId >= 1290036 && itemTId <= 1290039; }
constexpr bool isGuildItem(int itemTId) { return itemTId == 7190006 || itemTId == 7270001; }
bool isUsableOutOfDate(int itemTId);
// The text that asks before a pill raises a growth line by a step. 0: the item is no such pill.
int directStepUpQuestion(int itemTId);

// The growth lines' aptitude and growth pills.
struct ItemLimit {
    int itemTId;
    ItemType moduleType;  // the growth line, by the type of its equipment
    int moduleStep;       // they are refused below this step; from it on, StepRow limits them
};
const ItemLimit* ItemLimitCnf(int itemTId);  // nullptr: it is no such pill

// ---- colours

struct Quality {
    Color color, ink;   // colours of names: on a dark background, and on parchment
    const char* frame;  // the frame around the item's picture; none for white
    int effectId;       // the effect that shines on the item; 0: none
};
const Quality& qualityOf(int color);  // 0 white, green, blue, purple, orange, 5 red; another number: white
int equipBgColor(int grade);          // colour of growth-line equipment, by its grade from 1 to 9

std::string equipQualityWord(int color);  // stands before a piece's name; "" for white
std::string colorTitle(int color);        // equipQualityWord() for colours 3 to 5; "" for others
const char* starPictureOf(int tier);      // 0 white, blue, purple, 3 yellow

constexpr float ITEM_GAIN_SHOW_UI_ITEM_SCALE = 0.77f;  // scale of icons in cells

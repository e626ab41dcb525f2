#pragma once
// Constants of the forge. Those of attributes are in modules/public/PublicDefine.h.

#include "config/FuncOpenDefine.h"
#include "modules/equip/Equip.h"
#include "modules/master/ClosedEntry.h"
#include "platform/base/Call.h"

#include <optional>

namespace EquipDefine {

// ---- pages

struct ForgePage {
    const char* pageName;
    SYSFUNCDEFINE funcId;
    ClosedEntry entryId;
    bool (*hasWork)();  // true: the page shows a red dot
};
extern const std::array<ForgePage, 6> COMPONENT_LIST;  // in the order of the tabs

std::string attrName(int key);  // key: an AttDefine

// ---- strengthening

constexpr int MAX_ROLE_EQUIP_STRENGTH = 200;
constexpr int MAX_ROLE_EQUIP_STRENGTH_RED = 50;  // from this strength on, a piece doesn't light the tab's red dot
constexpr int EQUIP_STRENGTH_MAX_CNT = 10;       // attempts in an automatic run

// ---- stones. Hole 1 is for attack, 2 for life, 3 for defence.

constexpr int MAX_STONE_LV = 9, MAX_STONE_LV_CAN_BUY = 3;
constexpr int stoneOf(int hole, int level) { return 8000000 + 10000 * hole + level; }
std::string stoneName(int hole);

enum class StoneState { LOCK, NO_MATERIAL, CAN_INLAY, CAN_CHANGE, LEVEL_UP, NORMAL };

// ---- refining

constexpr int REFINE_SLOTS = 6;

enum class RefineGate { level, tower, vip };
constexpr RefineGate refineGateOf(int slot) {
    return slot == 4 ? RefineGate::tower : slot == 5 ? RefineGate::vip : RefineGate::level;
}
int refineRequirementOf(int slot);  // the level, the dungeon id of a tower's floor, or the VIP level

// ---- composing

enum ComposeItem { FASHION = 1, MOUNT, ATK_STONE, HP_STONE, DEF_STONE, CLIP };  // the tabs; CLIP: fragments
enum class ComposeItemType { ITEM = 1, STONE, CLIP };

constexpr int CLIP_WEAPON_ID = 28010001, CLIP_KINDS = 8;
constexpr bool isClip(int itemTId) { return itemTId >= CLIP_WEAPON_ID && itemTId < CLIP_WEAPON_ID + CLIP_KINDS; }
constexpr int fragmentsNeededFor(int fragmentTId) { return fragmentTId == CLIP_WEAPON_ID ? 4 : 2; }
std::vector<int> otherFragments(int fragmentTId);

// ---- stepping up

// How many of these blueprints the worn piece of their kind needs for all further steps. Nothing: the item is no
// blueprint, or no such piece is worn.
std::optional<std::int64_t> neededBlueprints(int itemTId, const Call<int(int pos)>& wornTIdAt);

// 0 if the player needs no more fragments, because all worn pieces have their highest step. Otherwise no value, as
// for other items.
std::optional<std::int64_t> neededFragments(int itemTId, const Call<int(int pos)>& wornTIdAt);

// For a piece without further steps: 1 if it is better than the worn one, otherwise 0. Nothing for all other items.
std::optional<std::int64_t> neededPieces(int itemTId, const Call<int(int pos)>& wornTIdAt);

// ---- smelting

constexpr int MAX_MELTING_ITEM_COUNT_TO_NOTICE = 20;  // this number of plain runes causes a red dot

}

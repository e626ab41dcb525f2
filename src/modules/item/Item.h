#pragma once
// What every feature may ask of items, by their template id. Rows are in conf::item_data(). Beside this header:
// Tips.h opens what tells of an item, EquipDetails.h has what equipment is worth, Stones.h what can be inlaid,
// Award.h and AwardPopups.h show gains, GainWays.h leads from an item to other features.

#include "core/utils/ColorText.h"

#include <map>
#include <optional>
#include <vector>

class Label;
struct BagUnit;
struct ItemRow;
struct Quality;
enum class MOUNT_EQUIP_STATE : int;  // modules/mount/MountDefine.h

namespace Item {

// ---- rows
const ItemRow& getItemConfig(int itemTId);                        // fails without a row
const std::map<int, std::vector<int>>& getItemsByType(int type);  // template ids, by subtype
std::vector<int> getItemsByType(int type, int subtype);
bool isLineEquip(const ItemRow& item);  // a growth line wears it
bool isRoleEquip(const ItemRow& item);  // the player does
bool isRune(const ItemRow& item);

// ---- looks
// Its quality, from 0 to 5; 0 for an unknown item. For equipment of growth lines its grade, from 1 to 9.
int getItemColor(int itemTId, int step = 0, int strength = 0);
int getEquipColor(int step, int strength);                       // that grade; 0: the table has none
std::string getEquipQualityName(int step, int strength);         // what it is called
int getShownColor(int itemTId, int step = 0, int strength = 0);  // from 0 to 5 for every item
const Quality& getItemQuality(int itemTId);              // modules/item/ItemDefine.h: the colour of its name, its frame
std::string getItemName(int itemTId);                    // "" for an unknown item
std::string getItemIcon(int itemTId);                    // its picture; a bundle for an unknown item
Markup colorName(int itemTId, const std::string& name);  // for rich text, in its quality's colour
void showName(Label& label, int itemTId, const std::string& name = {});  // in that colour; "": the item's own

// ---- using
struct Usable {
    bool canUse = false;
    std::int64_t count = 0;                           // how many at once
    std::optional<MOUNT_EQUIP_STATE> wearState = {};  // of a growth line's piece that can be used
    explicit operator bool() const { return canUse; }
};
// Unless it is silent, a refusal tells the player why.
Usable checkItemCanUse(const BagUnit& unit, std::int64_t count, bool silent = false);
bool checkItemCanFastUse(int itemTId);                    // the pop-up takes it at the player's level
bool checkCanFastUse(const std::vector<BagUnit>& units);  // offers those that always are; true: there was one
void showFastUseBindGold();                               // offers a card of bound gold, if the bag has one

}

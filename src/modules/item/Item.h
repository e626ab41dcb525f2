#pragma once
// What every feature may ask of items, by their template id. Rows are in conf::item_data(). Beside this header:
// Tips.h opens what tells of an item, EquipDetails.h has what equipment is worth, Stones.h what can be inlaid,
// Award.h and AwardPopups.h show gains, GainWays.h leads from an item to other features.

#include "core/utils/ColorText.h"

#include <optional>

class Label;
struct Quality;

namespace Item {

// Its quality, from 0 to 5; 0 for an unknown item. For equipment of growth lines its grade, from 1 to 9.
int getItemColor(int itemTId, int step = 0, int strength = 0);
int getEquipColor(int step, int strength);                       // that grade; 0: the table has none
std::string getEquipQualityName(int step, int strength);         // what it is called
int getShownColor(int itemTId, int step = 0, int strength = 0);  // from 0 to 5 for every item
const Quality& getItemQuality(int itemTId);              // config/ItemDefine.h: the colour of its name, its frame
std::string getItemName(int itemTId);                    // "" for an unknown item
std::string getItemIcon(int itemTId);                    // its picture; a bundle for an unknown item
Markup colorName(int itemTId, const std::string& name);  // for rich text, in its quality's colour
void showName(Label& label, int itemTId, const std::string& name = {});  // in that colour; "": the item's own

}

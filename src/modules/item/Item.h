#pragma once
// Items by template id, from conf::item_data(). Tips.h opens descriptions, Award.h and AwardPopups.h show
// awards, GainWays.h has links from items to other features.

#include "core/utils/ColorText.h"

#include <optional>

class Label;
struct Quality;

namespace Item {

// The quality, from 0 to 5; 0 for an unknown item. For equipment of growth lines the grade, from 1 to 9.
int getItemColor(int itemTId, int step = 0, int strength = 0);
int getEquipColor(int step, int strength);  // the grade of growth lines' equipment; 0: not in the table
std::string getEquipQualityName(int step, int strength);
int getShownColor(int itemTId, int step = 0, int strength = 0);  // from 0 to 5 for all items
const Quality& getQualityStyle(int itemTId);                     // config/ItemDefine.h: colour of the name, and frame
std::string getItemName(int itemTId);                            // "" for an unknown item
std::string getItemIcon(int itemTId);                            // the picture; for an unknown item, a bag
Markup colorName(int itemTId, const std::string& name);          // as rich text in the colour of its quality
// in the colour of its quality; name "": the item's own
void showName(Label& label, int itemTId, const std::string& name = {});

}

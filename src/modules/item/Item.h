#pragma once
// What every feature may ask of items, by their template id. Rows are in conf::item_data().

#include "core/utils/ColorText.h"

#include <map>
#include <vector>

class DisplayObject;
class Label;
struct BagUnit;
struct Quality;

namespace Item {

// Its quality; 0 for an unknown item. Step and strength count only for equipment of growth lines.
int getItemColor(int itemTId, int step = 0, int strength = 0);
const Quality& getItemQuality(int itemTId);              // modules/item/ItemDefine.h: the colour of its name, its frame
std::string getItemName(int itemTId);                    // "" for an unknown item
std::string getItemIcon(int itemTId);                    // its picture; a bundle for an unknown item
Markup colorName(int itemTId, const std::string& name);  // for rich text, in its quality's colour
void showName(Label& label, int itemTId, const std::string& name = {});  // in that colour; "": the item's own
void openBattleFlag(std::int64_t itemId);                // shows a flag of the main bag, with what it holds
void showItemTipUI(int itemTId, DisplayObject& anchor);  // what it is, told beside the anchor

std::map<int, std::vector<int>> getItemsByType(int type);  // template ids, by subtype
int getEquipColor(int step, int strength);                 // the quality of a growth line's equipment
void showEquipTip(const BagUnit& worn, DisplayObject& anchor);
void compareEquip(const BagUnit& other, DisplayObject& anchor);  // somebody else's, and the player's own in that place

}

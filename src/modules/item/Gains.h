#pragma once
// What happens when things have come into the bag: some are used at once, and by their source they are shown, offered
// for use, dropped on the map or passed over.

#include "modules/bag/Bag.h"

namespace Item {

void onBagAddUnit(const Event::BagAddUnit& gain);
// Without the costumes of gifts, each of which is offered for use instead.
std::vector<BagUnit> siftGiftFashionItem(std::vector<BagUnit> units);

}

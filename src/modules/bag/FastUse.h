#pragma once
// Small pop-ups beside the bag's button that offer items for use.

#include "core/managers/UIManager.h"
#include "modules/item/AwardPopups.h"
#include "protocol/BagProtocol.h"

// Warns of an item that has expired or will soon.
SCREEN(LimitItemFastUseUI, BagUnit unit);

// Offers the units that can be used now. `force`: even if item_data doesn't mark them for such offers.
void openFastUseUI(const std::vector<BagUnit>& units, bool force = false);

#pragma once
// Things that the player is offered to use on the spot, in small pop-ups beside the bag's button.

#include "core/managers/UIManager.h"
#include "modules/item/AwardPopups.h"
#include "protocol/BagProtocol.h"

SCREEN(LimitItemFastUseUI, BagUnit unit);  // it is about to expire, or has; more of them wait their turn

// Offers those that can be used now. `force`: also what item_data doesn't mark for it.
void openFastUseUI(const std::vector<BagUnit>& units, bool force = false);

#pragma once
// Auto-fight while the player is offline.

#include "core/managers/UIManager.h"

namespace OfflineGuaji {

constexpr int OFFLINE_ITEMTID = 1120100;  // the card that adds auto-fight time
constexpr int textTimeIsFull = 105029;    // a card would add nothing now

void useOfflineCard();  // asks first if part of the card's time would be lost; without a card, opens the shop

}

SCREEN(OfflineItemFastUseUI);
SCREEN(OfflineGuajiResultUI);

#pragma once
// The hero fights on while his player is away.

#include "core/managers/UIManager.h"

namespace OfflineGuaji {

constexpr int OFFLINE_ITEMTID = 1120100;  // the card that buys time for it
constexpr int textTimeIsFull = 105029;    // a card would bring nothing now

void useOfflineCard();  // asks first when hardly any time would be gained; without a card: the shop

}

SCREEN(OfflineItemFastUseUI);
SCREEN(OfflineGuajiResultUI);

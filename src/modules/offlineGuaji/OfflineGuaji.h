#pragma once
// The hero fights on while his player is away.

#include "core/managers/UIManager.h"

#include <optional>

namespace OfflineGuaji {

constexpr int OFFLINE_ITEMTID = 1120100;  // the card that buys time for it
constexpr int textTimeIsFull = 105029;    // a card would bring nothing now

std::optional<std::int64_t> getRestGJTime();  // seconds that he still may; nothing: the server hasn't told
void useOfflineCard();  // asks first when hardly any time would be gained; without a card: the shop

}

SCREEN(OfflineItemFastUseUI);
SCREEN(OfflineGuajiResultUI);

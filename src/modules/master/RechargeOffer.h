#pragma once

#include "core/dialogs/ValidWhileSame.h"

// If the player has less gold than `price`, asks whether he wants to recharge. The question closes when he has enough,
// or when `wanted` isn't valid any more.
void offerRecharge(std::int64_t price, ValidWhileSame wanted = {});

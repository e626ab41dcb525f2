#pragma once

#include "core/dialogs/ValidWhileSame.h"

// Asks a player with less gold than `price` whether he wants to recharge. The question closes when he has enough, or
// when `wanted` isn't valid any more.
void offerRecharge(std::int64_t price, ValidWhileSame wanted = {});

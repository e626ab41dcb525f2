#pragma once

#include "core/dialogs/ValidWhile.h"

// Asks whether the player wants to recharge if he has less gold than that. The question closes when he has enough, or
// when `wanted` has changed.
void offerRecharge(std::int64_t price, ValidWhile wanted = {});

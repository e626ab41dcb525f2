#pragma once

#include "core/dialogs/ValidWhile.h"

// Asks who hasn't that much gold whether he wants to recharge. The question closes by itself once he has it, or once what
// he wants it for has changed.
void offerRecharge(std::int64_t price, ValidWhile wanted = {});

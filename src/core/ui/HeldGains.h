#pragma once
// While a screen shows a draw (dice, a wheel ...), everything that would tell its result is held back: messages about
// gains, flying coins, the currency bar. Payments are shown at once. New items and functions aren't presented either:
// they would cover the screen, and a quiz's clock runs on.
//     holdBackGains(*this, [this] { return isRolling(); });

#include "platform/base/Call.h"

class Panel;

void holdBackGains(Panel& screen, Call<bool()> isDrawRunning);  // until the screen hides
bool areGainsHeldBack();

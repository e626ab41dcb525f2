#pragma once
// While a screen shows a draw (dice, a wheel, a quiz question), everything that would tell its result is held back:
// messages about gains, flying coins, the currency bar. Payments are shown at once. Notices of new items and functions
// wait, too: they would cover the screen.
//     holdBackGains(*this, [this] { return isRolling(); });

#include "platform/base/Call.h"

class Panel;

void holdBackGains(Panel& screen, Call<bool()> isDrawRunning);  // until the screen hides
bool areGainsHeldBack();

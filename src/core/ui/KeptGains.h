#pragma once
// A die still rolls, a light still turns: as long as the show is on, a screen's currency bar doesn't count what the player
// has gained, or it would tell how the show ends. What he pays is counted at once.
//     keepGainsBack(commonUI().refreshCoinBarUI(*this, {"gold", "bindGold"}), [this] { return isRolling(); });

#include "platform/base/Call.h"

class CoinBarUI;

void keepGainsBack(CoinBarUI& bar, Call<bool()> isShowOn);

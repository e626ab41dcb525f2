#pragma once
// The rebate: a pack worth far more than its price. Each player can buy it once, within a week after the first offer.

#include "core/managers/UIManager.h"

namespace HundredFeedback {

bool isBought();
bool getIsOver();
void openHundredFeedbackUI();  // opens without any check
bool showHundredFeedbackUI();  // false: it can't open, and the player was told why

}

SCREEN(HundredFeedbackUI);
SCREEN(HundredFeedbackEnterUI);

#pragma once
// The rebate: a pack worth far more than its price. Each player can buy it once, within a week after the first offer.

#include "core/managers/UIManager.h"

namespace HundredFeedback {

bool isBought();
bool getIsOver();
void openHundredFeedbackUI();  // opens without any check
void showHundredFeedbackUI();  // tells the player why if it can't open

}

SCREEN(HundredFeedbackUI);
SCREEN(HundredFeedbackEnterUI);

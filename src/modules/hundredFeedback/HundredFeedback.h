#pragma once
// The rebate for a player's first weeks: a pack worth far more than its price, which can be bought once.

#include "core/managers/UIManager.h"

namespace HundredFeedback {

constexpr int boughtState = 2;
int getBuyStatic();  // -1: not sent yet; boughtState: the pack is bought
bool getIsOver();
void openHundredFeedbackUI();  // opens without any check
void showHundredFeedbackUI();  // tells the player why if it can't open

}

SCREEN(HundredFeedbackUI);
SCREEN(HundredFeedbackEnterUI);

#pragma once
// The rebate of a player's first weeks: a pack worth far more than its price, once.

#include "core/managers/UIManager.h"

namespace HundredFeedback {

constexpr int boughtState = 2;
int getBuyStatic();  // -1: not sent yet; boughtState: bought
bool getIsOver();
void openHundredFeedbackUI();  // without any check
void showHundredFeedbackUI();  // says why if it can't

}

SCREEN(HundredFeedbackUI);
SCREEN(HundredFeedbackEnterUI);

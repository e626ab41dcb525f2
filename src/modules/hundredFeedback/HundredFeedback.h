#pragma once
// The rebate of a player's first weeks: far more than it costs, once.

#include "core/managers/UIManager.h"

namespace HundredFeedback {

constexpr int boughtState = 2;
int getBuyStatic();  // -1: the server hasn't told; boughtState: he has it
bool getIsOver();
void openHundredFeedbackUI();  // without any question
void showHundredFeedbackUI();  // or says why not

}

SCREEN(HundredFeedbackUI);
SCREEN(HundredFeedbackEnterUI);

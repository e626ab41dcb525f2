#pragma once
// The quiz: thirty questions a day, each with a time limit, and a ranking.

#include "core/managers/UIManager.h"

namespace ExamInterface {

void openExamUI();  // opens when the server answers, or tells the player why it can't be opened
bool checkExamRedFlag();
bool checkInOpenTime();

}

SCREEN(ExamUI);
SCREEN(ExamRankAwardUI);

#pragma once
// The quiz: thirty questions a day, each with a time limit, and a ranking.

#include "core/managers/UIManager.h"

namespace ExamInterface {

bool openExamUI();  // opens when the server answers. False: it can't open, and the player was told why
bool checkExamRedFlag();
bool checkInOpenTime();

}

SCREEN(ExamUI);
SCREEN(ExamRankAwardUI);

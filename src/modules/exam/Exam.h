#pragma once
// The quiz: thirty questions a day, against the clock and against others.

#include "core/managers/UIManager.h"

namespace ExamInterface {

void openExamUI();  // or says that it isn't open. The screen comes with the server's answer
bool checkExamRedFlag();
bool checkInOpenTime();

}

SCREEN(ExamUI);
SCREEN(ExamRankAwardUI);  // what each rank brings

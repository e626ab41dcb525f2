#pragma once
// The quiz: thirty questions a day, against the clock and against others.

#include "core/managers/UIManager.h"

namespace ExamInterface {

void openExamUI();  // opens with the server's answer; or says that it is closed
bool checkExamRedFlag();
bool checkInOpenTime();

}

SCREEN(ExamUI);
SCREEN(ExamRankAwardUI);  // what each rank brings

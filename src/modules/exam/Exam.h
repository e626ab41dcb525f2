#pragma once
// The quiz: thirty questions a day, against the clock and against others.

#include "core/managers/UIManager.h"

namespace Event {
struct CloseExamUI {};  // the quiz's data has changed: its cell in the hall is to look again
}

namespace ExamInterface {

void openExamUI();  // or says that it isn't open. The screen comes with the server's answer
bool checkExamRedFlag();
bool checkInOpenTime();

}

SCREEN(ExamUI);
SCREEN(ExamRankAwardUI);  // what each rank brings

#pragma once
// The seven-day carnival: each of a new server's first seven days has a few tasks, one about a growth line.

#include "core/managers/UIManager.h"

namespace Carnival {

bool isHappy7DayOpen();                     // false for good after the week, even if servers are merged
void openHappy7DayUI();                     // does nothing once the carnival is over
bool checkHappy7DayTaskIsFinished(int id);  // true once the task's award is taken

}

SCREEN(Happy7DayUI);
SCREEN(Happy7DayAwardPreviewUI, int day);

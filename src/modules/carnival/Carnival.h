#pragma once
// The seven-day carnival: on each of a new server's first days a few tasks, about one growth line.

#include "core/managers/UIManager.h"

namespace Carnival {

bool isHappy7DayOpen();                     // never again after the week, also when servers are merged
void openHappy7DayUI();                     // does nothing once it is over
bool checkHappy7DayTaskIsFinished(int id);  // its award is taken

}

SCREEN(Happy7DayUI);
SCREEN(Happy7DayAwardPreviewUI, int day);

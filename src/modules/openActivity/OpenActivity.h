#pragma once
// The opening week of a new or merged server: a window with a page for each activity. Features can add pages:
//     openActivityPages().add<Event::...>({.key = "carnival", .order = 9, ...});

#include "config/OpenActivityRow.h"
#include "core/frames/TabPages.h"
#include "core/managers/UIManager.h"

namespace OpenActivity {

constexpr int TotalActivityDays = openingWeek;

void showOpenActivity(const std::string& key = {});  // on that page if it is open; says why if it can't
bool checkChargeFeedback7Open();                     // recharges bring something back: for the week,
bool checkChargeFeedbackLoopHasAward();

}

TabPages& openActivityPages();

SCREEN(OpenActivityUI, std::string key);

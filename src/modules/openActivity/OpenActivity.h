#pragma once
// The opening week of a server, and of one that was merged with another: a window with a page for each of its
// activities. Features may bring more of them:
//     openActivityPages().add<Event::...>({.key = "carnival", .order = 9, ...});

#include "config/OpenActivityRow.h"
#include "core/frames/TabPages.h"
#include "core/managers/UIManager.h"

namespace OpenActivity {

constexpr int TotalActivityDays = openingWeek;

void showOpenActivity(const std::string& key = {});  // on that page if it is open; or says why not
bool checkChargeFeedback7Open();                     // recharges bring something back: for the week,
bool checkChargeFeedbackLoopHasAward();

}

TabPages& openActivityPages();

SCREEN(OpenActivityUI, std::string key);

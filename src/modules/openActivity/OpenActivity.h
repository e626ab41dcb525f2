#pragma once
// The opening week of a new or merged server: a window with a page for each activity. Features can add pages:
//     openActivityPages().add<Event::...>({.key = "carnival", .order = 9, ...});

#include "config/OpenActivityRow.h"
#include "core/frames/TabPages.h"
#include "core/managers/UIManager.h"

namespace OpenActivity {

constexpr int TotalActivityDays = openingWeek;

// opens the window, on this page if its activity runs
void showOpenActivity(const std::string& key = {});
bool checkChargeFeedback7Open();  // awards for recharges are offered in this window
bool checkChargeFeedbackLoopHasAward();

}

TabPages& openActivityPages();

SCREEN(OpenActivityUI, std::string key);

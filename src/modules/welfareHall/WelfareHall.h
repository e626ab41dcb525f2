#pragma once
// The hall of what is given away, page by page; each feature that gives something away adds its page to it:
//     welfarePages().add<Event::MonthCardRefresh>({.key = "monthCard", .order = 2, ...});

#include "core/frames/TabPages.h"
#include "core/managers/UIManager.h"

namespace Event {
struct WelfarePowerGiveOutUpdate {};  // a hand-out of stamina has begun, ended or been taken
}

// The hand-out that runs, or else the next one.
struct PowerGiveOutSlot {
    int id = 0;  // of its row; 0: the server hasn't told of any
    bool isCanGet = false;
    std::int64_t leftTime = 0;        // seconds until it begins
    std::int64_t leftCanGetTime = 0;  // until it ends
    bool isOverToday = false;         // it is tomorrow's first
};

TabPages& welfarePages();

namespace WelfareHall {

// On that page, unless it is closed: then it says so. Nothing happens before the player has come to the hall.
void openWelfareHallUI(const std::string& pageName);
void openAnyWelfarePage();  // where there is something to take

const PowerGiveOutSlot& getCurShowData();

}

SCREEN(WelfareHallUI, std::string pageName);

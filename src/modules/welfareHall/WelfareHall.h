#pragma once
// The hall of rewards. Each feature with rewards adds its page:
//     welfarePages().add<Event::MonthCardRefresh>({.key = "monthCard", .order = 2, ...});

#include "core/frames/TabPages.h"
#include "core/managers/UIManager.h"

namespace Event {
struct WelfarePowerGiveOutUpdate {};  // a hand-out of stamina has begun, ended or been taken
}

// The current hand-out, or else the next one.
struct PowerGiveOutSlot {
    int id = 0;  // 0: the server hasn't sent any
    bool isCanGet = false;
    std::int64_t leftTime = 0;        // seconds until the hand-out begins
    std::int64_t leftCanGetTime = 0;  // seconds until the hand-out ends; 0 before it begins
    bool isOverToday = false;         // the hand-out is tomorrow's first one
};

TabPages& welfarePages();

namespace WelfareHall {

// Opens that page, or tells the player that it is closed. Does nothing until the hall is open to the player.
void openWelfareHallUI(const std::string& pageName);
void openAnyWelfarePage();  // the first with an award to claim, or else the game's notice

const PowerGiveOutSlot& getCurShowData();

}

SCREEN(WelfareHallUI, std::string pageName);

#pragma once
// A treasure map leads to a place, where the player digs for some seconds. He gets one map a day.

#include "config/ItemDefine.h"
#include "core/Kept.h"
#include "core/managers/UIManager.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "protocol/TreasureProtocol.h"

namespace Event {
struct TreasureDataChangeHandler {};  // TreasureInfo has changed
}

namespace TreasureDefine {
inline constexpr int TREASURE_ITEMID = TREASURE_MAP_TIDS[0];
inline constexpr int TREASURE_ITEMID_2 = TREASURE_MAP_TIDS[1], TREASURE_ITEMID_3 = TREASURE_MAP_TIDS[2];
inline constexpr float TREASURE_CHECK_DIS = 100;  // the maximum distance for digging
inline constexpr double TREASURE_COLLECT_TIME = 5;
inline constexpr int TREASURE_RESULT_COUNT = 10;  // seconds that the result is shown
inline constexpr int TREASURE_GUIDE_TIME = 20;    // idle seconds before a reminder
inline constexpr int TREASURE_GUIDE_DELAY = 2;    // seconds between checks for idleness
inline constexpr int paramPurchases = 299;        // a row of system_param: maps to buy a day without VIP
}

// The client's data: kept<TreasureInfo>()
struct TreasureInfo : NewAtLogin {
    bool hasInfo = false;  // the place of the next treasure is known
    int mapId = 0, posx = 0, posy = 0;
    int awardStatus = -1;     // a TreasureAwardStatus; -1: not known yet
    int buyTimes = 0;         // maps bought today
    bool digsAnyway = false;  // the player has confirmed to dig outside of the treasure time

    void reset() { *this = {.digsAnyway = digsAnyway && master().login().isReconnecting()}; }
};

namespace Treasure {

bool isOpen();  // if not, the player is told why
bool openTreasureEntryUI();
void openTreasureUI();
int getTreasureTimes();     // maps that the player has
int getBestMap();           // the item of the player's best map; 0: none
int getAwardMultiple();     // the awards' factor: 1, 2 or 4
void getExtAdvanceTimes();  // offers to buy a map
void goDigging();
void showTreasureIcon(bool on);  // the main screen's icon, which opens the map and reminds the player of it
void treasureToMonster(int mapId, int x, int y, int monsterId);  // leads to a monster that another player has dug up

}

SCREEN(TreasureEntryUI);
SCREEN(TreasureUI);
SCREEN(TreasureResultUI, SC_DIG_TREASURE_USE);

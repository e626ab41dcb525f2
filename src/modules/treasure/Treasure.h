#pragma once
// Digging for treasure: a map leads to a place, where the player digs for some seconds.
// Each day brings one map, and more are for sale.

#include "config/ItemDefine.h"
#include "core/managers/UIManager.h"
#include "protocol/TreasureProtocol.h"

namespace Event {
struct TreasureDataChangeHandler {};  // anything of the record has changed
}

namespace TreasureDefine {
inline constexpr int TREASURE_ITEMID = TREASURE_MAP_TIDS[0];
inline constexpr int TREASURE_ITEMID_2 = TREASURE_MAP_TIDS[1], TREASURE_ITEMID_3 = TREASURE_MAP_TIDS[2];
inline constexpr float TREASURE_CHECK_DIS = 100;  // so near he may dig
inline constexpr double TREASURE_COLLECT_TIME = 5;
inline constexpr int TREASURE_RESULT_COUNT = 10;                          // seconds
inline constexpr int TREASURE_GUIDE_TIME = 20, TREASURE_GUIDE_DELAY = 2;  // seconds idle until he is reminded
inline constexpr int paramPurchases = 299;  // tells how many maps a day he may buy without a VIP level
}

// What the server has told: moduleInfo<TreasureInfo>()
struct TreasureInfo {
    bool hasInfo = false;  // it knows where to dig
    int mapId = 0, posx = 0, posy = 0;
    int awardStatus = -1;  // a TreasureAwardStatus; -1: not known yet
    int buyTimes = 0;
};

namespace Treasure {

bool isOpen();  // else it says why
void openTreasureEntryUI();
void openTreasureUI();
int getTreasureTimes();          // how many maps he has
int getBestMap();                // the item of the highest kind that he has; 0: none
int getAwardMultiple();          // 1, 2 or 4
void getExtAdvanceTimes();       // asks to buy a map
void goDigging();                // to the place, and digs there
void showTreasureIcon(bool on);  // on the main screen: leads back to the map, and reminds of it
void treasureToMonster(int mapId, int x, int y, int monsterId);  // one that somebody else has dug up

}

SCREEN(TreasureEntryUI);
SCREEN(TreasureUI);
SCREEN(TreasureResultUI, SC_DIG_TREASURE_USE);

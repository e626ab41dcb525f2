#pragma once
// Which dungeons the card at the main screen's edge suggests, and when.

#include "modules/dup/Dup.h"

class Client;

struct DupPushEntry {
    DupType dupType{};
    std::string name = {};  // of a dungeon that is new, or that the player is now strong enough for
};
using DupPushEntries = std::vector<DupPushEntry>;

namespace DupPush {

// Each returns what can be suggested now.
DupPushEntries getMeltingState();
DupPushEntries getNewDupByLvlUp();
DupPushEntries checkDupSweepState();
DupPushEntries getDupRecommend();
DupPushEntries getPushEntries(DupDefine::UI_PUSH_TYPE type);

bool checkCanDupPush();
void dupPushCountDown();   // for a minute, only smelting is suggested
void restForHalfAnHour();  // the player ignored the card: for half an hour, only a new dungeon is suggested
void restForToday();       // the player closed the card: the same until tomorrow
void addPushTriggers(Client&);

}

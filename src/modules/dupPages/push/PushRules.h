#pragma once
// What the card at the main screen's edge may suggest, and when it does.

#include "modules/dup/Dup.h"

class Client;

struct DupPushEntry {
    DupType dupType{};
    std::string name = {};                           // of a dungeon that has opened
    int dupIndex = 0;                                // the floor, wave or dungeon to try, from 1
    int sweepTimes = 0, beginWipe = 0, endWipe = 0;  // of a sweep
};
using DupPushEntries = std::vector<DupPushEntry>;

namespace DupPush {

DupPushEntries getMeltingState();
DupPushEntries getNewDupByLvlUp();
DupPushEntries checkDupSweepState();
DupPushEntries getDupRecommend();
DupPushEntries getPushEntries(DupDefine::UI_PUSH_TYPE type);  // one of the four

bool checkCanDupPush();
void dupPushCountDown();   // the player has had enough for a minute
void restForHalfAnHour();  // he has let it run out: only a new dungeon is worth one sooner
void restForToday();       // he has closed it: nothing but a new dungeon is worth another one
void addPushTriggers(Client&);

}

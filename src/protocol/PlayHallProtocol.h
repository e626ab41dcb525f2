#pragma once
// The activities that open and close by the clock.

#include "core/net/Packet.h"

enum ActivityState : int { ACTIVITY_STATE_READY, ACTIVITY_STATE_OPEN, ACTIVITY_STATE_FINISH };  // ready: announced

struct ActivityStateRecord {
    int id = 0;  // of its row in activity_all
    ActivityState state{};
    int time = 0;  // seconds until a ready one opens, or an open one closes
    RECORD(id, state, time)
};
struct SC_ACTIVITY_DATA {  // all of them when the game is entered, later those that change
    std::vector<ActivityStateRecord> list;
    RECORD(list)
};
struct SC_ACTIVITY_FINISH {
    int id = 0;
    RECORD(id)
};
struct SC_BATTLE_END {  // an activity is open for hours, each of its battles lasts minutes: to those who are in one
    int activity = 0;
    int seconds = 0;  // from now on
    RECORD(activity, seconds)
};

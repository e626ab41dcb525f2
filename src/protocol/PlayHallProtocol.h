#pragma once
// Activities that open and close at fixed times.

#include "core/net/Packet.h"

enum ActivityState : int { ACTIVITY_STATE_READY, ACTIVITY_STATE_OPEN, ACTIVITY_STATE_FINISH };  // ready: announced

struct ActivityStateRecord {
    int id = 0;  // the activity's row in activity_all
    ActivityState state{};
    int time = 0;  // seconds until it opens (ready) or closes (open)
    RECORD(id, state, time)
};
struct SC_ACTIVITY_DATA {  // all activities at a login and a new day, otherwise only the changed ones
    std::vector<ActivityStateRecord> list;
    RECORD(list)
};
struct SC_ACTIVITY_FINISH {
    int id = 0;
    RECORD(id)
};
struct SC_BATTLE_END {  // the time left, for a player who enters or leaves a battle
    int activity = 0;
    int seconds = 0;  // until the battle ends; for one who leaves, until its activity closes
    RECORD(activity, seconds)
};

#pragma once
// An event is a daily task; its number is a row of the table "romo_retrieve".

#include "core/net/Packet.h"

struct PoolEvent {
    int eventId = 0, num = 0;  // num: how often it has counted today
    int buyCount = 0;          // how often it can count today, bought attempts included
    RECORD(eventId, num, buyCount)
};
struct CS_ROMO_DATA {
    RECORD()
};
// Sent separately for each new level, before the player's power changes.
struct SC_ROMO_DATA {
    std::int64_t exp = 0;  // experience within the level
    int level = 0;
    std::vector<PoolEvent> eventList;
    bool isRetrieve = false;  // unused
    RECORD(exp, level, eventList, isRetrieve)
};
struct SC_ROMO_FIGHT {
    std::int64_t power = 0, nextPower = 0;
    RECORD(power, nextPower)
};
struct SC_ROMO_COUNT {
    int eventId = 0, num = 0, total = 0;
    RECORD(eventId, num, total)
};

struct CS_ROMO_MODE_CHANGE {
    int modelId = 0;  // the sword that accompanies the player; 0: none
    RECORD(modelId)
};

// An event that the player missed yesterday, and can buy back.
struct PoolRetrieval {
    int eventId = 0, times = 0;
    std::int64_t exp = 0, money = 0;
    RECORD(eventId, times, exp, money)
};
struct CS_ROMO_RETRIEVE {
    static constexpr PacketKind packetKind = SPENDS;
    int eventId = 0;  // 0: all events
    RECORD(eventId)
};
// Also sent without a request.
struct SC_ROMO_RETRIEVE_DATA {
    std::int64_t money = 0, retrieveExp = 0;  // the total for all events
    std::vector<PoolRetrieval> list;
    RECORD(money, retrieveExp, list)
};

// The activity points of a day open five boxes, numbered from 1.
struct SC_ROMO_LIVENESS_INFO {
    int liveness = 0;
    std::vector<int> awardList;  // claimed boxes
    std::vector<int> extIdList;  // rows of "romo_extra_cfg", shown on boxes
    RECORD(liveness, awardList, extIdList)
};
struct SC_ROMO_LIVENESS_VALUE {
    int liveness = 0;
    RECORD(liveness)
};
struct CS_ROMO_LIVENESS_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    int box = 0;
    RECORD(box)
};
struct SC_ROMO_LIVENESS_AWARD {
    enum Result : int { claimed, claimedBefore, lacksActivity };
    int box = 0;
    Result result{};
    RECORD(box, result)
};

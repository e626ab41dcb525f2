#pragma once

#include "core/net/Packet.h"
#include "protocol/Ids.h"

struct CS_MOUSE_INFO {
    RECORD()
};
struct MiceNumbers {
    int left = 0;
    // for hits: the item that they give, how often the player got it, and the maximum
    int attackAwardId = 0, attackCnt = 0, attackMaxCnt = 0;
    // the same for caught mice
    int dieAwardId = 0, dieCnt = 0, dieMaxCnt = 0;
    std::int64_t nextTime = 0, overTime = 0;  // times of the next wave, and of the end; 0: none
    RECORD(left, attackAwardId, attackCnt, attackMaxCnt, dieAwardId, dieCnt, dieMaxCnt, nextTime, overTime)
};
struct SC_MOUSE_INFO {
    MiceNumbers numbers;
    RECORD(numbers)
};

enum MouseKey : int { MOUSE_LEFT = 1, MOUSE_ATTACK_COUNT, MOUSE_DIE_COUNT };
struct MouseChange {
    int key = 0, value = 0;
    RECORD(key, value)
};
struct SC_MOUSE_UPDATE {
    std::vector<MouseChange> list;
    RECORD(list)
};

// The award for a hit falls out of the mouse, but a box's content flies into the bag.
struct SC_MOUSE_HURT_REWARD {
    ActorId mouse{};
    RECORD(mouse)
};
struct SC_MOUSE_BOX_REWARD {
    ActorId box{};
    int itemTId = 0;
    RECORD(box, itemTId)
};

#pragma once
// Tasks for each of a new server's first seven days.

#include "core/net/Packet.h"

constexpr int carnivalDays = 7;

enum CarnivalState : int { TaskDoing, TaskGot, TaskGet };  // in progress, claimed, claimable
struct CarnivalTask {
    int id = 0;
    CarnivalState state{};
    std::int64_t value = 0;  // the player's progress
    RECORD(id, state, value)
};
struct SC_OPEN_SEVEN_DAY_PANEL {
    std::vector<CarnivalTask> list;
    RECORD(list)
};
struct SC_OPEN_SEVEN_DAY_UPDATE {
    std::vector<CarnivalTask> list;  // only the changed tasks
    RECORD(list)
};
struct CS_OPEN_SEVEN_DAY_AWARDS {
    static constexpr PacketKind packetKind = ONCE;
    int taskId = 0;
    RECORD(taskId)
};

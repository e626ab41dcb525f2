#pragma once
// The new-year beast appears on several maps, at certain hours of a festival's days.

#include "core/net/Packet.h"
#include "protocol/Award.h"

constexpr int newYearBeast = 22401;  // its row in the table monster

struct BeastHours {
    int startTimeHour = 0, startTimeMin = 0, endTimeHour = 0, endTimeMin = 0;
    RECORD(startTimeHour, startTimeMin, endTimeHour, endTimeMin)
};
struct BeastPoint {
    int mapX = 0, mapY = 0;
    RECORD(mapX, mapY)
};
struct BeastMap {
    int mapId = 0;
    std::vector<BeastPoint> pointList;
    RECORD(mapId, pointList)
};
struct SC_NIANSHOU_DATA {
    int activityId = 0;
    std::int64_t restTime = 0;             // when this festival's hunt ends
    std::vector<BeastHours> activityTime;  // up to four periods each day
    std::vector<BeastMap> mapList;
    Awards rewardList;  // up to six possible drops
    int monsterId = 0;
    RECORD(activityId, restTime, activityTime, mapList, rewardList, monsterId)
};
struct SC_NIANSHOU_AWARD {
    static constexpr int newsLasts = 7 * 24 * 3600;
    Awards awardList;
    RECORD(awardList)
};
struct CS_NIANSHOU_REQUEST_ENTER {  // asks where beasts are
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SC_NIANSHOU_REQUEST_ENTER {
    std::vector<BeastMap> mapList;
    RECORD(mapList)
};

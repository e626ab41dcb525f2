#pragma once
// The escort: the player brings a lady from the town to the ferry.

#include "core/net/Packet.h"
#include "protocol/Answers.h"
#include "protocol/Ids.h"

constexpr int CONVOY_BEST_COLOUR = 4;

struct CS_CONVOY_PANEL {
    RECORD()
};
struct SC_CONVOY_PANEL {
    int leftTimes = 0, curConvoyLevel = 0;  // escorts left today, and the colour of the waiting lady
    int percent = 0;                        // unused
    int convoyBestTimes = 0;                // escorts that count towards the title
    RECORD(leftTimes, curConvoyLevel, percent, convoyBestTimes)
};
struct SC_CONVOY_STATE {  // today's escorts, robberies and protections
    int preConvoyTimes = 0, preRobTimes = 0, preProtectTimes = 0;
    RECORD(preConvoyTimes, preRobTimes, preProtectTimes)
};
struct CS_CONVOY_REFRESH {  // tries to get a lady of a higher colour
    static constexpr PacketKind packetKind = SPENDS;
    int unused1 = 0, unused2 = 0;
    RECORD(unused1, unused2)
};
struct SC_CONVOY_REFRESH {
    Refused result{};
    int curConvoyLevel = 0;
    RECORD(result, curConvoyLevel)
};

// ---- on the way

struct CS_CONVOY_START {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SC_CONVOY_START {  // begins the player's own escort, or one that he guards
    PlayerId id{};        // the escort's owner
    int level = 0;
    PlayerId guardId{};
    std::int64_t endTime = 0;
    RECORD(id, level, guardId, endTime)
};
struct CS_CONVOY_COMPLETE {  // the player has reached the ferry
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};

// guardLeft: tells the owner that his guard has left, or a guard that the escort is over
enum class ConvoyEnding : int { failed, arrived, robbed, guardLeft };
enum class ConvoyRole : int { owner = 1, guard, nobody };
struct SC_CONVOY_RESULT {
    static constexpr int newsLasts = 24 * 3600;
    int times = 0;  // escorts left today
    ConvoyEnding result{};
    ConvoyRole who{};
    int level = 0;
    std::string ownerName, robberName;
    std::int64_t exp = 0, extraExp = 0, unused = 0, gold = 0;
    int activityFlag = 0;  // 1: the escort activity has doubled the experience
    RECORD(times, result, who, level, ownerName, robberName, exp, extraExp, unused, gold, activityFlag)
};

struct CS_CONVOY_GUARD_SKILL {  // blesses the player's own escort, once
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SC_CONVOY_GUARD_SKILL {
    int useTimes = 0, unused1 = 0, unused2 = 0, unused3 = 0;
    RECORD(useTimes, unused1, unused2, unused3)
};

// ---- guards and robbers

struct CS_CONVOY_GUILD_GUARD {  // calls the player's guild for help
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct CS_CONVOY_ACK {  // accepts a call for help
    static constexpr PacketKind packetKind = ONCE;
    PlayerId id{};
    int convoyTimes = 0;  // which of that player's escorts today
    RECORD(id, convoyTimes)
};
struct SC_CONVOY_ACK {
    std::string name;  // the guard's
    int unused = 0;
    RECORD(name, unused)
};
struct CS_CONVOY_FLY {  // flies to the escort that the player guards
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SC_CONVOY_FLY_FAIL {
    int mapId = 0, x = 0, y = 0;
    int kind = 0;  // 1 or 2: the player walks there; 0: he stays
    RECORD(mapId, x, y, kind)
};
struct SC_CONVOY_GUARD_TIMEOUT {
    int unused = 0;
    RECORD(unused)
};
struct SC_CONVOY_ROB_INFO {  // the player has robbed an escort
    static constexpr int newsLasts = 24 * 3600;
    std::string ownerName;
    int timesLeft = 0;
    std::int64_t exp = 0, gold = 0;
    RECORD(ownerName, timesLeft, exp, gold)
};

#pragma once

#include "core/net/Packet.h"
#include "protocol/Ids.h"

enum class RankType : int {
    Fight = 1,
    Lev,
    Horse,  // the boards from here on rank the steps of growth lines
    Wing,
    Faqi,
    PetArm,  // the pet itself
    PetWeapon,
    Shenbing,
    LingQi = 12
};

struct RankEntry {
    PlayerId roleId{};
    std::string name;
    int vip = 0;
    std::string guildName;
    std::int64_t rankValue = 0;  // power, level or step
    int worshipTimes = 0;
    std::int64_t fight = 0;
    int platLv = 0;
    int unionId = 0;
    RECORD(roleId, name, vip, guildName, rankValue, worshipTimes, fight, platLv, unionId)
};
struct CS_RANK_DATA {
    RankType type{};
    RECORD(type)
};
struct SC_RANK_DATA {
    RankType type{};
    std::vector<RankEntry> list;  // the best first
    RECORD(type, list)
};
struct SC_RANK_UPDATE {  // all leaderboards are out of date
    RECORD()
};

struct RankPlayerVo {
    std::int64_t cloth = 0, wing = 0, weapon = 0;
    int title = 0, sex = 0, carrer = 0;
    RECORD(cloth, wing, weapon, title, sex, carrer)
};
struct CS_RANK_PLAYER_DATA {
    RankType type{};
    PlayerId playerId{};
    RECORD(type, playerId)
};
struct SC_RANK_PLAYER_DATA {
    RankPlayerVo data;
    RECORD(data)
};

// ---- worship: the client ignores these packets

struct SC_RANK_WORSHIP_TIMES {
    int remainder = 0;
    RECORD(remainder)
};
struct SC_PLAYER_WORSHIP {
    RankType type{};
    PlayerId playerId{};
    int count = 0;
    RECORD(type, playerId, count)
};

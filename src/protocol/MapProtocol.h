#pragma once
// Who else is on the map.

#include "core/net/Packet.h"
#include "protocol/Ids.h"

struct SeenMonster {
    std::int64_t monId = 0;
    int monTid = 0;  // the template's
    std::int64_t posX = 0, posY = 0, hp = 0, maxHp = 0;
    RECORD(monId, monTid, posX, posY, hp, maxHp)
};
struct SeenPlayer {
    PlayerId playerId{};
    std::string playerName;
    std::int64_t posX = 0, posY = 0, hp = 0, maxHp = 0, level = 0, sex = 0, dressId = 0;
    RECORD(playerId, playerName, posX, posY, hp, maxHp, level, sex, dressId)
};

// The client has built the map; both lists answer.
struct CS_MAP_ENTER {
    RECORD()
};
struct SC_MAP_SEEMONSTERLIST {
    std::vector<SeenMonster> list;
    RECORD(list)
};
struct SC_MAP_SEEPLAYERLIST {
    std::vector<SeenPlayer> list;
    RECORD(list)
};

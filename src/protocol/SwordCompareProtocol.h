#pragma once
// A battle on the layers of a tower.

#include "core/net/Packet.h"
#include "protocol/Ids.h"

struct CS_PVPPT_ENTER {
    static constexpr PacketKind packetKind = ONCE | KEPT;
    RECORD()
};
struct CS_PVPPT_LOG {  // requests all players' results in the current or previous battle
    RECORD()
};
struct CS_PVPPT_EXIT {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct CS_PVPPT_GET_FLOOR_AWARD {  // claims the awards of all layers so far
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};

struct SC_PVPPT_PERSON_INFO {           // sent when the player arrives on a layer
    int killNum = 0, limitKillNum = 0;  // kills on this layer, and kills needed for the next one
    int remainLifeCount = 0;
    int score = 0, scoreGrade = 0;                       // scoreGrade: the next award, a row of jzhs_jifen_award
    int curLayer = 0, maxLayer = 0, maxArriveLayer = 0;  // the player's; the tower's top; the player's highest
    RECORD(killNum, limitKillNum, remainLifeCount, score, scoreGrade, curLayer, maxLayer, maxArriveLayer)
};
struct SC_PVPPT_SCORE {
    int killNum = 0, remainLifeCount = 0, score = 0, scoreGrade = 0, curLayer = 0;
    RECORD(killNum, remainLifeCount, score, scoreGrade, curLayer)
};
struct SC_PVPPT_TOP_INFO {
    PlayerId firstAwardPlayerId{};  // the first player to reach the top layer
    std::string firstAwardPlayerName;
    std::int64_t refreshTime = 0;  // when the top layer's holder gets the next chest
    PlayerId curOwnerPlayerId{};
    std::string curOwnerPlayerName;
    std::vector<PlayerId> playerList;  // on the top layer
    RECORD(firstAwardPlayerId, firstAwardPlayerName, refreshTime, curOwnerPlayerId, curOwnerPlayerName, playerList)
};

struct TowerResult {
    int score = 0, rank = 0, highestLayer = 0, scoreGrade = 0;
    bool isFirstTopLayer = false;
    int getedBoxNum = 0;
    RECORD(score, rank, highestLayer, scoreGrade, isFirstTopLayer, getedBoxNum)
};
struct SC_PVPPT_RESULT {
    TowerResult result;
    RECORD(result)
};

struct TowerLogRow {
    PlayerId playerId{};
    std::string playerName;
    int killNum = 0, doubleHitNum = 0, score = 0;  // doubleHitNum: the most kills in a row
    RECORD(playerId, playerName, killNum, doubleHitNum, score)
};
struct SC_PVPPT_LOG {
    std::vector<TowerLogRow> list;  // best first
    RECORD(list)
};

struct TowerAward {
    int itemId = 0;
    std::int64_t itemNum = 0;
    RECORD(itemId, itemNum)
};
struct SC_PVPPT_FLOOR_AWARD_INFO {
    int layer = 0;
    std::vector<TowerAward> list;
    RECORD(layer, list)
};

#pragma once
// Duels for points and stages.

#include "core/net/Packet.h"
#include "protocol/Ids.h"

namespace CrossServerArenaDefine {
constexpr int FightTime = 120;  // seconds until a duel ends in a draw
}

enum class DuelRewardState : int { get, alreadyGet, unabelGet };  // claimable, claimed, not earned yet

// ---- the player's standing

struct WinAward {
    int WinTimes = 0;  // wins in a row that earn the chest
    DuelRewardState state = DuelRewardState::unabelGet;
    RECORD(WinTimes, state)
    bool operator==(const WinAward&) const = default;
};
struct CS_CROSS_1V1_PANEL {
    RECORD()
};
struct SC_CROSS_1V1_PANEL {
    int rankIndex = 0, score = 0;                 // the player's stage, from 1, and his points in it
    int fightTimes = 0, feat = 0, streakWin = 0;  // fightTimes: today's duels
    std::vector<WinAward> awardStateList;
    RECORD(rankIndex, score, fightTimes, feat, streakWin, awardStateList)
};
struct CS_CROSS_1V1_GET_WIN_CTN_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    int WinTimes = 0;
    RECORD(WinTimes)
};
struct SC_CROSS_1V1_GET_WIN_CTN_AWARD {
    WinAward award;
    RECORD(award)
};

// ---- the chart, and the day's reward for yesterday's stage

struct CS_CROSS_1V1_CHART_PANEL {
    RECORD()
};
struct SC_CROSS_1V1_CHART_PANEL {
    int yesterdayRank = 0;  // the stage; 0: none
    int reward = 0;
    DuelRewardState rewardState = DuelRewardState::unabelGet;
    int selfRank = 0;               // the player's place on the chart; 0: none
    int unread = 0, currScore = 0;  // unread: unused
    RECORD(yesterdayRank, reward, rewardState, selfRank, unread, currScore)
};
struct DuelChartRow {
    std::string playerName;
    int rank = 0, score = 0;  // stage, and points in it
    RECORD(playerName, rank, score)
};
struct CS_CROSS_1V1_CHART {
    int page = 1;
    RECORD(page)
};
struct SC_CROSS_1V1_CHART {
    int page = 1, pages = 1;
    std::vector<DuelChartRow> list;
    RECORD(page, pages, list)
};
struct CS_CROSS_1V1_GET_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SC_CROSS_1V1_GET_AWARD {
    int code = 0;  // 0: claimed; else the text with the reason
    int amount = 0;
    RECORD(code, amount)
};

// ---- a duel

struct CS_CROSS_1V1_MATCH {  // not ONCE: a search may be cancelled and begun again before the server answers
    RECORD()
};
struct SC_CROSS_1V1_MATCH {
    int code = 0;  // 0: the search has begun; else the text with the reason
    RECORD(code)
};
struct CS_CROSS_1V1_CANCEL {
    RECORD()
};
struct SC_CROSS_1V1_ENTER_MAP {  // an opponent was found
    std::string enemyName;
    std::int64_t enemyPower = 0;
    int enemyAvater = 0;
    RECORD(enemyName, enemyPower, enemyAvater)
};
struct CS_CROSS_1V1_ENTER_MAP {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct CS_CROSS_1V1_COUNTDOWN_END {
    RECORD()
};
struct SC_CROSS_1V1_ALL_COUNTDOWN_END {  // the fight begins
    RECORD()
};
enum class ResultType : int { Lost, Win, Draw };
struct DuelResult {
    ResultType resultType{};
    std::string EnemyName;
    int scoreAdd = 0, feats = 0;
    int currRank = 0;  // the new stage
    RECORD(resultType, EnemyName, scoreAdd, feats, currRank)
};
struct SC_CROSS_1V1_RESULT {
    DuelResult result;
    RECORD(result)
};
struct CS_CROSS_1V1_LEAVE {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};

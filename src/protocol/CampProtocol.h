#pragma once

#include "core/net/Packet.h"
#include "protocol/Answers.h"
#include "protocol/Ids.h"

// ---- which faction a player joins

enum class CampChoice : int { justice = 1, evil, random };

struct CS_SELECT_CAMP {
    static constexpr PacketKind packetKind = SPENDS;
    CampChoice choice{};
    RECORD(choice)
};
struct SC_SELECT_CAMP {
    Refused result{};
    int faction = 0;  // UNION_JUSTIC or UNION_EVIL
    RECORD(result, faction)
};
constexpr int boundGoldForJoining = 100;

// ---- the battlefield, where groups 11 and 12 compete for a score

struct CS_TRI_JOIN {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct CS_TRI_LEAVE {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct CS_TRI_FIN_AWARD {  // claims what the player has won; sent each time he leaves
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};

struct CampGroupScore {
    int group = 0;
    std::int64_t score = 0;
    RECORD(group, score)
};
struct SC_TRI_GROUP_SCORE_CHART {
    std::vector<CampGroupScore> list;
    RECORD(list)
};
struct SC_TRI_PLAYER_INFO {
    std::int64_t score = 0;
    int stage = 0;          // the player's next row of bf_tri_task_award_config
    std::int64_t gain = 0;  // the latest increase of the score
    RECORD(score, stage, gain)
};
struct SC_BOSS_TIME {
    int state = 0;    // 1: the boss is there
    int seconds = 0;  // until the boss appears
    RECORD(state, seconds)
};

struct CS_TRI_PLAYER_CHART {  // the client always sends page 1 and kind 0
    int page = 1, kind = 0;
    RECORD(page, kind)
};
struct CampRankRow {
    PlayerId id{};
    std::string name;
    std::int64_t score = 0;
    int camp = 0;
    RECORD(id, name, score, camp)
};
struct SC_TRI_PLAYER_CHART {
    std::vector<CampRankRow> list;  // the best first
    int group = 0;                  // of the player who asked
    RECORD(list, group)
};

struct CampTopRow {
    std::string name;
    RECORD(name)
};
enum CampOutcome : int { CAMP_LOST, CAMP_WON, CAMP_LEFT };  // CAMP_LEFT: the player left before the end
struct CampResult {
    CampOutcome result = CAMP_LOST;
    int rank = 0, kill = 0;
    int awardPersonal = 0, awardCamp = 0;  // feats for the player's score, and for his group's
    std::vector<CampTopRow> top;
    RECORD(result, rank, kill, awardPersonal, awardCamp, top)
};
struct SC_TRI_FIN_RESULT {
    CampResult result;
    RECORD(result)
};

#pragma once
// The war of the two factions over thirteen maps, and its military ranks and talents.
// A faction is UNION_JUSTIC, UNION_EVIL, or 0: none (modules/union/Union.h). Times are the server's.

#include "core/net/Packet.h"
#include "core/utils/Clock.h"
#include "protocol/Ids.h"

// ---- the land

enum class CityAward : int { get = 1, got, none };  // the daily award for holding a city: claimable, claimed, none
struct GvgCity {
    int sceneId = 0, unionId = 0;
    CityAward awardState = CityAward::none;
    RECORD(sceneId, unionId, awardState)
};
struct CS_GVG_SEIZE_INFO {
    RECORD()
};
struct SC_GVG_SEIZE_INFO {
    std::vector<GvgCity> list;
    int battleArea = 0;  // the number of this war zone; 0: there is only one
    RECORD(list, battleArea)
};
struct CS_GVG_SEIZE_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    int sceneId = 0;
    RECORD(sceneId)
};

struct GvgOwner {
    int sceneId = 0, unionId = 0;
    RECORD(sceneId, unionId)
};
struct SC_GVG_MAIN_CAMP {  // the faction that holds each map, during a war
    std::vector<GvgOwner> list;
    RECORD(list)
};

// ---- entering and leaving

enum class GvgEntry : int { war = 1, call };
struct CS_GVG_APPLY_ENTER {
    static constexpr PacketKind packetKind = ONCE;
    GvgEntry type{};
    std::int64_t callId = 0;  // the call to arms that the player answers
    RECORD(type, callId)
};
struct CS_GVG_LEAVE_MAP {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};

// ---- the city where the player stands

struct GvgBossShare {
    int unionId = 0;
    std::int64_t unionScore = 0;  // the faction's damage to the boss
    RECORD(unionId, unionScore)
};
struct SC_GVG_BOSS_INFO {
    int bossTID = 0;  // the boss's row in the table monster; 0: no boss
    std::int64_t bossHP = 0, bossMaxHP = 0;
    std::vector<GvgBossShare> bossInfoList;
    std::int64_t myDamage = 0;
    RECORD(bossTID, bossHP, bossMaxHP, bossInfoList, myDamage)
};
struct GvgFlag {
    int flagId = 0;  // its row in the table monster
    int flagPosX = 0, flagPosY = 0;
    int unionId = 0;
    std::int64_t flagHP = 0, flagMaxHP = 0;
    RECORD(flagId, flagPosX, flagPosY, unionId, flagHP, flagMaxHP)
};
struct SC_GVG_FLAG_INFO {
    std::vector<GvgFlag> list;
    RECORD(list)
};

// ---- the player's own war

struct SC_GVG_PLAYER_INFO {  // numbers of the current war
    int killCnt = 0, deadCnt = 0, seizeCnt = 0;
    std::int64_t score = 0;
    RECORD(killCnt, deadCnt, seizeCnt, score)
};
struct SC_GVG_SCORE_INFO {
    std::int64_t todayScore = 0, weekScore = 0, lastWeekScore = 0;
    int job = 0;                                    // the player's office; 0: none
    int useFreeCallTimes = 0, usePayCallTimes = 0;  // calls to arms made today
    // ...killed: the player's deaths
    int todaykill = 0, weekill = 0, todaykilled = 0, weekilled = 0, lastWeekKill = 0, lastWeekKilled = 0;
    RECORD(todayScore, weekScore, lastWeekScore, job, useFreeCallTimes, usePayCallTimes, todaykill, weekill,
           todaykilled, weekilled, lastWeekKill, lastWeekKilled)
};
struct SC_GVG_RESULT {
    std::int64_t score = 0;
    int rank = 0;
    std::int64_t weekScore = 0;
    int weekRank = 0;
    int killCnt = 0, deadCnt = 0;
    int cityCnt = 0;  // cities that the player's faction held at the end
    int unionId = 0;  // faction of the best player; his name and figure follow
    std::string name;
    int hasAward = 0;
    std::int64_t wingFigure = 0, dressId = 0, armsFigure = 0;
    RECORD(score, rank, weekScore, weekRank, killCnt, deadCnt, cityCnt, unionId, name, hasAward, wingFigure, dressId,
           armsFigure)
};

enum class GvgRanking : int { today = 1, week, lastWeek };
struct CS_GVG_SCORE_RANK {
    GvgRanking type{};
    RECORD(type)
};
struct GvgRankRow {
    PlayerId id{};
    std::string name;
    std::int64_t score = 0;
    int unionId = 0;
    int kill = 0, killed = 0;  // killed: the player's deaths
    int num = 0;               // the player's rank
    RECORD(id, name, score, unionId, kill, killed, num)
};
struct SC_GVG_SCORE_RANK {
    GvgRanking type{};
    std::vector<GvgRankRow> list;
    RECORD(type, list)
};

// ---- officers, and calls to arms

struct CS_GVG_UNION_JOBS {
    int unionId = 0;
    RECORD(unionId)
};
struct GvgOfficer {
    int playerPos = 0;  // the player's office, from 1 upwards; -1: an envoy
    PlayerId playerid{};
    std::string playername;
    std::int64_t dressId = 0, armsFigure = 0;
    RECORD(playerPos, playerid, playername, dressId, armsFigure)
};
struct SC_GVG_UNION_JOBS {
    int unionId = 0;
    std::vector<GvgOfficer> list;
    ServerTime nextTime;  // when the next officers are appointed
    RECORD(unionId, list, nextTime)
};

struct CS_GVG_CALL_UP {
    static constexpr PacketKind packetKind = SPENDS | KEPT;
    RECORD()
};
struct CS_GVG_CALL_UP_LIST {
    RECORD()
};
struct GvgCall {
    std::int64_t callId = 0;
    ServerTime time;  // when the call ends
    int sceneId = 0;  // the map from which the call was made
    PlayerId callerId{};
    std::string callerName;
    int callerJob = 0;
    std::vector<PlayerId> answerPlayerIdList;
    RECORD(callId, time, sceneId, callerId, callerName, callerJob, answerPlayerIdList)
};
struct SC_GVG_CALL_UP_LIST {
    std::vector<GvgCall> list;
    RECORD(list)
};
struct SC_GVG_ADD_CALL_UP {  // a new or changed call
    GvgCall call;
    RECORD(call)
};

// ---- a boss that attacks a map for some time

struct GvgBossAttack {
    int bossTid = 0, sceneId = 0, posX = 0, posY = 0;
    ServerTime endTime;
    int isDead = 0;
    RECORD(bossTid, sceneId, posX, posY, endTime, isDead)
};
struct SC_GVG_ATK_BOSS_INFO {
    std::vector<GvgBossAttack> list;
    RECORD(list)
};

// ---- tasks and awards

struct GvgPersonalTask {
    int id = 0;  // a row of gvg_personal_task_cfg
    int num = 0, progress = 0;
    int state = 0;  // 1: its award was claimed
    RECORD(id, num, progress, state)
};
enum class GvgCampTaskState : int { open = 1, failed, done };
struct GvgCampTask {
    int id = 0;     // a row of gvg_camp_task_cfg
    int index = 0;  // the number with which its award is claimed
    int type = 0;
    int progress = 0, maxprogress = 0;  // for types 1 and 2, maxprogress is a city's map
    ServerTime time, refreshtime;       // when the task ends, and when the next tasks start
    GvgCampTaskState state = GvgCampTaskState::open;
    int getstate = 0;  // 1: its award was claimed
    RECORD(id, index, type, progress, maxprogress, time, refreshtime, state, getstate)
};
struct GvgScoreAward {
    std::int64_t integral = 0;
    RECORD(integral)
};
struct CS_GVG_AWARD_PANEL {
    RECORD()
};
struct SC_GVG_AWARD_PANEL {
    std::vector<GvgPersonalTask> personalTasks;
    std::vector<GvgCampTask> campTasks;
    int ranknum = 0, rewardstate = 0;     // yesterday's rank of the player; rewardstate 1: its award was claimed
    std::int64_t integral = 0;            // the player's score today
    std::vector<GvgScoreAward> statearr;  // scores whose awards were claimed
    RECORD(personalTasks, campTasks, ranknum, rewardstate, integral, statearr)
};
struct SC_GVG_TASK_INIT {
    std::vector<GvgPersonalTask> list;
    RECORD(list)
};
struct SC_GVG_TASK_UPDATE {  // only the changed tasks
    std::vector<GvgPersonalTask> list;
    RECORD(list)
};
struct SC_GVG_UNION_TASK_INIT {
    std::vector<GvgCampTask> list;
    RECORD(list)
};
struct SC_GVG_UNION_TASK_UPDATE {
    std::vector<GvgCampTask> list;
    RECORD(list)
};
struct SC_GVG_RANK_AWARD {
    int ranknum = 0, rewardstate = 0;
    RECORD(ranknum, rewardstate)
};
struct SC_GVG_SCORE_UPDATE {
    std::int64_t integral = 0;
    std::vector<GvgScoreAward> statearr;
    RECORD(integral, statearr)
};
enum class GvgAwardKind : int { personalTask = 1, campTask, rank, score };
struct CS_GVG_DRAW_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    GvgAwardKind kind{};
    std::int64_t id = 0;  // the personal task's id, the camp task's index, the score; 0 for the rank
    RECORD(kind, id)
};

struct SC_MILITARY_RANK_INFO {
    std::int64_t prestige = 0;
    int militaryLv = 0;  // 0: no rank yet
    std::int64_t curMilitaryFight = 0, nextMilitaryFight = 0;
    RECORD(prestige, militaryLv, curMilitaryFight, nextMilitaryFight)
};
struct CS_ASK_MILITARY_UPGRADE {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SC_MILITARY_UPGRADE_RESULT {
    enum Code : int { promoted, lacksPrestige, refused };
    Code code{};
    int militaryLv = 0;
    std::int64_t talent = 0;                // new talent points
    std::int64_t fight = 0, lastFight = 0;  // fight: growth of the player's power; lastFight: the new power
    RECORD(code, militaryLv, talent, fight, lastFight)
};

struct GvgTalent {
    int id = 0, grade = 0;
    RECORD(id, grade)
};
struct CS_TALENT_PANEL {
    RECORD()
};
struct SC_TALENT_PANEL {
    std::vector<GvgTalent> list;
    RECORD(list)
};
struct CS_TALENT_UPGRADE {
    static constexpr PacketKind packetKind = SPENDS;
    int id = 0;
    RECORD(id)
};
struct SC_TALENT_UPGRADE {
    enum Code : int { learnt, noSuchTalent, isFull = 3, hasNoPoint, lacksOneBefore, hasSpentTooLittle };
    Code code{};
    int id = 0, grade = 0;
    RECORD(code, id, grade)
};
struct CS_TALENT_RESET {
    static constexpr PacketKind packetKind = SPENDS;
    RECORD()
};

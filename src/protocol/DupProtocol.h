#pragma once
// Dungeons for a single player, and what all dungeons share. The client ignores fields named "unread".

#include "core/net/Packet.h"
#include "core/utils/Clock.h"
#include "protocol/Answers.h"
#include "protocol/Award.h"
#include "protocol/Ids.h"

enum class DupType : int;  // see config/DupRow.h

// ---- entering and leaving

enum class DupApplyResult : int {
    ok = 0,
    levelTooLow,
    noSuchDup,
    alreadyInside,
    notOpen,  // an earlier dungeon must be passed first
    powerTooLow,
    noAttemptLeft,
    noTeam,
    teamNotReady,
    alreadyPassed,
    noStamina = 14,
    vipTooLow,
    noGuild,
    notMarried = 18,
    mateAway,
    mateBusy,
    mateHasNoAttempt,
    mateRefused,
};

struct CS_DUP_APPLY {
    static constexpr PacketKind packetKind = ONCE;
    int dupId = 0;
    RECORD(dupId)
};
struct SC_DUP_APPLY {
    DupApplyResult result{};
    int dupId = 0;
    RECORD(result, dupId)
};
struct SC_DUP_ENTER_COUNTDOWN {
    int dupId = 0, seconds = 0;
    RECORD(dupId, seconds)
};
struct CS_DUP_CHANGEMAP_END {  // the dungeon's map is loaded; not sent after a login on that map
    int dupId = 0;
    RECORD(dupId)
};
struct SC_DUP_CHANGE_MAP {  // the player must walk to the map's exit
    RECORD()
};
struct CS_DUP_NEXT {  // from one floor of the tower to the next
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct CS_DUP_EXIT {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct CS_DUP_EXIT_COMPLETE {  // sent after SC_DUP_COMPLETE, and again after leaving most dungeons
    RECORD()
};
struct SC_DUP_PAGE_STATE {  // the client must request the state of every dungeon type again
    int unread = 0;
    RECORD(unread)
};

// ---- inside

// demandNum is how many monsters to kill; 0: a single boss
struct DupGoal {
    int bossId = 0, killedNum = 0, demandNum = 0;
    int state = 0;  // for a boss; 1: killed
    RECORD(bossId, killedNum, demandNum, state)
};
struct SC_DUP_PLAY_PLOT {
    int textId = 0;
    RECORD(textId)
};
struct SC_DUP_MONSTER_TIP {  // the monster speaks
    ActorId monster{};
    int textId = 0;
    RECORD(monster, textId)
};

// ---- results

enum class DupAwardType : int { firstPass, extra, ordinary };

struct DupAwardGroup {
    Awards awardItem;
    DupAwardType awardType = DupAwardType::ordinary;
    int dupId = 0;  // the dungeon that was swept
    RECORD(awardItem, awardType, dupId)
};
using DupAwardGroups = std::vector<DupAwardGroup>;

struct SC_DUP_COMPLETE {
    int unread = 0;
    RECORD(unread)
};
struct SC_DUP_RESULT_AWARD {
    int dupId = 0, unread1 = 0, unread2 = 0;
    std::vector<DupAwardGroup> awards;
    int unread3 = 0, unread4 = 0, unread5 = 0;
    RECORD(dupId, unread1, unread2, awards, unread3, unread4, unread5)
};
struct SC_DUP_REPORT {
    int dupId = 0, unread1 = 0, unread2 = 0;
    std::vector<DupAwardGroup> awards;
    int unread3 = 0;
    RECORD(dupId, unread1, unread2, awards, unread3)
};
struct CS_DUP_GET_RESULT_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    int dupId = 0, ratio = 0;
    RECORD(dupId, ratio)
};
struct SC_DUP_GET_RESULT_AWARD {
    int unread = 0;
    RECORD(unread)
};
struct DupPrompt {
    int promptId = 0;  // for DupDefine::DupRecommend()
    RECORD(promptId)
};
struct SC_DUP_EXIT_PROMPT {  // the run is lost
    static constexpr int newsLasts = 60;
    std::vector<DupPrompt> prompts;
    RECORD(prompts)
};

struct CS_DUP_SWEEP {  // sweeps an advance dungeon
    static constexpr PacketKind packetKind = ONCE;
    int dupId = 0;
    RECORD(dupId)
};
struct SC_DUP_SWEEP_RESULT {
    std::vector<DupAwardGroup> results;
    DupType kind{};
    int number = 0;  // the last wave swept, or how many floors
    RECORD(results, kind, number)
};
struct CS_DUP_SWEEP_AWARD_GET {
    static constexpr PacketKind packetKind = ONCE;
    DupType kind{};
    int ratio = 0;
    RECORD(kind, ratio)
};
struct SC_DUP_SWEEP_AWARD_GET {
    int unread1 = 0, unread2 = 0;
    RECORD(unread1, unread2)
};
struct SC_DUP_CAN_SWEEP {
    int unread = 0;
    RECORD(unread)
};

// ---- story, VIP and tutorial dungeons

enum class DupState : int { open, passed, locked };

struct StoryDup {
    int dupId = 0;
    DupState state{};   // passed means passed today
    int firstPass = 0;  // 0: never passed
    int lv = 0;
    RECORD(dupId, state, firstPass, lv)
};
struct CS_DUP_STORY_INFO {
    RECORD()
};
struct SC_DUP_STORY_INFO {
    std::vector<StoryDup> dupList;
    Awards award;  // of the next sweep
    int wipe = 0;  // 0: nothing to sweep
    RECORD(dupList, award, wipe)
};
struct CS_DUP_STORY_SWEEP {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SC_DUP_STORY_TRACE {
    ServerTime ts;  // when the run ends
    std::vector<DupGoal> trace;
    int firstPass = 0;
    RECORD(ts, trace, firstPass)
};

struct VipDup {
    int dupId = 0;
    DupState state{};
    RECORD(dupId, state)
};
struct CS_DUP_VIP_INFO {
    RECORD()
};
struct SC_DUP_VIP_INFO {
    std::vector<VipDup> list;
    RECORD(list)
};
struct SC_DUP_VIP_TRACE {
    ServerTime ts;
    int state = 0, bossId = 0;
    RECORD(ts, state, bossId)
};

struct SC_DUP_XP_TRACE {  // the rage skill's tutorial
    ServerTime ts;
    std::vector<DupGoal> trace;
    RECORD(ts, trace)
};
struct SC_DUP_SKILL3_TRACE {
    ServerTime ts;
    std::vector<DupGoal> trace;
    RECORD(ts, trace)
};

// ---- advance dungeons

struct AdvanceDup {
    int dupId = 0;
    int starLevel = 0;  // 0: never passed
    int sweep = 0;      // above 0: it can be swept
    std::string name;
    int maxNum = 0, num = 0;           // today's maximum of attempts, and used ones
    int remainNum = 0, resetTime = 0;  // resets left, and bought ones
    RECORD(dupId, starLevel, sweep, name, maxNum, num, remainNum, resetTime)
};
struct DupStar {
    int typeIndex = 0;  // how it is earned. 1: in time, 2: with enough life left, others: for passing
    int star = 0;       // 1: earned
    int typeValue = 0;
    RECORD(typeIndex, star, typeValue)
};
struct CS_DUP_ADVANCE_INFO {
    RECORD()
};
struct SC_DUP_ADVANCE_INFO {
    std::vector<AdvanceDup> list;
    int times = 0, resetTimes = 0;  // today's attempts: left, and bought
    RECORD(list, times, resetTimes)
};
struct CS_DUP_ADVANCE_BUY_COUNT {
    static constexpr PacketKind packetKind = SPENDS;
    RECORD()
};
struct SC_DUP_ADVANCE_BUY_COUNT {
    int times = 0, resetTimes = 0;
    RECORD(times, resetTimes)
};
struct CS_DUP_ADVANCE_RESET {
    static constexpr PacketKind packetKind = SPENDS;
    int dupId = 0;
    RECORD(dupId)
};
struct SC_DUP_ADVANCE_TRACE {
    ServerTime ts;
    std::vector<DupGoal> trace;
    int extra = 0;
    RECORD(ts, trace, extra)
};
struct SC_DUP_ADVANCE_STAR_INFO {
    int dupId = 0;
    std::vector<DupStar> dupStarSummary;
    RECORD(dupId, dupStarSummary)
};
struct SC_DUP_FLOP {  // the award cards that follow the result
    int dupId = 0;
    Awards awardList;
    std::vector<DupStar> dupSummary;
    Awards cardAwardList;
    RECORD(dupId, awardList, dupSummary, cardAwardList)
};

// ---- the tower

enum class FloorState : int { locked, current, passed };

struct StressFloor {
    int dupId = 0;
    FloorState state{};
    int firstPassGet = 0;  // 1: the award for the first pass was given
    RECORD(dupId, state, firstPassGet)
};
struct CS_DUP_STRESS_CHAPTER {
    int chapter = 0;  // always 0
    RECORD(chapter)
};
struct SC_DUP_STRESS_CHAPTER {
    int curChapterId = 0, newChapterId = 0;
    std::vector<StressFloor> chapter;
    int sweepDupId = 0;  // the last floor that a sweep would reach; 0: none
    int unread1 = 0, curBuffid = 0, unread2 = 0, unread3 = 0, unread4 = 0, unread5 = 0;
    int maxPassNum = 0;  // the dungeon of the highest passed floor; 0: none
    RECORD(curChapterId, newChapterId, chapter, sweepDupId, unread1, curBuffid, unread2, unread3, unread4, unread5,
           maxPassNum)
};
struct StressRankEntry {
    PlayerId playerId{};
    std::string playerName;
    int dupNo = 0;  // the player's highest floor
    RECORD(playerId, playerName, dupNo)
};
struct CS_DUP_STRESS_RANK {
    RECORD()
};
struct SC_DUP_STRESS_RANK {
    std::vector<StressRankEntry> player;
    int rank = 0;  // 0: none
    int dupNo = 0;
    RECORD(player, rank, dupNo)
};
struct CS_DUP_STRESS_SWEEP {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SC_DUP_STRESS_SWEEP {
    RECORD()
};
struct SC_DUP_STRESS_TRACE {
    ServerTime ts;
    int unread = 0;
    RECORD(ts, unread)
};
struct SC_DUP_STRESS_FIGHT_TIP {
    int unread = 0;
    RECORD(unread)
};
struct SC_DUP_STRESS_TRACE_AWARD {
    int unread = 0;
    RECORD(unread)
};

// ---- the experience dungeon

// The state of the award for every five waves, here and in the guild's dungeon.
enum class GuildDupAwardState : int { alreadyGet, enableGet, disenableGet };

struct CS_DUP_EXP_INFO {
    RECORD()
};
struct SC_DUP_EXP_INFO {
    int wave = 0;  // the next wave; 0: all are passed
    int resetNum = 0;
    int sweepDupNo = 0;  // the last wave that a sweep would reach; 0: none
    std::int64_t exp = 0;
    int historyMaxDupNo = 0;
    int buyResetNum = 0;  // today
    int isNeedReset = 0;  // 1: there are passed waves to reset
    RECORD(wave, resetNum, sweepDupNo, exp, historyMaxDupNo, buyResetNum, isNeedReset)
};
struct ExpWaveAward {
    int wave = 0;  // the last of the award's five waves
    GuildDupAwardState state{};
    RECORD(wave, state)
};
struct CS_DUP_EXP_AWARD_INFO {
    int dupId = 0;
    RECORD(dupId)
};
struct SC_DUP_EXP_AWARD_INFO {
    int rewardDupID = 0;
    int rewardCurDupID = 0;  // the player's best wave: the client suggests only later ones
    std::vector<ExpWaveAward> list;
    RECORD(rewardDupID, rewardCurDupID, list)
};
struct CS_DUP_EXP_GET_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    int dupId = 0, wave = 0;
    RECORD(dupId, wave)
};
struct SC_DUP_EXP_GET_AWARD {
    Refused result{};
    int wave = 0;
    RECORD(result, wave)
};
struct SC_DUP_EXP_GET_AWARD_ALL {
    int unread = 0;
    Awards rewards;
    RECORD(unread, rewards)
};
struct CS_DUP_EXP_SWEEP {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct CS_DUP_EXP_RESET {
    static constexpr PacketKind packetKind = SPENDS;
    RECORD()
};
struct SC_DUP_EXP_TRACE {
    ServerTime ts;
    int unread1 = 0, enterWave = 0, wave = 0;
    std::vector<DupGoal> trace;
    int unread2 = 0;
    RECORD(ts, unread1, enterWave, wave, trace, unread2)
};
struct SC_DUP_EXP_NEXTWAVE {
    int isBoss = 0, wave = 0;
    RECORD(isBoss, wave)
};
struct CS_DUP_EXP_REPORT {  // ends the run
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SC_DUP_EXP_REPORT {
    static constexpr int newsLasts = 600;
    int unread = 0, wave = 0;
    Awards awards;
    RECORD(unread, wave, awards)
};
struct SC_DUP_EXP_GUARD_HP {
    int unread = 0;
    RECORD(unread)
};
struct SC_DUP_EXP_BOSS_DEAD {
    int unread = 0;
    RECORD(unread)
};
struct SC_DUP_EXP_FIGHT_TIP {
    int unread = 0;
    RECORD(unread)
};

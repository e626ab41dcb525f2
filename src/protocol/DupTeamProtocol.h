/*
 * Declares the records exchanged with the server for three kinds of dungeons: those played in
 * teams, the guild's with its numbered waves, and the couples'. Names with CS_ are requests, names
 * with SC_ are answers or news from the server, and the remaining structs are entries nested in
 * those. A team run goes from the dungeon list to creating or joining a team, then through the
 * ready reports to the goals and damage ranking of the run, and ends with a request to leave.
 * Every struct passes its fields to RECORD, even those that are ignored, so a new field needs an
 * entry there as well as its declaration.
 */
#pragma once
// The dungeons for several players.

#include "protocol/Answers.h"
#include "protocol/DupProtocol.h"

// ---- teams

constexpr int dupTeamSize = 3;

struct MultiDup {
    int dupID = 0;
    int firstPass = 0;   // 0: never passed
    int isMatching = 0;  // 1: the player's team was made for this dungeon
    RECORD(dupID, firstPass, isMatching)
};
struct CS_MUTIL_DUP_INFO {
    int page = 0;  // always 1
    RECORD(page)
};
struct SC_MUTIL_DUP_INFO {
    std::vector<MultiDup> list;
    RECORD(list)
};
struct SC_MULTIDUP_TODAY_PASS {
    int passes = 0;
    RECORD(passes)
};

// One row of the team list, which is only a snapshot. A team shown with 2 of 3 members may be
// gone, full or fighting by the time a join arrives, which is why the join result has a value for
// each of these cases.
struct DupTeam {
    int teamID = 0;
    std::string leaderName;
    int leaderLevel = 0;
    std::int64_t leaderPower = 0;
    int leaderIcon = 0;
    int eamerNum = 0, maxTeamerNum = 0;  // members
    int isRunning = 0;                   // 1: the team is in the dungeon
    ServerTime createTime;
    RECORD(teamID, leaderName, leaderLevel, leaderPower, leaderIcon, eamerNum, maxTeamerNum, isRunning, createTime)
};
struct CS_MUTIL_DUP_ALL_TEAM {
    int dupId = 0;
    RECORD(dupId)
};
struct SC_MUTIL_DUP_TEAM {
    int dupId = 0;
    std::vector<DupTeam> teams;
    RECORD(dupId, teams)
};

struct DupTeamMember {
    PlayerId playerId{};
    std::string playerName;
    int playerLv = 0;
    std::int64_t power = 0, playerDressId = 0, playerArmId = 0;
    int isReady = 0, isLeader = 0;
    GuildId guildId{};
    RECORD(playerId, playerName, playerLv, power, playerDressId, playerArmId, isReady, isLeader, guildId)
};
struct CS_MUTIL_DUP_MY_TEAM {
    RECORD()
};
// An empty member list alone doesn't say why the player has no team; removed tells a dismissal by
// the leader apart from the other reasons.
struct SC_MUTIL_DUP_MY_TEAM {
    int unread1 = 0, unread2 = 0, unread3 = 0, unread4 = 0;  // ignored
    std::vector<DupTeamMember> members;                      // empty: the player has no team
    int removed = 0;                                         // 1: the leader has removed the player
    int unread5 = 0;
    RECORD(unread1, unread2, unread3, unread4, members, removed, unread5)
};
struct CS_MUTILDUP_REFRESH_DATA {  // the player's data has changed
    RECORD()
};

// The values count up from success = 0 to other = 9 and have to agree with the server's numbers.
// An entry inserted in the middle would renumber all that follow: powerIsLow is 6 only because six
// entries stand before it. A result that was never filled in reads as success.
enum class MutilDupJoinResult : int {
    success,
    teamNotFound,
    dupNotFound,
    passwordNotMatch,
    alreadyJoinOtherTeam,
    teamCreating,
    powerIsLow,
    teamIsFull,
    teamIsFighting,
    other,
};

struct CS_MUTIL_DUP_CREATE_TEAM {
    static constexpr PacketKind packetKind = ONCE;
    int dupId = 0, unread1 = 0, unread2 = 0, unread3 = 0, unread4 = 0;
    RECORD(dupId, unread1, unread2, unread3, unread4)
};
struct SC_MUTIL_DUP_CREATE_TEAM {
    int unread = 0;
    RECORD(unread)
};
struct CS_MUTIL_DUP_JOIN_TEAM {
    static constexpr PacketKind packetKind = ONCE;
    int dupId = 0, teamId = 0;
    int password = 0;  // always 0
    RECORD(dupId, teamId, password)
};
struct SC_MUTIL_DUP_JOIN_TEAM {
    MutilDupJoinResult result{};
    RECORD(result)
};
struct CS_MUTIL_DUP_EXIT_TEAM {
    RECORD()
};
struct SC_MUTIL_DUP_EXIT_TEAM {
    Granted result{};
    RECORD(result)
};
struct CS_MUTIL_DUP_KICK {
    PlayerId playerId{};
    RECORD(playerId)
};
// Carries the wanted state, not a toggle, so sending the same value twice doesn't flip it back.
struct CS_MUTIL_DUP_READY_TEAM {
    int ready = 0;
    RECORD(ready)
};
struct SC_MUTILDUP_CALL_READY {
    int dupID = 0;
    std::string leaderName;
    int leaderLv = 0;
    std::int64_t leaderPower = 0;
    RECORD(dupID, leaderName, leaderLv, leaderPower)
};

struct CS_MUTIL_DUP_INVITE {
    static constexpr PacketKind packetKind = ONCE | KEPT;
    PlayerId playerId{};
    RECORD(playerId)
};
// Brings dupID and teamId along, the pair that CS_MUTIL_DUP_JOIN_TEAM asks for, so an invited
// player can join without fetching the team list first.
struct SC_MUTIL_DUP_INVITED {
    static constexpr int newsLasts = 60;
    PlayerId plyaerid{};  // the inviting player
    int dupID = 0;
    std::string playerName;
    std::int64_t playerPower = 0;
    int teamId = 0, password = 0;
    RECORD(plyaerid, dupID, playerName, playerPower, teamId, password)
};
// Starts at 1, so RecruitInGuild is 2. The default channel{} in the request below is 0, which is
// neither channel; the sender must set it.
enum class RecruitChannel : int { RecruitInWorld = 1, RecruitInGuild };
struct CS_MULTIDUP_RECRUIT {
    static constexpr PacketKind packetKind = ONCE | KEPT;
    int dupId = 0;
    RecruitChannel channel{};
    RECORD(dupId, channel)
};

struct SC_DUP_MUTIL_CROSS_TRACE {
    ServerTime useTime;  // when the run ends
    std::vector<DupGoal> dupTraceList;
    RECORD(useTime, dupTraceList)
};
struct DupDamage {
    PlayerId playerId{};
    std::string playerName;
    int playerLv = 0;
    std::int64_t damageNum = 0;
    // For example, 2500 is a quarter of the damage: dividing by 100 gives 25 percent.
    int damagPercent = 0;  // share of the team's damage, in ten-thousandths
    RECORD(playerId, playerName, playerLv, damageNum, damagPercent)
};
struct SC_DUP_MUTIL_CROSS_RANK {
    std::vector<DupDamage> rankList;
    RECORD(rankList)
};
struct CS_MULITDUP_OUT {
    static constexpr PacketKind packetKind = ONCE;
    // The default 0 gives up the place in the team, so staying must be asked for explicitly.
    int goOn = 0;  // 1: the player stays in his team, for another run
    RECORD(goOn)
};

// With 3 of 5 points, refreshStaminaTime is the moment of the fourth point, not of the full five.
// It has no meaning once currStamina has reached maxStamina. With buyTimes 2 and maxBuyTimes 3,
// one purchase is left today.
struct MultiDupStamina {
    int maxStamina = 0, currStamina = 0;
    ServerTime refreshStaminaTime;      // when the next point comes, if one is missing
    int cost = 0;                       // price of one purchase in gold
    int buyTimes = 0, maxBuyTimes = 0;  // today's purchases
    RECORD(maxStamina, currStamina, refreshStaminaTime, cost, buyTimes, maxBuyTimes)
};
struct SC_MULTIDUP_STAMINA_INFO {
    MultiDupStamina stamina;
    RECORD(stamina)
};
enum class BuyStaminaResult : int { bought, noneLeft, isFull, noGold };
struct CS_MULITDUP_BUY_STAMINA {
    static constexpr PacketKind packetKind = SPENDS;
    RECORD()
};
// Holds only the outcome; the new stamina and purchase counts are fields of
// SC_MULTIDUP_STAMINA_INFO. The default result reads as bought.
struct SC_MULTIDUP_BUY_STAMINA {
    BuyStaminaResult result{};
    RECORD(result)
};

// ---- the guild's dungeon

enum class CheerType : int { enableCheer, alreadyCheer, disenableCheer };

struct GuildDupState {
    // Since 0 is also the default, a state that was never filled in looks like a dungeon with all
    // waves passed.
    int nextWave = 0;   // 0: all are passed
    int sweepWave = 0;  // waves that can be swept
    int passedNum = 0;  // today
    // 1250 is 12.5 percent, a factor of 1.125. Integer division by 100 would give 12 and drop the
    // half.
    int buff = 0;       // bonus in hundredths of a percent
    CheerType cheerState{};
    RECORD(nextWave, sweepWave, passedNum, buff, cheerState)
};
struct CS_GUILD_EXP_INFO {
    RECORD()
};
struct SC_GUILD_EXP_INFO {
    GuildDupState state;
    RECORD(state)
};
struct GuildDupTopPlayer {
    PlayerId playerId{};
    std::string playerName;
    int playerIcon = 0, passedNum = 0, cheerTimes = 0, buff = 0;
    RECORD(playerId, playerName, playerIcon, passedNum, cheerTimes, buff)
};
struct CS_GUILD_TOP_PLAYER_INFO {
    RECORD()
};
struct SC_GUILD_TOP_PLAYER_INFO {
    GuildDupTopPlayer player;
    RECORD(player)
};
struct CS_DUP_GUILD_EXP_ADD_SUPPORT {  // cheers the top player
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SC_DUP_GUILD_EXP_ADD_SUPPORT {
    Granted result{};
    RECORD(result)
};

struct GuildWaveAward {
    int wave = 0;
    GuildDupAwardState awardState{};
    // The number needed is a goal for the whole guild: with 3 of 5, two more members must pass the
    // wave.
    int wavePassNum = 0, waveMaxPassNum = 0;  // members who have passed it, and the number needed
    RECORD(wave, awardState, wavePassNum, waveMaxPassNum)
};
struct CS_GUILD_EXP_AWARD_INFO {
    int dupId = 0;
    RECORD(dupId)
};
struct SC_GUILD_EXP_AWARD_INFO {
    int unread1 = 0, unread2 = 0;
    std::vector<GuildWaveAward> list;
    RECORD(unread1, unread2, list)
};
struct CS_GUILD_EXP_GET_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    int dupId = 0, wave = 0;
    RECORD(dupId, wave)
};
struct SC_GUILD_EXP_GET_AWARD {
    int unread = 0;
    Awards awards;
    RECORD(unread, awards)
};
struct CS_GUILD_DUP_GET_ALL {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct GuildDupReward {
    Awards awardList;
    RECORD(awardList)
};
// The rewards come in groups that carry no wave number. The same item may stand in several groups,
// so a total has to be summed over the whole list.
struct SC_GUILD_DUP_ONEKEY_REWARD {
    std::vector<GuildDupReward> list;
    RECORD(list)
};
struct CS_GUILD_EXP_SWEEP {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};

struct SC_GUILDEXP_TRACE {
    ServerTime ts;  // when the run ends
    int unread = 0, wave = 0;
    std::vector<DupGoal> trace;
    int buff = 0, passedNum = 0;
    RECORD(ts, unread, wave, trace, buff, passedNum)
};
// A bare signal, like SC_GUILD_EXP_BOSS_DEAD: its arrival is the message, as its only field isn't
// read.
struct SC_GUILD_EXP_NEXTWAVE {
    int unread = 0;
    RECORD(unread)
};
struct SC_GUILD_EXP_BOSS_DEAD {
    int unread = 0;
    RECORD(unread)
};
struct CS_GUILD_EXP_REPORT {  // ends the run
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SC_GUILD_EXP_REPORT {
    // A constant of the type, not a field, so it is left out of RECORD and doesn't come from the
    // server.
    static constexpr int newsLasts = 600;
    int unread = 0, wave = 0;
    Awards awards;
    RECORD(unread, wave, awards)
};

// ---- the couples' dungeon

struct SC_DUP_MARRY_INFO {
    int leftTimes = 0, vipBuyTimes = 0;
    RECORD(leftTimes, vipBuyTimes)
};
struct SC_DUP_MARRY_INVITE {
    int dupId = 0;
    RECORD(dupId)
};
struct MarryKills {
    int monId = 0, killCnt = 0;
    RECORD(monId, killCnt)
};
struct SC_DUP_MARRY_TRACE {
    ServerTime ts;  // when the run ends
    std::vector<DupGoal> trace;
    int firstPass = 0;  // 0: never passed
    std::vector<MarryKills> monsterList;
    RECORD(ts, trace, firstPass, monsterList)
};
// The time sent with the state matters while it is coming; with none no red monster is expected,
// and with here it has already appeared.
enum class RedMonsterState : int { none, coming, here };
struct SC_DUP_MARRY_RED_MON {
    RedMonsterState state{};
    ServerTime time;  // when the red monster appears
    RECORD(state, time)
};

#pragma once
// The first week of a new or merged server. The later hunt and the rebates go on after it.

#include "core/net/Packet.h"
#include "protocol/Award.h"
#include "protocol/PlayerProtocol.h"
#include "protocol/RewardState.h"

// ---- All players together raise the day's growth line.
struct SC_UP_7DAY_INFO {
    int num1 = 0, num2 = 0, num3 = 0;  // players who have reached the day's first, second and third stage
    std::vector<RewardStatus> list;
    RECORD(num1, num2, num3, list)

    int reached(int stage) const { return stage == 1 ? num1 : stage == 2 ? num2 : stage == 3 ? num3 : 0; }
};
struct CS_UP_7DAY_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    int id = 0;
    RECORD(id)
};

// ---- The race on the day's growth line, and an award for reaching a step
struct SC_KAIFU_RANK_ACTIVITY_AWARD {
    int day = 0, type = 0;
    bool isTaken = false;
    RECORD(day, type, isTaken)
};
struct CS_KAIFU_RANK_TOP {
    RECORD()
};
struct SC_KAIFU_RANK_TOP {
    PlayerId id{};
    std::string name;  // may begin with a server's name and a dot
    int avatar = 0;
    std::int64_t dressId = 0, armsId = 0;
    RECORD(id, name, avatar, dressId, armsId)
};
struct CS_KAIFU_RANK_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SC_KAIFU_RANK_AWARD {
    RECORD()
};

// ---- The player's own goals, by days since he was created or the servers were merged
enum TargetState : int { ActivityOpening = 1, ActivityCloseed, ActivityAlreadGetAward };  // pending, reached, claimed
struct TargetStatus {
    int id = 0;
    TargetState status = ActivityOpening;
    std::int64_t progress = 0;
    RECORD(id, status, progress)
};
struct SC_ACTIVITY_LIST {
    std::vector<TargetStatus> list;
    RECORD(list)
};
struct SC_UPDATE_ACTIVITY_LIST {
    int reason = 0;
    std::vector<TargetStatus> list;  // only the changed goals
    RECORD(reason, list)
};
struct CS_ACTIVITY_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    int targetId = 0;
    RECORD(targetId)
};
struct SC_ACTIVITY_AWARD_SUCCESS {
    int targetId = 0;
    RECORD(targetId)
};

// ---- The group buy: the more players have recharged, the more awards they can claim.
struct CS_GO_7DAY_INFO {
    RECORD()
};
struct SC_GO_7DAY_INFO {
    int num = 0;           // how many players have recharged
    std::int64_t pay = 0;  // the player's recharge today, in gold
    std::vector<RewardStatus> getInfo;
    RECORD(num, pay, getInfo)
};
struct CS_GO_7DAY_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    int awardId = 0;
    RECORD(awardId)
};

// ---- The guilds hunt world bosses.
struct KillStep {
    int needKillNum = 0;
    RewardState awardState{};
    RECORD(needKillNum, awardState)
};
struct KillRank {
    std::string name, leadername;
    std::int64_t totalFighting = 0;
    int killNum = 0;
    RECORD(name, leadername, totalFighting, killNum)
};
struct OwnKillRank {
    GuildId id{};  // 0: no guild
    int rank = 0;  // 0: not ranked
    std::string name, leadername;
    std::int64_t totalFighting = 0;
    int killNum = 0;
    RECORD(id, rank, name, leadername, totalFighting, killNum)
};
struct CS_KILL_WORLDBOSS_INFO {
    RECORD()
};
struct SC_KILL_WORLDBOSSINFO {
    std::int64_t activityEndTime = 0;
    int killNum = 0;
    std::vector<KillStep> awardList;
    RECORD(activityEndTime, killNum, awardList)
};
struct CS_GET_KILLBOSS_RANK {
    RECORD()
};
struct SC_GET_KILLBOSS_RANK {
    std::vector<KillRank> rankList;
    OwnKillRank selfRank;
    RECORD(rankList, selfRank)
};
struct CS_GET_KILLBOSS_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    int killNum = 0;  // kills needed for the claimed step
    RECORD(killNum)
};
struct SC_GET_KILLBOSS_AWARD {
    int killNum = 0;
    RECORD(killNum)
};

// ---- The same hunt, repeated later. CS_GET_KILLBOSS_AWARD is used for both: its number of kills tells which one.
struct HuntAward {
    int cond_num = 0;
    Awards items;
    RECORD(cond_num, items)
};
struct SC_OPERA_KILL_WORLDBOSSINFO {
    std::int64_t actEndTime = 0;
    int killCnt = 0;
    std::vector<KillStep> stateList;
    Awards firstAward;  // for the members of the best guild
    std::vector<HuntAward> proAwards;
    RECORD(actEndTime, killCnt, stateList, firstAward, proAwards)
};
struct SC_OPERA_GET_KILLBOSS_AWARD {
    int needKillNum = 0;
    RECORD(needKillNum)
};
struct CS_OPERA_GET_KILLBOSS_RANK {
    RECORD()
};
struct SC_OPERA_GET_KILLBOSS_RANK {
    std::vector<KillRank> rankList;
    OwnKillRank selfRank;
    RECORD(rankList, selfRank)
};

// ---- Rebates for today's recharge
struct SC_CHARGE_FEEDBACK {
    int id = 0;  // id of the activity, which determines its kind
    std::vector<RewardStatus> awards;
    RECORD(id, awards)
};
struct CS_GET_CHARGE_FEEDBACK_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    int awardId = 0;
    RECORD(awardId)
};
struct SC_GET_CHARGE_FEEDBACK_AWARD {
    int awardId = 0;
    RECORD(awardId)
};

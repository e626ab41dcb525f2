#pragma once
// What the dungeons tell on the event bus. The record (DupInfo.h) has been written by then.

#include "protocol/DupTeamProtocol.h"

namespace Event {

// ---- Of going in and out tell DupApply and DupExit, in BattleScene.h.
struct DupEnd {};      // the run is won
struct DupGivenUp {};  // he leaves by himself

// ---- the goals of the run
struct ShowDupTrace {};  // opens the panel, before each DupTrace
struct DupTrace {
    ServerTime ts;  // the end of the run
    std::vector<DupGoal> trace;
    int wave = 0, enterWave = 0;  // of the experience dungeon; 0 in all others
};
struct DupAdvanceStarRefreshTime {
    int dupId;
    std::vector<DupStar> dupStarSummary;
};
struct DupExpNextWave {
    int wave;  // that begins
};
struct GuildDupTrace {
    const SC_GUILDEXP_TRACE& trace;
};

// ---- what the lobbies show
struct AllDupInfoRefresh {};  // whoever tells it has the data of every kind asked for again
struct DupDataRecv {};        // some have come
struct DupStateUpdate {};
struct DupRedDotUpdate {};
struct StoryDupRefresh {};
struct VipDupRefresh {};
struct AdvanceDupRefresh {};       // the first list
struct AdvanceDupChange {          // each later one
    std::vector<AdvanceDup> data;  // those with other stars, or another sweep
};
struct DupAdvanceRefreshTime {};  // the attempts
struct StressDupRefresh {};
struct StressDupRankInfo {
    std::vector<StressRankEntry> player;
    int rank, dupNo;
};
struct RefreshDupExpTime {};
struct ExpDupReward {};  // the gifts
struct GetExpAwardSuccess {
    int data;  // the gift's wave
};
struct GuildRedDot {};         // the state of the guild's dungeon, or its gifts
struct GuildDupTopRefresh {};  // its best player, or the cheer for him

// ---- teams
struct MultiPlayerDupInfoRefresh {};
struct RefreshMultiPlayerDupTeamList {};
struct RefreshMyDupTeamInfo {
    bool showUI;  // he has one
};
struct JoinTeamFailed {};
struct DupMutilPlayerHasInvite {};
struct DupApplyNotReady {  // the leader waits for him
    const SC_MUTILDUP_CALL_READY& call;
};
struct ShowMultiDupTrace {};  // opens the team's panel, before each of the next two
struct MultiDupTrace {};
struct MultiDamageTrace {
    std::vector<DupDamage> rankList;  // the best first
};
struct StaminaAdd {};  // told while the record still has the old value
// For the team dungeon's icon: he is in a team; the stamina is full.
struct DupShowMatch {
    bool isvisible;
};
struct RefreshDupStamina {
    bool isvisible;
};

// ---- the couples' dungeon
struct YingYuanDupInfoRefresh {
    int leftTimes, vipBuyTimes;
};
struct YingYuanDupInvite {  // the player's mate asks him along
    int dupId;
};

}

#pragma once
// The events of dungeons. DupInfo.h is already updated when they are sent, except for StaminaAdd.

#include "protocol/DupTeamProtocol.h"

namespace Event {

// ---- DupApply and DupExit, for entering and leaving, are in BattleScene.h.
struct DupEnd {};      // the run is won
struct DupGivenUp {};  // the player leaves by choice

// ---- the goals of the run
struct ShowDupTrace {};  // opens the panel, before each DupTrace
struct DupTrace {
    ServerTime ts;  // the end of the run
    std::vector<DupGoal> trace;
    int wave = 0, enterWave = 0;  // of the experience dungeon; else 0
};
struct DupAdvanceStarRefreshTime {
    int dupId;
    std::vector<DupStar> dupStarSummary;
};
struct DupExpNextWave {
    int wave;  // the wave that begins
};
struct GuildDupTrace {
    const SC_GUILDEXP_TRACE& trace;
};

// ---- what the lobbies show
struct AllDupInfoRefresh {};  // makes the client request the data of all kinds again
struct DupDataRecv {};        // the data of some kind have arrived
struct DupStateUpdate {};
struct DupRedDotUpdate {};
struct StoryDupRefresh {};
struct VipDupRefresh {};
struct AdvanceDupRefresh {};       // the first list has arrived
struct AdvanceDupChange {          // a later list has arrived
    std::vector<AdvanceDup> data;  // those whose stars or sweeps have changed
};
struct DupAdvanceRefreshTime {};  // the number of attempts has changed
struct StressDupRefresh {};
struct StressDupRankInfo {
    std::vector<StressRankEntry> player;
    int rank, dupNo;
};
struct RefreshDupExpTime {};
struct ExpDupReward {};  // the state of the gifts has changed
struct GetExpAwardSuccess {
    int data;  // the gift's wave
};
struct GuildRedDot {};         // the state of the guild's dungeon or its gifts has changed
struct GuildDupTopRefresh {};  // the guild's best player has changed, or whether he can be cheered

// ---- teams
struct MultiPlayerDupInfoRefresh {};
struct RefreshMultiPlayerDupTeamList {};
struct RefreshMyDupTeamInfo {
    bool showUI;  // whether the player is in a team
};
struct JoinTeamFailed {};
struct DupMutilPlayerHasInvite {};
struct DupApplyNotReady {  // the leader asks the player to get ready
    const SC_MUTILDUP_CALL_READY& call;
};
struct ShowMultiDupTrace {};  // opens the team's panel, before each of the next two
struct MultiDupTrace {};
struct MultiDamageTrace {
    std::vector<DupDamage> rankList;  // the best first
};
struct StaminaAdd {};  // the stamina increases; sent before DupInfo is updated
// For the team dungeon's icon: the player is in a team; the stamina is full.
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
struct YingYuanDupInvite {  // the player's spouse invites him
    int dupId;
};

}

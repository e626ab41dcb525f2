#pragma once
// DupInfo is usually updated before these events are sent.

#include "protocol/DupTeamProtocol.h"

namespace Event {

// ---- entering and leaving: also DupApply and DupExit in modules/battleScene/BattleScene.h
struct DupEnd {};      // the run is won
struct DupGivenUp {};  // the player leaves through the exit of DupTraceUI

// ---- the goals of the run
struct ShowDupTrace {};  // opens the panel; sent before each DupTrace
struct DupTrace {
    ServerTime ts;  // the end of the run
    std::vector<DupGoal> trace;
    int wave = 0, enterWave = 0;  // experience dungeon: the current wave, and the run's first; else 0
};
struct DupAdvanceStarRefreshTime {  // the state of the run's stars
    int dupId;
    std::vector<DupStar> dupStarSummary;
};
struct DupExpNextWave {
    int wave;
};
struct GuildDupTrace {
    const SC_GUILDEXP_TRACE& trace;
};

// ---- what the lobbies show
struct AllDupInfoRefresh {};  // makes the client request the data of all kinds again
struct DupDataRecv {};        // the VIP dungeons' list has arrived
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
struct ShowMultiDupTrace {};  // opens the team's panel; sent before the next two events
struct MultiDupTrace {};
struct MultiDamageTrace {
    std::vector<DupDamage> rankList;  // the best first
};
struct StaminaAdd {};  // the stamina increases; sent before DupInfo is updated
struct DupShowMatch {
    bool isvisible;  // the player is in a team, outside dungeons
};
struct RefreshDupStamina {
    bool isvisible;  // whether the sign for full stamina shows
};

// ---- the couples' dungeon
struct YingYuanDupInfoRefresh {
    int leftTimes, vipBuyTimes;
};
struct YingYuanDupInvite {  // the player's spouse invites him
    int dupId;
};

}

#pragma once
// The client's data of the war of the factions: unionInfo(). It survives a reconnect.

#include "core/Kept.h"
#include "modules/union/UnionDefine.h"
#include "protocol/UnionProtocol.h"

#include <map>
#include <optional>

namespace Event {
// ---- cities
struct UnionBattleMapRefresh {};  // owners or awards of cities have changed
struct UnionGetSeizeAwardSuccess {
    int sceneId;
};
struct UnionSeizeSuccess {};         // the player's faction has captured the city where he is
struct UnionSceneBossRefresh {};     // the boss of the city where the player is
struct UnionSceneFlagMapRefresh {};  // the banners of the city where the player is
struct UnionBossAttackListRefresh {};

// ---- the player and his faction
struct UnionPlayerInfoRefresh {};
struct UnionScoreInfoRefresh {};
struct UnionRankRefresh {};
struct UnionJobsRefresh {};
struct UnionCallListRefresh {};
struct UnionOneCallRefresh {};  // a call to arms in the list has changed
struct UnionTaskPanelRefresh {};
struct UnionPersonalTaskRefresh {};
struct UnionCampTaskRefresh {};
struct UnionRankListRefresh {};  // the awards for the player's rank and score
struct UnionRefreshTaskRed {};
struct UnionMilitaryDataRefresh {};
struct UnionMilitaryUpgrade {
    MilitaryRise rise;
};
struct UnionTalentRefresh {};
struct UnionTalentUpgrade {
    int id, grade;
    SC_TALENT_UPGRADE::Code code;
};
}

class UnionInfo {
public:
    // ---- cities
    std::vector<GvgCity> unionBattleInfo;
    int battleArea = 0;
    std::optional<std::vector<GvgOwner>> mainInfoList;  // none: not received yet
    std::vector<GvgBossAttack> bossAttackList;

    void setGvgSeizeInfo(const SC_GVG_SEIZE_INFO& packet);
    void setUnionSceneMainInfo(const std::vector<GvgOwner>& owners);
    void setBossAttackList(const std::vector<GvgBossAttack>& attacks);
    const GvgCity* getUnionCityInfoBySceneId(std::int64_t sceneId) const;
    bool checkHasCitySeizeAward() const;
    const GvgBossAttack* getBossAttackData() const;  // a boss that attacks a city now; nullptr: none

    // ---- the city where the player stands
    SC_GVG_BOSS_INFO unionSceneBossInfo;
    std::vector<GvgFlag> flagInfoList;

    bool isBossAlive() const { return unionSceneBossInfo.bossTID != 0 && unionSceneBossInfo.bossHP > 0; }
    void forgetCity();
    void refreshMonsterInfoInMiniMap() const;  // sends the boss and the banners to the small maps

    // ---- the player and his faction
    std::optional<SC_GVG_PLAYER_INFO> unionPlayerInfo;  // of the current war
    SC_GVG_SCORE_INFO scoreInfo;
    std::map<GvgRanking, std::vector<GvgRankRow>> rankList;  // sorted by place
    std::map<int, std::vector<GvgOfficer>> unionJobArr;      // by faction, sorted by post
    ServerTime unionJobCd;                                   // when new officers are chosen
    std::vector<GvgCall> callList;                           // by post: 0 (none), then from 5 down to 1, then -1

    void setRankList(const SC_GVG_SCORE_RANK& packet);
    void setUnionJobs(const SC_GVG_UNION_JOBS& packet);
    void setCallListInfo(const std::vector<GvgCall>& calls);
    void addCall(const GvgCall& call);
    std::vector<GvgCall> getCallListExpectMyCall() const;  // without the player's own calls
    const GvgCall* getCallByCallId(std::int64_t callId) const;
    int freeCallsLeft() const;  // of today's calls for the player's post

    // ---- tasks and awards: claimable ones first, claimed ones last
    std::vector<GvgPersonalTask> personlTaskArr;
    std::vector<GvgCampTask> campTaskArr;
    int ranknum = 0, rewardstate = 0;     // yesterday's rank; state 1: its award is claimed
    std::int64_t integral = 0;            // today's score
    std::vector<GvgScoreAward> statearr;  // claimed awards for scores

    void setPersonlTaskArr(std::vector<GvgPersonalTask> tasks);
    void updatePersonlTaskArr(const std::vector<GvgPersonalTask>& changed);
    void setCampTaskArr(std::vector<GvgCampTask> tasks);
    void updateCampTaskArr(const std::vector<GvgCampTask>& changed);
    void setRankAward(int place, int state);
    void setScoreAwards(std::int64_t score, const std::vector<GvgScoreAward>& taken);
    bool checkTaskRedDot() const;

    // ---- military rank and talents
    int militaryLv = 0;
    std::int64_t curMilitaryFight = 0, nextMilitaryFight = 0;
    std::map<int, int> talentList;  // grade by talent

    bool checkMilitaryCanUpgrade() const;
    bool canLearnTalent() const;  // the player has a point, and a talent that can use it

    void dropExpired();  // removes calls to arms and boss attacks whose time is over

private:
    void sortCalls();
};
inline UnionInfo& unionInfo() { return kept<UnionInfo>(); }

#pragma once
// What the server has told of the war of the factions: kept<UnionInfo>(). It outlasts a reconnect, and is
// forgotten with the account. Only the packets' handlers write it; events tell what has changed.

#include "core/Kept.h"
#include "protocol/UnionProtocol.h"

#include <map>
#include <optional>

namespace Event {
// ---- the land
struct UnionBattleMapRefresh {};    // cities have other holders, or other awards
struct UnionGetSeizeAwardSuccess {  // a city's award was taken
    int sceneId;
};
struct UnionSeizeSuccess {};         // the player's faction has taken the city where he is
struct UnionSceneBossRefresh {};     // the boss of the city where he is
struct UnionSceneFlagMapRefresh {};  // the flags of that city
struct UnionBossAttackListRefresh {};

// ---- the player and his faction
struct UnionPlayerInfoRefresh {};
struct UnionScoreInfoRefresh {};
struct UnionRankRefresh {};
struct UnionJobsRefresh {};
struct UnionCallListRefresh {};
struct UnionOneCallRefresh {};  // a call that is listed has changed
struct UnionTaskPanelRefresh {};
struct UnionPersonalTaskRefresh {};
struct UnionCampTaskRefresh {};
struct UnionRankListRefresh {};  // the awards for his place and his score
struct UnionRefreshTaskRed {};
struct UnionMilitaryDataRefresh {};
struct UnionMilitaryUpgrade {
    int militaryLv;
    std::int64_t talent, fight, lastFight;
};
struct UnionTalentRefresh {};
struct UnionTalentUpgrade {
    int id, grade, code;
};
}

class UnionInfo {
public:
    // ---- the land
    std::vector<GvgCity> unionBattleInfo;
    int battleArea = 0;
    std::optional<std::vector<GvgOwner>> mainInfoList;  // since the first war
    std::vector<GvgBossAttack> bossAttackList;

    void setGvgSeizeInfo(const SC_GVG_SEIZE_INFO& told);
    void setUnionSceneMainInfo(const std::vector<GvgOwner>& owners);
    void setBossAttackList(const std::vector<GvgBossAttack>& attacks);
    const GvgCity* getUnionCityInfoBySceneId(std::int64_t sceneId) const;
    bool checkHasCitySeizeAward() const;
    const GvgBossAttack* getBossAttackData() const;  // that goes on; nullptr: none does

    // ---- the city where the player stands
    SC_GVG_BOSS_INFO unionSceneBossInfo;
    std::vector<GvgFlag> flagInfoList;

    bool isBossAlive() const { return unionSceneBossInfo.bossTID != 0 && unionSceneBossInfo.bossHP > 0; }
    void forgetCity();
    void refreshMonsterInfoInMiniMap() const;  // tells the small maps of the boss and the flags

    // ---- the player and his faction
    std::optional<SC_GVG_PLAYER_INFO> unionPlayerInfo;  // of this war
    SC_GVG_SCORE_INFO scoreInfo;
    std::map<GvgRanking, std::vector<GvgRankRow>> rankList;  // by place
    std::map<int, std::vector<GvgOfficer>> unionJobArr;      // of each faction, by post
    ServerTime unionJobCd;                                   // when the posts are given anew
    std::vector<GvgCall> callList;                           // those without a post first, then the highest posts

    void setRankList(const SC_GVG_SCORE_RANK& told);
    void setUnionJobs(const SC_GVG_UNION_JOBS& told);
    void setCallListInfo(const std::vector<GvgCall>& calls);
    void addCall(const GvgCall& call);
    std::vector<GvgCall> getCallListExpectMyCall() const;  // those of others
    const GvgCall* getCallByCallId(std::int64_t callId) const;
    int freeCallsLeft() const;  // that his post has today

    // ---- tasks and awards: what can be claimed comes first, what was claimed last
    std::vector<GvgPersonalTask> personlTaskArr;
    std::vector<GvgCampTask> campTaskArr;
    int ranknum = 0, rewardstate = 0;
    std::int64_t integral = 0;
    std::vector<GvgScoreAward> statearr;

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
    std::map<int, int> talentList;  // the grade of each

    bool checkMilitaryCanUpgrade() const;
    bool canLearnTalent() const;  // he has a point for one that isn't full

    void dropExpired();  // calls and attacks whose time is over; once a second

private:
    void sortCalls();
};

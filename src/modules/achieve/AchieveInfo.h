#pragma once

#include "config/AchieveRow.h"
#include "core/Kept.h"
#include "modules/achieve/Achieve.h"
#include "modules/master/KeptOnReconnect.h"
#include "protocol/AchieveProtocol.h"

// The catalogues; the first holds no achievements.
enum { ACHIEVE_OVERVIEW = 1, TYPE_ACHIEVE_GROWN, TYPE_ACHIEVE_TASK, TYPE_ACHIEVE_BATTLE };

struct AchieveInfo : KeptOnReconnect<AchieveInfo> {  // achieveInfo()

    SC_ACHIEVE_DATA overview{.nextAttrList = {{UPDATE_MAX_HP, 200}, {UPDATE_DEFENSE, 10}, {UPDATE_ATTACK, 20}}};
    bool isDefault = true;                              // the server hasn't sent an overview yet
    std::optional<SC_ACHIEVE_DATA> overviewBeforeGain;  // until the window has shown the gain
    std::map<int, AchieveProgress> progress;            // by achievement, for the types that were requested

    void setOverview(const SC_ACHIEVE_DATA& packet);
    void gotAchieveReward(int achieveId);
    void refreshViewComplete() { overviewBeforeGain.reset(); }

    AchieveProgress getAchieveDataById(int achieveId) const;
    AchieveState getAchieveStatusById(int achieveId) const;
    std::vector<AchieveAttr> getAttrNameValue() const;
    std::vector<AchieveStatus> getRecentlyAchieveList();  // up to ten; also sorts the overview's list, claimable first
    std::vector<AchieveType> getShowSubCatalogList(int catalog, bool onlyClaimable) const;
    std::vector<const AchieveRow*> getShowAchieveList(int typeId, bool onlyClaimable) const;
    int getFirstAwardTypeId(int catalog, bool onlyClaimable) const;  // 0: none

    bool checkRedDot() const;
    bool checkCatalogRedDot(int catalog) const;
    bool checkTypeRedDot(int typeId) const;

    // The bound gold that achievements pay, and how much of it the player has claimed. 0: in all catalogues.
    static std::int64_t getTypeGoldCount(int catalog = 0);
    std::int64_t getGotGoldNum(int catalog = 0) const;

    static Awards getRewardCfgById(int achieveId);
};
inline AchieveInfo& achieveInfo() { return kept<AchieveInfo>(); }

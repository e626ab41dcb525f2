#pragma once

#include "config/OpenActivityRow.h"
#include "core/Kept.h"
#include "modules/item/AwardList.h"
#include "protocol/OpenActivityProtocol.h"

#include <optional>

namespace Event {
struct PeopleActiveRefresh {};  // the stages that all climb together
struct StepRaceRefresh {};      // the player's own award
struct StepRaceTop {            // who is the first
    const SC_KAIFU_RANK_TOP& top;
};
struct TargetRefresh {};    // the player's goals
struct GroupBuyRefresh {};  // how many players have recharged, and what that brings
struct BossKillRefresh {};  // the guilds' hunt
struct ChargeFeedbackRefresh {};
}

// A hunt for world bosses: that of the opening week, or one of those that follow.
struct BossHunt {
    std::int64_t endTime = 0;
    int killNum = 0;
    std::vector<KillStep> steps;
    std::optional<SC_GET_KILLBOSS_RANK> ranks;  // none before the server has told them
    Awards firstAward;
    std::map<int, Awards> stepAwards;  // by the kills that they need

    bool isOn() const;
    bool hasAward() const;
    void take(int kills);  // that step's award
};

// What the server has told of the opening week: moduleInfo<OpenActivityInfo>()
class OpenActivityInfo {
public:
    void reset() {  // the rest stays until it is told anew
        chargeFeedback = {};
        targets = {};
    }

    static OpeningWeek week();  // its tables
    static int getOpenOrMergeDay();

    std::optional<SC_UP_7DAY_INFO> people;
    std::optional<bool> isRaceAwardTaken;
    std::optional<std::vector<TargetStatus>> targets;
    std::optional<SC_GO_7DAY_INFO> groupBuy;
    BossHunt hunt, laterHunt;
    SC_CHARGE_FEEDBACK chargeFeedback;  // id 0: there is none

    TargetStatus getItemActivityInfo(int targetId) const;  // one that isn't listed has just begun
    RewardState peopleAward(int sort) const;
    RewardState groupBuyAward(int id) const;

    // ---- whose awards wait
    bool isRaceAwardReady() const;
    bool isTargetReady(TargetShowType showType) const;
    bool isPeopleAwardReady() const;

    // ---- the kind of the charge feedback
    bool isChargeFeedback7() const;     // of the opening week
    bool isChargeFeedBackLoop() const;  // that goes on
    bool hasChargeFeedbackAward() const;
};

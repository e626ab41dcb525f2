#pragma once

#include "config/OpenActivityRow.h"
#include "core/Kept.h"
#include "modules/item/AwardList.h"
#include "protocol/OpenActivityProtocol.h"

#include <optional>

namespace Event {
struct PeopleActiveRefresh {};  // the goals of all players together
struct StepRaceRefresh {};      // the player's award in the race
struct StepRaceTop {            // the race's leader
    const SC_KAIFU_RANK_TOP& top;
};
struct TargetRefresh {};    // the player's goals
struct GroupBuyRefresh {};  // the number of players who have recharged, and its awards
struct BossKillRefresh {};  // the guilds' hunt
struct ChargeFeedbackRefresh {};
}

// A hunt for world bosses: the opening week's, or the one that begins anew each week.
struct BossHunt {
    std::int64_t endTime = 0;
    int killNum = 0;
    std::vector<KillStep> steps;
    std::optional<SC_GET_KILLBOSS_RANK> ranks;  // none: the server hasn't sent them yet
    Awards firstGuildAward;
    std::map<int, Awards> stepAwards;  // by the number of kills

    bool isOn() const;
    bool hasAward() const;
    void take(int kills);  // marks the award for this number of kills as taken
};

// The opening week's data from the server: openActivityInfo()
class OpenActivityInfo : public NewAtLogin {
public:
    void reset() {  // other data stays until the server sends it again
        chargeFeedback = {};
        targets = {};
    }

    static OpeningWeek week();
    static int getOpenOrMergeDay();

    std::optional<SC_UP_7DAY_INFO> people;
    std::optional<bool> isRaceAwardTaken;
    std::optional<std::vector<TargetStatus>> targets;
    std::optional<SC_GO_7DAY_INFO> groupBuy;
    BossHunt hunt, laterHunt;
    SC_CHARGE_FEEDBACK chargeFeedback;  // rebates; id 0: there are none now

    TargetStatus getItemActivityInfo(int targetId) const;  // a goal that the server hasn't sent counts as just begun
    RewardState peopleAward(int sort) const;
    RewardState groupBuyAward(int id) const;

    // ---- awards to claim
    bool isRaceAwardReady() const;
    bool isTargetReady(TargetShowType showType) const;
    bool isPeopleAwardReady() const;

    // ---- the kind of the charge feedback
    bool isChargeFeedback7() const;     // offered in the opening week's window
    bool isChargeFeedBackLoop() const;  // offered in the hall of activities and in the festival's window
    bool hasChargeFeedbackAward() const;
};
inline OpenActivityInfo& openActivityInfo() { return kept<OpenActivityInfo>(); }

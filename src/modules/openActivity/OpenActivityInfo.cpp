/*
 * Works out, from the server's data and the configured week, which awards can be claimed and which
 * kind of recharge feedback is running. Packet handlers fill the fields, and pages and icons ask
 * these methods. Data that hasn't arrived counts as no award.
 */
#include "modules/openActivity/OpenActivityInfo.h"

#include "modules/master/Master.h"
#include "modules/mount/MountLogic.h"

static constexpr int SPECIAL_ACC_CNF_ID = 100;

OpeningWeek OpenActivityInfo::week() { return OpeningWeek(master().getMergeDays() > 0); }

// After a merger the days count from the merger, so an old server goes through the week's
// configuration again.
int OpenActivityInfo::getOpenOrMergeDay() {
    return master().getMergeDays() > 0 ? master().getMergeDays() : master().getOpenDays();
}

static RewardState stateIn(const std::vector<RewardStatus>& list, int id) {
    auto* found = findIn(list, id, &RewardStatus::id);
    return found ? found->status : REWARD_STATE_NO;
}

TargetStatus OpenActivityInfo::getItemActivityInfo(int targetId) const {
    if (targets) {
        if (auto* found = findIn(*targets, targetId, &TargetStatus::id)) return *found;
    }
    return {.id = targetId};
}

RewardState OpenActivityInfo::peopleAward(int sort) const {
    return people ? stateIn(people->list, sort) : REWARD_STATE_NO;
}
RewardState OpenActivityInfo::groupBuyAward(int id) const {
    return groupBuy ? stateIn(groupBuy->getInfo, id) : REWARD_STATE_NO;
}

// ---- awards to claim

bool OpenActivityInfo::isRaceAwardReady() const {
    const StepRaceRow* race = week().race(getOpenOrMergeDay());
    // An unset optional doesn't equal false, so no award is reported before the server has said
    // whether it was taken.
    return race && isRaceAwardTaken == false && race->stage <= MountLogic::getStepByFunTypeStr(MountType(race->type));
}

bool OpenActivityInfo::isTargetReady(TargetShowType showType) const {
    return std::ranges::any_of(
        week().targetsOf(master().getCreatePlayerDays(), showType),
        [this](const TargetRow* row) { return getItemActivityInfo(row->id).status == ActivityCloseed; });
}

bool OpenActivityInfo::isPeopleAwardReady() const {
    const UpSevenDayRow* day = week().stagesOf(getOpenOrMergeDay());
    return day && std::ranges::any_of(day->stage, [this](int id) {
        return std::ranges::any_of(week().stage(id).index, [this](const StageAward& award) {
            return peopleAward(award.sort) == REWARD_STATE_GET;
        });
    });
}

// ---- the hunts

bool BossHunt::isOn() const { return endTime > gameClock().getServerTime().seconds; }
bool BossHunt::hasAward() const { return contains(steps, REWARD_STATE_GET, &KillStep::awardState); }

void BossHunt::take(int kills) {
    // A kill number without a step changes nothing.
    if (auto* step = findIn(steps, kills, &KillStep::needKillNum)) step->awardState = REWARD_STATE_GOT;
}

// ---- the charge feedback

bool OpenActivityInfo::isChargeFeedback7() const {
    int id = chargeFeedback.id;
    // Unmerged, 101 is the first id that counts; after a merger, 201 to 299 do.
    return master().getMergeDays() > 0 ? id > 200 && id < 300 : id > SPECIAL_ACC_CNF_ID;
}

bool OpenActivityInfo::isChargeFeedBackLoop() const {
    int id = chargeFeedback.id;
    // Without this, id 0 would pass the test for ids below 100 on an unmerged server.
    if (id <= 0) return false;
    // Unmerged, 50 and 450 match but 150 doesn't; merged, 350 matches but 250 doesn't. An unmerged
    // 450 also passes isChargeFeedback7().
    return id > 400 || (master().getMergeDays() > 0 ? id > 300 : id < SPECIAL_ACC_CNF_ID);
}

bool OpenActivityInfo::hasChargeFeedbackAward() const {
    return contains(chargeFeedback.awards, REWARD_STATE_GET, &RewardStatus::status);
}

/*
 * Fills the header shared by the week's pages and the list of the player's goals.
 * TargetsPage::refresh joins the configured targets of the player's day with their states, turns
 * each into a ClaimOffer and lets fillClaims build the rows; the subclasses differ only in the
 * show type they supply. Goals go by the days since the player was created, while the header's
 * countdown goes by the server's open or merge day.
 */
#include "modules/openActivity/ui/Targets.h"

#include "modules/arena/Arena.h"
#include "modules/dup/Dup.h"
#include "modules/equip/Equip.h"
#include "modules/firstCharge/FirstCharge.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/item/Award.h"
#include "modules/item/GainWays.h"
#include "modules/master/Master.h"
#include "modules/mount/MountLogic.h"
#include "modules/openActivity/OpenActivity.h"
#include "modules/openActivity/ui/RewardRow.h"

static constexpr int textDay = 50410, textTomorrow = 50411;

// ---- the header

void WeekHeader::show(Panel& page, int day, const std::string& tomorrow) {
    // Tomorrow's subject is left out on the last day of the week, even if the caller passes one.
    bool hasNext = OpenActivityInfo::getOpenOrMergeDay() < OpenActivity::TotalActivityDays && !tomorrow.empty();
    lefttime->setString(lang(textDay, day) + (hasNext ? lang(textTomorrow, tomorrow) : ""));
    showTime(page);
}

// The week ends with the server's seventh day, also for players who have started later.
void WeekHeader::showTime(Panel& page) {
    // With a total of 7, day 1 gives 7, day 7 gives 1, and day 8 gives 0, which blanks the label.
    int daysLeft = OpenActivity::TotalActivityDays - OpenActivityInfo::getOpenOrMergeDay() + 1;  // including today
    if (daysLeft <= 0) return toptime->setString("");
    countdown(page, *toptime, Time::onDay(gameClock().getServerTime(), 0, daysLeft), {.text = timeLeft});
}

// ---- what goals open

static void openFirstCharge() {
    // Once the first-charge icon is over, the growth line window opens instead.
    if (FirstCharge::firstChargeIconPhase() == FIRST_CHARGE_ICON_OVER) MountLogic::openMountUI();
    else FirstCharge::openFirstChargeUI();
}

static void goAndGainExperience() {
    constexpr int wayToHunt = 105;
    if (FuncOpen::checkSysFuncOpen(DUP_EXP)) Dup::ShowDupByType(DupType::EXP);
    else gainWays().goFrom(nullptr, wayToHunt);
}

static Call<void()> wayTo(StepAndCompleteCondType goal) {
    static constexpr std::pair<StepAndCompleteCondType, MountType> lines[] = {
        {ZhanQi, TYPE_ZQ}, {ShenBing, TYPE_SB},  {XianYu, TYPE_XY}, {FaQi, TYPE_FQ},
        {LingWu, TYPE_LW}, {LingChong, TYPE_LC}, {LingQi, TYPE_LQ}};
    // The returned function runs after this loop has ended, so it holds its own copy of the line.
    for (auto [one, line] : lines) {
        if (one == goal) return [line] { MountLogic::openMountUI(line); };
    }
    // Goals that are not listed here lead to the first recharge.
    switch (goal) {
    case JiaoSeDengJi: return goAndGainExperience;
    case JingYanFuBen: return [] { Dup::ShowDupByType(DupType::EXP); };
    case WenDingFuBen: return [] { Dup::ShowDupByType(DupType::STRESS); };
    case QiangHuaZhuangBei: return [] { EquipInterface::openEquipUI(EquipPage::strength); };
    case XiangQianBaoShi: return [] { EquipInterface::openEquipUI(EquipPage::stone); };
    case JiangHuBang: return [] { Arena::openArenaUI(); };
    default: return openFirstCharge;
    }
}

// ---- the page

void TargetsPage::build() {
    header_.bind(*top, "top");
    listen<Event::TargetRefresh>(&TargetsPage::refresh);
}

void TargetsPage::onShow() {
    // Only opening the page scrolls to the top; a refresh by an event doesn't call jumpToTop.
    refresh();
    items->jumpToTop();
}

static Claim claimOf(TargetState state) {
    // ActivityCloseed stands for a goal whose award can be claimed now, not for one that is gone.
    return state == ActivityCloseed ? Claim::ready : state == ActivityAlreadGetAward ? Claim::taken : Claim::notYet;
}

static std::string describe(const TargetRow& row, const TargetStatus& status) {
    const char* colour = status.status == ActivityOpening ? "<font color='#ff0000'>" : "<font color='#00ff00'>";
    // This relies on the order of the enum: ZhanQi and all values after it are growth line goals.
    // Their progress is counted in steps but shown as a big step.
    bool isGrowthLineTask = row.target_type >= ZhanQi;
    std::int64_t progress = isGrowthLineTask ? MountDefine::getBigStepByStep(int(status.progress)) : status.progress;
    return strArgSub(row.desc, colour, progress, "</font>");
}

void TargetsPage::refresh() {
    constexpr int textGo = 50407;
    const OpenActivityInfo& info = openActivityInfo();
    int day = master().getCreatePlayerDays();
    std::vector<const TargetRow*> next = info.week().targetsOf(day + 1, showType());
    header_.show(*this, day, next.empty() ? "" : next.front()->name);

    std::vector<ClaimOffer> offers;
    for (const TargetRow* row : info.week().targetsOf(day, showType())) {
        offers.push_back({.id = row->id,
                          .claim = claimOf(info.getItemActivityInfo(row->id).status),
                          .awards = toAwards(row->awards),
                          .take = [id = row->id] { network().sendMsg(CS_ACTIVITY_AWARD{id}); },
                          .go = wayTo(row->target_type)});
    }
    // The step page puts claimable awards first; the other page moves the taken ones to the end.
    offers = showType() == StepRwardUI_ShowType ? readyFirst(std::move(offers)) : takenLast(std::move(offers));
    fillClaims<RewardRow>(*items, std::move(offers), [&info](RewardRow& row, const ClaimOffer& offer) {
        // An offer carries no description, so the row looks its target and the current state up
        // again by id.
        row.desc->setString(describe(info.week().targets().at(offer.id), info.getItemActivityInfo(offer.id)));
        row.goTo->setString(lang(textGo));
    });
}

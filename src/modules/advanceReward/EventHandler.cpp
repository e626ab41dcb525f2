/*
 * Keeps the client's record of step awards and offers it as tabs in the activity hall. The full
 * packet replaces the record, and the answer to a claim changes one award in it. Both then
 * dispatch Event::AdvanceAwardUpdate, with which hallTabs() is registered and on which an open
 * page redraws itself, so the record must be changed before the event is sent.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Helpers.h"
#include "modules/advanceReward/ui/AdvanceRewardUI.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/master/Master.h"
#include "modules/mount/MountEvents.h"
#include "modules/operateActivity/ActivityHall.h"

static AdvanceRewardInfo& rewards() { return kept<AdvanceRewardInfo>(); }

const MountKind* AdvanceReward::growthLineOf(int kind) {
    // Kind 1 is growthLines[0]; with ten lines, 0 and 11 both give nullptr.
    bool isKnown = kind >= 1 && kind <= int(std::size(growthLines));
    return isKnown ? MountDefine::findKind(growthLines[kind - 1]) : nullptr;
}

// ---- the record

static void sortAwards(AdvanceLine& line) {
    // State 0 sorts before 1, then the lower id wins: if 101 is taken and 102 is not, the order
    // becomes 102, 101.
    std::ranges::sort(line.awards, {}, [](const AdvanceAward& award) { return std::pair(award.state, award.id); });
}

void AdvanceRewardInfo::setAdvanceAwardData(std::vector<AdvanceLine> list) {
    lines = std::move(list);
    std::ranges::for_each(lines, sortAwards);
}

void AdvanceRewardInfo::updateAdvanceAwardState(int kind, int awardId, int state) {
    for (AdvanceLine& line : lines) {
        if (line.id != kind) continue;
        for (AdvanceAward& award : line.awards) {
            if (award.id == awardId) award.state = state;
        }
        // The changed state can move the award, so the order has to be restored.
        sortAwards(line);
    }
}

const AdvanceLine* AdvanceRewardInfo::getAdvanceAwardDataByType(int kind) const {
    return findIn(lines, kind, &AdvanceLine::id);
}

bool AdvanceRewardInfo::getHasAdvanceAward(int kind) const {
    const AdvanceLine* line = getAdvanceAwardDataByType(kind);
    return line && std::ranges::any_of(line->awards, AdvanceReward::canTake);
}

static void onSCLoopActivityJinjie(const SC_LOOP_ACTIVITY_JINJIE& packet) {
    rewards().setAdvanceAwardData(packet.list);
    // An empty list doesn't switch the function off; it just sends no notice.
    if (!packet.list.empty()) FuncOpen::notifyFuncStateChange(OPERATE_ACTIVITY, true);
    eventBus().dispatch(Event::AdvanceAwardUpdate{});
}

static void onSCLoopActivityJinjieSucc(const SC_LOOP_ACTIVITY_JINJIE_SUCC& taken) {
    constexpr int textInBag = 50007;
    say(textInBag);
    // State 1 means taken, and canTake() accepts only state 0.
    rewards().updateAdvanceAwardState(taken.kind, taken.awardId, 1);
    eventBus().dispatch(Event::AdvanceAwardUpdate{});
}

// ---- the hall's tabs: one for each growth line with awards

static std::vector<TabInfo> hallTabs() {
    constexpr int textTab = 50104001;
    std::vector<TabInfo> tabs;
    for (const AdvanceLine& line : rewards().lines) {
        const MountKind* kind = AdvanceReward::growthLineOf(line.id);
        if (!kind || line.awards.empty()) continue;
        // Captures the id and not the line, because the next full packet replaces the vector that
        // holds it.
        auto isRed = [id = line.id] {
            return !master().isClosedEntry(ENTRY_ADVANCE_REWARD) && rewards().getHasAdvanceAward(id);
        };
        tabs.push_back({.key = "advance" + std::to_string(line.id),
                        .name = lang(textTab, lang(kind->lineName)),
                        .page = pageKind<AdvanceRewardUI>("welfareHall/AdvanceRewardUISkin"),
                        .isRed = isRed,
                        .argument = line.id});
    }
    return tabs;
}

static const Feature advanceReward("advanceReward", [](Client& client) {
    client.on(onSCLoopActivityJinjie);
    client.on(onSCLoopActivityJinjieSucc);
    activityHall().add<Event::AdvanceAwardUpdate>(hallTabs);
});

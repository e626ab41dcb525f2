/*
 * Connects the two investment offers, InvestPlan and RankFund, to the client. Each server packet
 * overwrites the kept state of its offer and then goes through tellChange, which informs the
 * function list and the listeners. The Feature at the end registers the packet handlers, windows,
 * buttons, badges and opening conditions, and these read the same kept objects.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Badges.h"
#include "modules/battleScene/Hud.h"
#include "modules/firstCharge/FirstCharge.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/invest/Invest.h"
#include "modules/invest/ui/InvestUI.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/vip/Vip.h"

static InvestPlan& plan() { return kept<InvestPlan>(); }

void Invest::openInvestUI() { uiManager().openUI(Screen::InvestUI); }
bool Invest::checkInvestOpen() { return plan().isOpen(); }
bool Invest::checkInvestAward() { return plan().hasAward(); }
bool Invest::checkInvest2Award() { return kept<RankFund>().hasAward(); }

static void tellChange(const Investment& offer, SYSFUNCDEFINE function, InvestState before) {
    constexpr int textBought = 71305;
    FuncOpen::notifyFuncStateChange(function, offer.isOpen());
    // Only the step from state 1 to state 2 counts as a purchase, so a repeated packet with state
    // 2 doesn't announce it again.
    if (before == INVEST_STATE_1 && offer.state == INVEST_STATE_2) {
        say(textBought);
        eventBus().dispatch(Event::InvestStateChange{});
    }
    eventBus().dispatch(Event::InvestUpdate{});
}

// Turns a bit mask into day numbers, the lowest bit being day 1: 5 is binary 101 and gives days 1
// and 3. The unsigned cast lets the sign bit count as plain day 32.
static std::set<int> daysOf(int bits) {
    std::set<int> days;
    for (int day = 1; day <= 32; ++day) {
        if (std::uint32_t(bits) >> (day - 1) & 1) days.insert(day);
    }
    return days;
}

static void onSCInvestData(const SC_INVEST_DATA& data) {
    // exchange keeps the old state for tellChange while storing the new one. The other fields are
    // filled before that call, because its listeners read them.
    InvestState before = std::exchange(plan().state, data.state);
    plan().taken = daysOf(data.awardBits);
    plan().vipTaken = daysOf(data.vipAwardBits);
    // Limits the day to the rows that exist: day 9 of a plan with seven rows becomes 7.
    plan().days = std::min(data.days, int(plan().rows().size()));
    plan().overTime = {data.investOverTime};
    tellChange(plan(), INVEST_PLAN, before);
}

static void onSCInvest2Data(const SC_INVEST2_DATA& data) {
    auto& fund = kept<RankFund>();
    InvestState before = std::exchange(fund.state, data.state);
    auto levels = [](const std::vector<InvestLevel>& list) {
        std::set<int> levels;
        for (const InvestLevel& one : list) levels.insert(one.level);
        return levels;
    };
    fund.taken = levels(data.lvList);
    fund.vipTaken = levels(data.vipList);
    fund.overTime = {data.overTime};
    tellChange(fund, RANKFUND, before);
}

static void onPlayerDataUpdate(const Event::PlayerDataUpdate& update) {
    if (!update.changed(&PlayerData::level)) return;
    // This badge is registered for InvestUpdate and VipStateChange, neither of which a new level
    // raises by itself, so it is refreshed by hand.
    badges().refresh("investplan2");
    const InvestRow* row = conf::invest_data().find(1);
    // The player sees nothing of this reminder: the badges and the page ignore a plan that he hasn't bought.
    bool isReminder = row && plan().state == INVEST_STATE_1 && master().attributes().level == row->lv_max;
    if (isReminder) eventBus().dispatch(Event::InvestUpdate{});
}

// Shines until the offer has been seen, and only while the plan is in state 1.
static bool buttonShines() {
    return !kept<InvestSeen>().isSeen && plan().state == INVEST_STATE_1 && FirstCharge::checkInvestShow();
}

static const Feature invest("invest", [](Client& client) {
    client.on(onSCInvestData);
    client.on(onSCInvest2Data);
    client.hear(onPlayerDataUpdate);
    ScreenEntry window{.layout = WindowUI::layout};
    client.uiManager.add<InvestUI>(Screen::InvestUI, window);
    client.uiManager.add<RankFundUI>(Screen::RankFundUI, window);
    hud().addButton(FUNCBTNDEFINE::INVESTPLAN, {.open = Invest::openInvestUI, .shines = buttonShines});
    hud().addButton(FUNCBTNDEFINE::RANKFUND, {.open = [] { uiManager().openUI(Screen::RankFundUI); }});
    badges().add<Event::InvestUpdate, Event::VipStateChange>("investplan", Invest::checkInvestAward);
    badges().add<Event::InvestUpdate, Event::VipStateChange>("investplan2", Invest::checkInvest2Award);
    funcConditions().openWhile(INVEST_PLAN, Invest::checkInvestOpen);
    funcConditions().openWhile(RANKFUND, [] { return kept<RankFund>().isOpen(); });
});

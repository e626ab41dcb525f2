/*
 * Shows the awards of the group purchase, with one tab for each number of players that must have
 * recharged. A refresh goes from the paid sum to the choice of a tier, then to the tabs and last
 * to the awards, because the later steps read people_. Tapping a tab changes the tier and redraws
 * only the awards. onShow draws the known numbers and then asks for new ones, and GroupBuyRefresh
 * draws the page again.
 */
#include "modules/openActivity/ui/FirstPayGroupUI.h"

#include "config/AwardRow.h"
#include "core/utils/SharedTexts.h"
#include "modules/firstCharge/FirstCharge.h"
#include "modules/item/Award.h"
#include "modules/master/Master.h"
#include "modules/openActivity/ui/RewardRow.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textTier = 85008;

void FirstPayGroupUI::build() {
    header_.bind(*top, "top");
    pay->onClick = [] { master().openRechargeUI(); };
    tabgroup->onChange = [this](RadioButton& tab) {
        int people = std::exchange(people_, tab.getData<int>());
        // Remembers whether the newly chosen tier has nothing to claim, so that chooseTier doesn't
        // leave it at the next refresh. A repeated report of the same tier leaves the mark as it
        // was.
        if (people_ != people) hasChosenEmptyTier_ = !hasAward(people_);
        showAwards();
        items->jumpToTop();
    };
    listen<Event::GroupBuyRefresh>(&FirstPayGroupUI::refresh);
    listen<Event::FIRST_CHARGE_REFRESH_GOLD>(&FirstPayGroupUI::showPaid);
}

void FirstPayGroupUI::onShow() {
    people_ = 0;
    hasChosenEmptyTier_ = false;
    header_.showTime(*this);
    refresh();
    items->jumpToTop();
    network().sendMsg(CS_GO_7DAY_INFO{});  // more players may have recharged
}

void FirstPayGroupUI::showPaid() { moneytxt->setString(std::to_string(master().attributes().dayCharge)); }

static std::vector<const GroupBuyRow*> awardsOfToday() {
    return OpenActivityInfo::week().groupBuy(OpenActivityInfo::getOpenOrMergeDay());
}

std::vector<int> FirstPayGroupUI::tiers() const {
    std::vector<int> tiers;
    for (const GroupBuyRow* row : awardsOfToday()) {
        // Drops only neighbouring repeats, so the rows have to be grouped by num: 10, 10, 20 gives
        // 10 and 20.
        if (tiers.empty() || tiers.back() != row->num) tiers.push_back(row->num);
    }
    return tiers;
}

bool FirstPayGroupUI::hasAward(int people) const {
    return std::ranges::any_of(awardsOfToday(), [people](const GroupBuyRow* row) {
        return row->num == people && openActivityInfo().groupBuyAward(row->id) == REWARD_STATE_GET;
    });
}

// The chosen tier stays while it has an award to claim, or no tier has one. A tier without awards also stays if the
// player has tapped it.
void FirstPayGroupUI::chooseTier() {
    std::vector<int> all = tiers();
    // Replaces the 0 from onShow, and also a tier of yesterday that today's rows don't have.
    if (!all.empty() && !contains(all, people_)) people_ = all.front();
    auto* ready = findIf(all, [this](int people) { return hasAward(people); });
    if (!hasChosenEmptyTier_ && !hasAward(people_) && ready) people_ = *ready;
}

void FirstPayGroupUI::showTabs() {
    std::vector<int> all = tiers();
    for (std::size_t i = 0; auto tab = tabgroup->getChild<RadioButton>("tab" + std::to_string(i + 1)); ++i) {
        tab->setVisible(i < all.size());
        if (!tab->isVisible()) continue;
        // The tab needs its number before it's selected, since onChange reads the tier from it.
        tab->setData(all[i]);
        tab->setString(lang(textTier, all[i]));
        commonUI().setRedDot(*tab, hasAward(all[i]));
        if (all[i] == people_) tab->setSelected(true);
    }
}

// The row's condition: nothing, any recharge, or a certain sum. Each has one text for enough players and one for too
// few.
static std::string describe(const GroupBuyRow& row, int have) {
    constexpr int met[] = {85001, 85002, 85003}, unmet[] = {85005, 85006, 85007};
    // 0 and 1 keep their own texts, and a sum such as 60 becomes 2, the index of the texts for a
    // certain sum.
    int kind = std::clamp(row.acer, 0, 2);
    return lang(row.num <= have ? met[kind] : unmet[kind], row.num, have, row.num, row.acer);
}

void FirstPayGroupUI::refresh() {
    showPaid();
    chooseTier();
    showTabs();
    showAwards();
}

void FirstPayGroupUI::showAwards() {
    const OpenActivityInfo& info = openActivityInfo();
    std::vector<ClaimOffer> offers;
    std::map<int, const GroupBuyRow*> rows;
    for (const GroupBuyRow* row : awardsOfToday()) {
        if (row->num != people_) continue;
        rows[row->id] = row;
        offers.push_back({.id = row->id,
                          .claim = claimOf(info.groupBuyAward(row->id)),
                          .awards = conf::awardsOf(row->award),
                          .take = [id = row->id] { network().sendMsg(CS_GO_7DAY_AWARD{id}); },
                          .whyNot = [] { refuse(texts::cannotClaimYet); }});
    }
    // Until the number of players is known it counts as 0.
    fillClaims<RewardRow>(
        *items, readyFirst(std::move(offers)),
        [rows, have = info.groupBuy ? info.groupBuy->num : 0](RewardRow& row, const ClaimOffer& offer) {
        row.desc->setString(describe(*rows.at(offer.id), have));
    });
}

/*
 * Draws the plan and the fund with one page class, which asks offer() for the state and the rows.
 * refresh chooses between the sale and the award pages; events about the purchase, the awards, the
 * VIP level or the player's level lead there or to refreshPages, which redraws in place. Buying
 * and taking only send a request, and the page changes when such an event arrives. Tabs, arrows
 * and turns of the view itself all go through choose.
 */
#include "modules/invest/ui/InvestUI.h"

#include "core/dialogs/TipsUI.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/Hud.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/invest/Invest.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/vip/Vip.h"
#include "protocol/PlayerProtocol.h"

static constexpr float betweenCells = 16;

static std::string nameOf(InvestType type, const InvestAwardRow& row) {
    constexpr int textOfDay = 130421, textOfLevel = 135148;
    return type == InvestType::plan ? lang(textOfDay, row.day) : lang(textOfLevel, row.lv);
}

WindowData InvestUI::getWindowData() {
    constexpr int textPlan = 71302, textFund = 135147;
    return {.page = pageKind<InvestPage>("invest/InvestPageSkin"),
            .name = lang(type() == InvestType::plan ? textPlan : textFund),
            .bg = "ui/jpg/com.touzijihuabg.jpg"};
}

void InvestPage::build() {
    constexpr int textHowItPays = 130420, textInvest = 130422;
    desc->setString(lang(textHowItPays));
    btnBuy->setString(lang(textInvest));
    btnBuy->onClick = [this] { buy(); };
    btnLeft->onClick = [this] { choose(chosen_ - 1); };
    btnRight->onClick = [this] { choose(chosen_ + 1); };
    pages->setUnitNum(Investment::maxRows);
    // A turn of the view itself ends in choose as well, so that tabs and arrows follow it.
    pages->on<Event::FlipUnitEvent>([this](const auto& turned) { choose(turned.currentUnit); });
}

void InvestPage::onShow(InvestType type) {
    type_ = type;
    // Marked before the buttons are refreshed, so that the plan's button stops shining.
    kept<InvestSeen>().isSeen = true;
    hud().refreshButtons();
    // A purchase swaps the two halves of the page, so it needs the full refresh. The other events
    // keep the chosen page.
    listen<Event::InvestStateChange>(&InvestPage::refresh);
    listen<Event::InvestUpdate, Event::VipStateChange>(&InvestPage::refreshPages);
    listen<Event::PlayerDataUpdate>([this](const Event::PlayerDataUpdate& update) {
        if (update.changed(&PlayerData::level)) refreshPages();
    });
    refresh();
}

void InvestPage::refresh() {
    rows_ = offer().rows();
    bool isOnOffer = offer().state != INVEST_STATE_2;
    before->setVisible(isOnOffer);
    after->setVisible(!isOnOffer);
    if (isOnOffer) showSale();
    else showPages();
}

// ---- the sale

struct InvestPage::Goods : Bound {
    Child<Label> name{this, "name"};
    Child<ItemGrid> good1{this, "good1"}, good2{this, "good2"};
};

// Can run again while the page is open, so hidden cards and cells are set anew too.
void InvestPage::showSale() {
    constexpr int textTimeLeft = 71310;
    const InvestRow* row = conf::invest_data().find(1);
    price->setString(std::to_string(row ? row->gold : 0));
    SYSFUNCDEFINE function = type_ == InvestType::plan ? INVEST_PLAN : RANKFUND;
    // From one day on, the text names days, hours and minutes; below that, timeLeft writes it.
    auto text = [](double seconds) {
        Time::DHMS left = Time::getDHMSByTime(seconds);
        return left.days > 0 ? lang(textTimeLeft, left.days, left.hours, left.minutes) : timeLeft(seconds);
    };
    auto end = [this, function] {
        lblTime->setString(lang(texts::activityOver));
        disable(*btnBuy, [] { refuse(texts::activityOver); });
        // Without a purchase the function closes with the sale. After one it must stay open for
        // the awards.
        if (offer().state == INVEST_STATE_1) FuncOpen::notifyFuncStateChange(function, false);
    };
    // Enabled before the countdown, whose end disables the button. The other way round, a sale
    // that is already over could leave it enabled.
    enable(*btnBuy);
    countdown(*this, *lblTime, offer().overTime, {.text = text, .onEnd = end});
    for (std::size_t i = 0; i < Investment::maxRows; ++i) {
        auto& card = *before->find<Control>("card" + std::to_string(i + 1));
        card.setVisible(i < rows_.size());
        if (i >= rows_.size()) continue;
        Goods& goods = rowOf<Goods>(card);
        Awards awards = awardsFor(master().attributes().sex, rows_[i]->award);
        goods.name->setString(nameOf(type_, *rows_[i]));
        // k walks along with the cells: with a single award, good1 shows it and good2 is hidden.
        for (std::size_t k = 0; ItemGrid * cell : {goods.good1.get(), goods.good2.get()}) {
            cell->setVisible(k < awards.size());
            if (k < awards.size()) cell->show(awards[k]);
            ++k;
        }
    }
}

// Asks first and pays on confirmation. The sale is checked here and again through validWhileSame,
// as it can end while the question is open.
void InvestPage::buy() {
    constexpr int textAskToInvest = 71308;
    const InvestRow* row = conf::invest_data().find(1);
    if (!row || !offer().isOnSale()) return refuse(texts::activityOver);
    // Type and price are copied, so that the payment doesn't depend on what the page shows by
    // then.
    auto pay = [type = type_, gold = row->gold] {
        if (!master().checkGold(gold)) return;
        if (type == InvestType::plan) network().sendMsg(CS_INVEST{});
        else network().sendMsg(CS_INVEST2{});
    };
    showTips(scope(), {.text = lang(textAskToInvest, row->gold),
                       .validWhileSame = [this] { return offer().isOnSale(); },
                       .title = lang(texts::hint),
                       .key = "closeInvest",
                       .thing = type_ == InvestType::plan ? "plan" : "fund",
                       .price = row->gold,
                       .confirm = pay});
}

// ---- the pages

struct InvestPage::Column : ClaimRow {
    Column() : ClaimRow({.glow = effects::stateLight}) {}
    Child<Label> name{this, "name"};
};

void InvestPage::showPages() {
    for (std::size_t i = 0; i < Investment::maxRows; ++i) {
        auto& tab = *after->find<Control>("top/tab" + std::to_string(i + 1));
        tab.setVisible(i < rows_.size());
        if (i >= rows_.size()) continue;
        if (auto number = tab.getChild<Label>("number"))
            number->setString(std::to_string(offer().dayOrLevelOf(*rows_[i])));
        onTap(tab, [this, page = int(i) + 1] { choose(page); });
    }
    // Page 0 is none, so choose doesn't return early when the page to open was also the last one
    // chosen.
    chosen_ = 0;
    choose(std::max(1, offer().reachedRows()));
    refreshPages();
}

void InvestPage::refreshPages() {
    bool isBought = offer().state == INVEST_STATE_2 && !after->isVisible();  // bought while the connection was lost
    if (isBought || rows_ != offer().rows()) return refresh();               // a merged server's fund has other rows
    if (!after->isVisible() || rows_.empty()) return;
    // The bar runs from the first tab to the last, so it has one step fewer than there are rows:
    // with 7 rows and 3 reached it stands at 100 * 2 / 6 = 33. The minimum of 1 avoids a division
    // by zero with a single row.
    int reached = offer().reachedRows(), steps = std::max(1, int(rows_.size()) - 1);
    progress->setPercent(100 * std::max(0, reached - 1) / steps);
    for (int page = 1; page <= int(rows_.size()); ++page) {
        auto image = after->find<Image>("top/tab" + std::to_string(page) + "/image");
        if (image) image->setSpriteFrameByName(page <= reached ? "InvestAfterUI.tabImg" : "InvestAfterUI.tabRedImg");
        drawPage(page);
    }
    showChoice();
}

void InvestPage::choose(int page) {
    // Stops at both ends, and also ends the round trip if selectUnit reports its turn back through
    // FlipUnitEvent.
    if (page == chosen_ || page < 1 || page > int(rows_.size())) return;
    chosen_ = page;
    if (pages->currentUnit() != page) pages->selectUnit(page, 0);
    showChoice();
}

void InvestPage::showChoice() {
    for (int i = 1; i <= int(rows_.size()); ++i) {
        after->find("top/tab" + std::to_string(i) + "/light")->setVisible(i == chosen_);
    }
    btnLeft->setVisible(chosen_ > 1);
    btnRight->setVisible(chosen_ < int(rows_.size()));
    // On the first page the range is 1 to 0, so the left dot stays off.
    commonUI().setRedDot(*btnLeft, offer().hasAward(1, chosen_ - 1));
    commonUI().setRedDot(*btnRight, offer().hasAward(chosen_ + 1));
}

void InvestPage::drawPage(int page) {
    Control* unit = pages->unit(page);
    auto content = unit ? unit->getChild<Control>("page") : nullptr;
    if (!content) return;
    const InvestAwardRow& row = *rows_[std::size_t(page - 1)];
    drawColumn(*content->find<Control>("ordinary"), row, InvestAward::ordinary);
    drawColumn(*content->find<Control>("vip"), row, InvestAward::vip);
}

void InvestPage::drawColumn(Control& column, const InvestAwardRow& row, InvestAward kind) {
    bool isVip = kind == InvestAward::vip;
    bool isBarred = isVip && vipInfo().getVipLv() < vipLevelForAwards;
    auto& shown = rowOf<Column>(column);
    shown.name->setString(nameOf(type_, row));
    // Copies the values it needs, since the tap comes after this call has ended. The plan is
    // claimed by day and the fund by the row's id, as the server looks them up.
    auto take = [type = type_, id = row.id, day = row.day, kind] {
        if (type == InvestType::plan) network().sendMsg(CS_INVEST_AWARD{day, kind});
        else network().sendMsg(CS_INVEST2_AWARD{id, kind});
    };
    ClaimOffer award{.id = row.id,
                     .claim = offer().claimOf(row, kind),
                     .awards = isVip ? toAwards(row.vip_award) : awardsFor(master().attributes().sex, row.award),
                     .take = take,
                     .whyNot = [] { refuse(texts::cannotClaimYet); }};
    // Only a player below the VIP level gets the way to the VIP window; this window closes first.
    if (isBarred)
        award.go = [this] {
            uiManager().closeUI(type_ == InvestType::plan ? Screen::InvestUI : Screen::RankFundUI);
            Vip::openVipUI(vipLevelForAwards);
        };
    shown.show(award);
    centre(shown.cells(), betweenCells);
}

/*
 * Runs the windows of both siege merchants through one shared base. Opening a window drops the old
 * offer and asks the server for the level; refreshUI() of the derived class then gathers prices
 * and values into an Offer, which showOffer() stores and draws. The three price updates can also
 * run alone later. Clicks on the buttons lead to requests to the server or to a question first,
 * and the derived classes supply the requests and the reasons to refuse.
 */
#include "modules/attackCity/ui/AttackCityExhangeUI.h"

#include "config/CompanionRow.h"
#include "core/dialogs/TipsUI.h"
#include "core/dialogs/ValidWhileSame.h"
#include "core/net/Network.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/attackCity/AttackCityInfo.h"
#include "modules/attackCity/SiegeScreens.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

using namespace AttackCityDefine;

static constexpr int carPortrait = 2511101, towerPortrait = 2511102;
// where the portrait stands, as a fraction of the panel's height
static constexpr float carStands = 0.3f, towerStands = 0.12f;
static constexpr const char *enoughColor = "00ff00", *tooLittleColor = "ff0000";

// ---- for both merchants

void SiegeMerchantUI::build() {
    imgTitleCar->setVisible(!isOfDefenders());
    imgTitleArrow->setVisible(isOfDefenders());
    auto portrait = createEffect(*panCarBg, isOfDefenders() ? towerPortrait : carPortrait, "portrait", Loop::yes);
    portrait->setPosition(panCarBg->innerPoint(0.5f, isOfDefenders() ? towerStands : carStands));
    panTitle->find("car")->setVisible(!isOfDefenders());
    panTitle->find("tower")->setVisible(isOfDefenders());
    exchangeByGold->onClick = [this] { buyForGold(); };
    exchangeByRes->onClick = [this] { exchange(PAY_RESOURCE); };
    upgrade->onClick = [this] { requestUpgrade(); };
}

// The old offer goes before the new request, so a reopened window shows no outdated prices and the
// price updates return early until showOffer() has run.
void SiegeMerchantUI::onShow() {
    offer_.reset();
    units->setVisible(false);
    panTitle->setVisible(false);
    askForLevel();
}

// offer_ has to be set first: showValues() reads it without a check, and the three updates do
// nothing while it is empty.
void SiegeMerchantUI::showOffer(Offer offer) {
    offer_ = std::move(offer);
    units->setVisible(true);
    panTitle->setVisible(true);
    showValues();
    updateExchangeGoldState();
    updateExchangeResState();
    updateUpgradeState();
}

void SiegeMerchantUI::showValues() {
    constexpr int textStrength = 6185, textLife = 50106003;
    txtAtt1Name->setString(lang(textStrength));
    txtAtt1Val->setString(offer_->now.atk);
    txtAtt1AddVal->setString(offer_->next.atk);
    txtAtt2Name->setString(lang(textLife));
    txtAtt2Val->setString(offer_->now.maxHp);
    txtAtt2AddVal->setString(offer_->next.maxHp);
    rtCarSkill->setString(offer_->skill);
    // At the highest level there is no next step, so the increases, the reputation price and the
    // upgrade button are hidden: level 3 of 3 gives false, level 2 of 3 gives true.
    bool mayRise = offer_->level < offer_->highest;
    DisplayObject* upgradeParts[] = {txtAtt1AddVal.get(), txtAtt2AddVal.get(), imgRise1.get(),
                                     imgRise2.get(),      upgrade.get(),       rtReputation.get()};
    for (DisplayObject* part : upgradeParts) part->setVisible(mayRise);
    // Both kinds can be switched alike, because build() has already hidden the parent of the kind
    // that doesn't belong to this side.
    for (int level = 1; level <= 3; ++level) {
        for (const char* kind : {"car/car", "tower/arrow"})
            panTitle->find(kind + std::to_string(level))->setVisible(level == offer_->level);
    }
}

static void showPrice(RichText& line, int text, std::int64_t cost, bool hasEnough) {
    line.setString(lang(text, hasEnough ? enoughColor : tooLittleColor, cost));
}

// A reason of 0 means that nothing stands in the way. Otherwise the disabled button still answers
// a click, by giving the reason to refuse().
static void enableUnless(Button& button, int reason) {
    if (reason == 0) enable(button);
    else disable(button, [reason] { refuse(reason); });
}

void SiegeMerchantUI::updateExchangeGoldState() {
    constexpr int textCost = 6164;
    if (!offer_) return;
    const PlayerData& own = master().attributes();
    // Bound and ordinary gold count together, as in buyForGold(): 30 bound and 80 ordinary are
    // enough for a price of 100.
    showPrice(*rtBindGoldCost, textCost, offer_->gold, own.gold + own.bindGold >= offer_->gold);
    // The reason from whyNotNow() wins over the one for gold. Too little gold is no reason here:
    // the button stays enabled so that buyForGold() can offer to recharge.
    enableUnless(*exchangeByGold, whyNotNow() ? whyNotNow() : whyNotForGold());
}

void SiegeMerchantUI::updateExchangeResState() {
    constexpr int textCost = 6165;
    if (!offer_) return;
    // Without a trace the player counts as having 0 resources, so a price above 0 is shown as too
    // high.
    const std::optional<SiegeTrace>& trace = attackCityInfo().traceMyInfoCache;
    bool hasEnough = offer_->resource <= (trace ? trace->sourceVal : 0);
    showPrice(*rtResCost, textCost, offer_->resource, hasEnough);
    enableUnless(*exchangeByRes, whyNotNow() ? whyNotNow() : hasEnough ? 0 : STR_RES_NOT_ENOUGH);
}

void SiegeMerchantUI::updateUpgradeState() {
    constexpr int textCost = 6166;
    if (!offer_) return;
    bool hasEnough = offer_->upgrade <= guildInfo().getReputationVal();
    // Being a guild's master isn't enough. His guild must hold this very side; a helping guild has
    // another camp, such as ASSIST_HOLD.
    bool isLeader = master().attributes().guildPosition == GUILD_POSITION_MAST && attackCityInfo().getMyCamp() == side_;
    showPrice(*rtReputation, textCost, offer_->upgrade, hasEnough);
    int notLeader = isOfDefenders() ? STR_ONLY_HOLD_MASTER : STR_ONLY_ATTACK_MASTER;
    enableUnless(*upgrade, !isLeader ? notLeader : hasEnough ? 0 : STR_REPUTATION_NOT_ENOUGH);
}

// The question whether to spend gold can be turned off, but not the offer to recharge.
void SiegeMerchantUI::buyForGold() {
    constexpr int textToRecharge = 39002, textSpendGold = 6167, textExchange = 6170;
    const PlayerData& own = master().attributes();
    // For a price of 100, a player with 100 bound gold buys without a question, one with 30 bound
    // and 80 ordinary is asked first, and one with 30 and 50 is sent to recharge.
    if (own.bindGold >= offer_->gold) return exchange(PAY_GOLD);
    Tips tips{.validWhileSame = [this] { return offer_->gold; }, .title = lang(texts::hint), .no = lang(texts::no)};
    if (own.bindGold + own.gold < offer_->gold) {
        tips.text = lang(texts::tooLittleGold);
        tips.yes = lang(textToRecharge);
        tips.confirm = [] { master().openRechargeUI(); };
    } else {
        tips.text = lang(textSpendGold);
        tips.yes = lang(textExchange);
        // The two merchants use different keys, so that the question can be turned off for one and
        // still be asked by the other.
        tips.key = isOfDefenders() ? "exchangeArrowByGold" : "exchangeCarByGold";
        tips.price = offer_->gold;
        tips.confirm = [this] { exchange(PAY_GOLD); };
    }
    showTips(scope(), std::move(tips));
}

// ---- chariots

// Closes once the player has a chariot, even if the answer was lost with the connection.
void AttackCityExhangeUI::onShow() {
    SiegeMerchantUI::onShow();
    // The watched value starts as true and turns false when a chariot is gained, which closes the
    // window. For a player who had one on opening it stays true, so the window stays open.
    closeOnceChanged(*this,
                     [hadOne = attackCityInfo().boShiftShape] { return hadOne || !attackCityInfo().boShiftShape; });
}

void AttackCityExhangeUI::refreshUI(int worldLevel, int level) {
    constexpr int textSkill = 6163;
    // Kept for onShoneCarLvUpdate(), which brings only the new level.
    worldLevel_ = worldLevel;
    int highest = maxCarLevel(worldLevel);
    const TransformationRow* now = carOf(worldLevel, level);
    // The limit keeps the lookup inside the table: at the highest level, next is the same row as
    // now.
    const TransformationRow* next = carOf(worldLevel, std::min(level + 1, highest));
    if (!now || !next) return;
    const std::vector<std::int64_t>& costs = warRow().upgrade_cost;
    // The first cost belongs to the step from level 1, so level 2 reads costs[1]. A level outside
    // the list gets 0.
    std::int64_t upgrade = level >= 1 && level <= std::ssize(costs) ? costs[std::size_t(level - 1)] : 0;
    showOffer({.gold = warRow().exchange_gold,
               .resource = warRow().exchange_res,
               .upgrade = upgrade,
               .level = level,
               .highest = highest,
               .now = {now->attack, now->hp_max},
               .next = {next->attack, next->hp_max},
               .skill = lang(textSkill, now->skilldes)});
}

void AttackCityExhangeUI::askForLevel() { network().sendMsg(CS_ATTACK_CITY_STONE_CAR_LV{}); }
void AttackCityExhangeUI::requestUpgrade() { network().sendMsg(CS_ATTACK_CITY_STONE_CAR_LV_UP{}); }
int AttackCityExhangeUI::whyNotNow() { return attackCityInfo().boShiftShape ? STR_CANNOT_SHIFT_TWICE : 0; }

void AttackCityExhangeUI::exchange(Payment payment) {
    // Checked again when sending, since the player may confirm the question about gold long after
    // the button was last updated.
    if (int reason = whyNotNow()) return refuse(reason);
    network().sendMsg(CS_ATTACK_CITY_EXCHANGE{payment});
}

// ---- towers

void AttackCityArrowTowerUI::refreshUI(const SC_ATTACK_CITY_ARROW_INFO& packet) {
    constexpr int textSkill = 6111, highest = 3;
    const TowerPrices* row = towerPrices(packet.worldLevel);
    // Without a row for this world level the default prices apply, and highest becomes 1 below, so
    // no upgrade is offered.
    TowerPrices prices = row ? *row : TowerPrices{};
    // std::exchange stores the new count and returns the old one, so each packet is compared with
    // the one before: a change from 1 to 2 means a purchase with gold. The count is stored even
    // when no offer is shown yet; hasOffer() keeps the first answer after opening from closing the
    // window.
    bool hasPaid = packet.goldTimes > std::exchange(goldTimes_, packet.goldTimes);
    if (hasOffer() && hasPaid) return closeUI();  // the answer was lost with the connection
    showOffer({.gold = prices.rate1,
               .resource = prices.rate2,
               .upgrade = packet.level == 1   ? prices.upgrade_rate1
                          : packet.level == 2 ? prices.upgrade_rate2
                                              : 0,
               .level = packet.level,
               .highest = row ? highest : 1,
               .now = packet.now,
               .next = packet.next,
               .skill = lang(textSkill)});
}

void AttackCityArrowTowerUI::askForLevel() { network().sendMsg(CS_ATTACK_CITY_ARROW_INFO{}); }
void AttackCityArrowTowerUI::requestUpgrade() { network().sendMsg(CS_ATTACK_CITY_ARROW_LV_UP{}); }
void AttackCityArrowTowerUI::exchange(Payment payment) { network().sendMsg(CS_ATTACK_CITY_ARROW_EXCHANGE{payment}); }
// Uses the count from the latest packet. The limit concerns gold only, so resources can still pay
// once it is reached.
int AttackCityArrowTowerUI::whyNotForGold() {
    return goldTimes_ >= ARROW_EXCHANGE_MAX_TIMES ? STR_ARROW_GOLD_TIMES_MAX : 0;
}

/*
 * Tells a dead player who killed him and where the killer was ahead, and lets him ask to be
 * revived here or at home. onShow() fixes the moment of death, and a tick of a tenth of a second
 * runs updateTimes(), which derives button texts, locks and the countdown from the seconds since
 * then. Taps, the countdown's end and the automatic revival meet in askRelive(), which sends a
 * request and changes nothing about the player himself. So the panel stays until the handler of
 * the server's answer closes it, or checkClose() finds him alive.
 */
#include "modules/death/BattleDeadUI.h"

#include "config/ItemDefine.h"
#include "core/Client.h"
#include "core/base/TapMeaning.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "modules/master/Bag.h"
#include "modules/master/Figures.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerState.h"
#include "modules/onHook/OnHook.h"
#include "modules/shop/Shop.h"
#include "modules/swordCompare/SwordCompare.h"
#include "protocol/AttackCityProtocol.h"
#include "protocol/MapProtocol.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/define/ScreenDefine.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/FigurePortrait.h"

static constexpr int textKilledBy = 69538, textWeakerBy = 69539, textRevivesIn = 69540, textNotWeaker = 100097;
static constexpr int textHere = 100093, textHereIn = 100094, textAtHome = 100095, textAtHomeIn = 100096;
static constexpr int textInCamp = 50108003, textInCampIn = 50108004, textRevivesInCampIn = 50108002;
static constexpr int textFallsBack = 100984;
static constexpr double answerSeconds = 3;  // the buttons wait this long for an answer

// In what the killer was stronger, by `deathType`: a growth line or the equipment.
struct Advantage {
    // Text id for lang(), put into the sentence about the killer's lead.
    int name;
    // Null in the last entry, the equipment; updateFeature() then shows the player's portrait
    // instead of a model.
    std::int64_t PlayerData::* figure = nullptr;
    const FigureRow* (*row)(std::int64_t) = nullptr;
};
// The table's order carries the meaning: deathType 2 is advantages[0], the ride, and 7 is
// advantages[5], the equipment. An entry put in between would shift all types after it.
static constexpr int firstAdvantageType = 2;
static constexpr Advantage advantages[] = {
    {15100, &PlayerData::rideFigure, getRideFigureConfig},       {15101, &PlayerData::wingFigure, getWingFigureConfig},
    {15102, &PlayerData::extkungFigure, getExtkungFigureConfig}, {15103, &PlayerData::armsFigure, getArmsFigureConfig},
    {15105, &PlayerData::petFigure, getPetFigureConfig},         {15106},
};

// Empty if the shop has no gold price; reviving here then takes a potion.
static std::optional<std::int64_t> potionPrice() { return Shop::getPrice(ItemTId::Relive).gold; }

void BattleDeadUI::build() {
    hold->onClick = [this] { onHold(); };
    home->onClick = [this] { askRelive(BattleDefine::RELIVE_AT_HOME); };
    swordcomparetip->setString(lang(textFallsBack));
}

void BattleDeadUI::onShow(const std::string& killerName, int deathType, std::int64_t fightDiff, std::int64_t) {
    using namespace BattleDefine;
    requireReading(*this);
    bool isSiege = currentMapType() == MAP_TYPE_CITY_BATTLE;
    // Moved back by the time already spent dead, so a panel that opens 20 seconds after the death
    // counts down from 30, not from 50.
    diedAt_ = timers().now() - secondsSinceDeath();
    // In a siege each way to revive has its own wait, counted from the death; elsewhere 0 leaves
    // both buttons open from the start.
    reviveHereFrom_ = isSiege ? AttackCityDefine::RELIVE_HERE_WAIT : 0;
    homeFrom_ = isSiege ? AttackCityDefine::RELIVE_HOME_WAIT : 0;
    askAgainFrom_ = covered_ = 0;
    hasTimedOut_ = false;

    title->setString(richLang(textKilledBy, killerName));
    ladyIsLost->setVisible(master().state().diedEscorting);  // the player should know this before paying
    updateCost();
    updateFeature(deathType, fightDiff);
    updateTimes();

    // A question in front of the panel stops the countdown, but not for somebody who has left.
    constexpr double betweenLooks = 0.1, longestPause = 60;
    // While the panel is covered, covered_ grows as fast as the clock, so the seconds left stand
    // still. After 60 covered seconds it stops growing and the countdown goes on, even under an
    // open question: at the latest 50 + 60 = 110 seconds after the death.
    every(betweenLooks, [this] {
        if (uiManager().isCovered(*this) && covered_ < longestPause) covered_ += betweenLooks;
        updateTimes();
    });
    listen<Event::BagRefresh>(&BattleDeadUI::updateCost);
    listen<Event::EnterGameEnd>(&BattleDeadUI::checkClose);
    // The setting is read when the half second is over, not when the panel opens.
    after(0.5, [this] {
        if (onHook().getAutoRelive()) askRelive(RELIVE_AT_HOME);
    });
}

// The player may have been revived while the connection was lost.
void BattleDeadUI::checkClose() {
    if (master().attributes().hp > 0) closeUI();
}

// A potion goes before gold, so the price is hidden while the player has one. `price` lies inside
// `gold`, so the 0 that stands in for a missing price isn't seen.
void BattleDeadUI::updateCost() {
    bool hasPotion = Bag::getCntByItemTId(ItemTId::Relive) > 0;
    item->setVisible(hasPotion);
    gold->setVisible(!hasPotion && potionPrice());
    price->setString("×" + std::to_string(potionPrice().value_or(0)));
}

void BattleDeadUI::updateFeature(int deathType, std::int64_t fightDiff) {
    const PlayerData& player = master().attributes();
    // Types outside the table are allowed: 99 gives index 97, which isn't below 6, so the name
    // stays empty and the portrait is shown.
    bool isKnown = deathType >= firstAdvantageType && deathType - firstAdvantageType < std::ssize(advantages);
    const Advantage* advantage = isKnown ? &advantages[deathType - firstAdvantageType] : nullptr;
    fight->setString(fightDiff > 0 ? richLang(textWeakerBy, advantage ? lang(advantage->name) : "", fightDiff)
                                   : richLang(textNotWeaker));

    feature->removeAllChildren();
    // This is the player's own figure in the line where the killer was ahead. It may be 0, or have
    // no row; both lead to the portrait below.
    const FigureRow* figure = advantage && advantage->figure && player.*advantage->figure
                                  ? advantage->row(player.*advantage->figure)
                                  : nullptr;
    if (figure && figure->show_id) {
        EffectCallbacks callbacks{.onLoaded = [this](EffectAnimation& model) { fitInto(*feature, model); }};
        feature
            ->add(EffectManager::createEffectById("featureeffect", figure->show_id, ResourceLoader::PRIORITY_UI,
                                                  callbacks))
            ->playAnimation(Loop::yes);
        return;
    }
    Ref<FigurePortrait> himself = feature->add(createFigurePortrait());
    himself->updateFigure(player.dressId, player.armsFigure);
    fitInto(*feature, *himself);
}

void BattleDeadUI::updateTimes() {
    double now = timers().now() - diedAt_;
    auto show = [&](Button& button, double from, int text, int textIn) {
        // Beyond the wait the text has no number. Before it, 2.6 seconds left give ceil(2.6) - 1 =
        // 2, and the last second shows 0.
        button.setString(now < from ? lang(textIn, int(std::ceil(from - now)) - 1) : lang(text));
        // A button is locked by its own wait or by a request still awaiting its answer, whichever
        // ends later; the text follows the wait alone.
        bool locked = now < std::max(from, askAgainFrom_);
        if (locked) disable(button);
        else enable(button);
    };
    show(*hold, reviveHereFrom_, textHere, textHereIn);
    bool revivesInCamp = MapTypeUtil::isOnBattlefield() || MapTypeUtil::isInGuildHome();
    show(*home, homeFrom_, revivesInCamp ? textInCamp : textAtHome, revivesInCamp ? textInCampIn : textAtHomeIn);

    bool isInTower = currentMapType() == BattleDefine::MAP_TYPE_BUEL_HUASHAN;
    swordcomparetip->setVisible(isInTower && SwordCompare::fallsBackAtDeath());

    // Covered time is given back: 20.3 seconds after the death, 5 of them covered, leave ceil(50 -
    // 20.3 + 5) = 35. The tick goes on after the timeout, hence the lower bound of 0.
    int left = std::max(0, int(std::ceil(BattleDefine::AUTO_HOME_RELIVE_TIME - now + covered_)));
    autoHome->setString(lang(revivesInCamp ? textRevivesInCampIn : textRevivesIn, left));
    // The flag must be set before askRelive(), because that calls updateTimes() again while `left`
    // is still 0 and would otherwise recurse without end.
    if (left == 0 && !std::exchange(hasTimedOut_, true)) askRelive(BattleDefine::RELIVE_AT_HOME);
}

// The server decides whether a potion or its price is taken.
void BattleDeadUI::onHold() {
    // Refusing here sends nothing and locks nothing, so the way home can still be tapped at once.
    bool mayBuy = potionPrice() && master().attributes().gold >= *potionPrice();
    if (Bag::getCntByItemTId(ItemTId::Relive) == 0 && !mayBuy) return refuse(texts::noGold);
    askRelive(BattleDefine::RELIVE_IN_PLACE);
}

void BattleDeadUI::askRelive(BattleDefine::ReliveType where) {
    // Locks both buttons: a request 12 seconds after the death bars another tap until second 15.
    // If no answer has come by then, the player can ask again.
    askAgainFrom_ = timers().now() - diedAt_ + answerSeconds;
    network().sendMsg(CS_PLAYER_RELIVE{where});
    // Locks the buttons now instead of at the next tick, so a quick second tap sends no second
    // request.
    updateTimes();
}

/*
 * Shows a wheel of ten prizes, the prices of one draw and of ten, and the turning pointer that
 * leads to a prize. refreshView() fills in the prizes and requests the panel data, with which
 * refreshLuckyPanel() updates the pool, the boxes and the costs. A draw goes from requestDraw() to
 * startRollReward(); then spin() turns the pointer in ticks until comeToRest() takes over with an
 * engine action, which ends in stopRollRewardAni(). The pointer is moved through turnTo(), which
 * keeps the highlighted sector in step with it.
 */
#include "modules/festivalGames/ui/LuckyTurnplateUI.h"

#include "core/Client.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/festivalGames/ui/PrizeMarks.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/Bag.h"

static constexpr int sectors = 10;
static constexpr float sectorAngle = 360.f / sectors;
static constexpr double secondsPerTick = 0.01;
// The pointer gains 2 degrees per tick, so it reaches full speed at the tenth tick, after about
// 0.1 seconds.
static constexpr float SCROLL_PER_ACCESS = 2;       // degrees per tick that the pointer gains each tick
static constexpr float SCROLL_SPEED_MAX = 20;       // degrees per tick
static constexpr float SCROLL_ONE_WAITTIME = 0.5f;  // seconds at full speed
static constexpr float SCROLL_TOP_TIME = 0.5f;      // seconds at rest; braking takes six times that

static WheelState& wheelRecord() { return festivalGames().wheel; }

void LuckyTurnplateUI::build() {
    pointer->setAnchorPointInplace(0.5f, 0.5f);
    select->setAnchorPointInplace(0.5f, 0);
    pool = LabelBMFont::createWithLabel(*pool, "LuckyNumber");
    pool->setHAlign();
    column_.build(*right, game_);
    // Only startRollReward() shows this layer, so a tap on it always means that the player wants
    // to see the prizes now.
    clickLayer_ = addTouchLayer(*this, [this] { stopRollRewardAni(); });
    showCaption(*one, "one", GameText::one);
    showCaption(*ten, "ten", GameText::ten);
    showCaption(*check, "record", GameText::records);
    wire({*one, *ten, *check, *skip, *tick}, [] { network().sendMsg(CS_LUCKY_LOGS{}); });
    help->onClick = [this] {
        constexpr int textRules = 100851;
        const WheelState& info = wheelRecord();
        showHelp(lang(GameText::help), lang(textRules, info.initFreeTime, info.poolInitGold), help.get());
    };
}

void LuckyTurnplateUI::addEvents() {
    listen<Event::LuckyTurnplateData>(&LuckyTurnplateUI::refreshView);
    listen<Event::LuckyTurnplatePanelData>(&LuckyTurnplateUI::refreshLuckyPanel);
    listen<Event::PurseRefresh>(&LuckyTurnplateUI::refreshCostTypeView);
}

// ---- the page's data

void LuckyTurnplateUI::refreshView() {
    // A refresh during a draw would hide the layer that takes the tap for ending the animation.
    if (!record().isRunning() || isDrawing()) return;
    const WheelState& info = wheelRecord();
    showPrizes(cellsOf(*award, "item"), info.rewardList);
    money02->setVisible(info.goldType != GoldType::gold);
    clickLayer_->setVisible(false);
    refreshPointerSelect();
    refreshCostTypeView();
    network().sendMsg(CS_LUCKY_PANEL{});
}

void LuckyTurnplateUI::refreshLuckyPanel() {
    constexpr double countSeconds = 1;
    FestivalInterface::playScrollNumAni(*pool, poolShown_, double(wheelRecord().poolGold), countSeconds);
    // Set at once, not when the counting ends, so the next count starts from this number.
    poolShown_ = double(wheelRecord().poolGold);
    column_.refresh();
    refreshCostTypeView();
    refreshRedDots();
}

void LuckyTurnplateUI::Cost::show(const FestivalGameState& record, std::int64_t gold, std::int64_t medalsHad,
                                  int medalsNeeded) {
    // Medals come before gold: with 3 medals and 1 needed, the medals are shown as "3/1" and the
    // price is hidden. Both parts are filled in either way.
    bool byMedals = medalsHad >= medalsNeeded;
    money->setVisible(!byMedals);
    medal->setVisible(byMedals);
    medals->setString(std::to_string(medalsHad) + "/" + std::to_string(medalsNeeded));
    icon->setSpriteFrameByName(record.moneyIcon());
    showPrice(*price, gold, record.canPay(gold));
}

void LuckyTurnplateUI::refreshCostTypeView() {
    const WheelState& info = wheelRecord();
    std::int64_t medals = Bag::getCntByItemTId(wheelMedal);
    bool isFree = info.freeTime > 0;
    freeTime->setString(lang(GameText::freeDraws, info.freeTime));
    freeTime->setVisible(isFree);
    oneCost().show(info, info.oneGold, medals, 1);
    tenCost().show(info, info.priceOfTen(), medals, info.paidDraws(tenDraws));
    if (!isFree) return;
    // Must follow show(), which makes one of the two visible. Only the single draw hides its cost;
    // the one for ten stays.
    oneCost().money->setVisible(false);
    oneCost().medal->setVisible(false);
}

// ---- a draw

bool LuckyTurnplateUI::enoughGold(int count) const {
    const WheelState& info = wheelRecord();
    // Medals and free draws are added up: 6 medals and 4 free draws are enough for ten. With one
    // medal fewer, the player must be able to pay the whole price of ten.
    if (Bag::getCntByItemTId(wheelMedal) + info.freeTime >= count) return true;
    return info.canPay(count == 1 ? info.oneGold : info.priceOfTen());
}

void LuckyTurnplateUI::requestDraw(int count) {
    if (!mayDrawOrSay()) return;
    if (!enoughGold(count)) return refuse(texts::noGold);
    ask(CS_LUCKY_RANDOM{count});
}

void LuckyTurnplateUI::reportShown() { network().sendMsg(CS_LUCKY_AWARD{}); }

// The sectors are in anticlockwise order.
float LuckyTurnplateUI::angleOf(const GamePrize& prize) const {
    // The prize's place in the list gives the angle: the first is at 360, the fourth at 360 - 3 *
    // 36 = 252.
    const std::vector<GamePrize>& list = record().rewardList;
    auto place = std::ranges::find(list, prize.awardId, &GamePrize::awardId) - list.begin();
    return 360 - sectorAngle * float(place);
}

void LuckyTurnplateUI::startRollReward(const FestivalReward& reward) {
    // Even without an animation, the draw must end with stopRollRewardAni(), or the prizes would
    // not be shown.
    if (skips() || reward.list.empty()) return stopRollRewardAni();
    clickLayer_->setVisible(true);
    // Both values are left over from the last spin. With the old count of ticks, the pointer would
    // start to brake at once.
    speed_ = 0;
    ticksAtTop_ = 0;
    audioEngineManager().playEffect("wheel_start");
    // The pointer heads for the first prize, also after ten draws. The goal is computed once,
    // before the first tick.
    ticks_.start(secondsPerTick, [this, goal = angleOf(reward.list.front())] { return spin(goal); });
    openFrameEvent();
}

double LuckyTurnplateUI::spin(float goal) {
    speed_ = std::min(speed_ + SCROLL_PER_ACCESS, SCROLL_SPEED_MAX);
    if (speed_ == SCROLL_SPEED_MAX) ++ticksAtTop_;
    // 0.5 / 0.01 gives 50 ticks at full speed. The first of them is tick 10, so braking starts at
    // tick 59, and the 0 returned here ends the ticks.
    if (ticksAtTop_ >= int(SCROLL_ONE_WAITTIME / secondsPerTick)) {
        comeToRest(goal);
        return 0;
    }
    turnTo(pointer->getRotation() + speed_);
    return secondsPerTick;
}

// Maps the share of the time to the share of the way.
static float braked(float part) {
    struct Point {
        float part, way, speed;
    };
    // The speeds are shares of the way per share of the time. As braking takes 3 seconds, half the
    // way is done after 0.5 seconds and three quarters after 1.5. The last speed is 0, so the
    // pointer stops gently.
    constexpr Point points[] = {{0, 0, 8.7f}, {1.f / 6, 0.5f, 1.2f}, {0.5f, 0.75f, 0.6f}, {1, 1, 0}};
    const Point* to = points + 1;
    while (to->part < part && to != std::end(points) - 1) ++to;
    const Point* from = to - 1;
    // Cubic Hermite interpolation between two points; the factor width fits the speeds to the
    // length of the section. For part = 1/3, the section runs from 1/6 to 1/2, t is 0.5, and the
    // result is 0.25 + 0.05 + 0.375 - 0.025 = 0.65.
    float width = to->part - from->part, t = std::clamp((part - from->part) / width, 0.f, 1.f);
    float t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * from->way + (t3 - 2 * t2 + t) * width * from->speed + (3 * t2 - 2 * t3) * to->way +
           (t3 - t2) * width * to->speed;
}

void LuckyTurnplateUI::comeToRest(float goal) {
    constexpr float fullTurnBelow = 150;  // degrees
    float from = std::fmod(pointer->getRotation(), 360.f);
    float way = goal - from;
    // A negative or short way gets a full turn more. From 300 to the goal 252 it is -48, which
    // becomes 312; from 100 to 360 it stays 260.
    if (way < fullTurnBelow) way += 360;
    isBraking_ = true;
    using namespace engine;
    auto turn =
        progress(6 * SCROLL_TOP_TIME, 0, 1, [this, from, way](float part) { turnTo(from + way * braked(part)); });
    auto rest = call([this] { audioEngineManager().playEffect("light_lands"); });
    // The pointer rests for half a second on the prize before the window opens. The actions run on
    // the pointer, where stopRoll() can stop them.
    pointer->runAction(sequence(turn, rest, delay(SCROLL_TOP_TIME), call([this] { stopRollRewardAni(); })));
}

void LuckyTurnplateUI::turnTo(float rotation) {
    pointer->setRotation(rotation);
    refreshPointerSelect();
}

void LuckyTurnplateUI::refreshPointerSelect() {
    // The inner fmod keeps the sign of a negative rotation; adding 360 and taking the remainder
    // again brings it into the range from 0 up to 360.
    float places = std::fmod(std::fmod(pointer->getRotation(), 360.f) + 360.f, 360.f) / sectorAngle;
    int whole = int(places);
    // Rounds to the nearest sector, counted from 1 against the pointer's turn. 252 degrees are 7
    // places, so 11 - 7 = 4, the fourth prize. 20 degrees are nearer to 36 than to 0 and give 10.
    // At 0 the result is 11, which the next line turns into 1.
    int sector = places - float(whole) < 0.5f ? sectors + 1 - whole : sectors - whole;
    if (sector > sectors) sector = 1;
    // Without this, the tick would sound at each move of the pointer instead of once for each new
    // sector.
    if (sector_ == sector) return;
    sector_ = sector;
    select->setRotation(-sectorAngle * float(sector - 1));
    if (isRolling()) audioEngineManager().playEffect("wheel_tick");
}

// Ends both phases: the ticks of spin() and the actions of comeToRest(). It also works if neither
// has started, as with a skipped animation.
void LuckyTurnplateUI::stopRoll() {
    closeFrameEvent();
    ticks_.stop();
    pointer->stopAllActions();
    isBraking_ = false;
    clickLayer_->setVisible(false);
}

// After ten draws, the pointer jumps from the first prize to the last.
void LuckyTurnplateUI::markResult(const FestivalReward& reward) {
    // If the animation was skipped or cut short, this is what puts the pointer on the prize. After
    // a single draw that ran to its end, it is already there.
    if (!reward.list.empty()) turnTo(angleOf(reward.list.back()));
}

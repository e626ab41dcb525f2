/*
 * Counts experience or gold on a rolling number, with a small rising text for amounts gained.
 * countExp queues gains from events and a timer shows them one by one; countGold ties hits to
 * dropped coins and adds gold as it arrives. Both begin with prepare(), which creates the number
 * that the other methods write to. For experience, setWaves has to supply the waves before amounts
 * can enter the total.
 */
#include "modules/dup/trace/TraceCounter.h"

#include "config/ItemDefine.h"
#include "core/Platform.h"
#include "core/game/BattleCodes.h"
#include "modules/dup/Dup.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/model/vo/ActorVo.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

static constexpr float numberScale = 0.7f;
static constexpr double secondsPerAmount = 0.5;
static constexpr int firstGoldFloor = DupDefine::StressDupBeginDupId + 3, hitsPerBatchThere = 4;
static constexpr std::int64_t maxCoins = 4;

void TraceCounter::prepare(bool forGold) {
    expIcon->setVisible(!forGold);
    gold->setVisible(forGold);
    // The number is created once, at the place of totalNum, and reused when counting starts again.
    if (!number_.get()) {
        number_ = createScrollNumLabel("fight01", *totalNum->getParent(), totalNum->getPosition()).get();
        number_->setScale(numberScale);
    }
    number_->setString(0);
}

void TraceCounter::showAddTxtAni(std::int64_t amount) {
    using namespace engine;
    auto rising = create<Control>(addNode->getSkin());
    rising->setName("add" + std::to_string(++risingCount_));
    addNode->getParent()->addChild(rising);
    rising->getChild<Label>("addNum")->setString(amount);
    rising->setVisible(true);
    rising->setCascadeOpacityEnabled(true);
    // The content width is unscaled, so it is multiplied by the scale: a width of 100 puts the
    // text 80 to the right of totalNum's position.
    rising->setPositionX(totalNum->getPositionX() + number_->getNumConContentSize() * numberScale + 10);
    rising->runAction(sequence(together(moveBy(0.5f, {0, 20}), fadeTo(0.5f, 0)), removeSelf()));
}

static std::int64_t expOfWaves(int first, int last) {
    std::int64_t sum = 0;
    for (const DupBlockRow& block : conf::dup_exp().rows()) {
        // block.no is the last wave of its block: with blocks of five, number 10 covers waves 6 to
        // 10. Both ends of the asked range count, and a range whose end lies before its start
        // gives 0.
        for (int wave = block.no - DupDefine::wavesPerBlock + 1; wave <= block.no; ++wave) {
            if (wave >= first && wave <= last) sum += Dup::getAwardExpByWave(wave);
        }
    }
    return sum;
}

void TraceCounter::countExp(Scope& scope) {
    prepare(false);
    waitingExp_.clear();
    enterWave_ = wave_ = 0;
    totalExpInOnceFight_ = 0;
    eventBus().listen(scope, this, &TraceCounter::onExpRefresh);
    // Experience from the time of a lost connection isn't in the total, so the total starts anew, from the waves' sum.
    eventBus().listen<Event::EnterGameEnd>(scope, [this](const auto&) { totalExpInOnceFight_ = 0; });
    timers().every(scope, secondsPerAmount, [this] { showNextExp(); });
}

void TraceCounter::setWaves(int enterWave, int wave) {
    // Only the first update since countExp sets the number, to the sum of the waves before the
    // current one: enterWave 3 and wave 6 give waves 3 to 5. Later updates leave the rolling total
    // alone.
    if (wave_ == 0 && number_.get()) number_->setString(expOfWaves(enterWave, wave - 1));
    enterWave_ = enterWave;
    wave_ = wave;
}

void TraceCounter::onExpRefresh(const Event::RefreshPlayerExp& exp) {
    using namespace BattleDefine::ExpSourceType;
    // Two sources feed the visible total, while lastTimesExp_ below takes the gain from all of
    // them.
    if (exp.source == killMonster || exp.source == DupComplete) waitingExp_.push_back(exp.gain);
    lastTimesExp_ += exp.gain;
}

void TraceCounter::showNextExp() {
    if (waitingExp_.empty()) return;
    std::int64_t amount = waitingExp_.front();
    waitingExp_.pop_front();
    // Until setWaves has run, the starting sum can't be computed, so the amount only rises as
    // text.
    if (wave_ > 0) addToTotal(amount);
    showAddTxtAni(amount);
}

void TraceCounter::addToTotal(std::int64_t exp) {
    // A total of 0 means "not started yet", which is why resetting it is enough to begin anew.
    // With enterWave_ 3 and wave_ 6, the start is the sum of waves 3 and 4, and exp is added to
    // that.
    if (totalExpInOnceFight_ == 0)
        totalExpInOnceFight_ = expOfWaves(enterWave_, wave_ - 2);  // the player returned in the middle of the run
    totalExpInOnceFight_ += exp;
    number_->setString(totalExpInOnceFight_);
}

void TraceCounter::cacalAllExp() {
    // The queue is emptied before the loop, so the timer can't add the same amounts again. No
    // rising texts appear for them.
    for (std::int64_t amount : std::exchange(waitingExp_, {})) addToTotal(amount);
}

void TraceCounter::countGold(Scope& scope, const DupPressureRow& floor) {
    prepare(true);
    // The row is kept by pointer, so it has to outlive the counting.
    floor_ = &floor;
    goldSoFar_ = hits_ = 0;
    eventBus().listen<Event::MainPlayerAttack>(scope, this, &TraceCounter::dropCoins);
    eventBus().listen<Event::RefreshStressDupTraceGoldNum>(scope, this, &TraceCounter::onGoldArrived);
    eventBus().listen<Event::DropActionEnd>(scope, this, &TraceCounter::onFloorPaid);
}

void TraceCounter::dropCoins() {
    // On the first gold floor, hits 4, 8, 12 and so on drop coins; elsewhere each hit does, and
    // hits_ stays untouched.
    if (!floor_ || (floor_->id == firstGoldFloor && ++hits_ % hitsPerBatchThere != 0)) return;
    // The coins are for show: an initial_by of 100 drops 4 coins, one of 2 drops 2. The total
    // grows by the full initial_by in onGoldArrived.
    std::vector<Event::SceneDrop> coins(std::size_t(std::min(floor_->initial_by, maxCoins)), {DROP_BINDGOLD_TID, 1});
    const ActorVo* target = sceneProxy().getPlayerTarget();
    eventBus().dispatch(Event::AddSceneDrops{coins, target ? target->getPosition() : Vec2{}});
}

void TraceCounter::onGoldArrived() {
    if (!floor_) return;
    goldSoFar_ += floor_->initial_by;
    number_->setString(goldSoFar_);
    showAddTxtAni(floor_->initial_by);
}

// DropActionEnd may still belong to the coins of the floor before. So the total is only shown once this floor is won.
void TraceCounter::onFloorPaid() {
    if (!floor_ || !dupInfo().dupComplete) return;
    // Clearing floor_ stops all three gold handlers until countGold is called again, so the final
    // sum is shown once.
    std::int64_t all = std::exchange(floor_, nullptr)->last_by;
    number_->setString(DupDefine::isDoubleNow(DupType::STRESS) ? 2 * all : all);
    // With last_by 500 and 300 counted so far, the text shows 200, even if the number itself rolls
    // to the doubled 1000.
    if (all > goldSoFar_) showAddTxtAni(all - goldSoFar_);  // without the doubling
}

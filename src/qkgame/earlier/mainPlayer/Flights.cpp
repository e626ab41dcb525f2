/*
 * Shows the main player flying out of a map, into one, or across it. Flights out and in are mere
 * pictures: play animates his offset and scale while his position stays, and finish restores
 * everything and then calls the caller's callback. They share the state in flight(), which allows
 * one at a time. flyAcross really moves him, in jumps along a path, and ends in the handler that
 * he calls on landing. Both kinds lay a mask over the screen meanwhile.
 */
#include "qkgame/earlier/mainPlayer/Flights.h"

#include "core/Client.h"
#include "core/scene/MainScene.h"
#include "core/utils/Math.h"
#include "modules/master/Master.h"
#include "platform/engine/Action.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/WorldNeeds.h"
#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/earlier/mainPlayer/Player.h"
#include "qkgame/earlier/mainPlayer/PlayerManager.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/FindPathUtil.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

using namespace BattleDefine;

namespace earlier::Flights {

namespace {

struct Flight {
    std::optional<int> changeMapEffect;
    // finish clears the first. The second outlives the flight, so that intoMapEffect can answer
    // with a flight into the next map.
    bool fliesOut = false, flewOutWithShoes = false;
    // Set while a flight out or in is running; flyAcross doesn't use it.
    Ref<engine::Action> running;
    Call<void()> onEnd;
    Ref<LayerColor> mask;
};

Flight& flight() { return kept<Flight>(); }

}

void setChangeMapEffect(int effect) { flight().changeMapEffect = effect; }
void resetChangeMapEffect() { flight().changeMapEffect.reset(); }

// ---- the mask

void addGameMask() {
    // Keeps it to one mask, as a second would overwrite the reference to the first and leave that
    // one on the screen.
    removeGameMask();
    constexpr Color nearlyNothing{0, 0, 0, 10};
    constexpr int underWindows = -1;  // so windows above the main screen still work
    flight().mask = create<LayerColor>("maskLayer", nearlyNothing, stage().width(), stage().height());
    // Makes the mask take the taps meant for what lies beneath it.
    flight().mask->touchEnabled = true;
    mainScene().uiLayer().addChild(flight().mask, underWindows);
}

void removeGameMask() {
    if (flight().mask) std::exchange(flight().mask, nullptr)->clear();
}

// ---- one flight at a time

static void finish() {
    // Taken out before anything else, as the callback may start another flight, which stores its
    // own here.
    Call<void()> onEnd = std::exchange(flight().onEnd, {});
    flight().running = nullptr;
    flight().fliesOut = false;
    removeGameMask();
    if (Player* he = mainPlayer()) {
        he->setVisible(true);
        he->setScale(1);
        he->setFlightOffset({});
        battleScene()->getMap().getSceneLayer().setOffset({});
        // A dead player keeps his pose.
        if (!he->isDiedState()) he->playStand();
        he->setIsChangeMapIng(false);
    }
    // Comes last, when the state is clean again. It also runs if there is no player any more, and
    // cancel relies on an empty call doing nothing.
    onEnd();
}

// Cuts the flight short but still runs its callback, so whoever waits for the end isn't left
// waiting.
static void endAtOnce() {
    if (!flight().running) return;
    // Otherwise the action would reach its last step later and call finish again.
    if (mainPlayer()) mainPlayer()->stopAction(flight().running);
    finish();
}

void cancel() {
    // Emptied first, so that ending the flight doesn't run the callback.
    flight().onEnd = {};
    endAtOnce();
    flight().flewOutWithShoes = false;
    resetChangeMapEffect();
    // Still needed after endAtOnce, which returns early if nothing is running: flyAcross lays a
    // mask without setting `running`.
    removeGameMask();
}

// During the flight, `shape` is called with values from 0 to 1.
static void play(float seconds, engine::Ease ease, Call<void(float)> shape, Call<void()> onEnd) {
    using namespace engine;
    // Must precede the new onEnd, or the earlier flight's callback would be lost.
    endAtOnce();
    addGameMask();
    mainPlayer()->setIsChangeMapIng(true);
    flight().onEnd = std::move(onEnd);
    // Puts him at the start at once, before the action's first step.
    shape(0);
    flight().running = mainPlayer()->runAction(
        sequence(eased(ease, progress(seconds, 0, 1, std::move(shape))), call([] { finish(); })));
}

static void showGourd(int effectId, float overHead) {
    Player& he = *mainPlayer();
    Rect body = he.getLocalBoundingBox();
    battleScene()->playEffect(effectId, EffectLayer::front, he.getPosition() + Vec2{0, body.maxY() + overHead});
}

// ---- out of a map

static void flyOutMapByShose(Call<void()> callback) {
    constexpr float aboveTheEdge = 55;
    Player& he = *mainPlayer();
    flight().flewOutWithShoes = true;
    eventBus().dispatch(Event::ShrinkAllLayerEvent{});
    // From his place on the screen to 55 above its upper edge: on a stage 720 high, standing at
    // 300, he rises 475. Dividing by the speed below makes a longer way take longer.
    float height = std::ceil(stage().height() - he.convertToWorldSpace({}).y + aboveTheEdge);
    play(height / MAP_CHANGE_EFFECT_FLY_OUT_SHOSE_SPEED, engine::Ease::sineOut,
         [&he, height](float part) { he.setFlightOffset({0, height * part}); }, [callback = std::move(callback)] {
        // finish has just made him visible. He is hidden again until intoMapEffect shows him on
        // the next map.
        if (mainPlayer()) mainPlayer()->setVisible(false);
        callback();
    });
    he.playAction(MODEL_RES_ACTION_JUMP3, Loop::yes);
}

static void flyOutMapGuide(Call<void()> callback) {
    Player& he = *mainPlayer();
    eventBus().dispatch(Event::ShrinkAllLayerEvent{});
    showGourd(MAP_CHANGE_EFFECT_FLY_OUT_GUIDE_EFFECT_ID, MAP_CHANGE_EFFECT_FLY_OUT_GUIDE_EFFECT_HIGHT);
    play(MAP_CHANGE_EFFECT_FLY_OUT_GUIDE_TIME, engine::Ease::linear, [&he](float part) {
        he.setFlightOffset({0, MAP_CHANGE_EFFECT_FLY_OUT_GUIDE_HIGHT * part});
        // Ends at 0.01 and not at 0, the same scale at which flyIntoMapGuide begins.
        he.setScale(1 - 0.99f * part);
    }, std::move(callback));
}

void outMapEffect(Call<void()> callback) {
    if (!mainPlayer()) return callback();
    if (flight().fliesOut) flight().onEnd = {};  // the server has already moved him on from that map
    // An entrance that is still running gets its callback here; a flight out has just lost its
    // own.
    endAtOnce();
    battleScene()->removeCloud();
    std::optional<int> wanted = worldNeeds().takeChangeMapEffect();  // set by a feature, for this change only
    // Both wishes are taken even if one goes unused, so that neither is left for a later change of
    // map. The one set here wins.
    std::optional<int> effect = std::exchange(flight().changeMapEffect, {});
    if (!effect) effect = wanted;
    mainPlayer()->standWithoutOrders();
    // Set after endAtOnce, because finish clears it. The play that follows finds nothing running
    // and leaves it alone.
    flight().fliesOut = bool(effect);
    if (effect == MAP_CHANGE_EFFECT_TYPE_FLY_OUT_SHOSE) return flyOutMapByShose(std::move(callback));
    if (effect == MAP_CHANGE_EFFECT_TYPE_FLY_OUT_GUIDE) return flyOutMapGuide(std::move(callback));
    callback();
}

// ---- into a map

static void flyIntoMap(Call<void()> callback) {
    Player& he = *mainPlayer();
    if (he.getIsRideUp()) {
        SceneMessageSender::sendPlayerUpAndDownHorse(ROLE_RIDE_STATE_STAND);
        he.getVo().setIsRide(ROLE_RIDE_STATE_STAND);
    }
    // On a stage 600 high, he comes down from 500, and the view starts about 150 higher.
    float height = std::ceil(stage().height() * 2 / 3 + 100), lookUp = std::ceil(0.3f * height);
    const Map& map = battleScene()->getMap();
    // The raised view would show more than the map has: with its lower edge at 300 on a map 1000
    // high, 150 + 300 + 600 is too much, so the view stays.
    if (lookUp - map.getMapPosition().y + stage().height() > map.getMapSize().height) lookUp = 0;
    play(height / MAP_CHANGE_PLAYER_FLY_SPEED, engine::Ease::sineOut, [&he, &map, height, lookUp](float part) {
        he.setFlightOffset({0, height * (1 - part)});
        map.getSceneLayer().setOffset({0, -lookUp * (1 - part)});
    }, std::move(callback));
    he.playAction(MODEL_RES_ACTION_JUMP3, Loop::yes);
}

static void flyIntoMapGuide(Call<void()> callback) {
    Player& he = *mainPlayer();
    showGourd(MAP_CHANGE_EFFECT_FLY_IN_GUIDE_EFFECT_ID, MAP_CHANGE_EFFECT_FLY_IN_GUIDE_EFFECT_HIGHT);
    play(MAP_CHANGE_EFFECT_FLY_IN_GUIDE_TIME, engine::Ease::linear, [&he](float part) {
        he.setFlightOffset({0, MAP_CHANGE_EFFECT_FLY_IN_GUIDE_HIGHT * (1 - part)});
        he.setScale(std::max(part, 0.01f));
    }, std::move(callback));
}

bool intoMapEffect(Call<void()> callback) {
    // False means that no flight was started and that `callback` won't be called.
    if (!mainPlayer()) return false;
    if (flight().running) {  // a newcomer's entrance replaces the usual flight into the map
        // The running flight goes on, and both callbacks run at its end, its own first.
        flight().onEnd = [entered = std::move(flight().onEnd), callback = std::move(callback)] {
            entered();
            callback();
        };
        return true;
    }
    mainPlayer()->setVisible(true);
    int mapId = master().getCurMapId();
    bool isDungeon = SceneModel::getMapTypeById(mapId) == MAP_TYPE_DUPLICATE;
    if (worldNeeds().isGuideInDup(mapId, 0)) {
        PlayerManager::clearSpanMapMove();
        flyIntoMapGuide(std::move(callback));
        return true;
    }
    // Used up here even in a dungeon, which is flown into in any case.
    bool flewOut = std::exchange(flight().flewOutWithShoes, false);
    if (isDungeon) PlayerManager::clearSpanMapMove();
    if (isDungeon || flewOut) flyIntoMap(std::move(callback));
    return isDungeon || flewOut;
}

// During this flight, the player's position is already the landing point.
void flyIntoMapCreate(Call<void()> callback) {
    constexpr float archHeight = 50, wait = 0.8f, seconds = wait + MAP_CHANGE_EFFECT_FLY_IN_CREATE_TIME;
    if (!mainPlayer()) return callback();
    Player& he = *mainPlayer();
    he.setDirection(DIRECTION_RIGHT);
    play(seconds, engine::Ease::linear, [&he](float share) {
        // Stays 0 during the wait. If the flight itself took 1.2 seconds, the whole would be 2; at
        // a share of 0.7, 1.4 seconds have passed and part is 0.5, where the arch adds its full
        // 50.
        float part = std::max(0.f, share * seconds - wait) / MAP_CHANGE_EFFECT_FLY_IN_CREATE_TIME;
        he.setFlightOffset(MAP_CHANGE_EFFECT_FLY_IN_CREATE_POS * (1 - part) +
                           Vec2{0, 4 * archHeight * part * (1 - part)});
    }, std::move(callback));
    // Must follow play: that may end an earlier flight, and finish would replace the jump with the
    // standing pose.
    he.playAction(MODEL_RES_ACTION_JUMP1, Loop::yes);
}

// ---- across a map

bool flyAcross(Vec2 to, Call<void()> onLanded) {
    Player* he = mainPlayer();
    // A refusal doesn't call onLanded.
    if (!he || he->getIsFlyMap() || he->isDiedState()) return false;
    if (Math::distance(he->getPosition(), to) < 1) {
        onLanded();
        return true;
    }
    const Map& map = battleScene()->getMap();
    RideState before = he->getVo().getIsRide();
    bool wasOverSkyOrWater = map.isSkyGrid(he->getPosition()) || map.isSwimGrid(he->getPosition());
    // Landing on water sets DOWN by itself, so DOWN there doesn't tell that he was on foot before.
    // On firm ground he is to ride again.
    if (wasOverSkyOrWater && before == ROLE_RIDE_STATE_DOWN) before = ROLE_RIDE_STATE_UP;

    std::vector<MovePoint> way;
    for (Vec2 leap : findPathUtil().getFlyPath(he->getPosition(), to))
        way.push_back({.at = leap, .type = ROLE_MOVE_TYPE_JUMP});
    he->standWithoutOrders();
    he->updateDirection(to);
    if (he->getVo().getIsRide() != ROLE_RIDE_STATE_DOWN) {
        SceneMessageSender::sendPlayerUpAndDownHorse(ROLE_RIDE_STATE_DOWN);
        he->getVo().setIsRide(ROLE_RIDE_STATE_DOWN);
    }
    PlayerManager::clearSpanMapMove();
    // From here until the landing, another call is refused.
    he->setIsFlyMap(true);
    uiManager().closeUI(Screen::ChatUI);
    eventBus().dispatch(Event::ShrinkAllLayerEvent{});
    addGameMask();
    he->synchronizePlayerPosition();
    he->synchronizePlayerMove(way);
    // Must be in place before he walks, as it alone ends the flight. It looks up player and map
    // anew and lets the ground at the landing point decide whether he stands on his mount, swims
    // or returns to the earlier state.
    he->onLandedFromFlight = [before, onLanded = std::move(onLanded)] {
        Player& he = *mainPlayer();
        const Map& map = battleScene()->getMap();
        Vec2 at = he.getPosition();
        RideState after = map.isSkyGrid(at) || map.isHighSkyGrid(at) ? ROLE_RIDE_STATE_STAND
                          : map.isSwimGrid(at)                       ? ROLE_RIDE_STATE_DOWN
                                                                     : before;
        // Cleared before onLanded, which may then start the next flight.
        he.setIsFlyMap(false);
        SceneMessageSender::sendPlayerUpAndDownHorse(after);
        he.getVo().setIsRide(after);
        removeGameMask();
        eventBus().dispatch(Event::ResetShrinkAllLayerEvent{});
        onLanded();
        eventBus().dispatch(Event::MapFlyComplete{});
    };
    he->walk(way);
    eventBus().dispatch(Event::MapFlyStart{});
    return true;
}

}

/*
 * Runs the main player's own character: his looks, states, ways, flights, safe areas and target.
 * Listeners set up in init carry changes of his data into his looks and into events for the rest
 * of the game. While he moves, onRoleFrameMove keeps the map and the reported position up to date,
 * and movePointOver handles the reached points until the way is used up. It then puts him to rest
 * and runs the arrival callback, which may begin the next walk. Resets and death first break off a
 * flight, so that its mask and its state don't outlast it.
 */
#include "qkgame/earlier/mainPlayer/Player.h"

#include "config/CompanionRow.h"
#include "core/Client.h"
#include "core/managers/AudioEngineManager.h"
#include "core/scene/MainScene.h"
#include "core/ui/Helpers.h"
#include "core/ui/PopUps.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/Math.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/SkillBook.h"
#include "platform/base/Change.h"
#include "platform/engine/Action.h"
#include "qkgame/MainUIEvents.h"
#include "qkgame/Pursuits.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/WorldNeeds.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/define/RenderObjectConsts.h"
#include "qkgame/define/StateConsts.h"
#include "qkgame/earlier/fights/Fights.h"
#include "qkgame/earlier/mainPlayer/Flights.h"
#include "qkgame/earlier/mainPlayer/PlayerManager.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/earlier/map/Portal.h"
#include "qkgame/earlier/others/ScenePet.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/model/vo/MonsterVo.h"
#include "qkgame/view/render/ModelResManager.h"
#include "qkgame/view/render/parts/EffectParts.h"
#include "qkgame/view/scene/MainPlayerEvents.h"
#include "qkgame/view/scene/scene_objects/ActorEvents.h"

using namespace BattleDefine;
namespace ZOrders = RenderObjectConsts::ZOrders;

namespace earlier {

Player::Player(Ref<MainPlayerVo> vo) : Hero(std::move(vo)) {}

template <class News, class Change> static void tellFeatures(const Change&) { eventBus().dispatch(News{}); }

// The spirit and the neikung figure are built once directly, as the listeners below report only
// later changes.
void Player::init() {
    Hero::init();
    updateRomo();
    updateNeikung();
    setUpdating(true);
    getVo().listen<ObjectConsts::Events::RomoFigureChange>(lifetime(), this, &Player::updateRomo);
    getVo().listen<ObjectConsts::Events::NeiKungFigureChange>(lifetime(), this, &Player::updateNeikung);
    getVo().listen<ObjectConsts::Events::HpAdd>(lifetime(), this, &Player::onHpAdd);
    getVo().listen<ObjectConsts::Events::LevelChange>(lifetime(), this, &Player::onLevelChange);
    getVo().listen(lifetime(), tellFeatures<Event::MainPlayerCampChange, ObjectConsts::Events::CampChange>);
    getVo().listen(lifetime(), tellFeatures<Event::BattleUIConvoyIconUpdate, ObjectConsts::Events::TitleChange>);
    eventBus().listen(lifetime(), this, &Player::onDataUpdate);
    eventBus().listen<Event::GuildDataInit>(lifetime(), this, &Player::updateGuild);
    eventBus().listen<Event::GuildDissolution>(lifetime(), this, &Player::updateGuild);
    updateGuild();
}

void Player::updateGuild() {
    const PlayerData& me = master().attributes();
    getVo().setGuildId(me.guildId);
    getVo().setGuildName(me.guildName);
    getVo().setGuildPosition(int(me.guildPosition));
}

// Shows healed hit points as a number that rises over the player.
void Player::onDataUpdate(const Event::PlayerDataUpdate& update) {
    // Hit points rising from 500 to 620 show 120. A loss gives a negative number and shows nothing
    // here.
    std::int64_t healed = master().attributes().hp - update.before.hp;
    if (!update.changed(&PlayerData::hp) || healed <= 0) return;
    battleScene()->getHurts().doSelfHurtEffect(*this,
                                               {.type = BATTLE_HURT_TYPE_CURE, .value = healed, .onMainPlayer = true});
}

void Player::onHpAdd() { eventBus().dispatch(Event::MainPlayerHpAdd{}); }

void Player::onLevelChange() {
    EffectAnimationRo::playOnce(effects::heroLevelUp, *this);
    audioEngineManager().playEffect(Sound::LEVEL_UP);
}

// ---- looks

void Player::updateRomo() {
    const RomoVo* spirit = getVo().getRomo();
    bool isShown = spirit && spirit->getConfig() && !getIsSwimState();
    // Model 0 stands for no spirit on show. The stored id therefore covers hiding as well, and
    // repeated calls without a change return early instead of rebuilding the object.
    int model = isShown ? spirit->getModelID() : 0;
    if (romoModel_ == model) return;
    romoModel_ = model;
    // The member becomes null before the object is destroyed, so update and heightChanged, which
    // test it, can't reach a destroyed spirit.
    if (romo_) std::exchange(romo_, nullptr)->destroy();
    if (!isShown) return;
    romo_ = make<RomoRo>(spirit->getModelID(), spirit->getCycleTime());
    romo_->setParent(this, ZOrders::Romo);
    romo_->setOffset({float(spirit->getConfig()->x_model), float(spirit->getConfig()->y_model)});
    // The new spirit has no height yet; this call gives it the one that fits the figure and the
    // mount.
    heightChanged();
}

void Player::updateNeikung() {
    bool isShown = getVo().getNeikungFigure() > 0 && !getIsSwimState();
    // Works as for the spirit: figure 0 means hidden, which includes swimming, and only a
    // different id leads to a rebuild.
    int figureId = isShown ? getVo().getNeikungFigure() : 0;
    if (neikungFigure_ == figureId) return;
    neikungFigure_ = figureId;
    if (neikung_) std::exchange(neikung_, nullptr)->destroy();
    if (!isShown) return;
    constexpr NeikungMotion quick{.degreesPerSecond = 133, .glowHalfTime = 0.85f, .glowColor = {204, 204, 204}};
    neikung_ = make<NeikungRo>(figureId, quick);
    neikung_->setOffset(ModelResManager::getOffset(getVo().getBodyModelId()));
    neikung_->setParentNodes(this, &figure().ground());
    heightChanged();
}

void Player::onClear() {
    if (romo_) romo_->destroy();
    if (neikung_) neikung_->destroy();
    Hero::onClear();
}

void Player::update(float seconds) {
    Hero::update(seconds);
    if (romo_) romo_->update(seconds);
    if (neikung_) neikung_->update(seconds);
}

void Player::heightChanged() {
    Hero::heightChanged();
    if (romo_) romo_->setHeight(figure().height() + (getIsRideUp() ? StateConsts::TitleOffsetY_RideUp : 0));
    if (neikung_) neikung_->setMountOffset(figure().height());
}

void Player::refreshLooks() {
    updateWeapon();
    updateWing();
    Hero::refreshLooks();
}

// Some figures have skills of their own.
void Player::updateChangingFigure() {
    if (const TransformationRow* other = conf::figure_cfg().find(getVo().getFigrueId())) {
        SkillBook& skills = master().skills();
        for (int skillId : other->skill_list) {
            // Only skills absent from the book are entered, so those already there keep their
            // data.
            if (!skills.skillList.contains(skillId)) skills.setSkillInfo(skillId, 1, 0);
        }
    }
    Hero::updateChangingFigure();
}

ModelAction Player::nextAttackPose() {
    ModelAction pose = Hero::nextAttackPose();
    if (!getIsChangingFigure()) playDaoguangAudioEffect(getCurrentAttackAction());  // the next attack's, on purpose
    return pose;
}

// ---- state

void Player::skillEnded() {
    // The end of a skill during a flight is ignored; otherwise auto-fight could act before the
    // landing.
    if (isFlyMap_) return;
    Hero::skillEnded();
    if (OnHookController::getIsAutoBattle()) OnHookController::enforceOnHookOnce();
}

// After the stun, the player continues his way, unless the joystick moves him. If the stun interrupts his last jump, he
// glides to the jump's end, as he may be over a chasm.
void Player::dizzy() {
    const std::vector<MovePoint>& way = getMovePointList();
    const MovePoint& next = getTargetPoint();
    bool leaps = next.type == ROLE_MOVE_TYPE_JUMP || next.type == ROLE_MOVE_TYPE_DOUBLE_JUMP;
    // The last jump is recognised by an empty list with a target point of a jump type that isn't
    // reached yet. Hero::dizzy is skipped in this case.
    if (way.empty() && !next.reached && leaps) {
        interruptJump();
        return playStand();
    }
    if ((!way.empty() || !next.reached) && !isRockerMove) {
        // The goal is the last point of the list, or the current target if the list is empty. The
        // arrival callback moves from the old walk into the new order, so it can't run twice.
        PlayerManager::walkWhenFree(way.empty() ? next.at : way.back().at,
                                    {.callback = takeArrival(), .autoFind = isAutoFindPath_});
    }
    Hero::dizzy();
}

void Player::setState(RoleState state) {
    Hero::setState(state);
    if (state != ROLE_STATE_JUMP) isConfigJump_ = false;
    if (state != ROLE_STATE_WAIT) {
        // Any state but rest cancels the countdown to auto-fight. It starts afresh when he comes
        // to rest in wait.
        stopAction(startAutoBattleAct_);
        eventBus().dispatch(Event::PlayerChangeState{});
    } else if (MapTypeUtil::isInMaze()) {
        worldNeeds().reportMazeLanding();
    }
}

// A player who is idle for a long time starts auto-fight, if there are monsters: not in the maze, and not in safe
// areas. With a window open, on an escort or without a connection, he isn't idle.
void Player::checkStartAutoBattle() {
    // Each call restarts the countdown. The number of touches is captured at its start, so a
    // single touch in the meantime makes the numbers differ and he counts as active.
    stopAction(startAutoBattleAct_);
    bool fightsHere = !contains(NOT_AUTOSTART_HOOK_SCENE, master().getCurMapId()) && !MapTypeUtil::isWithoutEnemies();
    if (!fightsHere || !onHookModel().autoStart) return;
    startAutoBattleAct_ = runAction(engine::sequence(engine::delay(float(onHookModel().autoStartTime)),
                                                     engine::call([this, touches = mainScene().touchNumber()] {
        // The action is forgotten while it runs, so that checkStartAutoBattle below doesn't stop
        // it from within its own call.
        startAutoBattleAct_ = nullptr;
        bool isIdle = touches == mainScene().touchNumber() && uiManager().foreground() == Foreground::world &&
                      !Pursuits::isDisconnected() && getVo().getConvoyLevel() == 0;
        // Being active or standing on safe ground only begins a new countdown; it doesn't switch
        // the automatic start off.
        if (!isIdle || getScene()->isOn(groundSafe, getPosition())) return checkStartAutoBattle();
        // Both settings are checked again, as they may have changed during the delay.
        if (OnHookController::getIsAutoBattle() || !onHookModel().autoStart) return;
        OnHookController::startHookByCondition();
    })));
}

bool Player::getIsCanMove() const {
    // During a skill he can move only under auto-fight; otherwise rest and walking are the only
    // states that allow it.
    if (getState() == ROLE_STATE_SKILL) return OnHookController::getIsAutoBattle();
    return getState() == ROLE_STATE_WAIT || getState() == ROLE_STATE_MOVE;
}

// A waiting order starts first. But if the player stands in an exit, he leaves the map all the same.
void Player::wait() {
    Hero::wait();
    stopMoveAudioEffect();
    lastSpray_.reset();
    lastShoal_.reset();
    PlayerManager::onPlayerStand();
    checkStartAutoBattle();
    // checkPlayerChangeScene returns true once it has asked to leave by an exit. A configured jump
    // is then not considered, nor is it during a change of map.
    if (!checkPlayerChangeScene() && !isChangeMapIng_) checkConfigJump();
}

// A flight across the map can be interrupted: the player stays where he is.
void Player::breakOffFlight() {
    if (!isFlyMap_) return;
    // The landing callback is dropped without a call, as the flight hasn't reached its goal. This
    // happens before the other steps, so nothing they set off can still find it.
    onLandedFromFlight = {};
    setIsFlyMap(false);
    Flights::removeGameMask();
    eventBus().dispatch(Event::ResetShrinkAllLayerEvent{});
    eventBus().dispatch(Event::MapFlyComplete{});
}

void Player::resetToStand() {
    breakOffFlight();
    Hero::resetToStand();
    interruptRideJump();
    interruptJump();
    checkIsInShowSwim();
    updateZOrder();
}

void Player::standWithoutOrders() {
    resetToStand();
    setDirty(false);
    playStand();
}

void Player::placeAt(Vec2 at) {
    getVo().setPosition(at);
    setPosition(at);
    // The target point moves along and counts as reached. Otherwise dizzy would take the old
    // target for an unfinished way and send him back to it.
    setTargetPoint({.at = at, .reached = true});
    updateZOrder();
    updateAlpha();
    checkIsInShowSwim();
    battleScene()->getMap().showByPlayerPositon(at, true);
    battleScene()->getMap().setTorchLight(at);
}

// Puts the player down at a new place with nothing left over from the old one: collecting, orders,
// automatic walking and pending messages all end here.
void Player::resetPlayerState(Vec2 at) {
    if (std::exchange(isCollecting_, false)) eventBus().dispatch(Event::MainUIHideCollectBar{});
    standWithoutOrders();
    PlayerManager::clearCommand();  // otherwise auto-fight would wait for it
    setIsAutoFindPath(false);       // a route across several maps sets it again
    setDirection(sceneModel().getInitDirection());
    playStand();
    placeAt(at);
    // The pet may still be at its position on the previous map.
    if (auto* pet = dynamic_cast<ScenePet*>(getPet())) pet->jumpToMaster();
    checkInAndOutSafeArea();
    stopAction(safeMessage_);  // an arrival needs no message
    // The area at the arrival becomes the known one, so only a later crossing is announced.
    shownSafe_ = isInSafeArea();
    // A dead player is placed like a living one, and then gets the state and pose of death back,
    // which the reset to standing has replaced.
    if (!getVo().isDead()) return checkStartAutoBattle();
    setState(ROLE_STATE_DIE);
    playDie();
}

// He leaves the state of death before the reset to standing. Placing him comes last, so that the
// map view and the torch light end up at the place of revival.
void Player::playerRelive(Vec2 at, std::int64_t hp) {
    getVo().setHp(hp);
    setState(ROLE_STATE_WAIT);
    resetToStand();
    setDirection(DIRECTION_DOWN);
    placeAt(at);
}

void Player::die() {
    setMoveType(ROLE_MOVE_TYPE_NORMAL);
    // The position is reported while the flight is still on, before breakOffFlight and Hero::die
    // change his state.
    synchronizePlayerPosition();
    breakOffFlight();
    Hero::die();
    stopAutoFindPath();
    Fights::stopAutoAttTarget();
    setTargetObj(nullptr);
    isCollecting_ = false;
    stopMoveAudioEffect();
    eventBus().dispatch(Event::MainPlayerDeadNotice{});
    // Both the waiting order and the remaining legs go, or he would set off again after his
    // revival.
    PlayerManager::clearCommand();
    PlayerManager::clearSpanMapMove();
    eventBus().dispatch(Event::ResetShrinkAllLayerEvent{});
}

void Player::setIsFlyMap(bool flies) {
    // The old value decides whether a flight really ends here: only then are his opacity and the
    // safe area brought up to date. He is fully opaque for the whole flight. BehaviorChange is
    // sent on each call, even without a change.
    bool wasFlying = std::exchange(isFlyMap_, flies);
    if (flies) setOpacity(255);
    if (wasFlying && !flies) {
        updateAlpha();
        checkInAndOutSafeArea();
    }
    eventBus().dispatch(Event::BehaviorChange{});
}

// The area's edge is ragged, so the message waits for a moment without another change. An open window delays it
// further. If the player is back on his old side by then, no message is shown. Auto-fight may cross the area again and
// again, and says nothing.
void Player::safeAreaChanged() {
    constexpr int textEntersSafeArea = 6020, textLeavesSafeArea = 6021;
    constexpr float moment = 0.5f;
    // Each crossing stops the message still pending. If he leaves at 0 s and returns at 0.3 s,
    // only the second countdown ends, at 0.8 s; by then he is back on the known side, and nothing
    // is said.
    stopAction(safeMessage_);
    safeMessage_ = runAction(engine::sequence(engine::delay(moment), engine::call([this] {
        // The pop-up may wait in its queue for longer than the player exists, hence the weak
        // reference and the test for null.
        popUps().add(
            {.kind = "safeArea", .turn = Turn::gain, .inFights = true, .show = [player = WeakRef<Player>(this)] {
            // The known side is updated even when auto-fight keeps the message from being shown,
            // so no outdated message follows once auto-fight ends.
            if (!player || !changeTo(player->shownSafe_, player->isInSafeArea())) return;
            if (!OnHookController::isActive()) ::say(player->shownSafe_ ? textEntersSafeArea : textLeavesSafeArea);
        }});
    })));
}

// Moves only the picture: y becomes the jump height and x shifts the figure and its title, while
// his position on the map stays. Calling it with a zero offset ends the displacement.
void Player::setFlightOffset(Vec2 fromHisPlace) {
    jumpHeight_ = fromHisPlace.y;
    figure().shiftAside(fromHisPlace.x);
    figure().leaveMount(fromHisPlace != Vec2{});
    title_.moveTo(getPosition() + Vec2{fromHisPlace.x, 0});
    updateHeight();
}

void Player::setTargetObj(Obj* target) {
    if (chosen_.get() == target) return;
    chosen_ = target;
    // A target that isn't a Role, such as a thing on the ground, gives null here, but it is still
    // kept in chosen_ and marked in the scene.
    setTarget(dynamic_cast<Role*>(target));
    battleScene()->choose(target);
    auto* monster = target ? dynamic_cast<const MonsterVo*>(&target->getVo()) : nullptr;
    // The type is replaced before the event goes out, and the event carries the previous one. It
    // is empty if the previous target wasn't a monster.
    std::optional<int> typeBefore =
        std::exchange(chosenType_, monster ? std::optional<int>(monster->getType()) : std::nullopt);
    eventBus().dispatch(Event::MainPlayerTargetChange{target ? target->getObjId() : ActorId::None, typeBefore});
}

// ---- direction

void Player::updateDirection(Vec2 towards) {
    // While the joystick moves him, it alone sets where he looks. turnTo goes past this rule and
    // also discards a direction remembered from the joystick.
    if (!isRockerMove) turnTo(towards);
}

void Player::turnTo(Vec2 aim) {
    rockerCacheDir_ = DIRECTION_NIL;
    Hero::updateDirection(aim);
}

void Player::setRockerCacheDirection(Vec2 towards) {
    // Two equal points give no direction, so the remembered one is kept.
    if (towards != getPosition()) rockerCacheDir_ = Math::getDirectionByPoint(getPosition(), towards);
}

void Player::useRockerCacheDirection() {
    // The remembered direction is used once; a second call without a new one changes nothing.
    Direction direction = std::exchange(rockerCacheDir_, DIRECTION_NIL);
    if (direction != DIRECTION_NIL) setDirection(direction);
}

// ---- the way

void Player::move() {
    Hero::move();
    playMoveAudioEffect();
}

void Player::onRoleFrameMove(float seconds) {
    Vec2 before = getPosition();
    Hero::onRoleFrameMove(seconds);
    Map& map = battleScene()->getMap();
    map.showByPlayerPositon(getPosition());
    map.setTorchLight(getPosition());
    adaptMountToSkyArea();
    // Adds up the distance really covered, frame by frame, so many short steps count as much as
    // one long one. A flight has its own limit, as it covers ground in another way than a walk.
    synDistance_ += (getPosition() - before).length();
    if (synDistance_ >= (isFlyMap_ ? ROLE_MAP_FLY_SYN_POSITION_MAX_DISTANCE : ROLE_SYN_POSITION_MAX_DISTANCE))
        synchronizePlayerPosition();
    showSprayEffect();
}

void Player::movePointOver() {
    if (isJumping()) return removeMoveFrameEvent();  // the landing comes first
    // Read at the start, because the steps below may replace the target point and reset the type
    // of movement.
    bool hasDashed = getTargetPoint().type == ROLE_MOVE_TYPE_FAST;
    synchronizePlayerPosition();
    synchronizePlayerMove(getMovePointList());
    // Points less than 0.01 away are dropped from the front, as they give no stretch to walk. If
    // none remain, the way is over, and the code below the next return runs.
    std::vector<MovePoint> way = getMovePointList();
    while (!way.empty() && Math::distance(way.front().at, getPosition()) < 0.01f) way.erase(way.begin());
    setMovePointList(way);
    if (!way.empty()) return Hero::movePointOver();

    setMoveType(ROLE_MOVE_TYPE_NORMAL);
    removeMoveFrameEvent();
    if (!isRockerMove) {
        // A stunned player stays stunned at the end of his way. For others the state changes to
        // rest before the callbacks further down, so that they find him free to move.
        if (getState() != ROLE_STATE_DIZZY) {
            setState(ROLE_STATE_WAIT);
            setDirty();
            if (hasDashed && getIsSwimState()) changeRideState(ROLE_RIDE_STATE_STAND);
        }
        synchronizePlayerPosition();
    } else {
        checkPlayerChangeScene();  // the joystick has moved the player as far as possible
    }
    stopAutoFindPath();
    dispatch(MovePathComplete{});
    // The flight's callback is taken out before it is called, so it can run only once, and a new
    // one set during the call isn't lost.
    if (isFlyMap_) std::exchange(onLandedFromFlight, {})();
    handleMoveOverData();
    // Asked after the arrival callback, which may have started a new route: while legs remain, the
    // end of this stretch isn't announced as the end of the way.
    if (!PlayerManager::hasFurtherRoute()) eventBus().dispatch(Event::RoleMovePathComplete{});
}

// The callback is removed before the call, as it may start another walk.
void Player::handleMoveOverData() {
    if (!arrival_ || !arrival_->callback || arrival_->mapId != master().getCurMapId()) return;
    // The limit is the root of the constant: a value of 400 would allow a distance of 20. If he
    // stops farther away, the arrival data stays, and a later stop near enough still fulfils it.
    if (Math::distance(getPosition(), arrival_->at) > std::sqrt(NORMAL_PATH_RANGE)) return;
    Call<void()> callback = std::move(arrival_->callback);
    arrival_.reset();
    callback();
}

// Hands the callback over to a new walk. The emptied entry remains, but handleMoveOverData ignores
// an entry without a callback. For a walk on another map the result is empty.
Call<void()> Player::takeArrival() {
    if (!arrival_ || arrival_->mapId != master().getCurMapId()) return {};
    return std::exchange(arrival_->callback, {});
}

void Player::setIsAutoFindPath(bool autoFind) {
    if (changeTo(isAutoFindPath_, autoFind)) eventBus().dispatch(Event::BehaviorChange{});
}

void Player::stopAutoFindPath() {
    setIsAutoFindPath(false);
    // Sent even if he wasn't finding his way automatically, unlike BehaviorChange, which needs a
    // real change.
    eventBus().dispatch(Event::RoleCancelFindPath{});
}

bool Player::checkPlayerChangeScene() {
    for (const auto& [id, portal] : battleScene()->getMap().getPortalList()) {
        // The edge itself doesn't count: with a radius of 60, a distance of 59 is inside and 60 is
        // not. The first portal that fits is used, so at most one request is sent for each check.
        if (Math::distance(getPosition(), portal->getPosition()) >= portal->getRadius()) continue;
        SceneMessageSender::sendLeaveSceneByExit(id);
        return true;
    }
    return false;
}

}

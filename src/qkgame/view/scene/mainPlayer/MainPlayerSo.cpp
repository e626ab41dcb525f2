/*
 * Decides what the main player does when he becomes free, and takes him from one map to the next.
 * Orders that came while he was busy are in the command queue, and doWaitingCommand starts one
 * when an attack, a jump, a stun or a landing ends. A stun also remembers the walk or fight that
 * it broke off, and stopDizzy takes it up again. Death clears the queue and these memories, so
 * nothing from before goes on afterwards. A listener on the states reports flights and ends
 * automatic walking.
 */
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"

#include "config/SceneRow.h"
#include "core/Client.h"
#include "protocol/MapProtocol.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/control/SceneController.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/render/parts/EffectParts.h"
#include "qkgame/view/scene/MainPlayerEvents.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/ChangeMapStates.h"
#include "qkgame/view/scene/mainPlayer/FlyIntoMapState.h"
#include "qkgame/view/scene/states/actor/ReactionStates.h"
#include "qkgame/view/scene/util/CommandQueueUtill.h"

using RenderObjectConsts::Parts;
using StateConsts::ChangeMapFlyType;
using StateConsts::States;

MainPlayerSo::MainPlayerSo(Ref<MainPlayerVo> vo) : PlayerSo(std::move(vo)) {}

void MainPlayerSo::init() {
    PlayerSo::init();
    getStates().addState(States::FakeAnimation, make<FakeAnimationState>(*this));
    getStates().addState(States::ChangeMapUp, make<ChangeMapUpState>(*this));
    getStates().addState(States::ChangeMapDown, make<ChangeMapDownState>(*this));
    getStates().addState(States::FlyIntoMap, make<FlyIntoMapState>(*this));
    getMountStates().listen<StateEvent::StateChanged>(scope(), this, &MainPlayerSo::recordMountState);
    getStates().listen<StateEvent::StateChanged>(scope(), this, &MainPlayerSo::reportBehaviour);
    // Made once here and used by attacks and rocker steps, so init must run before either of them.
    afterAttack_ = [this] { afterAttack(); };
    keepWalking_ = [] {};
}

void MainPlayerSo::onClear() {
    whileTargeting_.close();
    steps_.play("");
    shallows_.play("");
    PlayerSo::onClear();
}

// ---- being drawn

void MainPlayerSo::createRenderObject(engine::Node& layer, engine::Node* frontLayer, engine::Node* backLayer) {
    PlayerSo::createRenderObject(layer, frontLayer, backLayer);
    ro_->setReservedForRemove(true);

    eventBus().listen<Event::GuildDataInit>(whileDrawn_, this, &MainPlayerSo::updateTitleRenderObject);
    eventBus().listen<Event::GuildDissolution>(whileDrawn_, this, &MainPlayerSo::updateTitleRenderObject);
    eventBus().listen<Event::PlayerSkillUse>(whileDrawn_, this, &MainPlayerSo::onPlayerSkillUseHandler);
    eventBus().dispatch(Event::MainPlayerInited{});
}

void MainPlayerSo::destroyRenderObject() {
    PlayerSo::destroyRenderObject();
    // The next createRenderObject starts these listeners again.
    whileDrawn_.end();
}

void MainPlayerSo::update(double dt) {
    PlayerSo::update(dt);
    // Comes before the test of ro_, so the sounds follow the movement even when he isn't drawn.
    playMovementSounds();
    if (!ro_) return;
    if (auto* swordSpirit = ro_->getParts<RomoRo>(Parts::Romo)) swordSpirit->update(float(dt));
    if (auto* aura = ro_->getParts<NeikungRo>(Parts::Neikung)) aura->update(float(dt));
}

// ---- being busy, and free again

bool MainPlayerSo::doWaitingCommand() {
    bool hasBegun = false;
    if (std::optional<CommandQueueUtill::Command> command = CommandQueueUtill::getCommand()) {
        if (auto* hit = std::get_if<CommandQueueUtill::Atk>(&*command)) {
            // If he can't attack yet, doAttack puts the order back into the queue and returns
            // false, so doWaitingCommandOrIdle lets him stand.
            hasBegun = doAttack(hit->skillId, hit->aimPoint, hit->onComplete);
        } else if (auto* walk = std::get_if<CommandQueueUtill::Move>(&*command)) {
            MoveOptions options{.onArrive = walk->onArrive,
                                .radius = walk->radius,
                                .autoFind = walk->autoFind,
                                .fly = walk->fly,
                                .byAutoFight = walk->byAutoFight};
            hasBegun = SceneController::mainPlayerMoveTo(walk->mapId, walk->to, options);
        } else if (auto* attack = std::get_if<CommandQueueUtill::AttackFromAfar>(&*command)) {
            // He becomes idle first, and the result is true whatever playerAttack does, so that
            // the caller doesn't make him idle once more and break off what has begun.
            doIdle();
            sceneView()->playerAttack(attack->skillId, attack->target, attack->ifGone);
            return true;
        } else if (auto* gathering = std::get_if<CommandQueueUtill::Gather>(&*command)) {
            doIdle();
            sceneView()->playerGather(gathering->thing);
            return true;
        }
    }
    return hasBegun;
}

bool MainPlayerSo::doWaitingCommandOrIdle() {
    bool hasBegun = doWaitingCommand();
    if (!hasBegun) doIdle();
    return hasBegun;
}

void MainPlayerSo::doForceIdle() {
    // The forced change would otherwise take a dead player out of his state.
    if (dead()) return;
    getStates().changeStateForce(States::Idle);
    if (ro_) ro_->setHeight(0);
}

void MainPlayerSo::doDizzy() {
    // A second stun during the first keeps what the first has remembered.
    if (!isDizzyState()) {
        interruptedWalk_.reset();
        hasInterruptedFight_ = isAttackState();
    }
    const MovePath& path = getPath();
    // The index points past the stop he is heading for: at index 2 he walks to path[1]. Comparing
    // the target rules out an old path that he no longer follows.
    bool followsPath = getPathIndex() > 0 && getCurMoveTargetPt() == path[getPathIndex() - 1].point;
    // Saved before the state changes, as reportBehaviour then clears autoFind_. Only the last
    // point is kept, not the stops between.
    if (followsPath) interruptedWalk_ = {path.back().point, takeArrival(), autoFind_};
    PlayerSo::doDizzy();
}

bool MainPlayerSo::getIsOnHisWay() const { return isFlyState() || (autoFind_ && !isIdleState() && !isAttackState()); }

// An order that came during the stun is more important than the interrupted walk.
void MainPlayerSo::stopDizzy() {
    PlayerSo::stopDizzy();
    // Still stunned: the memories stay for the next call.
    if (isDizzyState()) return;
    std::optional<InterruptedWalk> walk = std::exchange(interruptedWalk_, {});
    // A broken fight comes before the walk, which is dropped in that case.
    if (std::exchange(hasInterruptedFight_, false)) return afterAttack();
    if (doWaitingCommandOrIdle() || !walk) return;
    // Becoming idle has switched automatic walking off, so it is restored once the new walk has
    // begun.
    if (sceneView()->playerMoveTo(walk->to, walk->onArrive)) setIsAutoFindingState(walk->autoFind);
}

// Tells the screens that show what the hero is doing: a flight begins or ends, or an automatic walk stops.
void MainPlayerSo::reportBehaviour() {
    // The previous state shows that a flight has just ended.
    if (isFlyState() || getStates().getPreStateID() == States::Fly) eventBus().dispatch(Event::BehaviorChange{});
    if (isIdleState() || isDizzyState() || isDiedState()) setIsAutoFindingState(false);
}

void MainPlayerSo::doDied(Completion onComplete) {
    CommandQueueUtill::clearCommand();
    interruptedWalk_.reset();
    hasInterruptedFight_ = false;
    PlayerSo::doDied(std::move(onComplete));
}

void MainPlayerSo::doRelive() {
    CommandQueueUtill::clearCommand();  // orders to a dead player don't count
    PlayerSo::doRelive();
}

// ---- between maps

// Both the figure that flies up and the one that comes down on the next map use this value.
static ChangeMapFlyType& changeMapFlyType() {
    return kept<ChangeMapFlyType>([] { return ChangeMapFlyType::None; });
}

bool MainPlayerSo::getHasChangeMapFly() { return changeMapFlyType() != ChangeMapFlyType::None; }
void MainPlayerSo::forgetChangeMapFly() { changeMapFlyType() = ChangeMapFlyType::None; }

void MainPlayerSo::doChangeMapFlyUp(int mapId, ChangeMapFlyType flyType) {
    changeMapFlyType() = flyType;
    doIdle();
    getStates().changeStateForce(States::ChangeMapUp, {.flyType = flyType});
    eventBus().dispatch(Event::MapChangeBegin{
        .mapId = mapId, .mapType = SceneModel::getMapTypeById(mapId), .oldMapType = sceneModel().getOldMapType()});
}

void MainPlayerSo::doChangeMapFlyDown(Completion onDone) {
    // onDone runs only if no waiting order has begun; by then he is idle.
    auto landed = [this, onDone] {
        if (!doWaitingCommandOrIdle()) onDone();
        eventBus().dispatch(Event::ChangeMapDown{});
    };
    doIdle();
    getStates().changeState(States::ChangeMapDown, {.onComplete = landed, .flyType = changeMapFlyType()});
    // Must follow changeState, which needs the type. From here on getHasChangeMapFly answers
    // false.
    forgetChangeMapFly();
}

void MainPlayerSo::doFlyIntoMap(Completion onDone) {
    getStates().changeState(States::FlyIntoMap, {.onComplete = orIdle(std::move(onDone))});
}

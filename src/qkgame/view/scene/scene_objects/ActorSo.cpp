/*
 * Holds what players, monsters and other actors share: the states, the direction, the ground under
 * the actor and the drawing that follows from them. init() builds the states and gives the first
 * order; from then on update() refreshes the ground and the opacity before it runs the current
 * state. The render object comes and goes while the actor lives, so action, direction and buffs
 * are kept apart from it and applied when it exists.
 */
#include "qkgame/view/scene/scene_objects/ActorSo.h"

#include "config/BuffRow.h"
#include "core/utils/Math.h"
#include "platform/base/Change.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/vo/ActorVo.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/render/parts/BuffRo.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"
#include "qkgame/view/scene/scene_objects/FigureParts.h"
#include "qkgame/view/scene/states/action/AttackState.h"
#include "qkgame/view/scene/states/action/FlyState.h"
#include "qkgame/view/scene/states/action/JumpState.h"
#include "qkgame/view/scene/states/action/RushState.h"
#include "qkgame/view/scene/states/actor/GatherState.h"
#include "qkgame/view/scene/states/actor/IdleState.h"
#include "qkgame/view/scene/states/actor/MoveState.h"
#include "qkgame/view/scene/states/actor/ReactionStates.h"

using RenderObjectConsts::Parts;
using StateConsts::States;

ActorSo::ActorSo(Ref<ActorVo> vo) : BaseSo(vo), regionState_(*this) {}

// The unchecked cast relies on the constructor, which accepts nothing but an ActorVo.
ActorVo& ActorSo::getVo() const { return static_cast<ActorVo&>(*vo_); }

void ActorSo::init() {
    // Both must exist before the first order below, or orIdle() would hand on an empty completion.
    goIdle_ = [this] { doIdle(); };
    walkOn_ = [this] { walkNextPoint(); };
    dirState_.listen<DirectionState::DirectionChanged>(scope(), this, &ActorSo::replayAnimation);
    regionState_.init();
    regionState_.listen<MapRegionState::EnterTransparent>(scope(), this, &ActorSo::updateOpacity);
    regionState_.listen<MapRegionState::LeaveTransparent>(scope(), this, &ActorSo::updateOpacity);
    initStates();

    bool canDie = isPlayerType() || isMonsterType();
    // An actor can appear already dead. This stands in init() rather than in the constructor,
    // where a subclass's doDied() wouldn't be reached yet.
    if (canDie && getVo().isDead()) doDied();
    else doIdle();
}

void ActorSo::initStates() {
    states_.addState(States::Idle, make<IdleState>(*this));
    states_.addState(States::Move, make<MoveState>(*this));
    states_.addState(States::Jump, make<JumpState>(*this));
    states_.addState(States::Attack, make<AttackState>(*this));
    states_.addState(States::Fly, make<FlyState>(*this));
    states_.addState(States::Rush, make<RushState>(*this));
    states_.addState(States::Gather, make<GatherState>(*this));
    states_.addState(States::Dizzy, make<DizzyState>(*this));
    states_.addState(States::Died, make<DiedState>(*this));
    states_.addState(States::Hited, make<HurtState>(*this));
    states_.addState(States::BeatBack, make<BeatBackState>(*this));
    states_.addState(States::BeatFly, make<BeatFlyState>(*this));
}

void ActorSo::onClear() {
    BaseSo::onClear();
    states_.destroy();
    // Dropped without being run. It can hold whatever its giver captured, such as the attack that
    // was to follow the walk.
    moveCompleteCallback_ = {};
}

void ActorSo::update(double seconds) {
    BaseSo::update(seconds);
    // Before the states, so that a state asking about the ground gets this frame's answer.
    regionState_.update();
    if (changeTo(coversMainPlayer_, coversMainPlayer())) updateOpacity();
    states_.update(seconds);
}

// ---- being seen

void ActorSo::createRenderObject(engine::Node& layer, engine::Node* frontLayer, engine::Node* backLayer) {
    constexpr float width = BattleConsts::DEFAULT_MODEL_BOUNDINGBOX_WIDTH;
    constexpr float height = BattleConsts::DEFAULT_MODEL_BOUNDINGBOX_HEIGHT;
    BaseSo::createRenderObject(layer, frontLayer, backLayer);
    // Centred on the actor's origin: a box 100 wide and 160 high would start at (-50,-80). The
    // render object exists only after the base call.
    ro_->setCheckRect({-width / 2, -height / 2, width, height});
}

void ActorSo::destroyRenderObject() {
    // The state is told first, while the render object still exists for it to let go of.
    if (ro_ && !dead() && getCurState()) getCurState()->onDestroyRo();
    BaseSo::destroyRenderObject();
}

void ActorSo::triggerStateCreateRo() {
    if (ActorState* state = getCurState()) state->onCreateRo();
    regionState_.onCreateRo();
}

void ActorSo::playStateAnimation(ModelAction action, Loop loop, Completion onEnd, bool force) {
    // Remembered even while nothing is drawn, so that a later replay shows the right action.
    currentAction_ = action;
    currentLoop_ = loop;
    if (ro_)
        ro_->playAnimation(action, dirState_.getViewDir(), loop, dirState_.getViewFlipX(), std::move(onEnd), force);
}

void ActorSo::replayAnimation() {
    // An animation that plays once would start over at each turn, and without its end callback, as
    // none is passed here.
    if (currentLoop_ == Loop::yes) playStateAnimation(currentAction_, Loop::yes);
}

StateConsts::ModelAction ActorSo::getActionByMount(ModelAction onFoot, ModelAction seated) const {
    if (getIsRideStand()) return StateConsts::Actions::Stand;
    return getIsRideUp() ? seated : onFoot;
}

void ActorSo::updateOpacity() {
    if (ro_) ro_->getNode()->setOpacity(figureOpacity());
}

int ActorSo::figureOpacity() const {
    constexpr int beforeMainPlayer = 120;
    int opacity = regionState_.isInTranslucence() ? BattleConsts::ROLE_TRANSLUCENCE_VALUE : 255;
    // The lower value wins, so standing in front of the player never makes an actor more visible.
    // In the open, 255 becomes 120.
    return coversMainPlayer_ ? std::min(opacity, beforeMainPlayer) : opacity;
}

// Always false for monsters: the player wants to see them, so they aren't made transparent.
bool ActorSo::coversMainPlayer() const {
    constexpr float across = 50, down = 100;
    if (!ro_ || isMonsterType()) return false;
    const MainPlayerSo* player = sceneView() ? sceneView()->getMainPlayer() : nullptr;
    if (!player) return false;
    // With the player at (130,260) and the actor at (100,200) this is (30,60): less than 100 up
    // and 50 across, so the actor covers him. At equal height it doesn't, which also keeps the
    // player from covering himself.
    Vec2 up = player->getPosition() - getPosition();
    return up.y > 0 && up.y < down && std::abs(up.x) < across;
}

// ---- buffs

void ActorSo::createBuffRenderObject() {
    // Needs a render object, as addBuffEffect() uses it unchecked. Buffs that came while the actor
    // wasn't drawn appear now if the list still holds them.
    for (const auto& [buffId, buff] : getVo().getBuffList()) addBuffEffect(buffId);
}

void ActorSo::onAddBuff(const ObjectConsts::Events::AddBuff& added) {
    if (ro_) addBuffEffect(added.buff.buffId);
}

void ActorSo::addBuffEffect(int buffId) {
    BuffRo* buffs = ro_->getParts<BuffRo>(Parts::Buff);
    // The first buff creates the part that later ones share. Its height is chosen just then, by
    // whether the actor is riding.
    if (!buffs) {
        buffs = &ro_->createParts<BuffRo>(Parts::Buff);
        buffs->setPosition({0, getIsRideUp() ? StateConsts::BuffOffsetY_RideUp : 0});
    }
    buffs->addBuffEffect(buffId);
}

void ActorSo::onRemoveBuff(const ObjectConsts::Events::RemoveBuff& removed) {
    if (BuffRo* buffs = ro_ ? ro_->getParts<BuffRo>(Parts::Buff) : nullptr)
        return buffs->removeBuffEffect(removed.buffId);

    // Usually the buff part ends the stun. That part is gone by now, so the stun ends here.
    const BuffRow* buff = conf::buff_data().find(removed.buffId);
    // The state is checked because stopDizzy() orders idling, which could break off a walk or
    // another action.
    if (isDizzyState() && buff && buff->fid == BattleConsts::BUFF_TYPE_DIZZY) stopDizzy();
}

// ---- directions and sizes

void ActorSo::updateDirection(Vec2 towards) { setDirState(Math::getDirectionByPoint(getPosition(), towards)); }

Vec2 ActorSo::getTargetVector(Vec2 towards, float length) const {
    Vec2 way = towards - getPosition();
    float distance = way.length();
    // From (0,0) towards (30,40) with length 10, the distance is 50 and the result (6,8). The
    // length isn't capped, so it can reach beyond the point. The zero case avoids a division by
    // zero.
    return distance == 0 ? Vec2{} : way * (length / distance);
}

Vec2 ActorSo::getFrontAttackPoint() const {
    return getPosition() + StateConsts::FRONT_ATTACK_POINT[getDirStateConst()];
}

Rect ActorSo::getLocalBoundingBox() const { return FigureParts::defaultBox(); }

// A box 150 high gives 60. A subclass with its own box moves the hits along with it.
Vec2 ActorSo::getLocalHitPosition() const { return {0, getLocalBoundingBox().height / 2 - 15}; }

// Looked up by ID each time, so no pointer to a removed object is kept. With a target set, a scene
// view must exist.
BaseSo* ActorSo::getTarget() const { return targetID_ == ActorId::None ? nullptr : sceneView()->getObject(targetID_); }

float ActorSo::getPoseTime() const {
    // The skill ID outlasts its attack, so without the state check an idle actor would still
    // report the last attack's time.
    return isAttackState() && currentSkillID_ > 0 ? float(SceneModel::getSkillPoseTime(currentSkillID_)) : 0;
}

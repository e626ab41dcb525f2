/*
 * Plays a role's actions on its figure and works out the heights at which the role, its hits and
 * its effects are shown. The play methods choose an action from the ride, the transformation and
 * the target point, then pass it to playAction(), which adds the direction. The figure exists only
 * after init(), so nothing can be played before that. A mount's height and a jump's height are
 * kept apart and added in updateHeight().
 */
#include "qkgame/earlier/actors/Role.h"

#include "core/managers/AudioEngineManager.h"
#include "core/utils/Math.h"
#include "core/utils/Random.h"
#include "qkgame/define/RenderObjectConsts.h"
#include "qkgame/view/render/ModelResManager.h"
#include "qkgame/view/render/parts/BubbleRo.h"
#include "qkgame/view/render/parts/BuffRo.h"

using namespace BattleDefine;

namespace earlier {

void Role::init() {
    Obj::init();
    figure_ = std::make_unique<Figure>(*this);
    listenToRecord();
}

void Role::onClear() {
    for (Ref<BaseRo> part : std::initializer_list<Ref<BaseRo>>{hitEffect_, bubble_, buffs_}) {
        if (part) part->destroy();
    }
    target_ = {};
    Obj::onClear();
}

// ---- direction

void Role::setDirection(Direction direction) {
    if (direction_ == direction) return;
    direction_ = direction;
    showDirection();
}

void Role::showDirection() {
    ModelAction action = figure_->action();
    // Only looped actions are restarted in the new direction. An attack or a death plays on as it
    // began, and the turn shows with the next action.
    if (figure_->isLooping() && action) figure_->play(action, shownDirection(action), Loop::yes);
}

void Role::updateDirection(Vec2 towards) {
    // A point has no direction towards itself, so the role keeps the one it has.
    if (towards != getPosition()) setDirection(Math::getDirectionByPoint(getPosition(), towards));
}

// ---- actions

void Role::playAction(ModelAction action, Loop loop, Call<void()> onEnd) {
    // This depends on the target point, so a dash needs its target set before the action is
    // played.
    figure_->dashes = isPlayFastMove(action);
    figure_->play(action, shownDirection(action), loop, std::move(onEnd));
}

void Role::playStand() {
    figure_->horseMoves = false;
    playAction(getIsRideUp() ? MODEL_RES_ACTION_RIDE_STAND : MODEL_RES_ACTION_STAND, Loop::yes);
}

// A role that stands on its mount is carried, and doesn't move its legs.
void Role::playMove(RoleMoveType type) {
    figure_->horseMoves = true;
    // The order matters: a role that is up on its mount uses the ride action even when the move is
    // a fast one.
    if (getIsRideUp()) playAction(MODEL_RES_ACTION_RIDE_MOVE, Loop::yes);
    else if (type == ROLE_MOVE_TYPE_FAST) playFastMove();
    else if (figure_->ride == ROLE_RIDE_STATE_STAND) playAction(MODEL_RES_ACTION_STAND, Loop::yes);
    else playAction(MODEL_RES_ACTION_MOVE, Loop::yes);
}

static constexpr std::array dashActions{MODEL_RES_ACTION_JUMP1, MODEL_RES_ACTION_JUMP3, MODEL_RES_ACTION_ATT4};

bool Role::isPlayFastMove(ModelAction action) const {
    // The action alone doesn't tell a dash from an attack, since a monster dashes in ATT1, which
    // is also the default attack pose. An unreached target of the fast type makes the difference.
    if (targetPoint_.reached || targetPoint_.type != ROLE_MOVE_TYPE_FAST) return false;
    return isMonsterType() ? action == MODEL_RES_ACTION_ATT1 : contains(dashActions, action);
}

// Dashes that are almost vertical or horizontal use the third jump's pose: the other poses look crooked there.
static bool leapsStraight(const Role& role, const MovePoint& to) {
    return !to.reached && Math::getIsXisNear(role.getPosition(), to.at);
}

void Role::playFastMove() {
    if (isMonsterType()) return playAction(MODEL_RES_ACTION_ATT1, Loop::yes);
    playAction(leapsStraight(*this, targetPoint_) ? MODEL_RES_ACTION_JUMP3
                                                  : dashActions[std::size_t(dice().between(0, 2))],
               Loop::yes);
}

void Role::playJump() {
    figure_->horseMoves = true;
    if (getIsChangingFigure()) return playAction(MODEL_RES_ACTION_STAND, Loop::yes);
    constexpr float farLeap = 500;  // from this distance on, both poses look right
    bool isFar = leap_.distance >= farLeap && !getIsFlyMap();
    // Players out of the water get the third jump's pose for short, almost straight leaps, and
    // otherwise by chance. A vertical leap of 460 always uses it, one of 500 only sometimes. On a
    // fly map no leap counts as far. Monsters, pets and swimmers use the first pose.
    bool high =
        isPlayerType() && !getIsSwimState() && ((!isFar && leapsStraight(*this, targetPoint_)) || dice().between(0, 1));
    playAction(high ? MODEL_RES_ACTION_JUMP3 : MODEL_RES_ACTION_JUMP1, Loop::yes);
}

void Role::playDie(Call<void()> onEnd) {
    playAction(getIsChangingFigure() ? MODEL_RES_ACTION_STAND : MODEL_RES_ACTION_DIE, Loop::no, std::move(onEnd));
}

void Role::playAttack(Call<void()> onEnd) { playAction(nextAttackPose(), Loop::no, std::move(onEnd)); }

void Role::playAttackWithBlade(Call<void()> onEnd) {
    if (!getIsChangingFigure()) playBlade();
    playAttack(std::move(onEnd));
}

void Role::playDaoguangAudioEffect(int number) {
    // Numbers start at 1, so 1 plays entry 0. A number outside the list plays nothing.
    if (number >= 1 && number <= int(KNIFE_LIGHT_SOUND_EFFECT_LIST.size()))
        audioEngineManager().playEffect(KNIFE_LIGHT_SOUND_EFFECT_LIST[std::size_t(number - 1)]);
}

// ---- heights

Rect Role::getLocalBoundingBox() const {
    constexpr float rim = 6;
    ModelRo* body = figure_->get(Figure::body);
    // The box comes from the standing picture that faces down, whatever is playing now, so it
    // doesn't change size with each action or turn.
    const zr::FrameAnimationData* standing =
        body ? body->getAnimationByActionAndDir(MODEL_RES_ACTION_STAND, DIRECTION_DOWN) : nullptr;
    Rect drawn = standing ? standing->getBoundingBox() : Rect{};
    // Half of the rim goes to each side: a picture of 40 by 100 gives a box of 46 by 106 that
    // begins at x = -23. Without a picture, the default size applies.
    Size size{drawn.width + rim, drawn.height + rim};
    if (drawn.empty()) size = {DEFAULT_MODEL_BOUNDINGBOX_WIDTH, DEFAULT_MODEL_BOUNDINGBOX_HEIGHT};
    float lowest = standing ? drawn.y - rim / 2 + ModelResManager::getOffset(body->getModelId()).y : 0;
    return {-size.width / 2, standHeight_ + lowest, size.width, size.height};
}

Rect Role::getBoundingBox() const {
    Rect box = getLocalBoundingBox();
    return {getPositionX() + box.x, getPositionY() + standHeight_, box.width, box.height};
}

// With an offset of 10, a mount height of 30 and a box 106 high, hits show at 10 + 30 + 53 = 93. A
// jump's height isn't included.
float Role::getHurtPosition() const { return Obj::getHurtPosition() + standHeight_ + getLocalBoundingBox().height / 2; }

// Skips bosses: they are hit so often that they would stay white.
void Role::hurtShader() {
    if (isBossType()) return;
    if (AnimationRo* body = figure_->seenBody()) body->highlight(HURT_SHADER_TIME);
}

void Role::playHitEffect() {
    // The effect is made at the first hit and reused, hidden in between. Its place is set at each
    // hit because the mount's height may have changed.
    if (!hitEffect_) {
        hitEffect_ = make<EffectAnimationRo>(HURT_EFFECT_ID);
        hitEffect_->setParent(this, RenderObjectConsts::ZOrders::Effect);
    }
    hitEffect_->setPosition({0, getHurtPosition()});
    hitEffect_->setVisible(true);
    hitEffect_->playAnimation(DIRECTION_UP, Loop::no, [this] { hitEffect_->setVisible(false); });
}

void Role::setStandHeight(float height) {
    standHeight_ = height;
    updateHeight();
}

void Role::updateHeight() {
    // The figure is lifted first, because heightChanged() reads its height to place the buffs.
    figure_->lift(standHeight_ + jumpHeight_);
    heightChanged();
}

void Role::heightChanged() {
    if (!buffs_) return;
    buffs_->setHeight(figure_->height());
    buffs_->rePosAllEffect();
}

}

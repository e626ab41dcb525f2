/*
 * Takes one skill use from the turn towards the aim to its end. onEnter picks the next animation
 * of the round, starts it and, for the main player, sends the skill to the server. After that the
 * animation's end, the time limit in onUpdate or a change of state closes the attack through
 * doCompleteCallback. While rushPoint_ is set that method does nothing, so a waiting dash keeps
 * the attack open until onUpdate hands over to it.
 */
#include "qkgame/view/scene/states/action/AttackState.h"

#include "core/managers/AudioEngineManager.h"
#include "modules/master/Master.h"
#include "modules/master/SkillBook.h"
#include "protocol/LoginProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/control/TargetController.h"
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/render/parts/EffectParts.h"
#include "qkgame/view/scene/MainPlayerEvents.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"
#include "qkgame/view/scene/util/SceneUtil.h"
#include "qkgame/view/skill/SkillConsts.h"
#include "qkgame/view/skill/SkillEffectFilterUtil.h"

#include <numbers>

static constexpr int iceSkySkill = SkillConsts::ICE_SKY_DEFINE::SKILL_ID;
// An attack with no animation, or with no figure to play it, ends at the first update that brings
// its time to this value. One frame of 0.016 seconds is enough.
static constexpr double timeWithoutAction = 0.01;
// An attack's end isn't reported if the figure leaves the view, mounts or dismounts. Then it ends overdueAfterPose
// seconds after the skill's `pose_time`, or without that, longestAction seconds after its start.
static constexpr double overdueAfterPose = 0.25, longestAction = 3;

static constexpr float rushGap = 15, rushGapWhenPushed = 30;
static constexpr float rushTurn = 20 * std::numbers::pi_v<float> / 180;

AttackState::AttackState(ActorSo& so) : ActionState(so) {
    // The animation may end after the state is gone, so the callback holds only a weak reference.
    onActionEnd_ = [state = WeakRef(this)] {
        if (state) state->doCompleteCallback();
    };
}

// ---- the hit

void AttackState::onEnter(const ActorEnter& enter) {
    begin(enter.onComplete);
    skillId_ = enter.skillId;
    actTime_ = 0;
    actionTotalTime_ = so.getCurActionTotalTime();
    latestEnd_ = timeWithoutAction;
    slide_.reset();

    std::optional<ModelAction> action = takeNextAction();
    if (so.getRo()) {
        so.updateDirection(enter.point);
        if (action) playAction(*action);
        else actionTotalTime_ = 0;
    }
    // This runs without a figure or an animation, too, so the skill is sent in any case.
    if (mainPlayer) mainPlayerUseSkill(enter.point);
}

std::span<const StateConsts::ModelAction> AttackState::attackRound() const {
    if (!so.isPlayerType() || so.getIsChangingFigure()) return std::span(StateConsts::AtkActions).first(1);
    auto* player = dynamic_cast<const PlayerVo*>(&so.getVo());
    bool showsWing = so.getWingFigure() != 0 && !(player && player->getIsHideWing());
    if (showsWing) return StateConsts::AtkActionsWithWing;
    return StateConsts::AtkActions;
}

// Returns none for skills without an attack animation. They advance the round, too. There is also none if a player shows
// new wings before his fifth attack: the next one starts his shorter round.
std::optional<StateConsts::ModelAction> AttackState::takeNextAction() {
    std::span<const ModelAction> actions = attackRound();
    std::size_t index = actions.size() == 1 ? 0 : animationIndex_;
    // The index moves on before it is known whether the skill has an animation. In a round of
    // three it goes 0, 1, 2 and back to 0. A leftover index of 3 gives no action and also goes
    // back to 0.
    animationIndex_ = index + 1 < actions.size() ? index + 1 : 0;
    bool hasAction =
        index < actions.size() && skillId_ != iceSkySkill && !master().skills().checkWarSkillExist(skillId_);
    return hasAction ? std::optional(actions[index]) : std::nullopt;
}

void AttackState::playAction(ModelAction action) {
    // A pose time of 0.6 seconds gives a limit of 0.85, and a pose time of 0 gives 3.
    latestEnd_ = actionTotalTime_ > 0 ? actionTotalTime_ + overdueAfterPose : longestAction;
    so.playStateAnimation(action, Loop::no, onActionEnd_);
    playKnifeLight(action);
    if (!mainPlayer) return;
    eventBus().dispatch(Event::MainPlayerAttack{});
    mainPlayer->doShowGhost();
}

// Needs a figure: onEnter calls playAction only when there is one. The light of other actors must
// pass a check first, the main player's doesn't.
void AttackState::playKnifeLight(ModelAction action) {
    auto* light = so.getRo()->getParts<KnifeLightRo>(RenderObjectConsts::Parts::KnifeLight);
    if (!light) return;
    if (mainPlayer) {
        light->playKnifeLightAnimationWithAction(action, so.getDirStateConst());
    } else if (SkillEffectFilterUtil::checkShowKnifelight(so)) {
        light->playKnifeLightAnimationWithAction(action, so.getDirStateConst(),
                                                 SkillEffectFilterUtil::removeOneKnifeCount);
    }
}

// ---- only the main player

void AttackState::mainPlayerUseSkill(Vec2 aim) {
    if (skillId_ == iceSkySkill) {
        bool isMan = master().attributes().sex == SEX_MAN;
        audioEngineManager().playEffect(
            std::to_string(isMan ? SkillConsts::XP_SOUND_MAN : SkillConsts::XP_SOUND_WOMAN));
    }
    // The flag is written in both cases, so a dash found for an earlier attack doesn't linger in
    // it.
    rushPoint_ = findSkill2RushPoint();
    mainPlayer->setSkill2RushFlag(rushPoint_.has_value());

    std::vector<ActorId> targets = TargetController::getTargetList(skillId_);
    SceneMessageSender::sendUseSkill(skillId_, aim, so.getPosition(), targets);
    master().skills().setSkillCd(skillId_);
    sceneView()->doPlaySkillEffect(skillId_, so, targets);
}

// The dash ends beyond the attacked monster, and a little to the left.
std::optional<Vec2> AttackState::findSkill2RushPoint() const {
    if (!contains(StateConsts::Skill2IDs, skillId_) || mainPlayer->getSkill2RushIsCd()) return {};
    BaseSo* target = so.getTarget();
    if (!target || target->isPlayerType() || target->getPosition() == so.getPosition()) return {};

    float distance = std::max(target->getVolume() + rushGap, StateConsts::Skill2RushTobackDistance);
    auto* actor = dynamic_cast<ActorSo*>(target);
    if (actor && actor->isBeatBackState()) distance += rushGapWhenPushed;

    Vec2 towards = target->getPosition() - so.getPosition();
    float angle = std::atan2(towards.y, towards.x) + rushTurn;
    // With a distance of 100 the point lies about 94 beyond the target and 34 to the side, as the
    // cosine and sine of 20 degrees are 0.94 and 0.34.
    Vec2 point = target->getPosition() + Vec2{std::cos(angle), std::sin(angle)} * distance;
    return SceneUtil::isPixelAttainable(point) ? std::optional(point) : std::nullopt;
}

// ---- over time

void AttackState::onUpdate(double dt) {
    if (isComplete) return;
    actTime_ += dt;
    slide(dt);
    setHeight(0);
    if (rushPoint_ && actTime_ >= StateConsts::Skill2StartRushTime) {
        // Both members are emptied as the dash takes them over. So onLeave doesn't count the
        // attack as interrupted, and the callback is left for the dash to run.
        so.doSkill2Rush(*std::exchange(rushPoint_, {}), std::exchange(completeCallback, {}));
    } else if (actTime_ >= latestEnd_) {
        doCompleteCallback();
    }
}

void AttackState::setAttackMovePt(Vec2 point) { slide_.emplace(so.getPosition(), point); }

void AttackState::slide(double dt) {
    if (!slide_) return;
    if (slide_->advance(StateConsts::JumpSpeed * float(dt))) so.getVo().setPosition(slide_->currentPoint);
    else slide_.reset();
}

void AttackState::doCompleteCallback() {
    if (isComplete || rushPoint_) return;
    // With a total of 0, canChangeTo allows any state, which the completion callback may need at
    // once.
    actionTotalTime_ = 0;
    // Read before complete(), since a change of state there would clear slide_ in onLeave. An
    // actor whom the server was moving then goes on along his path.
    bool isOnHisWay = slide_ && !mainPlayer;
    complete();
    if (isOnHisWay) so.doMovePath(MovePath(so.getPath()));
}

void AttackState::onLeave(int) {
    // Without these resets doCompleteCallback would hold back for the dash, or send the actor
    // along his path while another state is about to begin.
    rushPoint_.reset();
    slide_.reset();
    if (mainPlayer && completeCallback) mainPlayer->noteAttackInterrupted();
    doCompleteCallback();
}

bool AttackState::canChangeTo(int next) const {
    using enum StateConsts::States;
    if (!mainPlayer || so.getCurrentSkillID() == iceSkySkill || actTime_ >= actionTotalTime_) return true;
    return next == Died || next == BeatFly || next == Dizzy || next == ChangeMapUp || next == ChangeMapDown ||
           next == Jump || next == Skill2Rush;
}

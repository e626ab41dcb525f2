#pragma once
// One use of a skill: the actor turns to the aim and plays an attack animation. Players go through several in a fixed
// order. The main player can do little else until the skill's pose time is over. The second button's skill ends with a
// dash behind the target.

#include "qkgame/view/scene/states/StraightLine.h"
#include "qkgame/view/scene/states/action/ActionState.h"

#include <span>

class AttackState : public ActionState {
public:
    explicit AttackState(ActorSo& so);

    void onEnter(const ActorEnter& enter) override;
    void onUpdate(double dt) override;
    void onLeave(int next) override;
    bool canChangeTo(int next) const override;
    void setAttackMovePt(Vec2 point) override;

private:
    std::span<const ModelAction> attackRound() const;
    std::optional<ModelAction> takeNextAction();
    void playAction(ModelAction action);
    void playKnifeLight(ModelAction action);
    void mainPlayerUseSkill(Vec2 aim);
    std::optional<Vec2> findSkill2RushPoint() const;
    void slide(double dt);
    void doCompleteCallback();

    int skillId_ = 0;
    std::size_t animationIndex_ = 0;  // the next animation in the round, from 0
    double actTime_ = 0;
    double actionTotalTime_ = 0;  // seconds in which the main player can do little else
    double latestEnd_ = 0;        // seconds after which the attack ends in any case
    Completion onActionEnd_;
    std::optional<StraightLine> slide_;  // the movement of an attacker whom the server moves during the attack
    std::optional<Vec2> rushPoint_;
};

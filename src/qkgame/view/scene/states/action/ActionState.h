#pragma once
// The base of the states of fighting and jumping. Only the main player reports to the server and leaves afterimages.

#include "qkgame/view/scene/states/ActorState.h"

class MainPlayerSo;

class ActionState : public ActorState {
public:
    explicit ActionState(ActorSo& so);

protected:
    using ModelAction = StateConsts::ModelAction;

    void beginTrail();
    // Reports the main player's position at fixed distances.
    void reportOnTheWay(float travelled, StateConsts::RoleMoveType moveType, BattleDefine::FlyState flyState = {});
    // Leaves the main player's afterimages, one in each interval.
    void checkGhost(double dt, double interval, int opacity = StateConsts::GhostTransparent);

    float getHeight() const;  // above the ground; 0 if the actor isn't drawn
    void setHeight(float height);
    bool hasPlainJump(Vec2 landing) const;  // monsters and swimmers have only one jump animation
    void playJump(Vec2 landing);
    void completeOnTheGround();  // after the landing; a stun received in the air starts now

    MainPlayerSo* const mainPlayer;  // the actor if it is the main player, else null

private:
    float unreportedDistance_ = 0;
    double ghostTime_ = 0;
};

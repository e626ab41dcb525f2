#pragma once
// What the states that fight and leap have in common: any actor may be in one, but only the main player reports to the
// server from it, and leaves afterimages.

#include "qkgame/view/scene/states/ActorState.h"

class MainPlayerSo;

class ActionState : public ActorState {
public:
    explicit ActionState(ActorSo& so);

protected:
    using ModelAction = StateConsts::ModelAction;

    void beginTrail();
    // The main player tells where he is, once for each stretch of his way.
    void reportOnTheWay(float travelled, StateConsts::RoleMoveType moveType, BattleDefine::FlyState flyState = {});
    // The main player leaves an afterimage, once in each interval.
    void checkGhost(double dt, double interval, int opacity = StateConsts::GhostTransparent);

    float getHeight() const;  // above the ground; 0 for who isn't drawn
    void setHeight(float height);
    bool leapsPlainly(Vec2 landing) const;  // monsters have one leap only, and so have swimmers
    void playLeap(Vec2 landing);            // one of the three
    void completeOnTheGround();             // where a stun that met him in the air holds him

    MainPlayerSo* const mainPlayer;  // the actor, if it is he

private:
    float accuSynDistance_ = 0;
    double ghostTime_ = 0;
};

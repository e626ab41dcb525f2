#pragma once
// A player's magic weapon. It waits over his shoulder, circles his head now and then, and flies after him. During a
// fight, the main player's weapon requests its skill from the server every few seconds.

#include "qkgame/model/vo/CompanionVo.h"
#include "qkgame/view/scene/scene_objects/BaseSo.h"

class ActorSo;

class ExtKungSo : public BaseSo {
public:
    enum class State { Wait, Chase, Rotate, Blink };

    ExtKungSo(const ExtKungVo& figure, ActorSo& owner);  // `owner` outlives the weapon
    void init() override;
    void createRenderObject(engine::Node& layer, engine::Node* frontLayer = nullptr,
                            engine::Node* backLayer = nullptr) override;
    void update(double seconds) override;

    State getState() const { return state_; }
    Vec2 getBaseLocation() const;  // the lowest point of its orbit
    Vec2 getWaitPosition() const;

private:
    void enter(State state);
    void updateWait();
    void updateChase(double seconds);
    void updateRotate();
    void updateBlink();
    bool isNearItsOrbit() const;
    void updateMainPlayerAttack(double seconds);
    void setPosition(Vec2 position) { getVo().setPosition(position); }

    const ExtKungVo figure_;
    ActorSo& playerSo_;
    State state_ = State::Wait;
    double stateTime_ = 0;
    Vec2 rotateBase_;
    double currentAttackTime_ = 0;  // seconds since it last requested its skill
    double attackingTime_ = 0;      // seconds left in which it stays still
};

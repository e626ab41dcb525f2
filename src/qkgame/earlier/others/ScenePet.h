#pragma once
// Stays near its master. The main player's pet also attacks his target. While he has none, it strolls around him.

#include "qkgame/earlier/actors/Pet.h"

namespace earlier {

class ScenePet final : public Pet {
public:
    using Pet::Pet;
    Role* getTarget() const override { return getMaster() ? getMaster()->getTarget() : nullptr; }
    void jumpToMaster();
    void speak(const std::string& markup, float seconds);

protected:
    void init() override;

private:
    void heartTick();  // does nothing while the pet is hidden
    void checkSkill();
    void attack(const Role& target);
    void checkAutoMove();
    void checkFollowMove();
    void move2Point(Vec2 to);
    void blink();

    double masterAttackedAt_ = -1, attackedAt_ = -1;  // times of the last attacks, in timers().now()
    float idleTime_ = 0;
    bool isBlinking_ = false;
    std::optional<Vec2> stepBack_;  // after an attack at close range: a step away from the enemy
};

}

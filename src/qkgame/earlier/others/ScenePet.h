#pragma once
// A pet on the earlier world's map. It stays near its master, strolls around him while he idles, and the main player's
// strikes whom he fights.

#include "qkgame/earlier/actors/Pet.h"

namespace earlier {

class ScenePet final : public Pet {
public:
    using Pet::Pet;
    Role* getTarget() const override { return getMaster() ? getMaster()->getTarget() : nullptr; }
    void comeNear();  // at once
    void speak(const std::string& markup, float seconds);

protected:
    void init() override;

private:
    void heartTick();  // hidden, it has none
    void checkSkill();
    void attack(const Role& target);
    void checkAutoMove();
    void checkFollowMove();
    void move2Point(Vec2 to);
    void blink();

    double masterAttackedAt_ = -1, attackedAt_ = -1;  // on the scene's clock
    float idleTime_ = 0;
    bool isBlinking_ = false;
    std::optional<Vec2> stepBack_;  // from whom it has struck at close quarters
};

}

#pragma once
// The lights of one use of a skill, on a node before all actors and one behind them.
//     auto skill = make<earlier::Skill>(earlier::SkillLogic{.id = 3, .master = &hero});
//     frontLayer.addNode(skill->getFrontNode());
//     backLayer.addNode(skill->getBackNode());
//     skill->show();                                  // at its master's place; it goes by itself when it is over

#include "platform/engine/Node.h"

#include <vector>

namespace earlier {

class Role;

struct SkillLogic {
    int id = 0;                  // of the table skill
    Role* master = nullptr;      // who casts it
    std::vector<Role*> targets;  // whom it hits
    std::vector<Vec2> aims;      // for skills that strike a place
};

class Skill : public Counted {
public:
    explicit Skill(SkillLogic logic);

    engine::Node* getFrontNode() const { return front_.get(); }
    engine::Node* getBackNode() const { return back_.get(); }
    void show();

private:
    const SkillLogic logic_;
    Ref<engine::Node> front_, back_;
};

}

#pragma once
// The lights of one use of a skill, on a node before all actors and one behind them. SkillRecipes.cpp has a recipe for
// each `effect_type`.
//     auto skill = make<earlier::Skill>(earlier::SkillLogic{.id = 3, .master = &hero});
//     frontLayer.addNode(skill->getFrontNode());
//     backLayer.addNode(skill->getBackNode());
//     skill->show();                                  // at its master's place; it goes by itself when it is over
// Both layers have their corner where that of the actors' layer is.

#include "platform/engine/Node.h"
#include "qkgame/view/skill/SkillTemplates.h"

struct SkillRow;

namespace earlier {

class Role;

struct SkillLogic {
    int id = 0;                  // of the table skill
    WeakRef<Role> master;        // who casts it; he may be gone before its lights are
    std::vector<Role*> targets;  // whom it hits
    std::optional<Vec2> aim;     // of those that strike a place
};

class Skill : public engine::Node {  // which is the front node
public:
    explicit Skill(SkillLogic logic);

    engine::Node* getFrontNode() { return this; }
    engine::Node* getBackNode() const { return back_.get(); }
    void show();
    void showSkillTargetEffect(engine::Node& layer) const;  // a light on each whom it hits, or at his feet

protected:
    void update(float seconds) override;
    void onClear() override;

private:
    friend struct SkillRecipes;

    // ---- of what a recipe is made. The numbers of lights are those of the row's `effect_list`, from 1.
    int effectId(std::size_t number) const { return effectOf(*row_, number); }
    SkillLight& light(std::size_t number, engine::Node& parent, Vec2 position = {}, float scale = 1);
    SkillTP_TriTeam& wave(const SkillTP_TriTeam::Plan& plan, engine::Node& parent);
    void after(float seconds, Call<void()> run);
    const Call<void()>& awaited();     // the skill is over when all of these that were given out have been called
    void place(float raisedBack = 0);  // at its master's seat, and the back node at his feet
    void shake(SkillConsts::Shake shake) const;

    // ---- its master
    Vec2 feet() const;
    float standHeight() const;
    float bodyHeight() const;
    Role* target() const;       // whom he looks at
    float aimAngle() const;     // at him, or else the way he looks
    float facingAngle() const;  // the way he looks

    const SkillLogic logic_;
    const SkillRow* row_;
    Ref<engine::Node> back_, overScreen_;
    std::vector<Ref<SkillLight>> lights_;
    std::vector<std::unique_ptr<SkillTP_TriTeam>> waves_;
    Call<void()> oneEnded_;
    int awaited_ = 0;
    float clock_ = 0;
};

}

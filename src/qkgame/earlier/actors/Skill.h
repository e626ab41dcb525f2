#pragma once
// The effects of one use of a skill, on a node in front of all actors and on one behind them. SkillRecipes.cpp has a
// recipe for each `effect_type`.
//     auto skill = make<earlier::Skill>(earlier::SkillLogic{.id = 3, .master = &hero});
//     frontLayer.addNode(skill->getFrontNode());
//     backLayer.addNode(skill->getBackNode());
//     skill->show();                                  // at its master's position; it removes itself in the end
// Both layers must have the same origin as the layer of the actors.

#include "platform/engine/Node.h"
#include "qkgame/view/skill/SkillTemplates.h"

struct SkillRow;

namespace earlier {

class Role;

// One use of a skill.
struct SkillLogic {
    int id = 0;
    WeakRef<Role> master;  // the caster; may be removed before the effects end
    std::vector<Role*> targets;
    std::optional<Vec2> aim;  // for skills that hit a place
};

class Skill : public engine::Node {
public:
    explicit Skill(SkillLogic logic);

    engine::Node* getFrontNode() { return this; }
    engine::Node* getBackNode() const { return back_.get(); }
    void show();
    void showSkillTargetEffect(engine::Node& layer) const;  // effects on each target's body and feet

protected:
    void update(float seconds) override;
    void onClear() override;

private:
    friend struct SkillRecipes;

    // ---- the parts of a recipe. Lights are numbered like the row's `effect_list`, from 1.
    int effectId(std::size_t number) const { return effectOf(*row_, number); }
    SkillLight& light(std::size_t number, engine::Node& parent, Vec2 position = {}, float scale = 1);
    SkillTP_TriTeam& wave(const SkillTP_TriTeam::Plan& plan, engine::Node& parent);
    void after(float seconds, Call<void()> run);
    // A callback for the end of one part; the skill ends when all of them have been called.
    const Call<void()>& partEndCallback();
    // Puts both nodes at the caster. His mount's height raises the front node, and `raisedBack` the back node.
    void place(float raisedBack = 0);
    void shake(SkillConsts::Shake shake) const;

    // ---- the caster
    Vec2 feet() const;
    float standHeight() const;
    float bodyHeight() const;
    Role* target() const;
    float aimAngle() const;  // towards the target; without one, like facingAngle()
    float facingAngle() const;

    const SkillLogic logic_;
    const SkillRow* row_;
    Ref<engine::Node> back_, overScreen_;
    std::vector<Ref<SkillLight>> lights_;
    std::vector<std::unique_ptr<SkillTP_TriTeam>> waves_;
    Call<void()> partEnded_;
    int unendedParts_ = 0;
    float clock_ = 0;
};

}

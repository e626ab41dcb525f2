#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"

// The additional skills of a battlefield. A cover shows how much war energy is missing for a skill.
class WarSkillUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int mapType);

private:
    struct WarSkill;
    void addButton(int skillId, int place);
    void showWithSkills();
    void updateSkillState();
    void useSkill(int skillId);

    Child<Button> warSkill1{this, "warSkill1"};
    std::vector<Ref<Button>> buttons_;
};

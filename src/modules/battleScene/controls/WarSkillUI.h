#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"

// The skills that a battlefield lends, beside the player's own. Each is covered as far as he lacks the war energy for
// it, and shines when he may use it.
class WarSkillUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int mapType);

private:
    struct WarSkill;
    void addButton(int skillId, int place);
    void updateSkillState();
    void useSkill(int skillId);

    Child<Button> warSkill1{this, "warSkill1"};
    std::vector<Ref<Button>> buttons_;
};

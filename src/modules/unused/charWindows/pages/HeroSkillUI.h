/*
 * Declares the skill page, which joins a board of skill cells to a sheet about the chosen cell.
 */
#pragma once

#include "core/ui/Progress.h"
#include "modules/heroSkill/ui/SkillBoard.h"
#include "modules/heroSkill/ui/SkillSheet.h"
#include "modules/master/SkillBook.h"

class HeroSkillUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void chooseDefault();
    void refreshView();
    void showPractice(int skillId, SkillDetail::Level level);
    void onRoleSkillUpdate(const Event::RoleSkillUpdate& update);

    Child<Control> skill{this, "skill"}, describe{this, "describe"}, skillexp{this, "describe/skillexp"};
    Child<Progress> progress{this, "describe/skillexp/progress"};
    Child<Label> txtexp{this, "describe/skillexp/txtexp"}, txtexpdes{this, "describe/skillexp/txtexpdes"};

    SkillBoard board_;
    SkillSheet sheet_;
    /* Weak, because the light hangs on a button and may vanish with it; refreshView() tests it
       before removing it. */
    WeakRef<DisplayObject> buttonLight_;
};

/*
 * Keeps just the line's type and the selected slot number between calls; skills, levels and costs
 * are looked up again for every redraw. Slot numbers count from 1 and lead both to the node and to
 * the skill. onShow has to run first, because the lookups depend on type_.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/mount/MountLogic.h"

struct SkillRow;
struct SkillUpRow;
namespace Event {
struct RoleSkillUpdate;
}

// The four skills of a growth line, and the selected one's description. Step skills rise with their line, others with
// an item.
class MountSkillUI : public Panel {
public:
    using Panel::Panel;
    void onShow(MountType type, int slot);
    unsigned uiEffect() override { return kGray; }

private:
    struct Slot;
    struct Detail;
    void build() override;
    void onSkillUpdate(const Event::RoleSkillUpdate& update);

    // Dereferences the child without a check, so the number must lie between 1 and SKILL_ICON_NUM.
    Control& slotNode(int number) const;
    const SkillRow* skillAt(int number) const;
    const SkillRow& variantOf(const SkillRow& skill) const;
    int levelOf(const SkillRow& skill) const;

    void showSkills();
    void showSlot(Slot& slot, const SkillRow& skill);
    void selectSkillItem(int number);
    void showAlone(const SkillRow& skill, int level);
    void showComparison(const SkillRow& skill, int level);
    void showCost(const SkillUpRow& cost);
    void onLevelupHandler();

    Child<Label> uititle{this, "uititle"};
    // selectSkillItem shows exactly one of skillOne and skillComp at a time.
    Child<Control> lefticons{this, "lefticons"}, skillOne{this, "skillOne"}, skillComp{this, "skillComp"};
    Child<Control> currlevel{this, "skillComp/currlevel"}, nextlevel{this, "skillComp/nextlevel"};
    Child<Label> addPower{this, "skillComp/nextlevel/adddPower"};
    Child<Label> notLearnt{this, "skillOne/skillstatetxt"}, notice{this, "skillOne/notice"};
    Child<Label> skillCD{this, "skillOne/skillCD"}, skillDistance{this, "skillOne/skillDistance"};
    Child<Control> levelupcon{this, "skillComp/levelupcon"};
    Child<ItemGrid> skillBook{this, "skillComp/levelupcon/skillBook"};
    Child<Label> costText{this, "skillComp/levelupcon/skillBossDesc"};
    Child<Button> lvup{this, "lvup"};

    MountType type_ = TYPE_ZQ;
    // Survives redraws, so an event doesn't move the selection.
    int selectIdx_ = 1;
    // Made in build, before selectSkillItem first uses it; lit only while the player owns enough
    // of the item.
    Ref<DisplayObject> buttonLight_;
};

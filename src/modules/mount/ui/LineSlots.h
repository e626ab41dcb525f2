#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/mount/MountDefine.h"

class MountContentUINew;

// On a growth line's page: four skills, three pieces of equipment, two kinds of pills, and the button for illusions.
class LineSlots : public Bound {
public:
    explicit LineSlots(MountContentUINew& page) : page_(page) {}
    void build();
    void listen();
    void refresh();
    void slideAside(bool aside);  // fades all but the pills out to the sides, or back in

private:
    struct SkillSlot;
    struct PillSlot;
    void showSkill(SkillSlot& slot, int skillId, int number);
    void showPiece(ItemGrid& cell, int place);
    void onPieceTapped(int place);
    int templateOf(int place) const;
    void showPill(PillSlot& slot, Mount::Pill pill);
    void refreshChangeBtn();

    Child<Control> skills{this, "leftPanel/skill"}, equipGroup{this, "equipGroup"};
    Child<Control> aptitude{this, "rightPanel/grow/aptitude"}, growth{this, "rightPanel/grow/grow"};
    Child<Button> change{this, "change"};

    MountContentUINew& page_;
};

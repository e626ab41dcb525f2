#pragma once

#include "modules/mount/MountLogic.h"
#include "modules/mount/equipment/StepPage.h"
#include "modules/mount/equipment/StrengthPage.h"

// The window in which the pieces that one line wears are stepped up and strengthened: its places at the left, and a
// page for each of the two. It opens on the page where something can be done, unless it is told which.
class MountEquipUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int page, int itemTId);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

    // ---- for its pages
    const MountKind& kind() const { return *kind_; }
    const LinePieceViews* views() const;  // of the chosen place; none: nothing is worn there
    void refreshUI();                     // all anew, unless a page is showing a success

private:
    struct Slot;
    void build() override;
    void onHide() override;
    void onFrame(double seconds) override { strength_.actProgress(seconds); }
    void addListeners();
    void stopPages();

    std::optional<int> pageWithWork() const;
    RadioButton& tabOf(int page) const;
    void choosePage(int page);
    void showTabs();
    void closedEntryUpdate();

    Slot& slotAt(int place) const;
    void refreshListView();
    void refreshListState();
    void choosePlace(int place);

    StepPage step_{*this};
    StrengthPage strength_{*this};
    Child<Control> slots{this, "slots"};
    Child<RadioButtonGroup> funBtns{this, "funBtns"};
    Child<Button> close{this, "close"};

    const MountKind* kind_ = &MountDefine::TAB_LIST[0];
    std::map<int, LinePieceViews> curEquipCombinationData;  // by place
    int curEquipPanId = MOUNT_EQUIP_PAN_STEP, place_ = 1;
    float firstTabX_ = 0, secondTabX_ = 0;
};

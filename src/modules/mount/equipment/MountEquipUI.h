#pragma once

#include "modules/mount/MountLogic.h"
#include "modules/mount/equipment/StepPage.h"
#include "modules/mount/equipment/StrengthPage.h"

// The window for raising the step and the strength of one line's worn pieces. It opens on a page where something can be
// done, unless the caller names one.
class MountEquipUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int page, int itemTId);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

    // ---- for its pages
    const MountKind& kind() const { return *kind_; }
    const LinePieceViews* views() const;  // the piece in the selected place; nullptr: nothing is worn there
    void refreshUI();                     // does nothing while a page is busy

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
    std::map<int, LinePieceViews> curEquipCombinationData;  // by equipment slot
    int curEquipPanId = MOUNT_EQUIP_PAN_STEP, place_ = 1;
    float firstTabX_ = 0, secondTabX_ = 0;
};

#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "modules/item/ui/ItemGrid.h"
#include "protocol/EquipProtocol.h"

// A cell with material on the composing page: rowOf<SourceCell>(node)
struct SourceCell : Bound {
    Child<Control> all{this, "."};
    Child<ItemGrid> item{this, "item"};
    Child<Label> lblName{this, "lblName"}, lblCnt{this, "lblCnt"};
};

// The two or four slots for fragments (clips) on the composing page, and the picker that slides in to fill them.
class FragmentSlots {
public:
    FragmentSlots(Bound* page, Call<void()> onChange) : page_(page), onChange_(std::move(onChange)) {}
    void build();

    void begin(int targetTId);  // shows empty slots for that piece's fragments
    void clear();               // hides the slots and the picker
    void show(std::int64_t count);
    void hidePicker();

    std::int64_t max() const;  // how many can be made; 0 while a slot is empty
    std::vector<FragmentUse> uses(std::int64_t count) const;
    std::vector<SourceCell*> cells() const;

private:
    struct Choice;
    Choice& choiceAt(int number) const;
    std::int64_t leftOf(int fragmentTId) const;
    void hideCells();
    void showPicker();
    void slidePicker();  // in or out, as isPickerIn_ says
    void onSlotTap(std::size_t slot);
    void onChoiceTap(int fragmentTId);

    Bound* page_;
    Child<Control> items{page_, "mid/items"}, redMaterial{page_, "redMaterial"};  // redMaterial: the picker
    Child<Label> lblTitle{page_, "redMaterial/lblTitle"};
    Child<Button> btnConfirm{page_, "redMaterial/btnConfirm"};

    Call<void()> onChange_;
    int target_ = 0;
    std::vector<int> slots_;  // the fragment in each slot; 0: empty
    std::int64_t count_ = 1;
    bool isPickerIn_ = false;
};

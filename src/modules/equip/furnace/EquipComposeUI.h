#pragma once

#include "core/ui/CountPicker.h"
#include "core/ui/TableView2.h"
#include "modules/equip/Compose.h"
#include "modules/equip/furnace/FragmentSlots.h"
#include "modules/master/Bag.h"

class EquipComposeUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int itemTId);  // selects that item; 0: one that can be made

private:
    void build() override;
    void onHide() override;

    // ---- the list
    // Selects `chosen`, even if it can't be made yet. Without it, selects `wanted` if it can be made, or else the first
    // product of its tab that can. Without both, selects such a product in `tab` (0: in any tab).
    void reload(std::optional<ComposePlace> wanted, int tab = 0, int chosen = 0);
    void showGroupRow(DisplayObject& cell, int tab);
    void showProductRow(DisplayObject& cell, ComposePlace place);
    void onRowTap(RowPlace row);
    void onFilterChange();
    void select(ComposePlace place);
    const ComposeTab& tabAt(int number) const { return list_.at(std::size_t(number - 1)); }
    EquipDefine::ComposeItemType type() const { return tabAt(selected_.tab).type; }
    void updateTapMeaning();
    int product() const;  // 0: the selected tab is empty
    std::vector<int> materials() const;
    void onBagRefresh(const Event::BagRefresh& change);

    // ---- the selected product
    void showPreview();
    void showRecipe();
    void showFlames(std::size_t slots);
    void setMax(std::int64_t max, std::int64_t count);

    // ---- composing
    void compose();
    void onAnswerOrLoss();
    void playResult(std::vector<SourceCell*> sources);
    void endAnimation();
    void onComposed();
    void finishComposing();

    Child<Control> mid{this, "mid"}, right{this, "right"}, bottom{this, "bottom"};
    Child<TableView2> tbList{this, "right/tbList"};
    Child<CheckBox> onlyHad{this, "right/onlyHad"};
    Child<ItemGrid> preview{this, "mid/preview/item"};
    Child<Label> previewName{this, "mid/preview/lblName"}, previewGain{this, "mid/preview/lblCnt"};
    Child<Control> items{this, "mid/items"}, source{this, "mid/items/item1"};
    Child<Control> arrow{this, "mid/arrow"}, effect1{this, "mid/effect1"};
    Child<Button> btnHelp{this, "mid/btnHelp"}, btnCompose{this, "bottom/btnCompose"};
    Child<Button> btnMinus{this, "bottom/numchose/btnMinus"}, btnAdd{this, "bottom/numchose/btnAdd"};
    Child<Button> btnMax{this, "bottom/numchose/btnMax"}, numberBg{this, "bottom/numchose/numberBg"};
    Child<Label> lblDes{this, "bottom/numchose/lblDes"}, lblCnt{this, "bottom/numchose/numberBg/lblCnt"};

    FragmentSlots fragments_{this, [this] { setMax(fragments_.max(), 1); }};
    CountPicker count_{[this] {
        fragments_.show(count_.get());
        updateTapMeaning();
    }};
    ComposeList list_;
    ComposePlace selected_;
    int shown_ = 0;  // the product whose recipe and count are shown
    std::int64_t maxCount_ = 0;
    int making_ = 0;  // the product being made, until its animation ends; 0: none
    Ref<engine::Action> resultAnimation_;
    std::vector<SourceCell*> sources_;  // cells that light up in the animation
};

#pragma once

#include "core/ui/CountPicker.h"
#include "core/ui/TableView2.h"
#include "modules/equip/Compose.h"
#include "modules/equip/furnace/FragmentSlots.h"
#include "modules/master/Bag.h"

// Makes higher things of lower ones: stones, fragments, and what the table lists. The products stand in groups at the
// right; the middle shows the chosen one over what it takes, and below the player says how many.
class EquipComposeUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void onHide() override;

    // ---- the list
    // Nothing wanted: the first that can be made, of that tab. What he has `chosen` himself needn't be.
    void reload(std::optional<ComposePlace> wanted, int tab = 0, int chosen = 0);
    void showGroupRow(DisplayObject& cell, int tab);
    void showProductRow(DisplayObject& cell, ComposePlace place);
    void onRowTap(RowPlace row);
    void onFilterChange();
    void select(ComposePlace place);
    const ComposeTab& tabAt(int number) const { return list_.at(std::size_t(number - 1)); }
    EquipDefine::ComposeItemType type() const { return tabAt(selected_.tab).type; }
    void tellWhatIsMade();
    int product() const;  // 0: the chosen tab is empty
    std::vector<int> materials() const;
    void onBagRefresh(const Event::BagRefresh& change);

    // ---- the chosen one
    void showPreview();
    void showRecipe();
    void showFlames(std::size_t slots);
    void setMax(std::int64_t max, std::int64_t count);

    // ---- composing
    void compose();
    void onDealtWith();
    void playResult(std::vector<SourceCell*> sources);
    void endShow();
    void onComposed();
    void goOn();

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
        tellWhatIsMade();
    }};
    ComposeList list_;
    ComposePlace selected_;
    int shown_ = 0;  // the product whose recipe shows, with the number that he has chosen
    std::int64_t most_ = 0;
    int making_ = 0;                    // from the request to the end of its result: the page keeps still meanwhile
    Ref<engine::Action> show_;          // of what was made
    std::vector<SourceCell*> sources_;  // that light up in it
};

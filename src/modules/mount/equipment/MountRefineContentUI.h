#pragma once

#include "core/ui/Button.h"
#include "core/ui/FightNumber.h"
#include "core/ui/Image.h"
#include "core/ui/RichText.h"
#include "core/ui/TableView.h"
#include "modules/item/Tips.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/mount/MountLogic.h"
#include "modules/mount/equipment/RefineBar.h"

#include <set>

// The page of the refining window, for one line at a time. The button uses enough material for a level. The tip of
// a piece has buttons to use it alone, or to put it on.
class MountRefineContentUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const EquipRefineChoice& choice);

private:
    void build() override;
    void onHide() override;
    void onFrame(double) override;
    void addListeners();
    void runBuildStage();

    const BagUnit* wornAt(int place) const;
    const BagUnit* worn() const { return wornAt(place_); }
    int templateOf(int place) const;
    ItemGrid& placeCell(int place) const;
    std::vector<ItemGrid*> materialCells() const;

    void refreshData();
    void refreshAll();
    void refreshRight();
    void refreshItem(ItemGrid& cell, const BagUnit& piece);
    void refreshBtnEffect();
    void refreshBottom();
    void refreshMiddle();
    void refreshModelInfo();
    void refreshAttrInfo();

    void onClickEquipHandler(int place, TouchPhase phase);
    void onModel();
    void chooseItem(std::int64_t itemId);
    Refinement::Choice choiceForPress() const;
    void onBtnUpgrade();
    void refineWith(const std::vector<BagUnit>& pieces);
    void melt(ItemGrid& cell);
    void flyAction(const Event::MountRefineFlyItem& flight);
    void redrawListSoon();
    void onBagRefresh();
    void onRefineSuccess();
    void restoreSentPieces();

    struct Gain;
    RefineBar bar;
    Child<Control> model{this, "middle/model"}, light{this, "middle/model/light"}, glow{this, "middle/model/glow"};
    Child<ItemGrid> picture{this, "middle/model/picture"};
    Child<Image> titleImage{this, "middle/model/titleImage"};
    Child<RichText> capTip{this, "middle/bar/capTip"};
    Child<Control> attributes{this, "middle/attributes"}, noEquip{this, "middle/noEquip"};
    Child<Control> attributeGroup{this, "middle/attributes/group1"}, powerGroup{this, "middle/attributes/group2"};
    Child<Label> noEquipText{this, "middle/noEquip/text"}, hint{this, "right/hint"};
    Child<Button> btnGo{this, "middle/noEquip/btnGo"}, btnUpgrade{this, "right/btnUpgrade"};
    Child<Control> bottom{this, "bottom"};
    Child<DisplayObject> sprSelected{this, "bottom/sprSelected"};
    Child<Button> btnReturn{this, "bottom/btnReturn"}, btnHelp{this, "bottom/btnHelp"};
    Child<Label> title{this, "right/title"}, tip{this, "right/tip"};
    Child<TableView> tbList{this, "right/tbList"};

    const MountKind* kind_ = &MountDefine::TAB_LIST[0];
    int place_ = 0;
    bool isGuided_ = false;           // an arrow points at the button if a piece can be refined
    std::vector<BagUnit> materials_;  // the pieces in the bag for the selected place
    std::set<std::int64_t> sent_;     // pieces in the request, until the server answers
    std::int64_t chosenItemId_ = 0;   // the piece whose tip was opened
    std::int64_t shownItemId_ = 0;    // the worn piece whose values are shown
    int stagesDone_ = 0;
    int shownModel_ = 0, shownColor_ = -1;
    FightEffect power_, nextPower_;
    Ref<engine::Action> longPress_, listRedraw_;
};

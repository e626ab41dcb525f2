#pragma once

#include "core/ui/Button.h"
#include "core/ui/FightNumber.h"
#include "core/ui/TableView2.h"
#include "modules/char/ui/WardrobeViews.h"
#include "modules/dress/Dress.h"
#include "modules/item/ui/ItemGrid.h"

struct DressSuitRow;
struct OwnedDress;

// The costume page. The player tries costumes on, wears one that he owns, and raises its stars with copies. A panel
// shows the bonus for the number of his permanent costumes.
class CharDressUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int dressId);  // selects that costume; 0: the worn one

private:
    void build() override;
    void onHide() override;

    // ---- the list
    int dressAt(RowPlace place) const;
    void showSuitRow(DisplayObject& cell, int suit);
    void showDressRow(DisplayObject& cell, RowPlace place);
    void onRowTouched(RowPlace place, bool isOpenGroup);  // isOpenGroup: it is the open group's header

    // ---- the selected costume
    void preview(int dressId);
    void refreshView();
    void showMarks(const OwnedDress* owned);
    void showTime();
    void showAttributes(const OwnedDress* owned);
    void showCost(const OwnedDress* owned);
    void onWear();
    void onUpgrade();
    void onStarWon(const Event::RefreshDressUpStar& won);

    // ---- the collection
    void toggleTips();
    void showTips();

    Child<TableView2> dressList{this, "right/dressList"};
    Child<Button> detail{this, "right/detail"};
    Child<Control> tips{this, "tips"}, effectnode{this, "effectnode"}, starInfo{this, "bottom/starInfo"};
    Child<Label> progressVal{this, "tips/progressVal"};
    Child<ListView> tipsList{this, "tips/attList"}, attList{this, "bottom/attList"};
    Child<Label> dressName{this, "bottom/dressDetail/dressName"}, fight{this, "bottom/dressDetail/fight"};
    Child<Label> txtCon{this, "bottom/dressDetail/txtCon"};
    Child<RichText> leftTime{this, "bottom/dressDetail/leftTime"};
    Child<Button> wear{this, "bottom/dressDetail/wear"}, goGet{this, "bottom/dressDetail/goGet"};
    Child<DisplayObject> wearSign{this, "bottom/dressDetail/wearSign"}, unget{this, "bottom/dressDetail/unget"};
    Child<DisplayObject> getFlag{this, "bottom/dressDetail/getFlag"}, maxlayer{this, "bottom/dressDetail/maxlayer"};
    Child<Control> upgradelayer{this, "bottom/dressDetail/upgradelayer"};
    Child<Button> upgrade{this, "bottom/dressDetail/upgradelayer/upgrade"};
    Child<Label> need{this, "bottom/dressDetail/upgradelayer/need"};
    Child<ItemGrid> costItem{this, "bottom/dressDetail/upgradelayer/costItem"};

    std::vector<const DressSuitRow*> suits_;
    int previewId_ = 0;
    bool showsTips_ = false;
    FightEffect fight_;
};

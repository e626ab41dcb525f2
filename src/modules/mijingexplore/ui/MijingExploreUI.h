/*
 * Declares a panel that shows a line's cities, or the box at its end, among two layers of clouds,
 * together with a history of gains. Its children are bound to nodes of the layout by path, so a
 * node renamed there must be renamed here too. What must last between taps, frames and replies is
 * held in the few plain fields at the end.
 */
#pragma once

#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/ui/RichText.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/mijingexplore/MijingExploreInfo.h"

// The secret realm: cities that float among clouds.
class MijingExploreUI : public Panel {
public:
    using Panel::Panel;
    // Not marked override: a panel may take its own opening arguments here, as MiniMapUI does with
    // the view to show.
    void onShow();
    void doExplore(int city);
    void refreshUI();
    void refreshExploreList();  // the cities, or the box at the end of a finished line
    unsigned uiEffect() override { return kGray; }

private:
    // Nested types that are only declared here, so their contents can change without touching this
    // header.
    struct LineSlot;
    struct CloudKind;

    void build() override;
    void onHide() override;

    void refreshCounts();
    void refreshLine();
    void refreshBoxItem();
    void showCities();
    void showFinalBox();
    void addCity(int city, int slot);
    Control* cityNode(int city) const;

    void touchCity(int city, Control& node, TouchPhase phase);
    void askToLeaveLine(int city);
    void chooseCity(int city);
    void flyCityToLine(int city, bool isMatch);
    void openFinalBox();
    void showBoxTip();

    void refreshHistory();
    void addOneHistroy(const MijingGain& gain);
    void onGain(const Event::MijingHistoryAdd& event);
    void flyGain(const MijingGain& gain, std::int64_t count);
    void showFinalAward(const MijingGain& gain);
    void onFinalState();
    void endClaim();

    void createOneCloud();
    void addCloud(Control& layer, const CloudKind& kind);

    // cityup and citydown hold the clouds
    Child<Control> cityup{this, "panelbg/cityup"}, citydown{this, "panelbg/citydown"}, citys{this, "panelbg/citys"},
        city{this, "panelbg/citys/city"};
    Child<Control> getFinalBox{this, "panelbg/getFinalBox"}, awardline{this, "awardline"}, slot{this, "awardline/type"},
        record{this, "record"};
    // The box's holder and the button within it have the same node name; getFinalBox is the
    // holder, finalButton the inner node.
    Child<Button> finalButton{this, "panelbg/getFinalBox/getFinalBox"}, refresh{this, "refresh"}, line{this, "line"},
        box{this, "box"};
    Child<Label> txtclickintro{this, "txtclickintro"}, txtbox{this, "box/txtbox"}, txtawardintro{this, "txtawardintro"};
    Child<RichText> freerefreshnum{this, "freerefreshnum"}, txtexplorenum{this, "txtexplorenum"};
    Child<DisplayObject> boximg{this, "box/boximg"};
    Child<ItemGrid> linefinalaward{this, "linefinalaward"};
    Child<ListView> list{this, "record/list"};
    Child<DisplayObject> listEmpty{this, "record/listEmpty"};

    double blockedUntil_ = 0;  // taps on cities are ignored until then
    int pressedCity_ = 0;      // where the present touch began
    Cooldown refreshTap_{1};
    // Both outcomes have to reset this, or the panel would go on waiting.
    bool isExploring_ = false;  // waits for new cities or a refusal
    bool isOpeningBox_ = false;
    int cloudIndex_ = 0;
};

/*
 * Binds the parts of the panel's skin to members and declares the methods that fill them. From
 * outside, only onShow and flyAwards are called; the rest runs from the refresh event, the timer
 * and clicks.
 */
#pragma once

#include "core/frames/TracePanel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "core/ui/RichText.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/swordCompare/SwordCompare.h"

// Replaces the list of quests in the tower. Shows the awards for the player's score, and the kills needed for the next
// layer. On the top layer: who holds it, and when the next chest comes.
class SwordCompareBattleUI : public TracePanel {
public:
    explicit SwordCompareBattleUI(Skin skin) : TracePanel(std::move(skin), {"bg", "bg/btnHide", "btnShow"}) {}
    // isEntry is true when the player comes into the tower and false when the panel returns on
    // another layer. Only an entry starts auto-fight, and only a later layer is announced.
    void onShow(bool isEntry);

    // Takes the cells as they are filled now, so the awards last put there by showGrade are the
    // ones that fly.
    void flyAwards() { flyToBag(cells()); }

private:
    ItemCells cells() const { return cellsOf(*this, "bg/grid"); }
    void build() override;
    void onHide() override;

    void refreshTrace();
    void showGrade();
    void showTimes();
    void showNewLayer(int layer);
    void showCountDown(int seconds);
    void showMenuOfHolder(Vec2 at);
    // Static, as the question outlives a closing of the panel and so must not hold on to it.
    static void askToLeave();

    Child<Label> txtTitle{this, "bg/txtTitle"}, txtScoreTitle{this, "bg/txtScoreTitle"}, txtScore{this, "bg/txtScore"};
    Child<Label> txtScoreAward{this, "bg/txtScoreAward"};
    Child<DisplayObject> imgGet{this, "bg/imgGet"};
    // One of the two groups is visible at a time, chosen by refreshTrace; the labels bound below
    // them are shown and hidden along with them.
    Child<Control> progressInfo{this, "bg/progressInfo"}, maxLayerInfo{this, "bg/maxLayerInfo"};
    Child<Label> txtProgressNum{this, "bg/progressInfo/txtProgressNum"};
    Child<Label> request1{this, "bg/progressInfo/request1"}, request2{this, "bg/progressInfo/request2"};
    Child<Progress> progress{this, "bg/progressInfo/progress"};
    Child<Label> txtKeepNameTitle{this, "bg/maxLayerInfo/txtKeepNameTitle"};
    Child<RichText> txtKeepName{this, "bg/maxLayerInfo/txtKeepName"};
    Child<Label> txtRefreshTimeTitle{this, "bg/maxLayerInfo/txtRefreshTimeTitle"};
    Child<Label> txtRefreshTime{this, "bg/maxLayerInfo/txtRefreshTime"};
    Child<Button> btnGift{this, "bg/btnGift"}, btnHelp{this, "bg/btnHelp"}, btnExit{this, "btnExit"};
    Child<Label> txtTime{this, "btnExit/txtTime"};
    Child<Control> newLayerTip{this, "newLayerTip"}, treasureCountDown{this, "treasureCountDown"};
    Child<Label> txtNum{this, "newLayerTip/txtNum"}, txtCountDown{this, "treasureCountDown/txtCountDown"};

    // Stays true until a refresh takes the first new layer.
    bool isEntry_ = false;
    // The layer seen last. It starts at 0, so the first real layer counts as a change.
    int shownLayer_ = 0;
};

#pragma once

#include "core/ui/Button.h"
#include "modules/mount/equipment/PiecePanels.h"

class MountEquipUI;

// The page of the equipment window where a better piece from the bag is used up to raise the worn one's step.
class StepPage : public Bound {
public:
    explicit StepPage(MountEquipUI& window) : window_(window) {}
    void build();
    void refreshEquipStepUI();
    void refreshPanels();
    void celebrate();
    void stop();
    bool isBusy() const { return isBusy_; }  // from the request to the end of the success animation
    ItemGrid& mainIcon();

    Child<Control> root{this, "equipStep"};

private:
    void askForStep();
    void showNewStep();

    MountEquipUI& window_;
    Child<Control> single{this, "equipStep/equipCur"}, singleInfo{this, "equipStep/equipInfoCur"};
    Child<Control> before{this, "equipStep/equipBefore"}, beforeInfo{this, "equipStep/equipInfoBefore"};
    Child<Control> after{this, "equipStep/equipAfter"}, afterInfo{this, "equipStep/equipInfoAfter"};
    Child<Control> material{this, "equipStep/material"};
    Child<ItemGrid> materialIcon{this, "equipStep/material/icon"};
    // getInfo: where to get the next piece
    Child<RichText> rtTipsInfo{this, "equipStep/rtTipsInfo"}, getInfo{this, "equipStep/getInfo"};
    Child<Button> btnStepUp{this, "equipStep/btnStepUp"};
    bool isBusy_ = false;
};

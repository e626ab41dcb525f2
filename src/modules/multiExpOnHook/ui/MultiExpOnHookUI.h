/*
 * Declares the corner panel for the hours of multiple experience, whose labels and item cells are
 * each bound to a path in the skin.
 */
#pragma once

#include "core/ui/Label.h"
#include "modules/battleScene/CornerPanel.h"
#include "modules/item/ui/ItemGrid.h"

// The panel in the place of the quests while monsters give multiple experience.
class MultiExpOnHookUI : public CornerPanel {
public:
    explicit MultiExpOnHookUI(Skin skin) : CornerPanel(std::move(skin)) {}
    void onShow();

    // Public because the packet handler calls it when a new total arrives.
    void refreshExpValue();

private:
    void build() override;
    void refreshTime();
    void refrehOnHookPosInfo();
    void refreshExpItemInfo();

    Child<Label> expTxt{this, "taskView/taskLayer/expTxt"}, posNameTxt{this, "taskView/taskLayer/posNameTxt"};
    Child<Label> timeTxt{this, "taskView/taskLayer/timeTxt"};
    Child<ItemGrid> icon1{this, "taskView/taskLayer/icon1"}, icon2{this, "taskView/taskLayer/icon2"};
    Child<Button> gotoBtn{this, "taskView/taskLayer/gotoBtn"};
};

#pragma once

#include "core/ui/Label.h"
#include "modules/battleScene/CornerPanel.h"
#include "modules/item/ui/ItemGrid.h"

// Whether the player has seen the hint. Kept after a reconnect, reset when the hunt ends.
struct MiceHint {
    bool isShown = false;
};

// Takes the place of the quests during the hunt.
class CatchMiceTraceUI : public CornerPanel {
public:
    explicit CatchMiceTraceUI(Skin skin) : CornerPanel(std::move(skin)) {}
    void onShow();

private:
    void build() override;
    void onHide() override;
    void refresh();
    void refreshTimes();

    Child<Label> titleTxt{this, "taskView/taskLayer/titleTxt"}, numTxt{this, "taskView/taskLayer/numTxt"};
    Child<Label> nextTimeTxt{this, "taskView/taskLayer/nextTimeTxt"}, timeTxt{this, "taskView/taskLayer/timeTxt"};
    Child<Label> tips1Txt{this, "taskView/taskLayer/tips1Txt"}, tips2Txt{this, "taskView/taskLayer/tips2Txt"};
    Child<ItemGrid> icon1{this, "taskView/taskLayer/icon1"}, icon2{this, "taskView/taskLayer/icon2"};
    Child<Button> ruleBtn{this, "taskView/taskLayer/ruleBtn"};
};

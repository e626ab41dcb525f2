#pragma once
// An activity's panel in the place of the quests, with the same size. A new panel comes to the front, unless the player
// has chosen the one there. A button beside the title turns to the next page: the quests, the first panel, the second.
// After a talk with an NPC the quests are in front, as it may have brought new ones.
//     hud().addCornerPanel<HeavenBoxUI>("HeavenBoxUI", "heavenBox/HeavenBoxUISkin", isPlayerAmongBoxes);
// The panel's layout uses `corner` and `turnbutton` (content/corner.layout):
//     screen ui/heavenBox/HeavenBoxUISkin
//       taskView: corner "天降宝箱"
//         label "..."
//       changeBtn: turnbutton

#include "core/base/Motion.h"
#include "core/frames/TracePanel.h"

struct CornerNodes {
    const char* view = "taskView";  // the whole panel without the button that turns pages
    TraceNodes trace = {"taskView/taskLayer", "taskView/taskLayer/hideBtn", "taskView/taskBtn"};
    const char* change = "changeBtn";
};

class CornerPanel : public TracePanel {
public:
    explicit CornerPanel(Skin skin = nullptr, const CornerNodes& nodes = {});
    void onShow() {}
    void giveWay();  // brings back what was in front before: another panel or the quests

protected:
    void build() override;
    void initLayout() override;
    void onSlide(Motion how) override;

private:
    friend class LeftPanels;
    void comeForward();
    void stepBack();
    void placeButton(bool isFolded, Motion how);  // beside the title, or beside the visible rest of the folded panel

    Child<Control> view_;
    Child<Button> change_;
    Ref<engine::Action> buttonMove_;
    bool isInFront_ = false;
};

#pragma once
// What an activity shows in the quests' place: a panel as large as they are, which takes turns with them. The newest
// comes to the front by itself. From then on the player turns the pages with a button beside the title: the quests, the
// first panel, the second. Talks with NPCs leave the quests in front, since they bring new ones.
//     hud().addCornerPanel<HeavenBoxUI>("HeavenBoxUI", "heavenBox/HeavenBoxUISkin", isPlayerAmongBoxes);
// Its layout is made with `corner` and `turnbutton` (content/corner.layout):
//     screen ui/heavenBox/HeavenBoxUISkin
//       taskView: corner "天降宝箱"
//         label "..."
//       changeBtn: turnbutton

#include "core/frames/TracePanel.h"

struct CornerNodes {
    const char* view = "taskView";  // all of the panel but the button that turns to the next one
    TraceNodes trace = {"taskView/taskLayer", "taskView/taskLayer/hideBtn", "taskView/taskBtn"};
    const char* change = "changeBtn";
};

class CornerPanel : public TracePanel {
public:
    explicit CornerPanel(Skin skin = nullptr, const CornerNodes& nodes = {});
    void onShow() {}
    void giveWay();  // to the quests, if it is in front

protected:
    void build() override;
    void initLayout() override;
    void onSlide(bool animated) override;

private:
    friend class LeftPanels;
    void comeForward();
    void stepBack();
    void placeButton(bool isFolded, bool animated);  // beside the title, or beside what is left of the folded panel

    Child<Control> view_;
    Child<Button> change_;
    Ref<engine::Action> buttonMove_;
    bool hasFront_ = false;
};

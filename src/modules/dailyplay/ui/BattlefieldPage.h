#pragma once
// The page of a battlefield's window: its level, hours and awards, and the button to enter it. Its layout is
// `battlefield` of src/modules/dailyplay/content/battlefield.layout, to which a page may add nodes.
//     class CampUI : public BattlefieldPage {
//         explicit CampUI(Skin skin) : BattlefieldPage(std::move(skin), ACTIVITY_ID::CAMP) {}
//         void join() override { network().sendMsg(CS_TRI_JOIN{}); }
//     };

#include "config/ActivityRow.h"
#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Helpers.h"
#include "core/ui/Label.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/playHall/PlayHall.h"

class BattlefieldPage : public Panel {
public:
    BattlefieldPage(Skin skin, int activity) : Panel(std::move(skin)), activity_(activity) {}
    void onShow();

protected:
    void build() override;

    virtual void join() = 0;             // sends the request to enter; called at most once a second
    virtual PlayHall::Refusal whyNot();  // if there is a reason, the button is grey, and a tap shows it
    bool mayJoinOrSay();                 // also checks whether the player may leave his current map
    virtual std::string openCaption();
    virtual std::string closedCaption() { return row().ready_tip; }
    const ActivityRow& row() const { return conf::activity_all().at(activity_); }

    Child<Button> btnEnter{this, "bottom/btnEnter"};

private:
    void showAwards();
    void showState();
    void showDouble();
    void onGo();

    const int activity_;
    Child<Label> txtEnterDesc1{this, "txtEnterDesc1"}, txtLv{this, "txtLv"};
    Child<Label> txtEnterDesc2{this, "txtEnterDesc2"}, txtOpenTime{this, "txtOpenTime"};
    Child<Label> txtEnterDesc3{this, "txtEnterDesc3"}, txtActivityTime{this, "txtActivityTime"};
    Child<Label> txtAward{this, "bottom/txtAward"}, btnTxt{this, "bottom/btnEnter/btnTxt"};
    Child<Label> labBtnName{this, "btnPlayDesc/labBtnName"};
    Child<ItemGrid> grid1{this, "bottom/grid1"}, grid2{this, "bottom/grid2"}, grid3{this, "bottom/grid3"};
    Child<ItemGrid> grid4{this, "bottom/grid4"}, grid5{this, "bottom/grid5"};
    Child<DisplayObject> doubleMark{this, "bottom/double"};
    Child<Button> btnPlayDesc{this, "btnPlayDesc"}, btnHelp{this, "btnHelp"};
    WeakRef<DisplayObject> light_;  // around the button, while the player may enter
    Cooldown click_{1};
};

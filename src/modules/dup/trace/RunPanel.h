#pragma once

#include "config/DupRow.h"
#include "core/base/Motion.h"
#include "core/frames/TracePanel.h"
#include "core/ui/Label.h"
#include "modules/dup/trace/GoalList.h"

// The panel during a dungeon. At the left edge: the dungeon's name, goals and awards; a tap there starts
// auto-fight. Beside it: the exit and the time left. At the upper right: stars or a ranking, which slide away while the
// main screen's icons are unfolded. The layouts' macros are in ../content/trace.layout.
class RunPanel : public TracePanel {
protected:
    struct Sheet : Bound {  // passWord: how to win
        Child<Label> title{this, "titlegroup/title"}, passWord{this, "passWord"}, passReward{this, "passReward"};
        Child<ListView> killList{this, "killList"}, rewardList{this, "rewardList"};
        Child<DisplayObject> ground{this, "ground"};
    };

    RunPanel(Skin skin, TraceNodes nodes, const char* cornerBox);
    void begin();  // call it first in onShow

    virtual void onExitTapped() = 0;
    void build() override;
    void initLayout() override;
    void onSlide(Motion how) override;
    void onHide() override;

    Sheet& sheet() { return rowOf<Sheet>(*panel); }
    GoalList& goalList() { return sheet().killList->ext<GoalList>(); }
    void showTimeLimit(const DupMission& mission);
    void showAwards(const Awards& awards);      // without awards, the panel ends below the goals
    std::int64_t showTimeLeft(ServerTime end);  // returns the seconds

    Child<Control> corner;

private:
    void slideCorner(bool in);

    Child<Button> exit{this, "exit"};
    Child<Control> remainTimeTxtGroup{this, "remainTimeTxtGroup"};
    Child<Label> remainTimeTxt{this, "remainTimeTxtGroup/remainTimeTxt"};
};

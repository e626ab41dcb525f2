#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"

// The lobby's panel while the player has no team: the teams of one dungeon. He joins one or creates his own. If he has
// ticked "auto-join", the panel joins a team after a while.
class DupMultiPlayerListUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int dupId);
    int dupId() const { return dupId_; }
    bool isAutoReady() const { return autoFight->getSelected(); }

private:
    void build() override;
    void showTeams();
    void countToAutoJoin();
    void joinAutomatically();

    void createTeam();
    void quickJoin();
    void onJoinFailed();

    Child<ListView> teamList{this, "teamList"};
    // timestxt: the caption of `help`; autoFight: whether the player is ready as soon as he joins
    Child<Label> none{this, "none"}, jionCDTxt{this, "bottom/jionCDTxt"}, timestxt{this, "timestxt"};
    Child<Button> setup{this, "bottom/setup"}, quickjoin{this, "bottom/quickjoin"}, help{this, "help"};
    Child<CheckBox> autoJoin{this, "bottom/autoJoin"}, autoFight{this, "bottom/autoFight"};

    int dupId_ = 0;
    bool isAutoJoining_ = false;
    bool isToldOfStamina_ = false;  // a message has said that the stamina is too low
};

void showTeamRules(DisplayObject& anchor);

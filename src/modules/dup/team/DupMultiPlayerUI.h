/*
 * Declares a panel that keeps one selected dungeon and draws the rest from it: the list on the
 * left and the inner panel that panels_ holds, either the teams on offer or the player's own team.
 */
#pragma once

#include "config/DupRow.h"
#include "core/frames/PageHost.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "protocol/DupTeamProtocol.h"

// The lobby of the team dungeons.
class DupMultiPlayerUI : public Panel {
public:
    using Panel::Panel;
    // With 0 the selection from an earlier showing is kept; a level above 0 drops it.
    void onShow(int level);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void onHide() override;
    void onClear() override;

    void refresh();
    void selectByLevel();
    void showDungeons();
    void showDungeonRow(const MultiDup& dup, const DupRow& row);
    void showAwardRow(const MultiDup& dup, const DupRow& row);
    void showPanel();
    void choose(const DupRow& row);
    void showStamina();

    Child<ListView> leftlist{this, "leftlist"};
    Child<Control> staminaGroup{this, "staminaGroup"};
    Child<Label> staminaTxt{this, "staminaGroup/staminaTxt"}, staminaTime{this, "staminaTime"};
    Child<DisplayObject> fontbg{this, "staminaGroup/fontbg"};
    PageHost panels_{*this, 1};

    int level_ = 0;     // decides which dungeon is selected first
    int selected_ = 0;  // a dungeon's id; 0: none
};

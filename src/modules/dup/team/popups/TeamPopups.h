#pragma once
// Two small pop-ups of the team dungeons' lobby. A tap beside them closes them.

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"

// Where the team's call for members is to be heard: in the world, or in the guild.
class DupRecruit : public Panel {
public:
    using Panel::Panel;
    void onShow(int dupId);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

private:
    Child<Button> worldRecurit{this, "recuritui/worldRecurit"}, guildRecruit{this, "recuritui/guildRecruit"};
    Child<DisplayObject> ground{this, "recuritui/ground"};
};

// All that a team dungeon gives: the first time, each time, and by chance.
class MultiDupAwardTipUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int dupId, WeakRef<DisplayObject> anchor);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    void placeBeside(DisplayObject& anchor);
    void showBox(int number, int title, int awardId);

    Child<Control> awardTip{this, "awardTip"};
    Child<Label> dupnametxt{this, "awardTip/dupnametxt"};
};

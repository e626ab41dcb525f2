#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"

// Chooses where to look for members: in the world's chat or the guild's.
class DupRecruit : public Panel {
public:
    using Panel::Panel;
    void onShow(int dupId);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

private:
    Child<Button> worldRecurit{this, "recuritui/worldRecurit"}, guildRecruit{this, "recuritui/guildRecruit"};
    Child<DisplayObject> ground{this, "recuritui/ground"};
};

// The awards of a team dungeon: for the first win, for each win, and random drops.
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

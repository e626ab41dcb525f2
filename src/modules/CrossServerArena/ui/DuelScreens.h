/*
 * Declares the panels of a duel: a countdown to its start, a bar with both fighters and the
 * remaining time, and a result that takes the player home; the bar needs onShow before fightBegin,
 * since onShow sets the time that fightBegin starts from.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/RichText.h"
#include "core/ui/VersusHead.h"
#include "modules/CrossServerArena/CrossServerArena.h"

// A declaration is enough, as ActorVo appears here as a reference.
class ActorVo;

class CrossServerArenaCountDownUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int seconds);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    Child<LabelBMFont> countNum{this, "countNum"};
};

// The bar of a duel: both fighters, on the sides where they start, and the remaining time.
class CrossServerFightTraceUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    void fightBegin();

private:
    void build() override;
    void initLayout() override;
    void onHide() override;
    void meet(const ActorVo& opponent);  // the opponent has appeared: both take their sides
    void updateInfo();
    void updateHP();
    void runClock();

    // Depends on isOnLeft_, so fetch the head anew after meet instead of keeping the reference.
    VersusHead& own() { return rowOf<VersusHead>(isOnLeft_ ? *attack : *defense); }
    VersusHead& other() { return rowOf<VersusHead>(isOnLeft_ ? *defense : *attack); }

    Child<Control> top{this, "top"}, attack{this, "top/attack"}, defense{this, "top/defense"};
    Child<Label> time{this, "top/time"};
    // isDecided_ is set when a fighter is dead or out of hit points, not when the time runs out.
    // From then until the next onShow, fightBegin and updateHP return at once.
    bool isOnLeft_ = true, hasMet_ = false, isDecided_ = false;
    // clock_ holds the one-second timer from fightBegin, and refresh_ the faster one from onShow
    // that reads the hit points.
    Scope clock_, refresh_;
    int cd_ = 0;  // seconds that the clock shows next
};

// The player goes home with the button, or after ten seconds.
class CrossServerArenaResultUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const DuelResult& result);
    unsigned uiEffect() override { return kGray; }

private:
    void build() override;
    void showStage(int index);
    void leave();

    Child<Control> own{this, "own"}, rival{this, "rival"};
    Child<DisplayObject> successBG{this, "successBG"}, failedBg{this, "failedBg"};
    Child<Button> Exit{this, "resultInfo/Exit"};
    Child<Label> txtcountdown{this, "resultInfo/txtcountdown"}, rankName{this, "resultInfo/rankInfo/rankName"};
    Child<Label> rankExp{this, "resultInfo/rankInfo/rankExp"};
    Child<RichText> rtduptitle{this, "resultInfo/rtduptitle"}, rankScore{this, "resultInfo/rankScore"};
    Child<RichText> featRewardText{this, "resultInfo/featRewardText"};
    Child<DisplayObject> featIcon{this, "resultInfo/featIcon"};
    Child<Image> rankIcon{this, "resultInfo/rankInfo/rankIcon"};
    Child<Progress> currExpPro{this, "resultInfo/rankInfo/currExpPro"};
};

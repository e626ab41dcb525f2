/*
 * Keeps the page's controls together with the little state that must outlast a redraw, such as the
 * side shown, the two permissions, the beast whose model is up and the drag. What the server knows
 * is read from shared guild data when drawn. showSide() is the centre: refresh(), the side buttons
 * and a far drag lead there, and it hands over to the other show methods.
 */
#pragma once
// The page of the guild's beast. Members feed it until it grows. During its hours the guild's master or a deputy can
// call it to the guild home, and any member can pay for the super beast.

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Drag.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "modules/guild/GuildInfo.h"
#include "modules/item/ui/ItemGrid.h"

class GuildBossUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;

    void refresh();
    void chooseSide();
    void showSide(GuildBossKind side);
    void showNormal(const GuildBossRow& beast);
    void showGrowth(const GuildBossRow& beast, const GuildBossRow* nextStage);
    void showSuper(const GuildBossRow& beast);
    void showCalled();
    void showBeast(const GuildBossRow& beast);
    void slideBack();
    void onTouch(const TouchRecord& touch);
    // pulled is the horizontal distance from where the touch began, positive to the right.
    void follow(float pulled);

    void feed();
    void callNormalBeast();
    void callSuperBeast();

    // holder is moved and faded by code and returns to its home() position, while bossBox takes
    // the touches.
    Child<Control> holder{this, "normalBossImg/model"}, bossBox{this, "normalBossImg/bossBox"}, bottom{this, "bottom"};
    Child<Image> bossLevel{this, "normalBossImg/normalBossLV"}, bossName{this, "normalBossImg/normalBossName"};
    Child<Button> pre{this, "pre"}, next{this, "next"}, btnHelp{this, "tips/btnHelp"};
    Child<Label> hours{this, "tips/awardtxt"}, tipsInfo{this, "tips/tipsInfo"};
    Child<Button> enterstation{this, "tips/enterstation"};

    Child<Control> feeding{this, "tips/feed"}, growth{this, "tips/feed/bossExpProgress"}, maxTip{this, "tips/maxTip"};
    Child<Image> curLevel{this, "tips/feed/bossExpProgress/curLevel"};
    Child<Image> nextLevel{this, "tips/feed/bossExpProgress/nextLevel"};
    Child<Label> lblCurName{this, "tips/feed/bossExpProgress/lblCurName"};
    Child<Label> lblNextName{this, "tips/feed/bossExpProgress/lblNextName"};
    Child<Label> expText{this, "tips/feed/bossExpProgress/expText"}, grownName{this, "tips/maxTip/name"};
    Child<Progress> progressFront{this, "tips/feed/bossExpProgress/progressFront"};
    Child<ItemGrid> feedPillIcon{this, "tips/feed/feedPillIcon"};
    Child<Label> bossExpPillNum{this, "tips/feed/bossExpPillNum"};
    // callNormal and calledNormal are shifted by the same amount, so the stamp keeps its place
    // relative to the button.
    Child<Button> feedBoss{this, "tips/feed/feedBoss"}, callNormal{this, "tips/feed/callNormal"};
    Child<DisplayObject> calledNormal{this, "tips/feed/calledNormal"};

    Child<Control> supperSummon{this, "tips/supperSummon"}, callAward{this, "tips/supperSummon/callAward"};
    Child<Label> costNum{this, "tips/supperSummon/superbosscost/costNum"};
    Child<Label> lastCallPlayer{this, "tips/supperSummon/lastCallPlayer"};
    Child<Button> callSuperBoss{this, "tips/supperSummon/callSuperBoss"};
    Child<DisplayObject> calledSuper{this, "tips/supperSummon/calledSuper"};

    GuildBossKind side_{};
    // Set by showNormal() and read on later taps, so they are as old as the last drawing of the
    // normal side.
    bool mayFeed_ = false, mayCallNormal_ = false;
    // Id of the beast last drawn into holder; onShow() sets it to 0 to force a rebuild.
    int shownBeast_ = 0;
    Drag drag_;
    // Kept so that a new pull can cancel the slide; follow() leaves it null after doing so.
    Ref<engine::Action> slidingBack_;
};

/*
 * Declares the window for the outcome of a dig. It lives on a copy of the server's answer, which
 * the texts, the button and the countdown read in turn.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/treasure/Treasure.h"

// Shows what the player has dug up. After a countdown, opens the next treasure map or closes.
class TreasureResultUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const SC_DIG_TREASURE_USE& found);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    void build() override;
    void showRewards();
    void showWhatWasFound();
    // Sets opensNextMap_, so it has to run before startCountdown.
    void chooseButton();
    void startCountdown();
    void onContinueHandler();
    void onCloseHandler();
    void flyRewards();

    Child<Control> content{this, "content"}, contentCommon{this, "contentCommon"}, contentMap{this, "contentMap"};
    Child<Label> bossname{this, "content/bossname"}, lucky{this, "contentMap/lucky"};
    Child<Control> itemcon{this, "itemcon"};
    Child<Button> continueButton{this, "btns/continue"}, cancel{this, "btns/cancel"};
    Child<Label> btntxt2{this, "btns/continue/btntxt2"}, continuetxt{this, "btns/continuetxt"};

    // Read again when the window closes, to decide whether a keeper must be fought.
    SC_DIG_TREASURE_USE found_;
    bool opensNextMap_ = false;  // after the countdown
};

#pragma once

#include "core/frames/WindowUI.h"
#include "core/ui/Button.h"
#include "core/ui/FightNumber.h"
#include "core/ui/Image.h"
#include "core/ui/RichText.h"
#include "modules/convoy/ConvoyInfo.h"

class ConvoyWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    WindowData getWindowData() override;
};

// The four ladies, with a light under the one who is offered. The player can pay name cards for a nobler one.
class ConvoyUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void refresh();
    void showOffer(int colour);
    void showReward(int colour);
    void showUpStep(int colour);
    void offerNobler();
    void start();
    Control& lady(int colour) const;

    Child<Control> showcon{this, "showcon"}, light{this, "showcon/light"};
    Child<Label> doubletip2{this, "doubletip2"}, convoytimes{this, "bottom/convoytimes"};
    Child<Label> convoytime{this, "bottom/convoytime"}, convoyreward{this, "bottom/convoyreward"};
    Child<RichText> upsteptxt1{this, "bottom/upsteptxt1"};
    Child<Button> tips{this, "tips"}, upstep{this, "bottom/upstep"}, convoy{this, "bottom/convoy"};
    int offered_ = 0, voice_ = 0;
};

// The first window of the escort: when experience is doubled, and the title for ten escorts.
class ConvoyEnterPromptUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void showHours();

    Child<DisplayObject> withtitile{this, "withtitile"}, withouttitle{this, "withouttitle"};
    Child<Label> escorttimes{this, "withouttitle/escorttimes"}, fight{this, "withouttitle/playertitle/fight"};
    Child<Control> playertitle{this, "withouttitle/playertitle"}, portrait{this, "portrait"};
    Child<Image> icon{this, "withouttitle/playertitle/icon"};
    Child<DisplayObject> single{this, "showTime/single"}, twice{this, "showTime/double"};
    Child<DisplayObject> quadruple{this, "showTime/quadruple"};
    Child<RichText> doubletime1{this, "showTime/doubletime1"}, doubletime2{this, "showTime/doubletime2"};
    Child<Button> startescort{this, "startescort"};
    FightEffect power_;
};

// The result for the owner or his guard. After a countdown it closes, or takes the player to where escorts begin.
class ConvoyResultUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const SC_CONVOY_RESULT& result);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void countDown(int left);
    void goOn();

    Child<Control> show{this, "ui/show"};
    Child<Image> name{this, "ui/name"};
    Child<DisplayObject> convoySuccess{this, "ui/convoySuccess"}, thanks{this, "ui/thanks"}, late{this, "ui/late"};
    Child<DisplayObject> convoyFailed{this, "ui/convoyFailed"}, goldIcon{this, "ui/gold"};
    Child<Label> succresulttxt{this, "ui/succresulttxt"}, content1{this, "ui/content1"};
    Child<Label> content2{this, "ui/content2"}, goldNum{this, "ui/goldNum"};
    Child<Label> txtCountDown{this, "ui/txtCountDown"};
    Child<Button> goOn_{this, "ui/continue"}, cancel{this, "ui/cancel"}, sure{this, "ui/sure"};
    bool mayGoOn_ = false;
    bool goesOnByItself_ = false;  // false if another window was open
};

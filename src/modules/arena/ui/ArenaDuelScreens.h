/*
 * Declares the panels shown before, during and after a duel, each bound to the nodes of its skin
 * by the paths given to its Child members. Victory and defeat share one result screen, which
 * differs only in the rank text picked by a virtual function.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "core/ui/RichText.h"
#include "modules/arena/Arena.h"

// The daily honour for each rank.
class ArenaAwardUI : public Panel {
public:
    using Panel::Panel;
    // Nothing is left to do here, since build fills the table from the config.
    void onShow() {}
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

private:
    void build() override;
    Child<Label> titel{this, "panel/titel"};
    Child<ListView> award{this, "panel/award"};
};

// The countdown before a duel.
class ArenaCount : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    // Repeats itself by timer until number is 0.
    void showDigit(int number);
    Child<Control> count{this, "count"};
};

// The banner at the end of a duel.
class AreanEndEffectUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int resultType);

private:
    Child<Control> win{this, "win"}, lose{this, "lose"};
};

// The player leaves with the button, or after five seconds.
class ArenaWinUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const ArenaChallenge& challenge);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

protected:
    // onShow formats this text with the ranking, so an override must name a text that takes that
    // single argument.
    virtual int textOfRank() const { return 70202; }

private:
    void build() override;
    void leave();

    Child<RichText> rankingtxt{this, "rankingtxt"};
    Child<Label> honortxt{this, "honortxt"}, lbl{this, "lbl"}, countdowntxt{this, "countdowntxt"};
    Child<Label> btntxt{this, "exit/btntxt"};
    Child<Button> exit{this, "exit"};
    Child<Control> own{this, "own"}, rival{this, "rival"};
};

class ArenaLoseUI : public ArenaWinUI {
public:
    using ArenaWinUI::ArenaWinUI;

private:
    int textOfRank() const override { return 70203; }
};

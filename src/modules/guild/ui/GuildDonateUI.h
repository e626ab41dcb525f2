/*
 * Declares the panels for donations, guild skills and the guild's red packet. Their Child members
 * tie fields to skin nodes by path, so a renamed node needs the same change here. The remaining
 * fields hold only what the player has chosen; amounts owned, skill levels and the red packet's
 * state are read from shared data at each refresh.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/CountPicker.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/TableView.h"
#include "modules/guild/GuildInfo.h"

class GuildDonateUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void refreshOwn();
    void refreshList();
    void give();

    Child<Label> fund{this, "fund"}, own{this, "own"}, tokenNum{this, "tokens/tokenNum"}, goldNum{this, "gold/goldNum"};
    // tokenMax and goldMax add 100
    Child<Button> tokenMinus{this, "tokens/tokenMinus"}, tokenPlus{this, "tokens/tokenPlus"};
    Child<Button> tokenMax{this, "tokens/tokenMax"}, goldMinus{this, "gold/goldMinus"}, goldPlus{this, "gold/goldPlus"};
    Child<Button> goldMax{this, "gold/goldMax"}, donate{this, "donate"};
    Child<RadioButton> today{this, "tabs/today"}, ever{this, "tabs/ever"};
    Child<TableView> list{this, "list"};
    CountPicker tokens_{[] {}, 0}, gold_{[] {}, 0};
    // Goes up with each donation, so that setTapTarget() gets a different value for the button
    // afterwards.
    int donations_ = 0;
};

class GuildSkillUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    // Describes one skill at one level. The nodes now and next are both read through it, so both
    // need these child names.
    struct Level : Bound {
        Child<Image> icon{this, "icon"}, power{this, "power"};
        Child<Label> level{this, "level"}, des{this, "des"}, fight{this, "fight"};
        void show(const SkillRow& skill, int number);
    };
    void build() override;
    void refresh();
    void showChosen();
    // May be null, when chosen_ lies beyond the end of the list.
    const SkillRow* chosen() const;
    void levelUpOrSayWhyNot();

    Child<TableView> list{this, "list"};
    Child<Control> now{this, "now"}, next{this, "next"}, upgrade{this, "upgrade"};
    Child<Label> gain{this, "next/gain"}, top{this, "top"}, guildLv{this, "upgrade/guildLv"},
        cost{this, "upgrade/cost"};
    Child<Button> plus{this, "upgrade/plus"}, levelUp{this, "upgrade/levelUp"};
    int chosen_ = 0;  // position in the list
};

class GuildRedpacketUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    void build() override;
    void onHide() override;
    void refresh();
    Child<Label> pot{this, "pot"}, tip{this, "tip"};
    // Their order matters: the first line shows configuration row 1 and the first task count, and
    // so on.
    Child<Control> task1{this, "task1"}, task2{this, "task2"}, task3{this, "task3"};
    Child<Button> send{this, "send"};
};

#pragma once

#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "modules/strong/StrongLogic.h"

struct StrongEntry;

// Shows the player how strong he is for his level, and ways to grow. Most tabs are simple advice. One rates each way to
// grow, and one has cards for his growth lines. The window stays open behind the screens that it opens.
class StrongUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int tab);
    unsigned uiEffect() override { return UI_EFFECT_MASK_SNAPSHOT; }

private:
    void build() override;
    void showTabs();
    void showHeader();
    void choosePage(StrongTab tab);
    std::vector<StrongEntry> entries() const;  // the entries of the current tab that suit the player
    std::int64_t fightPowerOf(int id) const;
    bool isPowerKnown(int id) const;
    void showAdvice();
    void showRatings();
    void showCards();
    void onUpdateTabs();  // updates the ratings or the cards, if they are shown
    void askEquipFight();

    Child<ListView> itemList{this, "tabList/itemList"}, contentList{this, "contentList"};
    Child<ListView> growthList{this, "growthList"}, cardList{this, "cardList"};
    Child<Label> title{this, "tabList/title"};
    Child<Image> avatarIcon{this, "mine/avatarIcon"};
    Child<Label> level{this, "mine/level"}, gradeText{this, "mine/gradeText"};
    Child<Label> curFightText{this, "mine/curFightText"}, recommendFightText{this, "mine/recommendFightText"};

    StrongTab curTab_{};
    std::optional<std::int64_t> equipFight_;  // none until the details of all equipment are here
};

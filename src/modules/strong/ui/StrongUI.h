#pragma once

#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "modules/strong/StrongLogic.h"

struct StrongEntry;

// Tells the player how strong he is for his level, and where to go to grow. Most tabs are plain advice; one grades
// each way to grow, and one shows his growth lines as cards. It stays open beneath whatever it leads to.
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
    std::vector<StrongEntry> entries() const;  // of the present tab that are for him
    std::int64_t fightOf(int id) const;
    bool isKnown(int id) const;  // that of his pieces, only once the server has told it
    void showAdvice();
    void showGrowth();
    void showCards();
    void onUpdateTabs();
    void askEquipFight();

    Child<ListView> itemList{this, "tabList/itemList"}, contentList{this, "contentList"};
    Child<ListView> growthList{this, "growthList"}, cardList{this, "cardList"};
    Child<Label> title{this, "tabList/title"};
    Child<Image> avatarIcon{this, "mine/avatarIcon"};
    Child<Label> level{this, "mine/level"}, gradeText{this, "mine/gradeText"};
    Child<Label> curFightText{this, "mine/curFightText"}, recommendFightText{this, "mine/recommendFightText"};

    StrongTab curIndex_{};
    std::optional<std::int64_t> equipFight_;  // once the forge has told it
};

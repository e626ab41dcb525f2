/*
 * These panels cover a boss's attack, previews of awards, and the card of a city. The two previews
 * differ only in how onShow() finds the awards and which texts it picks; the common base lays them
 * out. The attack panel takes no argument, as it reads the current attack from unionInfo(), while
 * the others are told by onShow() which boss or city to show.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "modules/item/AwardList.h"
#include "modules/union/UnionDefine.h"

// Counts down while an attack lasts, and closes by itself once there is none.
class UnionBossAttackUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    void build() override;
    void refresh();

    Child<RichText> txttitle{this, "ui/txttitle"};
    Child<Button> goThere{this, "ui/goto"}, close{this, "ui/close"};
};

// Possible awards: of a city's boss, or of a city each day.
class UnionAwardPreviewUI : public Panel {
public:
    using Panel::Panel;
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

protected:
    // `title` and `note` are ids of texts. The layout has room for five awards at most.
    void show(int title, int note, const Awards& awards);

private:
    Child<Label> txtTitle{this, "txtTitle"}, txtTitle2{this, "txtTitle2"};
    Child<RichText> rttxtnote{this, "group2/rttxtnote"};
};
class UnionBossAwardUI : public UnionAwardPreviewUI {
public:
    using UnionAwardPreviewUI::UnionAwardPreviewUI;
    void onShow(int bossTid);
};
class UnionCityAwardUI : public UnionAwardPreviewUI {
public:
    using UnionAwardPreviewUI::UnionAwardPreviewUI;
    void onShow(int sceneId);
};

// The card beside a city on the map: its owner, and its award for the player today.
class UnionCityAwardTipUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const CityCard& card);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

private:
    void build() override;
    // Needs the city's edges in world coordinates.
    void place(const CityCard& card);
    void refresh();
    void showButton();

    Child<Control> ui{this, "ui"};
    Child<RichText> name{this, "ui/info/name"}, affiliation{this, "ui/info/affiliation"};
    Child<Label> personnelDes{this, "ui/info/personnelDes"}, personnel{this, "ui/info/personnel"};
    Child<Label> lblAward{this, "ui/info/lblAward"};
    Child<Button> btnGo{this, "ui/btnGo"}, close{this, "ui/close"};
    Child<DisplayObject> got{this, "ui/got"};
    // Which city the card shows. Set by onShow() before the first refresh, then used to look up
    // data, claim the award and match the event that confirms it.
    int sceneId_ = 0;
};

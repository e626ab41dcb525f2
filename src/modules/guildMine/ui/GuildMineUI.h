#pragma once

#include "core/dialogs/ValidWhileSame.h"
#include "core/frames/PageHost.h"
#include "core/ui/Button.h"
#include "core/ui/CoinBarUI.h"
#include "core/ui/ListView.h"
#include "core/ui/Progress.h"
#include "core/ui/RichText.h"
#include "modules/guildMine/GuildMineInfo.h"
#include "modules/guildMine/GuildMineInterface.h"

SCREEN(GuildMineGoldTipsUI, PlayerId owner, std::int64_t produceTime, std::int64_t secondsLeft);

class GuildMineUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const std::string& page);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void onHide() override { pages_.hide(); }
    void switchPage(const std::string& name);
    std::string updatePageRed();  // returns the first page with something to do, or else the first open one
    void showDots() { updatePageRed(); }
    RadioButton& tab(std::string_view name) const;

    Child<RadioButtonGroup> mineTab{this, "mineTab"};
    Child<Control> painting{this, "painting"};
    PageHost pages_{*this, 10};
};

class DragListUI : public Panel {  // ore that can be dug
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void refresh();
    void showHeader();
    void showTimes();
    void showMines(bool slides);
    ValidWhileSame sameOffers();
    void dig(const MineOffer& offer, std::int64_t price);
    void refreshFree();
    void refreshByGold();
    void askBeforeLosingGoldMine(Call<void()> goOn);
    void requestOffers(int pay);

    Child<Label> txtCount{this, "txtCount"}, txtFreeTime{this, "txtFreeTime"}, txtFreeTimeTip{this, "txtFreeTimeTip"};
    // sysFreeTime: until new offers come
    Child<Label> sysFreeTime{this, "sysFreeTime"}, txtFreeTimes{this, "panBtnRefresh/txtFreeTimes"};
    Child<Progress> freeTimeProgress{this, "freeTimeProgress"};
    Child<DisplayObject> imgCanDrag{this, "imgCanDrag"}, panNoMine{this, "panNoMine"};
    Child<Control> panBtnRefresh{this, "panBtnRefresh"}, panBtnGoldRefresh{this, "panBtnGoldRefresh"};
    Child<Button> btnRefresh{this, "panBtnRefresh/btnRefresh"},
        btnGoldRefresh{this, "panBtnGoldRefresh/btnGoldRefresh"};
    Child<RichText> txtGold{this, "panBtnGoldRefresh/txtGold"};
    Child<ListView> mineList{this, "mineList"};
    bool isFree_ = false;  // the rows offer a free dig
    std::vector<std::int64_t> offered_;
    bool awaitsOthers_ = false;  // the player has requested other offers, which slide in when they arrive
};

class MyMineListUI : public Panel {  // the player's own ore
public:
    using Panel::Panel;
    void onShow();

private:
    void showMines(bool slides);
    void onGetMiningAward(const Event::GetMiningAward& event);
    Child<ListView> mineList{this, "mineList"};
    Child<DisplayObject> panNoMine{this, "panNoMine"};
};

class AssistListUI : public Panel {  // ore of other members
public:
    using Panel::Panel;
    void onShow();

private:
    void showCount();
    void showMines(bool slides);
    void onGetAssistAwardSuccess(const Event::GetAssistAwardSuccess& event);
    Child<Label> txtCount{this, "txtCount"};
    Child<ListView> assistList{this, "assistList"};
    Child<DisplayObject> panNoMine{this, "panNoMine"};
};

// Offers to pay gold, so that ore arrives at once. The price falls while the window is open.
class GuildMineGoldTipsUI : public Panel {
public:
    using Panel::Panel;
    void onShow(PlayerId owner, std::int64_t produceTime, std::int64_t secondsLeft);
    unsigned uiEffect() override { return UI_EFFECT_TRANSPARENT; }

private:
    void build() override;
    void showPrice();
    Child<RichText> rttipcontent{this, "rttipcontent"};
    Child<Button> yes{this, "yes"}, no{this, "no"};
    PlayerId owner_{};
    std::int64_t produceTime_ = 0, secondsLeft_ = 0;
};

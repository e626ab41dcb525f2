#pragma once

#include "core/frames/WindowUI.h"
#include "core/ui/Button.h"
#include "core/ui/ListView.h"
#include "modules/rune/RuneInfo.h"

// Fourteen slots, the rune in the selected one, and runes from the bag that fit it.
class RuneUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int pos);

private:
    struct Slot;
    struct Offer;
    void build() override;
    void onHide() override { resumePower(); }
    Slot& slotAt(int pos) const;

    void showSlots();
    void showSlot(int pos);
    void showMarks();  // locks, and marks for slots with a better rune in the bag
    void selectPosition(int pos);
    void showWorn();
    void showBag();
    void followBag();
    void showOffer(Offer& offer, const RuneInfo::Candidate& candidate, std::int64_t wornScore);
    void selectRune(std::int64_t itemId);

    void inlay();
    void onPutResult(const Event::RunePutResult& result);
    void onLanded(const Event::RunePutAniCallBack& landed);
    void resumePower();
    void turnOverviewButton(float degrees, Call<void()> then = {});
    void checkGuide();

    Child<Control> group{this, "left/group"};
    Child<Button> btnHelp{this, "left/btnHelp"}, btnOverview{this, "left/btnOverview"};
    Child<Label> wornTitle{this, "right/present/present"}, wornName{this, "right/present/name"};
    Child<Label> wornScore{this, "right/present/score"}, wornHint{this, "right/present/lblTips"};
    Child<ListView> pglist{this, "right/present/pglist"}, baglist{this, "right/bag/baglist"};
    Child<DisplayObject> emptyStand{this, "right/present/stand"};
    Child<Label> bagTitle{this, "right/bag/bag"}, bagHint{this, "right/bag/lblTips"},
        chooseHint{this, "right/bag/choose"};
    Child<Button> btnInlay{this, "right/bag/btnInlay"};

    int position_ = 0;
    std::int64_t chosenItemId_ = 0;
    bool isInlaying_ = false;  // until the server's answer; gains of power aren't shown meanwhile
};

class RuneWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;
    void onShow(int pos) { WindowUI::onShow(pos); }

private:
    WindowData getWindowData() override;
};

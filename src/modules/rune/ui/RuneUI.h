#pragma once

#include "core/frames/WindowUI.h"
#include "core/ui/Button.h"
#include "core/ui/ListView.h"
#include "modules/rune/RuneInfo.h"

// The page of the rune window: the fourteen slots, the rune in the chosen one, and the bag's runes that fit it. The
// player picks one of those and inlays it; its slot changes when the result screen's rune has landed there.
class RuneUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int pos);

private:
    struct Slot;
    struct Offer;
    void build() override;
    void onHide() override { releasePower(); }
    Slot& slotAt(int pos) const;

    void showSlots();
    void showSlot(int pos);
    void showMarks();  // which slots are locked, and where a better rune waits
    void selectPosition(int pos);
    void showWorn();
    void showBag();
    void followBag();
    void showOffer(Offer& offer, const RuneInfo::Candidate& candidate, std::int64_t wornScore);
    void selectRune(std::int64_t itemId);

    void inlay();
    void onPutResult(const Event::RunePutResult& result);
    void onLanded(const Event::RunePutAniCallBack& landed);
    void releasePower();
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
    bool holdsPower_ = false;  // an inlay waits for its answer
};

// The window around the page.
class RuneWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;
    void onShow(int pos) { WindowUI::onShow(pos); }

private:
    WindowData getWindowData() override;
};

#pragma once

#include "core/base/Layer.h"
#include "core/ui/ScrollView.h"

#include <map>

// A strip of cards; the current one is in the middle and larger. A swipe of any length moves it by one card. Only the
// seven cards around the current one exist. Event::ScrollEvent is dispatched when a touch begins, when
// a swipe ends, and when the strip stands still again.
class ExpDupPage : public ScissorNode {
public:
    using DrawCard = Call<void(Control& card, int number)>;  // must set everything on the card; numbers count from 1

    // Fills the holder. Its child "item" is the model of a card.
    static Ref<ExpDupPage> createPage(Control& holder, int count, DrawCard draw);
    ExpDupPage(Skin model, int count, DrawCard draw);

    void jumpItem(int number);           // makes this card the current one, and redraws all cards
    Control* getItem(int number) const;  // nullptr: too far from the current one
    bool isLeft() const { return current_ <= 1; }
    bool isRight() const { return current_ >= count_; }

    bool touch(TouchRecord&) override;

private:
    void release(TouchRecord& touch);
    void autoScroll(int step);
    void fillWindow();
    Vec2 placeOf(int number) const;
    float scaleOf(int number) const;
    void tell(ScrollKind kind) { dispatch(Event::ScrollEvent{kind}); }

    const Skin model_;
    const int count_;
    DrawCard draw_;
    std::map<int, Ref<Control>> cards_;
    int current_ = 1, made_ = 0;
    bool isStepping_ = false, hasMoved_ = false;
    std::optional<Vec2> touchStart_;
};

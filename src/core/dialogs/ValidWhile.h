#pragma once
// What a question, a card or a window rests on: a price, an offer, a day, a place, a person. It is looked at as it opens.
// Once it is no longer the same, what rests on it closes by itself: nobody reads what isn't so, nor agrees to it.
//     showTips(scope(), {.text = lang(textBuy, price()), .validWhile = [] { return price(); }, .confirm = buy});
//     closeOnceChanged(*this, [id] { return isOffered(id); });
// Nothing changes for the player while the connection is lost, nor before the server has told all again.

#include "core/base/Panel.h"

class ValidWhile {
public:
    ValidWhile() = default;
    template <class Look> requires(!std::same_as<Look, ValidWhile> && std::invocable<Look&>)
    ValidWhile(Look look) : isSame_([look, first = look()]() mutable { return look() == first; }) {}

    explicit operator bool() const { return bool(isSame_); }
    bool holds() const;

private:
    Call<bool()> isSame_;
};

// Called as it shows; a second call takes the first one's place.
void closeOnceChanged(Panel& screen, ValidWhile validWhile, Call<void()> close = {});

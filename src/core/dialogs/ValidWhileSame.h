#pragma once
// A value that a question, a card or a window depends on: a price, an offer, a day, a place, a player. When it changes,
// the screen closes.
//     showTips(scope(), {.text = lang(textBuy, price()), .validWhileSame = [] { return price(); }, .confirm = buy});
//     closeOnceChanged(*this, [id] { return isOffered(id); });
// While the connection is lost, and until the server has sent all data again, nothing is checked.

#include "core/base/Panel.h"

class ValidWhileSame {
public:
    ValidWhileSame() = default;
    template <class Look> requires(!std::same_as<Look, ValidWhileSame> && std::invocable<Look&>)
    ValidWhileSame(Look look) : isSame_([look, first = look()]() mutable { return look() == first; }) {}

    explicit operator bool() const { return bool(isSame_); }
    bool holds() const;

private:
    Call<bool()> isSame_;
};

// Call it when the screen is shown. A second call replaces the first.
void closeOnceChanged(Panel& screen, ValidWhileSame validWhileSame, Call<void()> close = {});

#pragma once
// The player's amount of each currency, for all screens. The feature that has the data sets `amount`, and sends
// Event::PurseRefresh when an amount changes.

#include "core/Current.h"

#include <cstdint>
#include <functional>
#include <string_view>

class DisplayObject;

namespace Event {
struct PurseRefresh {};
}

struct CoinKind {
    const char* kind;  // "gold", "bindGold", "honor"...
    const char* img;   // the icon's frame
    int name;          // the id of a text, such as 元宝
};

class Purse : public Current<Purse> {
public:
    static const CoinKind* find(std::string_view kind);  // null: no such currency

    std::function<std::int64_t(std::string_view kind)> amount = [](std::string_view) { return 0; };
    // Opens the recharge, or beside the anchor a list of ways to get the currency.
    std::function<void(std::string_view kind, DisplayObject& anchor)> getMore = [](std::string_view, DisplayObject&) {};
};

inline Purse& purse() { return Purse::current(); }

#pragma once
// What the player owns of each currency, for all that shows or asks it. The feature that knows fills it in:
//     purse().amount = [](std::string_view kind) { ... };
// and tells of changes with Event::PurseRefresh.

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
    const char* img;   // its icon's frame
    int name;          // a text: 元宝
};

class Purse : public Current<Purse> {
public:
    static const CoinKind* find(std::string_view kind);  // nullptr: no currency of that name

    std::function<std::int64_t(std::string_view kind)> amount = [](std::string_view) { return 0; };
    // The player wants more of it: recharge, or where it comes from, told beside the anchor.
    std::function<void(std::string_view kind, DisplayObject& anchor)> getMore = [](std::string_view, DisplayObject&) {};
};

inline Purse& purse() { return Purse::current(); }

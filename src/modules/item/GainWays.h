#pragma once
// Links from items to other features. An item's row has numbers for the ways to get it (`connect`) and for the page
// that uses it (`uicode`). Each feature registers its own numbers:
//     gainWays().add(109, [](int) { Shop::onbuy(ShopTab::honor); });
//     useCodes().add(126, [](const BagUnit&) { Shop::onbuy(ShopTab::exploration); });

#include "config/FuncOpenDefine.h"
#include "modules/master/ClosedEntry.h"
#include "platform/base/Call.h"

#include <map>
#include <string>
#include <vector>

struct BagUnit;
struct ItemRow;

class GainWays {
public:
    // `go` returns false if the player was told why he can't go there. A way that returns nothing counts as open.
    void add(int number, auto go) {
        addWay(number, [go](const ItemRow*, int argument) { return leads([&] { return go(argument); }); });
    }
    // `go` gets the item that the player wants; nullptr: none
    void addForItem(int number, auto go) {
        addWay(number, [go](const ItemRow* item, int) { return leads([&] { return go(item); }); });
    }

    bool go(int number, int argument = 0) const;  // false: no feature has that way
    // For a tapped link. Number 0 does nothing. For an unknown way the player is told that it isn't open.
    // Returns whether the link has led somewhere.
    bool goFrom(const ItemRow* item, int number) const;
    bool has(int number) const { return ways_.contains(number); }

private:
    using Way = Call<bool(const ItemRow*, int argument)>;
    static bool leads(auto go) {
        if constexpr (!std::is_void_v<decltype(go())>) return go();
        go();
        return true;
    }
    void addWay(int number, Way way);
    std::map<int, Way> ways_;
};
GainWays& gainWays();
void addGeneralGainWays();  // ways that belong to no single feature

// Items with a `uicode` open the page that uses them. Equipment that a growth line lacks is put on instead.
class UseCodes {
public:
    void add(int code, Call<void(const BagUnit&)> open);
    bool has(int code) const { return pages_.contains(code); }
    void open(int code, const BagUnit& unit) const;

private:
    std::map<int, Call<void(const BagUnit&)>> pages_;
};
UseCodes& useCodes();

struct GainWay {
    std::string name;
    int number = 0;
};

namespace Item {

std::vector<GainWay> gainWaysOf(const ItemRow& item);
// True if the function is open and the server hasn't closed its entry.
bool checkFuncOpenOrSay(SYSFUNCDEFINE function, ClosedEntry entry);

}

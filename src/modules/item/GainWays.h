#pragma once
// From an item to other features. Its row names by number where it comes from (`connect`) and on which page it is used
// (`uicode`), and each feature says in its list of what it adds where its own numbers lead:
//     gainWays().add(109, [](int) { Shop::onbuy(ShopTab::honor); });
//     useCodes().add(126, [](const BagUnit&) { Shop::onbuy(ShopTab::exploration); });

#include "config/FuncOpenDefine.h"
#include "modules/master/ClosedEntry.h"
#include "platform/base/Call.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

struct BagUnit;
struct ItemRow;

class GainWays {
public:
    void add(int number, Call<void(int argument)> go);
    void addForItem(int number, Call<void(const ItemRow*)> go);  // it matters which item is wanted, if any

    bool go(int number, int argument = 0) const;         // false: no feature has that way
    void goFrom(const ItemRow* item, int number) const;  // a tapped link: 0 leads nowhere; an unknown way isn't open
    bool has(int number) const { return ways_.contains(number); }

private:
    using Way = Call<void(const ItemRow*, int argument)>;
    void addWay(int number, Way way);
    std::map<int, Way> ways_;
};
GainWays& gainWays();
void addGeneralGainWays();  // those that belong to no one feature

// Items with such a code aren't used from the bag: they lead to the page that uses them.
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
// The function is open and the entry not closed; else it says so, if it may. Without a function: false, and no word.
bool checkFuncOpen(std::optional<SYSFUNCDEFINE> function, ClosedEntry entry, bool tell = true);

}

#pragma once
// Where things come from. Items name their gain ways by number, and each feature says in its list of what it adds where
// its own lead:
//     gainWays().add(109, [] { Shop::onbuy(HONOR); });
//     gainWays().go(item.connect);

#include "platform/base/Call.h"

#include <map>

class GainWays {
public:
    void add(int number, Call<void(int)> go);
    bool go(int number, int argument = 0) const;  // false: no feature has that way
    bool has(int number) const { return ways_.contains(number); }

private:
    std::map<int, Call<void(int)>> ways_;
};

GainWays& gainWays();

#include "modules/item/GainWays.h"

#include "core/Kept.h"

GainWays& gainWays() {
    return kept().get<GainWays>(typeNumber<GainWays>(), [] { return GainWays(); });
}

void GainWays::add(int number, Call<void(int)> go) {
    if (!ways_.try_emplace(number, std::move(go)).second) fail("two gain ways " + std::to_string(number));
}

bool GainWays::go(int number, int argument) const {
    auto way = ways_.find(number);
    if (way == ways_.end()) return false;
    Call<void(int)>(way->second)(argument);
    return true;
}

/*
 * Keeps two registries that map numbers from item rows to functions: the ways to get an item, and
 * the pages that use one. Features add their numbers, and links and items then open them by
 * number. gainWaysOf turns the texts of an item's row into named links for goFrom.
 */
#include "modules/item/GainWays.h"

#include "config/ItemRow.h"
#include "core/Kept.h"
#include "core/ui/Helpers.h"
#include "core/utils/Common.h"
#include "core/utils/SharedTexts.h"
#include "modules/funcOpen/Gate.h"

GainWays& gainWays() { return kept<GainWays>(); }

void GainWays::addWay(int number, Way way) {
    // try_emplace leaves the first entry in place, and a second registration of the number ends in
    // fail.
    if (!ways_.try_emplace(number, std::move(way)).second) fail("two gain ways " + std::to_string(number));
}

bool GainWays::go(int number, int argument) const {
    if (!has(number)) return false;
    // A way added with addForItem gets nullptr here and must cope with it.
    ways_.at(number)(nullptr, argument);
    return true;
}

bool GainWays::goFrom(const ItemRow* item, int number) const {
    if (number == 0) return false;
    if (has(number)) return ways_.at(number)(item, 0);
    refuse(LANG_FUNC_NOT_OPEN);
    return false;
}

UseCodes& useCodes() { return kept<UseCodes>(); }

void UseCodes::add(int code, Call<void(const BagUnit&)> open) {
    if (!pages_.try_emplace(code, std::move(open)).second) fail("two use codes " + std::to_string(code));
}

void UseCodes::open(int code, const BagUnit& unit) const {
    if (has(code)) pages_.at(code)(unit);
    else refuse(LANG_FUNC_NOT_OPEN);
}

std::vector<GainWay> Item::gainWaysOf(const ItemRow& item) {
    if (item.getdes.empty()) return {};
    std::vector<std::string> numbers = Common::split(item.connect, ",");
    std::vector<GainWay> ways;
    for (std::string& name : Common::split(item.getdes, ",")) {
        // The size of `ways` is the place of the current name. With getdes "A,B" and connect
        // "109", A gets 109 and B gets 0, which goFrom passes over.
        int number = ways.size() < numbers.size() ? std::atoi(numbers[ways.size()].c_str()) : 0;
        ways.push_back({std::move(name), number});
    }
    return ways;
}

bool Item::checkFuncOpenOrSay(SYSFUNCDEFINE function, ClosedEntry entry) {
    return Gate().func(function).entry(entry, texts::activityNotOpen).checkOrSay();
}

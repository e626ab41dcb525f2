/*
 * Collects counting functions and works out with them how many more of an item are wanted.
 * Handlers are registered through add, either for a kind of look or in a list for items without
 * one. stillNeeded asks the list first and the look's handler second, then subtracts what is
 * owned. Who... is handed on to each handler, so the same rules work with or without a player
 * argument.
 */
#pragma once
// The rules of Needed.h, shared by client and server. The server uses Needs<Player&>.

#include "modules/item/Needed.h"
#include "platform/base/Errors.h"

#include <algorithm>
#include <map>
#include <set>
#include <vector>

namespace Item {

// The look that the item gives, directly or as a box with a costume for each sex.
const DressTipRow* lookFrom(int itemTId);

template <class... Who> class Needs {
public:
    void add(DressTipRow::Kind kind, Call<NeededCount(Who..., const DressTipRow&)> countNeeded) {
        require(looks_.emplace(kind, std::move(countNeeded)).second, "two features handle the same kind of looks");
    }
    void add(Call<NeededCount(Who..., int)> countNeeded) { others_.push_back(std::move(countNeeded)); }

    NeededCount neededFor(Who... who, const DressTipRow& look) const {
        auto* known = findIn(looks_, look.type);
        return known ? (*known)(who..., look) : NeededCount();
    }

    NeededCount stillNeeded(Who... who, int itemTId, const Call<std::int64_t(int)>& countOwn) const {
        // The first function with an answer wins, so the order of registration matters.
        for (const auto& countNeeded : others_) {
            if (NeededCount needed = countNeeded(who..., itemTId)) return left(*needed, {itemTId}, countOwn);
        }
        const DressTipRow* look = lookFrom(itemTId);
        NeededCount needed = look ? neededFor(who..., *look) : NeededCount();
        if (!needed) return {};
        // The item, its look and the pieces for both sexes count as the same thing: with 5 needed
        // and 1 box and 2 costumes owned, 2 are left.
        return left(*needed, {itemTId, look->id, look->man_award, look->woman_award}, countOwn);
    }

private:
    // The set holds equal ids once, so nothing is subtracted twice. 0 stands for no item and is
    // dropped before the counting.
    static std::int64_t left(std::int64_t needed, std::set<int> same, const Call<std::int64_t(int)>& countOwn) {
        same.erase(0);
        for (int itemTId : same) needed -= countOwn(itemTId);
        return std::max<std::int64_t>(0, needed);
    }

    std::map<DressTipRow::Kind, Call<NeededCount(Who..., const DressTipRow&)>> looks_;
    std::vector<Call<NeededCount(Who..., int)>> others_;
};

}

#pragma once
// The rules of Needed.h, shared by client and stand-in. The server uses Needs<Player&>.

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
    void add(DressTipRow::Kind kind, Call<Lacking(Who..., const DressTipRow&)> lacking) {
        require(looks_.emplace(kind, std::move(lacking)).second, "two features handle the same kind of looks");
    }
    void add(Call<Lacking(Who..., int)> lacking) { others_.push_back(std::move(lacking)); }

    Lacking lackingOf(Who... who, const DressTipRow& look) const {
        auto known = looks_.find(look.type);
        return known == looks_.end() ? Lacking() : known->second(who..., look);
    }

    Lacking stillNeeded(Who... who, int itemTId, const Call<std::int64_t(int)>& countOwn) const {
        for (const auto& lacking : others_) {
            if (Lacking needed = lacking(who..., itemTId)) return left(*needed, {itemTId}, countOwn);
        }
        const DressTipRow* look = lookFrom(itemTId);
        Lacking needed = look ? lackingOf(who..., *look) : Lacking();
        if (!needed) return {};
        return left(*needed, {itemTId, look->id, look->man_award, look->woman_award}, countOwn);
    }

private:
    static std::int64_t left(std::int64_t needed, std::set<int> same, const Call<std::int64_t(int)>& countOwn) {
        same.erase(0);
        for (int itemTId : same) needed -= countOwn(itemTId);
        return std::max<std::int64_t>(0, needed);
    }

    std::map<DressTipRow::Kind, Call<Lacking(Who..., const DressTipRow&)>> looks_;
    std::vector<Call<Lacking(Who..., int)>> others_;
};

}

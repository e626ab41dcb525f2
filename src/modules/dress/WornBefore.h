#pragma once

#include "platform/base/Call.h"
#include "platform/base/Record.h"

#include <vector>

namespace server {

// The titles or costumes that a player wore before the current one. When that expires, he wears the most recent of
// these that he still has.
struct WornBefore {
    std::vector<int> ids;
    RECORD(ids)

    void add(int id) {
        std::erase(ids, id);
        ids.push_back(id);
    }
    int takeLast(Call<bool(int id)> isHis) {  // 0: none of them is left
        while (!ids.empty()) {
            int last = ids.back();
            ids.pop_back();
            if (isHis(last)) return last;
        }
        return 0;
    }
};

}

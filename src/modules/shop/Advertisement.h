#pragma once
// Tables of hints for the player. Each row is shown until he has done what it advertises.

#include "platform/base/Call.h"

#include <vector>

namespace Advertisement {
// A feature registers a test whether rows with its complete_type still make sense:
//     Advertisement::add(5, [](int itemTId) { return Bag::getCntByItemTId(itemTId) >= 1; });
// If a row makes no sense any more, and `silencesOthers` is true, the rows after it aren't shown either.
void add(int complete_type, Call<bool(int complete_value)> makesSense, Call<bool()> silencesOthers = {});

bool makesSense(int complete_type, int complete_value);
bool silencesOthers(int complete_type);
}

// The first fitting row that still makes sense; nullptr: none.
template <class Row, class Test> const Row* firstAdvertisement(const std::vector<Row>& rows, Test fits) {
    for (const Row& row : rows) {
        if (!fits(row)) continue;
        if (Advertisement::makesSense(row.complete_type, row.complete_value)) return &row;
        if (Advertisement::silencesOthers(row.complete_type)) return nullptr;
    }
    return nullptr;
}

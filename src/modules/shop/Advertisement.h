#pragma once
// Tables of things to point out to the player, each row until he has done what it advertises.

#include <vector>

namespace Advertisement {
bool makesSense(int complete_type, int complete_value);  // see AdvertisementRow
bool silencesOthers(int complete_type);                  // though it makes none itself
}

// Of the rows that fit the occasion the first that still makes sense; nullptr: there is nothing to tell.
template <class Row, class Test> const Row* firstAdvertisement(const std::vector<Row>& rows, Test fits) {
    for (const Row& row : rows) {
        if (!fits(row)) continue;
        if (Advertisement::makesSense(row.complete_type, row.complete_value)) return &row;
        if (Advertisement::silencesOthers(row.complete_type)) return nullptr;
    }
    return nullptr;
}

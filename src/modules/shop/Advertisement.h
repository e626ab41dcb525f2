#pragma once
// Tables of things to point out to the player, each row until he has done what it advertises.

#include "platform/base/Call.h"

#include <vector>

namespace Advertisement {
// A feature that rows advertise, by their complete_type, says in its list of what it adds while that makes sense:
//     Advertisement::add(4, Carnival::hasQuestLeft);
// `silencesOthers`: meanwhile no other row is told of, though its own may make no sense.
void add(int complete_type, Call<bool(int complete_value)> makesSense, Call<bool()> silencesOthers = {});

bool makesSense(int complete_type, int complete_value);
bool silencesOthers(int complete_type);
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

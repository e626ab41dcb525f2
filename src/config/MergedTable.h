#pragma once

#include "core/utils/Conf.h"

// Some tables have a second form for merged servers, "_hefu". One without rows there is as on all others.
template <class Row> const Table<Row>& tableOf(bool merged, const Table<Row>& usual, const Table<Row>& second) {
    return merged && !second.rows().empty() ? second : usual;
}

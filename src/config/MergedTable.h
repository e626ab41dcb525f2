#pragma once

#include "core/utils/Conf.h"

// Some tables have a second form for merged servers, "_hefu". If it has no rows, the usual table is used.
template <class Row> const Table<Row>& tableOf(bool merged, const Table<Row>& usual, const Table<Row>& second) {
    return merged && !second.rows().empty() ? second : usual;
}

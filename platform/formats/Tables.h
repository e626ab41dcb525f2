#pragma once
// config/<name>.table: a data table as text cells.

#include "platform/base/Record.h"

#include <string>
#include <vector>

struct TableRecord {
    std::vector<std::string> columns;
    std::vector<std::vector<std::string>> rows;
    RECORD(columns, rows)
};

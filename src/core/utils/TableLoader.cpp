/*
 * Reads a table file and hands its cells to the row type's loader. The constructor finds the
 * column of each field once; then the loader calls next() for a row and read() for each field, and
 * cell() follows along by counting. Faults go through report(), which limits their number.
 */
#include "core/utils/TableLoader.h"

#include "platform/base/PackageFile.h"
#include "platform/formats/Paths.h"

static constexpr int maxReports = 20;  // more faults in one table aren't reported

Tables::Loaded Tables::load(const TableKind& kind, const std::string& name) {
    require(bool(read), "tables before there is content");
    std::string path = paths::table(name);
    TableSource source(name, unpacked<TableRecord>(read(path), path), kind.fields);
    return kind.load(source, name);
}

TableSource::TableSource(std::string name, TableRecord table, std::string_view fields)
    : name_(std::move(name)), table_(std::move(table)) {
    while (!fields.empty()) {
        const std::string& field = fields_.emplace_back(takeName(fields));
        // For a field without a column, this is the number of columns, which cell() checks for.
        columns_.push_back(std::size_t(std::ranges::find(table_.columns, field) - table_.columns.begin()));
    }
}

const std::string* TableSource::cell(bool mayMiss) {
    // Advances even if there is no cell, or later fields would read the wrong columns. So messages
    // name field_ - 1.
    std::size_t column = columns_[field_++];
    if (column == table_.columns.size()) {
        if (row_ == 0 && !mayMiss) report("no column " + fields_[field_ - 1]);
        return nullptr;
    }
    const std::vector<std::string>& cells = table_.rows[row_];
    // A row may be shorter than the header; its missing cells count as empty.
    return column < cells.size() ? &cells[column] : nullptr;
}

void TableSource::wrongCell(const char* what) {
    report("row " + std::to_string(row_ + 1) + ", column " + fields_[field_ - 1] + ": " + what);
}

void TableSource::reportDuplicate(std::size_t row) {
    const std::vector<std::string>& cells = table_.rows[row];
    std::string key = columns_[0] < cells.size() ? cells[columns_[0]] : "";
    report("row " + std::to_string(row + 1) + ": " + fields_[0] + " " + key + " a second time");
}

void TableSource::report(const std::string& what) {
    if (++reports_ > maxReports) return;
    guarded("table " + name_, [&] { fail(reports_ == maxReports ? what + " (and more)" : what); });
}

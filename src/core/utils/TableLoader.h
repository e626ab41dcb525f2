#pragma once
// Only a row's own source file includes this. It defines what the row's header declares:
//     TABLE(title, TitleRow)              conf::title(), read from config/title.table
//     TABLES(figure, FigureRow)           conf::figure(name), one of the tables that share this row type
// Columns have the names of the row's fields. An empty cell leaves the field's default. Only std::optional fields may
// have no column. core/utils/Cell.h says how lists and records are written.

#include "core/utils/Cell.h"
#include "core/utils/Conf.h"
#include "core/utils/Tables.h"
#include "platform/formats/Tables.h"

// Reads the cells of one table, row by row, and reports wrong ones.
class TableSource {
public:
    TableSource(std::string name, TableRecord table, std::string_view fields);

    std::size_t size() const { return table_.rows.size(); }
    void next() {  // to the next row; the first call: row 0
        ++row_;
        field_ = 0;
    }
    template <class T> void read(T& field);  // call it for each field of the row, in their order
    void reportDuplicate(std::size_t row);

private:
    const std::string* cell(bool mayMiss);  // nullptr: no such column
    void wrongCell(const char* what);
    void report(const std::string& what);

    const std::string name_;
    const TableRecord table_;
    std::vector<std::string> fields_;
    std::vector<std::size_t> columns_;  // the column of each field; too large a number: the table has no such column
    std::size_t row_ = std::size_t(-1), field_ = 0;  // field_: the next one to read
    int reports_ = 0;
};

template <class T> void TableSource::read(T& field) {
    const std::string* text = cell(isOptional<T>);
    if (!text || text->empty()) return;
    T value = field;
    try {
        parseCell(*text, value);
        field = std::move(value);
    } catch (const Error& error) {
        wrongCell(error.what());
    }
}

template <Record Row> std::shared_ptr<const void> loadTable(TableSource& source, const std::string& name) {
    static_assert(recordIsWhole<Row>(), "RECORD leaves out a field");
    std::vector<Row> rows(source.size());
    for (Row& row : rows) {
        source.next();
        row.fields([&](auto&... field) { (source.read(field), ...); });
    }
    auto table = std::make_shared<const Table<Row>>(name, std::move(rows));
    for (const Row& row : table->rows()) {
        if (table->find(Table<Row>::keyOf(row)) != &row)
            source.reportDuplicate(std::size_t(&row - table->rows().data()));
    }
    return table;
}

#define TABLE(name, Row)                                                                                               \
    static const TableKind kind_##name{#name, false, Row::fieldNames, loadTable<Row>};                                 \
    const Table<Row>& conf::name() { return *static_cast<const Table<Row>*>(tables().get(kind_##name)); }

#define TABLES(kind, Row)                                                                                              \
    static const TableKind kind_##kind{#kind, true, Row::fieldNames, loadTable<Row>};                                  \
    const Table<Row>& conf::kind(const std::string& name) {                                                            \
        return *static_cast<const Table<Row>*>(tables().get(kind_##kind, name));                                       \
    }

#pragma once
// Only a row's own source file includes this. It defines what its header declares:
//     TABLE(title, TitleRow)              conf::title(), read from config/title.table
//     TABLES(figure, FigureRow)           conf::figure(name), one of the tables that share this row type
// Columns carry the names of the row's fields. An empty cell leaves the field's default; so does a missing column,
// which only std::optional fields may have. How lists and records stand in a cell tells core/utils/Cell.h.

#include "core/utils/Cell.h"
#include "core/utils/Conf.h"
#include "core/utils/Tables.h"
#include "platform/formats/Tables.h"

// The cells of one table, row by row; it also tells what is wrong with them.
class TableSource {
public:
    TableSource(std::string name, TableRecord table, std::string_view fields);

    std::size_t size() const { return table_.rows.size(); }
    void next() { ++row_, field_ = 0; }      // to the next row, at first to the first one
    template <class T> void read(T& field);  // the row's fields, one after the other
    void doubleKey(std::size_t row);

private:
    const std::string* cell(bool mayMiss);  // none: no such column
    void wrongCell(const char* what);
    void report(const std::string& what);

    const std::string name_;
    const TableRecord table_;
    std::vector<std::string> fields_;
    std::vector<std::size_t> columns_;               // of each field; past the end for none
    std::size_t row_ = std::size_t(-1), field_ = 0;  // field_ is the one to be read next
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
        if (table->find(Table<Row>::keyOf(row)) != &row) source.doubleKey(std::size_t(&row - table->rows().data()));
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

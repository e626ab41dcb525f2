#pragma once
// A small SQLite database: rows in and out by column name. Values are always bound, never written into a statement, and
// names of tables and columns may hold letters, digits and "_" only. What SQLite refuses throws.

#include "platform/base/Value.h"

struct sqlite3;

class ZRDB {
public:
    using Row = Value::Object;                  // by column; whole numbers, numbers, texts and null
    using Rows = std::vector<Row>;
    struct Column { std::string name, type, constraint; };
    struct Order { std::string by; bool descending = false; int limit = -1; };

    ZRDB() = default;
    ZRDB(const ZRDB&) = delete;
    ~ZRDB() { close(); }

    bool open(const std::string& fileName, const std::string& folder);      // false: it can't be opened
    bool isOpen() const { return sqlite_; }
    void close();
    const std::string& dbName() const { return dbName_; }                   // of the one opened last, with its folder

    std::int64_t insert(const std::string& table, const Row& row) { return add("INSERT", table, row); }        // its row number
    std::int64_t replace(const std::string& table, const Row& row) { return add("INSERT OR REPLACE", table, row); }
    int update(const std::string& table, const Row& values, const Row& where);                             // how many
    int remove(const std::string& table, const Row& where);
    std::int64_t count(const std::string& table, const Row& where = {});
    Rows find(const std::string& table, const Row& where = {}) { return find(table, where, Order()); }
    Rows find(const std::string& table, const Row& where, const Order& order);
    Rows execute(const std::string& statement, const std::vector<Value>& values = {});      // a value for each "?"

    void checkTb(const std::string& table, const std::vector<Column>& columns);     // makes the table, or the columns it lacks
    Rows showTb(const std::string& table);                                          // a row for each column: "name", ...
    void createTb(const std::string& table, const std::vector<Column>& columns);
    void addColumn(const std::string& table, const Column& column);

private:
    std::int64_t add(const char* verb, const std::string& table, const Row& row);

    sqlite3* sqlite_ = nullptr;
    std::string dbName_;
};

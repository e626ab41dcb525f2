#pragma once
// An SQLite database. Values are always bound, and names of tables and columns always quoted, so neither can change a
// statement. Failures throw an Error. Use it on one thread at a time.

#include "platform/base/Value.h"

#include <functional>
#include <map>
#include <memory>

struct sqlite3;
struct sqlite3_stmt;

namespace zr {

class Sqlite {
public:
    using Row = Value::Object;  // column name to value
    using Rows = std::vector<Row>;
    struct Order {
        std::string by;  // the column to sort by; empty: unsorted
        bool descending = false;
        int limit = -1;  // -1: all
    };

    Sqlite();
    ~Sqlite();

    bool open(const std::string& path);  // false: the log tells why. ":memory:" is a database without a file
    void close();
    bool isDamaged() const { return damaged_; }  // an error since the last open() was caused by a damaged file
    bool isOpen() const { return bool(database_); }

    // Each "?" stands for the next of the values.
    Rows execute(const std::string& statement, const Value::List& values = {});

    std::int64_t insert(const std::string& table, const Row& record, bool replace = false);  // returns the row's number
    // update() and remove() return the number of rows
    int update(const std::string& table, const Row& values, const Row& where);
    int remove(const std::string& table, const Row& where);
    int count(const std::string& table, const Row& where = {});
    Rows find(const std::string& table, const Row& where, const Order& order);
    Rows find(const std::string& table, const Row& where = {}) { return find(table, where, Order()); }

    // Saves all changes that `run` makes, or none if it throws or saving fails.
    void transaction(const std::function<void()>& run);

    static std::string quoted(std::string_view name);  // for names of tables and columns

private:
    struct Free {
        void operator()(sqlite3*) const;
        void operator()(sqlite3_stmt*) const;
    };
    using Statement = std::unique_ptr<sqlite3_stmt, Free>;

    Statement prepared(const std::string& statement);
    [[noreturn]] void throwError(const std::string& doing) const;

    std::unique_ptr<sqlite3, Free> database_;
    mutable bool damaged_ = false;
    std::map<std::string, Statement> idle_;  // prepared statements, to be reused
};

}

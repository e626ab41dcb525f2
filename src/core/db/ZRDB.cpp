/*
 * Wraps one SQLite connection and turns rows of names and values into statements. The table
 * methods build their text from checked names and put a "?" for each value, collecting the values
 * in the same order; execute() then prepares, binds, steps and returns the rows. A database has to
 * be open before any of them runs. Errors from SQLite while a statement runs are thrown with the
 * database's path, whereas open() reports failure by its result.
 */
#include "core/db/ZRDB.h"

#include "platform/base/Errors.h"

#include <memory>
#include <sqlite3.h>

// Names can't be bound like values, so they go into the text and may hold just letters, digits and
// underscores. The empty name needs its own test because the search finds nothing wrong in it. The
// quotes allow keywords such as "order" as names.
static std::string quoted(const std::string& name) {
    bool plain = !name.empty() && name.find_first_not_of("0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ_") == name.npos;
    require(plain, "no name for a table or column: " + name);
    return '`' + name + '`';
}

// "`a` = ? AND `b` = ?", whose values go to `bound`. Null equals null here, which "=" denies.
static std::string pairs(const ZRDB::Row& row, const char* equals, const char* between, std::vector<Value>& bound) {
    std::string text;
    for (const auto& [name, value] : row) {
        text += (text.empty() ? "" : between) + quoted(name) + equals + "?";
        bound.push_back(value);
    }
    return text;
}
// Without conditions there is no WHERE at all, so the statement applies to the whole table.
static std::string whereText(const ZRDB::Row& where, std::vector<Value>& bound) {
    return where.empty() ? "" : " WHERE " + pairs(where, " IS ", " AND ", bound);
}

bool ZRDB::open(const std::string& fileName, const std::string& folder) {
    std::string path = folder + fileName;
    if (sqlite_) {
        // Opening the same path again is allowed and does nothing; another path needs close()
        // first.
        require(path == dbName_, dbName_ + " had open,please call close() first");
        return true;
    }
    // SQLite usually hands out a connection even when opening fails, and close() releases it and
    // makes isOpen() false.
    if (sqlite3_open(path.c_str(), &sqlite_) != SQLITE_OK) close();
    else dbName_ = path;
    return isOpen();
}

void ZRDB::close() {
    sqlite3_close(sqlite_);
    sqlite_ = nullptr;
}

// Places count from 1. A bool is stored as the integer 0 or 1, so column() has no bool to give
// back. SQLITE_TRANSIENT makes SQLite copy the text, which is gone when this function returns.
static void bind(sqlite3_stmt* statement, int place, const Value& value) {
    if (value.isNull()) sqlite3_bind_null(statement, place);
    else if (auto truth = value.as<bool>()) sqlite3_bind_int(statement, place, *truth);
    else if (auto whole = value.as<std::int64_t>()) sqlite3_bind_int64(statement, place, *whole);
    else if (auto number = value.as<double>()) sqlite3_bind_double(statement, place, *number);
    else if (auto text = value.as<std::string>()) sqlite3_bind_text(statement, place, text->data(), int(text->size()), SQLITE_TRANSIENT);
    else fail("a database holds no lists or objects");
}

static Value column(sqlite3_stmt* statement, int place) {
    switch (sqlite3_column_type(statement, place)) {
        case SQLITE_NULL: return {};
        case SQLITE_INTEGER: return std::int64_t(sqlite3_column_int64(statement, place));
        case SQLITE_FLOAT: return sqlite3_column_double(statement, place);
    }
    // Texts and blobs both come back as strings. The length is asked for separately, so zero bytes
    // inside survive, and an empty blob, for which SQLite gives null, becomes "".
    auto* bytes = static_cast<const char*>(sqlite3_column_blob(statement, place));
    return std::string(bytes ? bytes : "", std::size_t(sqlite3_column_bytes(statement, place)));
}

ZRDB::Rows ZRDB::execute(const std::string& text, const std::vector<Value>& values) {
    require(isOpen(), "open db first");
    sqlite3_stmt* made = nullptr;
    int state = sqlite3_prepare_v2(sqlite_, text.data(), int(text.size()), &made, nullptr);
    // Finalizes the statement on every way out, including the throws below. After a failed prepare
    // it holds null and has nothing to do.
    std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> statement(made, sqlite3_finalize);
    if (state != SQLITE_OK) fail(dbName_ + ": " + sqlite3_errmsg(sqlite_));
    // SQLite would take a place without a value as NULL, so a wrong count is refused before
    // anything runs.
    require(std::size_t(sqlite3_bind_parameter_count(made)) == values.size(), "a value for each place of a statement");
    for (std::size_t i = 0; i < values.size(); ++i) bind(made, int(i) + 1, values[i]);
    Rows rows;
    while ((state = sqlite3_step(made)) == SQLITE_ROW) {
        Row& row = rows.emplace_back();
        for (int i = 0; i < sqlite3_column_count(made); ++i) row[sqlite3_column_name(made, i)] = column(made, i);
    }
    // The loop ends on completion and on errors alike; anything but SQLITE_DONE is an error, and
    // the rows read so far are given up.
    if (state != SQLITE_DONE) fail(dbName_ + ": " + sqlite3_errmsg(sqlite_));
    return rows;
}

std::int64_t ZRDB::add(const char* verb, const std::string& table, const Row& row) {
    std::string names, places;
    std::vector<Value> bound;
    for (const auto& [name, value] : row) {
        names += (names.empty() ? "" : ", ") + quoted(name);
        places += places.empty() ? "?" : ", ?";
        bound.push_back(value);
    }
    // An empty row needs its own form, as SQLite accepts no empty list of columns. A row {a: 1, b:
    // 2} gives "(`a`, `b`) VALUES (?, ?)".
    execute(std::string(verb) + " INTO " + quoted(table) + (row.empty() ? " DEFAULT VALUES" : " (" + names + ") VALUES (" + places + ")"), bound);
    // The connection remembers just its latest insert, so this has to be read before another
    // statement runs.
    return sqlite3_last_insert_rowid(sqlite_);
}

int ZRDB::update(const std::string& table, const Row& values, const Row& where) {
    if (values.empty()) return 0;
    std::vector<Value> bound;
    std::string text = "UPDATE " + quoted(table) + " SET " + pairs(values, " = ", ", ", bound);
    // The new values were bound first because SET stands before WHERE. `bound` is passed by
    // reference, so execute() also sees the conditions that whereText() appends, whichever
    // argument is evaluated first.
    execute(text + whereText(where, bound), bound);
    // Counts the rows that matched, even those whose values were the same before.
    return sqlite3_changes(sqlite_);
}

// An empty `where` deletes every row of the table; the result tells how many went.
int ZRDB::remove(const std::string& table, const Row& where) {
    std::vector<Value> bound;
    std::string text = "DELETE FROM " + quoted(table) + whereText(where, bound);
    execute(text, bound);
    return sqlite3_changes(sqlite_);
}

std::int64_t ZRDB::count(const std::string& table, const Row& where) {
    std::vector<Value> bound;
    std::string text = "SELECT COUNT(*) AS n FROM " + quoted(table) + whereText(where, bound);
    // COUNT gives exactly one row even for an empty table, so index 0 exists.
    return execute(text, bound)[0]["n"].whole();
}

ZRDB::Rows ZRDB::find(const std::string& table, const Row& where, const Order& order) {
    std::vector<Value> bound;
    std::string text = "SELECT * FROM " + quoted(table) + whereText(where, bound);
    if (!order.by.empty()) text += " ORDER BY " + quoted(order.by) + (order.descending ? " DESC" : "");
    // The limit is bound last because its place is the last in the text. SQLite reads a negative
    // limit as no limit.
    bound.emplace_back(order.limit);
    return execute(text + " LIMIT ?", bound);
}

// Brings a table up to the described columns by adding to it. Columns that aren't described stay,
// and the type or constraint of an existing one isn't compared.
void ZRDB::checkTb(const std::string& table, const std::vector<Column>& columns) {
    Rows existing = showTb(table);
    // SQLite answers with no rows, not an error, when there is no such table.
    if (existing.empty()) return createTb(table, columns);
    for (const Column& column : columns) {
        bool there = false;
        for (const Row& row : existing) there |= row.at("name").text() == column.name;
        if (!there) addColumn(table, column);
    }
}

ZRDB::Rows ZRDB::showTb(const std::string& table) { return execute("PRAGMA table_info(" + quoted(table) + ")"); }

// Types and constraints come from the code that describes its table.
static std::string definition(const ZRDB::Column& column) { return quoted(column.name) + " " + column.type + " " + column.constraint; }

void ZRDB::createTb(const std::string& table, const std::vector<Column>& columns) {
    std::string all;
    for (const Column& column : columns) all += (all.empty() ? "" : ",") + definition(column);
    execute("create table if not exists " + quoted(table) + "(" + all + ")");
}

// SQLite refuses to add a PRIMARY KEY or UNIQUE column to an existing table, so such a column
// works only through createTb().
void ZRDB::addColumn(const std::string& table, const Column& column) {
    execute("alter table " + quoted(table) + " add column " + definition(column));
}

/*
 * Runs SQL on one SQLite connection and converts between its columns and Value. insert(),
 * update(), remove(), count() and find() only build a text with a ? for each value; execute()
 * prepares or reuses the statement, binds, steps and collects the rows. Errors are thrown by
 * throwError(), which also notes whether the file is damaged; open() turns them into false.
 */
#include "platform/zr/Sqlite.h"

#include "platform/base/Errors.h"

#include <sqlite3.h>

namespace zr {

void Sqlite::Free::operator()(sqlite3* database) const { sqlite3_close_v2(database); }
void Sqlite::Free::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

Sqlite::Sqlite() = default;
Sqlite::~Sqlite() { close(); }

bool Sqlite::open(const std::string& path) {
    bool isOpened = false;
    damaged_ = false;
    auto connect = [&](const std::string& lockingMode) {
        close();
        sqlite3* database = nullptr;
        int result = sqlite3_open_v2(path.c_str(), &database, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr);
        // Stored before the result is checked, because SQLite usually returns a handle even on
        // failure. It must be closed, and it holds the error message.
        database_.reset(database);
        if (result != SQLITE_OK) throwError("open");
        sqlite3_busy_timeout(database, 3000);
        // Must come before the journal mode: only if the lock is exclusive at the first access in
        // wal mode does SQLite do without shared memory.
        execute("pragma locking_mode = " + lockingMode);
        // Readers don't wait for writers, commits don't wait for the disk, and a crash doesn't damage the database.
        execute("pragma journal_mode = wal");
        execute("pragma synchronous = normal");
        // Fails if the file is no database, which opening it doesn't check
        execute("select count(*) from sqlite_master");
    };
    guarded(path, [&] {
        try {
            connect("normal");
        } catch (const Error&) {
            // Another locking mode doesn't help a damaged file.
            if (damaged_) throw;
            connect("exclusive");  // needs no -shm file, for which a full disk has no room
        }
        isOpened = true;
    });
    // The failure may have come after connecting, so a half configured connection could be left.
    if (!isOpened) close();
    return isOpened;
}

void Sqlite::close() {
    idle_.clear();
    database_.reset();
}

void Sqlite::throwError(const std::string& doing) const {
    int code = sqlite3_errcode(database_.get());
    // Stays set until the next open(), even if later errors have other causes.
    damaged_ |= code == SQLITE_CORRUPT || code == SQLITE_NOTADB;
    fail("database: " + doing + ": " + sqlite3_errmsg(database_.get()));
}

Sqlite::Statement Sqlite::prepared(const std::string& statement) {
    if (auto found = idle_.find(statement); found != idle_.end()) {
        // Taken out of the cache while in use. If execute() fails, the statement is freed instead
        // of being put back.
        Statement ready = std::move(found->second);
        idle_.erase(found);
        return ready;
    }
    sqlite3_stmt* made = nullptr;
    const char* rest = nullptr;
    if (sqlite3_prepare_v2(database_.get(), statement.c_str(), int(statement.size()) + 1, &made, &rest) != SQLITE_OK) {
        throwError(statement);
    }
    Statement ready(made);
    // A text of only blanks or comments is no error for SQLite, but gives no statement.
    require(ready != nullptr, "database: an empty statement");
    // `rest` is what follows the first statement: "select 1; " passes, "select 1; select 2"
    // doesn't.
    require(std::string_view(rest).find_first_not_of(" \n;") == std::string_view::npos,
            "database: one statement at a time");
    return ready;
}

static void bind(sqlite3_stmt* statement, int place, const Value& value) {
    if (auto truth = value.as<bool>()) sqlite3_bind_int(statement, place, *truth);
    else if (auto number = value.as<std::int64_t>()) sqlite3_bind_int64(statement, place, *number);
    else if (auto number = value.as<double>()) sqlite3_bind_double(statement, place, *number);
    else if (value.isNull()) sqlite3_bind_null(statement, place);
    else {
        require(value.isText(), "database: a column holds no lists and objects");
        const std::string& text = value.text();
        // SQLite makes its own copy, so the binding doesn't depend on the life of `value`.
        sqlite3_bind_text64(statement, place, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
    }
}

static Value column(sqlite3_stmt* statement, int place) {
    switch (sqlite3_column_type(statement, place)) {
    case SQLITE_NULL: return {};
    case SQLITE_INTEGER: return std::int64_t(sqlite3_column_int64(statement, place));
    case SQLITE_FLOAT: return sqlite3_column_double(statement, place);
    default: break;  // text and bytes
    }
    // The pointer is fetched before the size, as SQLite advises. It is null for a blob of no
    // bytes.
    auto bytes = static_cast<const char*>(sqlite3_column_blob(statement, place));
    return std::string(bytes ? bytes : "", std::size_t(sqlite3_column_bytes(statement, place)));
}

Sqlite::Rows Sqlite::execute(const std::string& text, const Value::List& values) {
    require(isOpen(), "open db first");
    Statement statement = prepared(text);
    // SQLite would silently take null for a missing value.
    require(sqlite3_bind_parameter_count(statement.get()) == int(values.size()), "database: not a value for each ?");
    for (std::size_t i = 0; i < values.size(); ++i) bind(statement.get(), int(i) + 1, values[i]);

    Rows rows;
    int result;
    while ((result = sqlite3_step(statement.get())) == SQLITE_ROW) {
        Row& row = rows.emplace_back();
        for (int i = 0; i < sqlite3_column_count(statement.get()); ++i) {
            row.insert_or_assign(sqlite3_column_name(statement.get(), i), column(statement.get(), i));
        }
    }
    if (result != SQLITE_DONE) throwError(text);
    // A statement must be reset before it can be bound again. Clearing the bindings releases the
    // copied texts.
    sqlite3_reset(statement.get());
    sqlite3_clear_bindings(statement.get());
    if (text.starts_with("pragma")) return rows;  // never reused: some take effect only when prepared
    // A simple limit for many different texts. The current statement isn't in the cache at this
    // point, so it survives.
    if (idle_.size() >= 100) idle_.clear();
    idle_.insert_or_assign(text, std::move(statement));
    return rows;
}

void Sqlite::transaction(const std::function<void()>& run) {
    auto isInside = [this] { return !sqlite3_get_autocommit(database_.get()); };
    // Must be determined before the savepoint, which begins a transaction itself if there is none.
    bool isOutermost = isOpen() && !isInside();
    execute("savepoint together");
    try {
        run();
        execute("release together");
    } catch (...) {
        if (!isInside()) throw;  // some disk errors have already rolled back everything
        // An inner call undoes only its own changes, and the outer one can go on if it catches the
        // exception. "rollback to" keeps the savepoint, so it is released as well. All levels can
        // share a name, since SQLite takes the latest.
        execute(isOutermost ? "rollback" : "rollback to together");
        if (!isOutermost) execute("release together");
        throw;
    }
}

std::string Sqlite::quoted(std::string_view name) {
    std::string text = "`";  // in double quotes an unknown column would count as a text
    // A backtick within the name is doubled: a`b becomes `a``b`.
    for (char letter : name) text += letter == '`' ? "``" : std::string(1, letter);
    return text + '`';
}

// Returns "`a` = ?, `b` = ?", and appends the values.
static std::string pairs(const Sqlite::Row& row, const char* sign, const char* separator, Value::List& values) {
    std::string text;
    for (const auto& [name, value] : row) {
        text += (text.empty() ? "" : separator) + Sqlite::quoted(name) + sign + "?";
        values.push_back(value);
    }
    return text;
}

static std::string where(const Sqlite::Row& row, Value::List& values) {
    // Without conditions the statement applies to the whole table, so remove() with an empty row
    // deletes all records.
    return row.empty() ? "" : " where " + pairs(row, " is ", " and ", values);  // "is" also finds null
}

std::int64_t Sqlite::insert(const std::string& table, const Row& record, bool replace) {
    std::string names, marks;
    Value::List values;
    for (const auto& [name, value] : record) {
        names += (names.empty() ? "" : ", ") + quoted(name);
        marks += marks.empty() ? "?" : ", ?";
        values.push_back(value);
    }
    // With `replace`, existing records that clash in a unique column are deleted first.
    execute((replace ? "replace into " : "insert into ") + quoted(table) +
                (names.empty() ? " default values" : " (" + names + ") values (" + marks + ")"),
            values);
    return sqlite3_last_insert_rowid(database_.get());
}

int Sqlite::update(const std::string& table, const Row& changes, const Row& which) {
    if (changes.empty()) return 0;
    Value::List values;
    // A step of its own, so that the new values are appended before those of the condition. They
    // must be in the order of the question marks.
    std::string text = "update " + quoted(table) + " set " + pairs(changes, " = ", ", ", values);
    execute(text + where(which, values), values);
    // Counts the records found, even if they already had these values.
    return sqlite3_changes(database_.get());
}

int Sqlite::remove(const std::string& table, const Row& which) {
    Value::List values;
    std::string text = "delete from " + quoted(table) + where(which, values);
    execute(text, values);
    return sqlite3_changes(database_.get());
}

int Sqlite::count(const std::string& table, const Row& which) {
    Value::List values;
    std::string text = "select count(*) as count from " + quoted(table) + where(which, values);
    return int(execute(text, values)[0]["count"].whole());
}

Sqlite::Rows Sqlite::find(const std::string& table, const Row& which, const Order& order) {
    Value::List values;
    std::string text = "select * from " + quoted(table) + where(which, values);
    if (!order.by.empty()) text += " order by " + quoted(order.by) + (order.descending ? " desc" : "");
    // Belongs to the last ?, after the conditions. SQLite takes a negative limit as none.
    values.push_back(order.limit);
    return execute(text + " limit ?", values);
}

}

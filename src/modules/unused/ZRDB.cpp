/*
 * Opens one database file at a time and builds the SQL for its tables. checkTb reads the existing
 * columns through showTb, then creates the table or adds what is missing; columns that exist stay
 * as they are. Table and column names go through quotedName before they enter a statement.
 */
#include "modules/unused/ZRDB.h"

#include "core/Kept.h"

#include <algorithm>

ZRDB& ZRDB::instance() { return kept<ZRDB>(); }

static std::string quotedName(const std::string& name) {
    // unsigned char matters: isalnum is undefined for negative values other than EOF.
    auto fits = [](unsigned char letter) { return letter == '_' || (letter < 128 && std::isalnum(letter)); };
    require(!name.empty() && std::ranges::all_of(name, fits), "no name for a table or column: " + name);
    return ZRDB::quoted(name);
}

bool ZRDB::open(const std::string& fileName, const std::string& folder) {
    std::string path = folder + fileName;
    // Opening the same path again succeeds and changes nothing; another path needs close() first.
    if (isOpen()) {
        require(path == dbName_, dbName_ + " had open,please call close() first");
        return true;
    }
    if (Sqlite::open(path)) dbName_ = path;
    return isOpen();
}

void ZRDB::checkTb(const std::string& table, const std::vector<Column>& columns) {
    Rows existing = showTb(table);
    if (existing.empty()) return createTb(table, columns);
    for (const Column& column : columns) {
        bool there = false;
        for (const Row& row : existing) there |= row.at("name").text() == column.name;
        if (!there) addColumn(table, column);
    }
}

ZRDB::Rows ZRDB::showTb(const std::string& table) { return execute("PRAGMA table_info(" + quotedName(table) + ")"); }

// Type and constraint aren't escaped: they come from our own code.
static std::string definition(const ZRDB::Column& column) {
    return quotedName(column.name) + " " + column.type + " " + column.constraint;
}

void ZRDB::createTb(const std::string& table, const std::vector<Column>& columns) {
    std::string text = "create table if not exists " + quotedName(table);
    // The first column brings the bracket and later ones a comma, so columns must not be empty.
    char before = '(';
    for (const Column& column : columns) (text += std::exchange(before, ',')) += definition(column);
    execute(text + ')');
}

void ZRDB::addColumn(const std::string& table, const Column& column) {
    execute("alter table " + quotedName(table) + " add column " + definition(column));
}

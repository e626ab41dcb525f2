/*
 * Checks the database class from outside, with a file in a temporary folder and with a database in
 * memory. Hostile text must stay plain data, a failed transaction must leave no trace, and
 * unusable paths must make open() return false.
 */
#include "platform/zr/Sqlite.h"

#include "platform/base/Errors.h"
#include "platform/engine/Files.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

using zr::Sqlite;

TEST(Sqlite, StoresAnyTextUnchanged) {
    TempFolder temp;
    Sqlite db;
    EXPECT_THROW(db.execute("select 1"), Error);
    ASSERT_TRUE(db.open(temp / "a.db"));
    db.execute("create table player (id integer primary key, name text, gold integer, rate real)");
    std::string name = "'; drop table player; --\"";
    std::int64_t id = db.insert("player", {{"name", name}, {"gold", std::int64_t(1) << 60}, {"rate", 0.5}});
    db.insert("player", {{"name", nullptr}, {"gold", 5}});
    // Replaces the whole row with this id: the count stays 2, and the rate, not given here,
    // becomes null.
    db.insert("player", {{"id", id}, {"name", name}, {"gold", 7}}, true);

    db.close();
    ASSERT_TRUE(db.open(temp / "a.db"));
    EXPECT_EQ(db.count("player"), 2);
    // In SQL nothing equals null, so find() must compare null in another way.
    EXPECT_EQ(db.find("player", {{"name", nullptr}})[0]["gold"], Value(5));
    EXPECT_EQ(db.update("player", {{"gold", 8}}, {{"name", name}}), 1);
    EXPECT_EQ(db.find("player", {}, {.by = "id", .limit = 1}),
              (Sqlite::Rows{{{"id", id}, {"name", name}, {"gold", 8}, {"rate", nullptr}}}));
    EXPECT_THROW(db.find("player", {{"name` is null or `id", 1}}), Error);
    // The remove() below still finds its row, so not even the first statement ran.
    EXPECT_THROW(db.execute("delete from player; delete from player"), Error);
    EXPECT_EQ(db.remove("player", {{"gold", 5}}), 1);
}

TEST(Sqlite, AFailedTransactionIsRolledBack) {
    Sqlite db;
    ASSERT_TRUE(db.open(":memory:"));
    db.execute("create table purse (id integer primary key, gold integer check (gold >= 0))");
    db.insert("purse", {{"id", 1}, {"gold", 10}});
    db.insert("purse", {{"id", 2}, {"gold", 0}});
    auto pay = [&](int gold) {
        db.transaction([&] {
            db.execute("update purse set gold = gold + ? where id = 2", {gold});
            db.execute("update purse set gold = gold - ? where id = 1", {gold});
        });
    };
    pay(4);
    // Row 2 first rises to 4 + 7 = 11, then row 1 would fall to 6 - 7 = -1, which the check
    // forbids.
    EXPECT_THROW(pay(7), Error);
    EXPECT_EQ(db.find("purse", {{"id", 2}})[0]["gold"], Value(4));
}

TEST(Sqlite, RefusesAFileThatIsNoDatabase) {
    TempFolder temp;
    engine::writeFile(temp / "a.db", std::string(5000, 'x'));
    Sqlite db;
    EXPECT_FALSE(db.open(temp / "a.db"));
    EXPECT_FALSE(db.open(temp / "missing/a.db"));
}

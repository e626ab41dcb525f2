/*
 * Tests the database wrapper and the queues built on it against a real file in a temporary folder.
 * The fixture gives each test a newly opened database and closes it before deleting the folder.
 * One test covers rows, added columns and refused input; the other closes and reopens the file
 * beneath a living QueueManager.
 */
#include "modules/unused/QueueManager.h"
#include "platform/base/Json.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>

struct Database : testing::Test {
    // The process id keeps test runs in parallel processes apart.
    std::string folder = (std::filesystem::temp_directory_path() / ("db" + std::to_string(getpid()))).string() + "/";
    ZRDB db;
    void SetUp() override {
        std::filesystem::create_directories(folder);
        ASSERT_TRUE(db.open("game.db", folder));
    }
    void TearDown() override { db.close(), std::filesystem::remove_all(folder); }
};

TEST_F(Database, KeepsRowsAndAddsColumns) {
    db.checkTb("mail", {{"id", "INTEGER", "PRIMARY KEY"}, {"title", "TEXT", ""}});
    // Text that would end an SQL string if it were pasted into the statement; it has to be stored
    // and matched as a plain value.
    std::string odd = "'); DROP TABLE mail; --";
    db.insert("mail", {{"id", 1}, {"title", odd}});
    db.insert("mail", {{"id", 2}, {"title", nullptr}});
    EXPECT_ANY_THROW(db.insert("mail", {{"id", 1}}));
    db.replace("mail", {{"id", 2}, {"title", "b"}});
    // The rows exist already, so the new column takes its default: row 2 shows seen = 0 below.
    db.checkTb("mail", {{"id", "INTEGER", "PRIMARY KEY"}, {"title", "TEXT", ""}, {"seen", "INTEGER", "DEFAULT 0"}});
    EXPECT_EQ(db.update("mail", {{"seen", 1}}, {{"title", odd}}), 1);
    EXPECT_EQ(db.find("mail", {}, {.by = "id", .descending = true, .limit = 1}),
              (ZRDB::Rows{{{"id", 2}, {"title", "b"}, {"seen", 0}}}));
    EXPECT_EQ(db.remove("mail", {{"seen", 1}}), 1);
    EXPECT_EQ(db.count("mail"), 1);
    EXPECT_ANY_THROW(db.count("mail; DROP TABLE mail"));
    EXPECT_ANY_THROW(db.checkTb("mail", {{"a`, b", "TEXT", ""}}));
    EXPECT_ANY_THROW(db.open("other.db", folder));
    EXPECT_FALSE(ZRDB().open("x.db", folder + "missing/"));
    EXPECT_ANY_THROW(ZRDB().count("mail"));
}

TEST_F(Database, QueuesGoOnAfterARestart) {
    QueueManager queues(db);
    auto a = queues.getQueue("a"), b = queues.getQueue("b");
    a.push("1"), b.push(5), a.pushRequest("http://x/", "k=v");
    EXPECT_EQ(a.pop()->value.text(), "1");
    db.close();
    ASSERT_TRUE(db.open("game.db", folder));
    // "1" was popped before the restart, so the request is now the head of the queue.
    EXPECT_EQ(parseJson(a.pop()->value.text())["reqData"].text(), "k=v");
    EXPECT_FALSE(a.pop());
    EXPECT_EQ(queues.getQueue("b").pop()->value.whole(), 5);
}

/*
 * Inserts rows without a pause while the mover works on the same file, then checks that the main
 * file grew and that no insert was lost.
 */
#include "server/JournalMover.h"

#include "platform/zr/Sqlite.h"
#include "tests/RealTime.h"
#include "tests/TempFolder.h"

#include <filesystem>
#include <gtest/gtest.h>

TEST(JournalMover, MovesTheJournalDuringFurtherSaves) {
    TempFolder folder;
    const std::string file = folder / "players.db";
    zr::Sqlite database;
    ASSERT_TRUE(database.open(file));
    // With SQLite's own checkpoints off, only the mover can bring the main file past 100,000
    // bytes.
    database.execute("pragma wal_autocheckpoint = 0");
    database.execute("create table records (bytes text)");
    std::int64_t saved = 0;
    auto save = [&] {
        database.execute("insert into records values (?)", {std::string(2000, 'a')});
        ++saved;
    };
    {
        server::JournalMover mover(file, 0.01);
        EXPECT_TRUE(untilReally(save, [&] { return std::filesystem::file_size(file) > 100'000; }));
    }
    EXPECT_EQ(database.execute("select count(*) as all_ from records").at(0)["all_"].whole(), saved);
}

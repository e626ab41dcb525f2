/*
 * Checks the clock, its conversion between times and dates, and the store that keeps values on
 * disk. Most clock tests turn the clock by hand, so that results don't depend on the real time.
 * The store tests write into a temporary folder, and two of them open a second Store on the same
 * path to see what has reached the disk.
 */
#include "platform/base/Errors.h"
#include "platform/engine/Clock.h"
#include "platform/engine/Files.h"
#include "platform/engine/Store.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

#include <csignal>
#include <sys/wait.h>
#include <unistd.h>

using namespace engine;

TEST(Clock, TurnedByHandItMovesWithAdvance) {
    Clock clock;
    clock.setManual();
    std::int64_t before = clock.currentTime(), date = clock.wallTime();
    // A step is 16.67 ms, so the clock has to carry the fractions: 60 steps of 16 ms would make
    // only 960.
    for (int frame = 0; frame < 60; ++frame) clock.advance(1 / 60.0);
    EXPECT_EQ(clock.currentTime() - before, 1000);
    EXPECT_EQ(clock.wallTime() - date, 1000);
    EXPECT_EQ(clock.dateTime(clock.time()), (DateTime{2024, 5, 1, 10, 0, 1, 3}));
    EXPECT_THROW(clock.advance(-1), Error);
}

TEST(Clock, DatesOverflowAndConvertBack) {
    Clock clock;
    clock.setManual(0, 8 * 3600);
    EXPECT_EQ(clock.time({1970, 1, 1, 8}), 0);
    // 32 December is 1 January, hour -1 goes back to 23:00 the day before, and 59 minutes and 60
    // seconds lead to midnight. The last field is the weekday, with 0 for Sunday.
    EXPECT_EQ(clock.dateTime(clock.time({2023, 12, 32, -1, 59, 60})), (DateTime{2024, 1, 1, 0, 0, 0, 1}));
    EXPECT_EQ(clock.dateTime(clock.time({2024, 14, 29})), (DateTime{2025, 3, 1, 0, 0, 0, 6}));
    // Times before 1970 round down to the earlier second, not towards zero.
    EXPECT_EQ(clock.dateTime(-1), (DateTime{1970, 1, 1, 7, 59, 59, 4}));
}

TEST(Clock, FollowsTheDevicesZoneThroughTheYear) {
    // The rule is spelled out, so no zone database is needed. Summer time begins on 31 March 2024
    // at 2:00, so 4:00 that day has a different offset from its midnight.
    setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
    tzset();
    Clock clock;
    for (DateTime date : {DateTime{2024, 1, 10, 12, 0, 0, 3}, {2024, 7, 10, 12, 0, 0, 3}, {2024, 3, 31, 4, 0, 0, 0}}) {
        EXPECT_EQ(clock.dateTime(clock.time(date)), date);
    }
    EXPECT_EQ(clock.zoneOffset(clock.time({2024, 7, 10})), 7200);
    unsetenv("TZ");
    tzset();
}

TEST(Store, KeepsValuesForTheNextStart) {
    TempFolder temp;
    {
        // There is no flush() in this block: the values are written by the time the store is
        // destroyed.
        Store store(temp / "store.json");
        store.setString("settings", "[{\"name\":\"好\"}]");
        store.setBool("isRestart", true);
        store.setInteger("day", 1'714'500'000'000);
        store.setBool("gone", true);
        store.remove("gone");
    }
    Store store(temp / "store.json");
    EXPECT_EQ(store.getString("settings"), "[{\"name\":\"好\"}]");
    EXPECT_TRUE(store.getBool("isRestart"));
    EXPECT_EQ(store.getInteger("day"), 1'714'500'000'000);
    EXPECT_FALSE(store.has("gone"));
    // A value of another type counts as absent, so the default is returned.
    EXPECT_EQ(store.getString("day", "none"), "none");
}

TEST(Store, IsNeverHalfWritten) {
    TempFolder temp;
    for (int round = 0; round < 10; ++round) {
        pid_t writer = fork();
        if (writer == 0) {
            Store store(temp / "store.json");
            // The child never leaves this loop, so it can't go on to run the other tests; it ends
            // by the kill below.
            for (int state = 1;; ++state) {
                store.setInteger("first", state);
                store.setString("long", std::string(50000, char('a' + state % 26)));
                store.setInteger("second", state);
                store.flush();
            }
        }
        // Waits about five seconds at least for the first file before giving up. The pause after
        // it grows from 0 to 27 ms, so that the kill falls at different points of the writing.
        for (int tries = 0; tries < 50000 && !std::filesystem::exists(temp / "store.json"); ++tries) usleep(100);
        usleep(useconds_t(round * 3000));
        kill(writer, SIGKILL);
        waitpid(writer, nullptr, 0);

        Store store(temp / "store.json");
        // The three values are set together before each flush, so they agree only if the file
        // comes from a single flush.
        EXPECT_EQ(store.getInteger("first"), store.getInteger("second"));
        std::int64_t state = store.getInteger("first");
        EXPECT_GT(state, 0);
        EXPECT_EQ(store.getString("long"), std::string(50000, char('a' + state % 26)));
        EXPECT_FALSE(std::filesystem::exists(temp / "store.json.damaged"));
    }
}

TEST(Store, PutsADamagedFileAside) {
    TempFolder temp;
    writeFile(temp / "store.json", "{\"a\":");
    Store store(temp / "store.json");
    store.setInteger("b", 1);
    EXPECT_TRUE(store.flush());
    EXPECT_EQ(readFile(temp / "store.json.damaged"), "{\"a\":");
}

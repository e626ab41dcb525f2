/*
 * Tests the log file through real files in a temporary folder: first that a second open()
 * continues it, then that a crash leaves its trace there. Crash.h's logCrashes() is called after
 * Log::open().
 */
#include "platform/base/Crash.h"
#include "platform/base/Log.h"
#include "platform/engine/Files.h"
#include "tests/TempFolder.h"

#include <csignal>
#include <gmock/gmock.h>

using engine::readFile;
using testing::HasSubstr, testing::AllOf, testing::MatchesRegex;

TEST(Log, GoesOnAfterARestartAndKeepsTheLastRunsFile) {
    TempFolder folder;
    const std::string log = folder / "log";
    engine::writeFile(log, "a run of yesterday");
    // The folder is new, so the first open() moves yesterday's file away; the second finds the
    // same path and appends.
    for (const char* line : {"an update is dropped", "the client after it"}) {
        Log::open(log, false);
        Log::detail(line);
    }
    EXPECT_THAT(readFile(log), MatchesRegex(" *[0-9.]+  an update is dropped\n *[0-9.]+  the client after it\n"));
    EXPECT_EQ(readFile(log + ".old"), "a run of yesterday");
}

#ifndef __SANITIZE_ADDRESS__  // in so large a program, addr2line would search for minutes

// Has a name of its own because the test looks for it in the logged call stack.
static void crashHere(const std::string& log) {
    Log::open(log, false);
    logCrashes();
    std::raise(SIGSEGV);
}

TEST(Crash, LeavesASignalAndTheLinesThatLedToItInTheLog) {
    TempFolder folder;
    // GoogleTest runs the crash in a child process; the parent then reads the file it left.
    EXPECT_EXIT(crashHere(folder / "log"), testing::KilledBySignal(SIGSEGV), "CRASH: SIGSEGV");
    EXPECT_THAT(readFile(folder / "log"), AllOf(HasSubstr("CRASH: SIGSEGV, Segmentation fault\n"),
                                                HasSubstr("crashHere"), HasSubstr("platform/base/Log_test.cpp:")));
}

#endif

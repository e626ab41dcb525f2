/*
 * Tests the command line through the whole App, without a display or sound. run() gives each call
 * a temporary user folder and returns the message of a WrongOption, or an empty string if the
 * program went through. The tests compare that message, the captured output and the saved picture.
 */
#include "app/App.h"
#include "platform/engine/Files.h"
#include "platform/engine/Image.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

// Runs the whole program as ./run does. Returns the line that it prints for a wrong option.
static std::string run(std::vector<std::string> args) {
    // SDL reads these when it starts, so they are set before the App exists.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    TempFolder user;
    // These go in front, so that a case's own --size is parsed later and replaces this one.
    args.insert(args.begin(), {"--fast", "--size", "640x360", "--user", user.path});
    try {
        App(parseOptions(args)).run();
    } catch (const WrongOption& wrong) {
        return wrong.what();
    }
    return "";
}

// The first four cases fail in parseOptions(). The others pass it and fail only while the App
// runs.
TEST(CommandLine, AWrongOptionIsReportedInOneLine) {
    const std::pair<std::vector<std::string>, const char*> cases[] = {
        {{"--opne"}, "unknown option --opne"},
        {{"--open", "--fast"}, "--open needs a value"},
        {{"--until", "moon"}, "no milestone moon"},
        {{"--size", "12x"}, "--size takes"},
        {{"--open", "galery"}, "no screen galery; there is Gallery"},
        {{"--open", "Gallery", "1"}, "Gallery: takes 0 values"},
        {{"--until", "gallery", "--do", "tap btnNone"}, "no btnNone: Gallery has "},
        {{"--until", "gallery", "--do", "open GalleryBigUI figure; tap btnNone"}, "no btnNone: GalleryBigUI has "},
        {{"--until", "gallery", "--do", "wait 0;\n    wave"}, "the hand can't wave"}};
    // A case holds just the beginning of its message, so the rest can change, but it must stay on
    // one line.
    for (const auto& [args, start] : cases) {
        std::string line = run(args);
        EXPECT_TRUE(line.starts_with(start) && line.find('\n') == line.npos) << line << ", not " << start;
    }
}

TEST(CommandLine, SavingAPicturePrintsNothing) {
    TempFolder folder;
    testing::internal::CaptureStdout();
    testing::internal::CaptureStderr();
    std::string wrong = run({"--open", "Gallery", "--shot", folder / "a.png"});
    std::string errors = testing::internal::GetCapturedStderr();
    EXPECT_EQ(wrong + testing::internal::GetCapturedStdout(), "");
    EXPECT_EQ(errors.find("ui/"), errors.npos) << errors;  // graphics drivers may print other lines
    // 640 is the width that run() asks for, so the picture has the window's size.
    EXPECT_EQ(engine::readImage(engine::readFile(folder / "a.png")).width, 640);
}

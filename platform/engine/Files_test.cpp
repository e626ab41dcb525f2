/*
 * Tests the search order and the file functions with real reads and writes in temporary folders,
 * and safePath on names alone. The test of the user folder changes the process's environment and
 * puts it back at its end.
 */
#include "platform/engine/Files.h"

#include "platform/base/Errors.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Files, AnUpdatesFilesHideInstalledOnes) {
    TempFolder temp;
    Files files(temp / "user");
    writeFile(temp / "installed/ui/a.txt", "old");
    writeFile(temp / "installed/ui/b.txt", "b");
    writeFile(files.writablePath() + "package/ui/a.txt", "new");
    files.addSearchPath(temp / "installed");
    files.addFirstSearchPath(files.writablePath() + "package");

    EXPECT_EQ(files.read("ui/a.txt"), "new");
    EXPECT_EQ(files.read("ui/b.txt"), "b");
    // This is a folder under both search paths, and a folder doesn't count as a file.
    EXPECT_FALSE(files.exists("ui"));
    EXPECT_THROW(files.read("ui/c.txt"), Error);
    // The content has three bytes, one more than this limit.
    EXPECT_THROW(files.read("ui/a.txt", 2), Error);
    // The exact list also shows that writeFile leaves no temporary file behind.
    EXPECT_EQ(listFiles(temp.path),
              (std::vector<std::string>{"installed/ui/a.txt", "installed/ui/b.txt", "user/package/ui/a.txt"}));
}

TEST(Files, TheUserFolderIsInTheHomeFolderUnlessAnAbsolutePathIsSet) {
    TempFolder temp;
    std::map<const char*, std::optional<std::string>> before;
    for (const char* name : {"HOME", "XDG_DATA_HOME"}) {
        // The value is copied, since setenv may invalidate getenv's pointer. An empty optional
        // marks a variable that must be unset again, not set to an empty text.
        if (const char* value = std::getenv(name)) before[name] = value;
        else before[name] = std::nullopt;
    }
    ::setenv("HOME", temp.path.c_str(), 1);
    for (auto [dataHome, expected] : {std::pair<std::string, std::string>{temp / "data", temp / "data/velkaro/"},
                                      {"", temp / ".local/share/velkaro/"},
                                      {"data", temp / ".local/share/velkaro/"}}) {
        ::setenv("XDG_DATA_HOME", dataHome.c_str(), 1);
        EXPECT_EQ(Files::userFolder(), expected) << dataHome;
    }
    for (const auto& [name, value] : before) {
        if (value) ::setenv(name, value->c_str(), 1);
        else ::unsetenv(name);
    }
}

TEST(Files, AWriteThatFailsLeavesTheOldContent) {
    TempFolder temp;
    writeFile(temp / "a", "old");
    makeFolder(temp / "a.new");  // a folder that blocks the temporary file
    EXPECT_THROW(writeFile(temp / "a", "new"), Error);
    EXPECT_EQ(readFile(temp / "a"), "old");
}

TEST(Files, NamesFromOutsideStayInsideTheFolder) {
    EXPECT_EQ(safePath("/w", "ext/a b.png"), "/w/ext/a b.png");
    EXPECT_EQ(safePath("/w/", "..a/b..c"), "/w/..a/b..c");
    // Whole parts of the path count, not dots: "..a" above is a plain name, while "a/.." would
    // name the folder itself.
    for (const char* name :
         {"", "/etc/passwd", "../a", "a/../../b", "a/..", "a//b", "a/", "./a", "..\\a", "c:a", "a\nb"}) {
        EXPECT_THROW(safePath("/w", name), Error) << name;
    }
    // The explicit length keeps the zero byte and what follows. A bare literal would end at "a".
    EXPECT_THROW(safePath("/w", std::string_view("a\0b", 3)), Error);
}

// Which part of the tree may include which: docs/architecture.md says why.

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

namespace fs = std::filesystem;

namespace {

using Names = std::vector<std::string_view>;

// Matched with starts_with, so the slash belongs to the entry: a plain "core" would also let
// "core2/x.h" through.
const Names ground{"platform/", "core/", "config/", "protocol/"};

// Takes the list by value, so the caller's stays as it was. It runs while the constants below are
// initialised, from top to bottom, so ground must stay above rules.
Names groundAnd(Names more) {
    more.insert(more.end(), ground.begin(), ground.end());
    return more;
}

struct Rule {
    std::string_view folder;
    Names mayInclude;         // beginnings of headers
    // The rule that sets this stands before the plain one for the same folder.
    // src/modules/shop/ShopServer.cpp stops at it and may include server/.
    // src/modules/shop/Shop.cpp skips it and gets the next, which has no server/ but all of
    // qkgame/.
    bool forServers = false;  // counts for the stand-in's side of features only
};

// The first that fits a file counts.
const std::vector<Rule> rules{
    {"platform/", {"platform/"}},
    {"content/", {"content/", "platform/", "config/", "core/utils/CellText.h"}},
    {"src/core/", ground},
    {"src/config/", ground},
    {"src/protocol/", ground},
    {"src/qkgame/", groundAnd({"qkgame/", "modules/master/", "modules/login/Login.h", "modules/settings/Settings.h",
                               "config/ItemDefine.h", "modules/public/PublicLogic.h"})},
    {"src/modules/", groundAnd({"modules/", "qkgame/define/", "server/"}), true},
    {"src/modules/", groundAnd({"modules/", "qkgame/"})},
    {"server/", groundAnd({"modules/", "qkgame/define/", "server/"})},
};

// Screens that other features derive theirs from, or show as a page of their own windows.
const Names sharedScreens{"modules/friend/ui/FriendUI.h",
                          "modules/item/ui/AwardUI.h",
                          "modules/item/tips/EquipTipUI.h",
                          "modules/item/tips/ItemTipUI.h",
                          "modules/item/tips/GainWayUI.h",
                          "modules/dailyplay/ui/DailyPlayUI.h",
                          "modules/dailyplay/ui/WarPlayUI.h",
                          "modules/dailyplay/ui/ActivityHallUI.h",
                          "modules/playHall/ui/ActivityOpenUI.h",
                          "modules/worldBoss/ui/WorldBossUI.h",
                          "modules/crossServerBoss/ui/CrossServerBossUI.h",
                          "modules/mount/results/CelebrationUI.h"};

bool isServers(const std::string& path) {
    return path.ends_with("server.cpp") || path.find("Server.") != path.npos || path.starts_with("server/");
}

// The feature's folder, with a slash behind it.
std::string_view featureOf(std::string_view path) {
    constexpr std::string_view features = "modules/";
    std::size_t start = path.find(features);
    // For "src/modules/shop/ui/A.cpp", start is 4 and the next slash is at 16, so 13 characters
    // are taken: "modules/shop/". Without the "src/", a path and a header of one feature compare
    // as equal. The result points into the argument, which must outlive it.
    return start == path.npos ? "" : path.substr(start, path.find('/', start + features.size()) - start + 1);
}

bool mayInclude(const std::string& path, std::string_view header) {
    auto begins = [&](std::string_view start) { return header.starts_with(start); };
    for (const Rule& rule : rules) {
        if (!path.starts_with(rule.folder) || (rule.forServers && !isServers(path))) continue;
        return std::ranges::any_of(rule.mayInclude, begins);
    }
    // Where no rule fits, anything may be included. That holds for a file directly in src/.
    return true;
}

bool isStrangersScreen(const std::string& path, std::string_view header) {
    // Both sides must lie in a feature, and in different ones. A shared screen is exempt by its
    // full name, so moving one means changing sharedScreens too.
    return header.ends_with("UI.h") && !featureOf(path).empty() && featureOf(header) != featureOf(path) &&
           header.starts_with("modules/") && std::ranges::find(sharedScreens, header) == sharedScreens.end();
}

// A file that can't be opened gives no lines rather than an error, so a caller has to notice an
// empty result itself.
std::vector<std::string> linesOf(const fs::path& file) {
    std::ifstream in(file);
    std::vector<std::string> lines;
    for (std::string line; std::getline(in, line);) lines.push_back(line);
    return lines;
}

}

TEST(Includes, PointDown) {
    const fs::path root = PROJECT_ROOT;
    int seen = 0;
    for (const char* folder : {"platform", "content", "server", "src"}) {
        for (const auto& entry : fs::recursive_directory_iterator(root / folder)) {
            // Relative to the root and with forward slashes on every platform, as the rules are
            // written.
            const std::string path = fs::relative(entry.path(), root).generic_string();
            if (!path.ends_with(".h") && !path.ends_with(".cpp")) continue;
            const std::vector<std::string> lines = linesOf(entry.path());
            auto isOfTests = [](const std::string& line) {
                return line.starts_with("#include \"tests/") || line.starts_with("#include <gtest/");
            };
            // Tests and their helpers may reach anywhere, so one such line exempts the whole file.
            if (path.ends_with("test.cpp") || std::ranges::any_of(lines, isOfTests)) continue;
            for (std::size_t i = 0; i < lines.size(); ++i) {
                constexpr std::string_view start = "#include \"";
                if (!lines[i].starts_with(start)) continue;
                // For #include "core/a.h" the name starts at 10 and the last quote is at 18, which
                // leaves 8 characters.
                const std::string header = lines[i].substr(start.size(), lines[i].rfind('"') - start.size());
                ++seen;
                EXPECT_TRUE(mayInclude(path, header)) << path << ":" << i + 1 << " includes " << header;
                EXPECT_FALSE(isStrangersScreen(path, header))
                    << path << ":" << i + 1 << " includes another feature's screen, " << header;
            }
        }
    }
    // If the walk or the pattern stopped finding includes, the checks above would pass without
    // testing anything.
    EXPECT_GT(seen, 5000);
}

TEST(Features, EachHasItsLineInTheDocs) {
    const fs::path root = PROJECT_ROOT;
    std::string page;
    for (const std::string& line : linesOf(root / "docs/features.md")) page += line;
    for (const auto& folder : fs::directory_iterator(root / "src/modules")) {
        const std::string name = folder.path().filename().string();
        // The backquotes make the name count only as a whole: `itemShop` on the page doesn't stand
        // for a folder "item".
        EXPECT_NE(page.find("`" + name + "`"), page.npos) << "docs/features.md doesn't name src/modules/" << name;
    }
}

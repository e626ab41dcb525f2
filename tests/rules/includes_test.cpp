// Which folders may include which: docs/architecture.md explains why.

#include <gmock/gmock.h>

#include <algorithm>
#include <deque>
#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

namespace fs = std::filesystem;

namespace {

using Names = std::vector<std::string_view>;

const Names foundation{"platform/", "core/", "config/", "protocol/"};

Names foundationAnd(Names more) {
    more.insert(more.end(), foundation.begin(), foundation.end());
    return more;
}

struct Rule {
    std::string_view folder;
    Names mayInclude;         // how the paths of allowed headers begin
    bool forServers = false;  // true: applies only to the stand-in's side of features
};

// The first rule that fits a file counts.
const std::vector<Rule> rules{
    {"platform/", {"platform/"}},
    {"content/", {"content/", "platform/", "config/", "core/utils/CellText.h"}},
    {"src/core/", foundation},
    {"src/config/", foundation},
    {"src/protocol/", foundation},
    {"src/qkgame/", foundationAnd({"qkgame/", "modules/master/", "modules/settings/"})},
    {"src/modules/", foundationAnd({"modules/", "qkgame/define/", "server/"}), true},
    {"src/modules/", foundationAnd({"modules/", "qkgame/"})},
    {"server/", foundationAnd({"modules/", "qkgame/define/", "server/"})},
};

// Screens from which other features derive theirs, or which they show as a page of their own windows.
const Names sharedScreens{"modules/item/ui/AwardUI.h",
                          "modules/item/tips/GainWayUI.h",
                          "modules/itemTips/EquipTipUI.h",
                          "modules/itemTips/ItemTipUI.h",
                          "modules/dailyplay/ui/ActivityHallUI.h",
                          "modules/playHall/ui/ActivityOpenUI.h",
                          "modules/mount/results/CelebrationUI.h"};

bool isServers(const std::string& path) {
    return path.ends_with("server.cpp") || path.find("Server.") != path.npos || path.starts_with("server/");
}

// The feature's folder, with a slash at the end. src/qkgame, the world, counts as one feature.
std::string_view featureOf(std::string_view path) {
    constexpr std::string_view world = "qkgame/";
    if (path.starts_with(world) || path.starts_with("src/qkgame/")) return world;
    constexpr std::string_view features = "modules/";
    std::size_t start = path.find(features);
    return start == path.npos ? "" : path.substr(start, path.find('/', start + features.size()) - start + 1);
}

bool mayInclude(const std::string& path, std::string_view header) {
    auto begins = [&](std::string_view start) { return header.starts_with(start); };
    for (const Rule& rule : rules) {
        if (!path.starts_with(rule.folder) || (rule.forServers && !isServers(path))) continue;
        return std::ranges::any_of(rule.mayInclude, begins);
    }
    return true;
}

bool isOtherFeaturesScreen(const std::string& path, std::string_view header) {
    if (path.starts_with("src/modules/unused/")) return false;
    return header.ends_with("UI.h") && !featureOf(path).empty() && featureOf(header) != featureOf(path) &&
           header.starts_with("modules/") && !contains(sharedScreens, header);
}

std::vector<std::string> linesOf(const fs::path& file) {
    std::ifstream in(file);
    std::vector<std::string> lines;
    for (std::string line; std::getline(in, line);) lines.push_back(line);
    return lines;
}

struct Include {
    std::string path;  // of the file that includes the header
    std::string header;
    std::string place;  // "src/modules/shop/Shop.cpp:3 includes modules/item/Item.h"
};

// A part is a header with its source. But the files of core/base/ include each other, so all except Panel are one part.
// So are all of core/net/ except Packet.
std::string partOfCore(std::string_view path) {
    if (path.starts_with("src/")) path.remove_prefix(4);
    const bool isOfCore = std::ranges::any_of(foundation, [&](auto folder) { return path.starts_with(folder); });
    if (!isOfCore || path.starts_with("platform/")) return "";
    const bool isByItself = path.starts_with("core/base/Panel.") || path.starts_with("core/net/Packet.");
    for (std::string_view folder : {"core/base/", "core/net/"}) {
        if (path.starts_with(folder) && !isByItself) return std::string(folder);
    }
    return std::string(path.substr(0, path.rfind('.')));
}

// The layers of the core with its packets and tables, the lowest first: each may include itself and lower ones. If a
// path fits several, the longest entry counts.
const std::vector<Names> layers{
    {"core/game/BattleCodes.", "core/game/MapConsts.", "core/game/MapGround."},
    {"core/"},
    {"core/base/"},
    {"core/net/"},
    {"core/utils/"},
    {"protocol/"},
    {"config/"},
    {"core/managers/"},
    {"core/scene/"},
    {"core/Client.", "core/Feature.", "core/Hand.", "core/StartCheck."},
    {"core/ui/"},
    {"core/dialogs/"},
    {"core/frames/", "core/game/"},
};

// These include something from a higher layer, for the given reason.
const std::map<std::string_view, std::string_view> mayReachUp{
    {"core/Client.h", "owns all parts"},
    {"core/Client.cpp", "puts them together"},
    {"core/base/Panel.cpp", "gives any panel its close button, and repeats its requests after a reconnect"},
    {"core/managers/UIManager.cpp", "puts a mask behind each window, and moves cards away from the notch"},
    {"core/net/Network.cpp", "handles heartbeats and the packets that change the map"},
    {"core/scene/MainScene.cpp", "creates the layers for messages and for the waiting sign"},
    {"core/ui/PopUps.cpp", "lets windows wait while a question is open"},
    {"core/ui/RankLine.h", "offers the menu of the player who stands on the line"},
    {"core/utils/Lang.cpp", "reads the texts from their table"}};

// -1: the file isn't in the core.
int layerOf(std::string_view path) {
    int layer = -1;
    std::size_t longest = 0;
    for (std::size_t i = 0; i < layers.size(); ++i) {
        for (std::string_view start : layers[i]) {
            if (!path.starts_with(start) || start.size() <= longest) continue;
            layer = int(i);
            longest = start.size();
        }
    }
    return layer;
}

// Skips tests: they may include what they need.
void eachInclude(const char* folder, const std::function<void(const Include&)>& visit) {
    const fs::path root = PROJECT_ROOT;
    for (const auto& entry : fs::recursive_directory_iterator(root / folder)) {
        const std::string path = fs::relative(entry.path(), root).generic_string();
        if (!path.ends_with(".h") && !path.ends_with(".cpp")) continue;
        const std::vector<std::string> lines = linesOf(entry.path());
        auto isOfTests = [](const std::string& line) {
            return line.starts_with("#include \"tests/") || line.starts_with("#include <gtest/");
        };
        if (path.ends_with("test.cpp") || path.ends_with("Fixture.h") || std::ranges::any_of(lines, isOfTests))
            continue;
        for (std::size_t i = 0; i < lines.size(); ++i) {
            constexpr std::string_view start = "#include \"";
            if (!lines[i].starts_with(start)) continue;
            const std::string header = lines[i].substr(start.size(), lines[i].rfind('"') - start.size());
            visit({path, header, path + ":" + std::to_string(i + 1) + " includes " + header});
        }
    }
}

// For each part, the parts that it includes, and one place where it does.
using Uses = std::map<std::string, std::map<std::string, std::string>>;

// The includes that form the shortest cycle through this part. Empty: it is in no cycle.
std::vector<std::string> cycleThrough(const Uses& uses, const std::string& part) {
    std::map<std::string, std::string> usedBy;
    for (std::deque<std::string> next{part}; !next.empty(); next.pop_front()) {
        auto* found = findIn(uses, next.front());
        if (!found) continue;
        for (const auto& [other, place] : *found) {
            if (other != part) {
                if (usedBy.try_emplace(other, next.front()).second) next.push_back(other);
                continue;
            }
            std::vector<std::string> cycle{place};
            for (std::string at = next.front(); at != part; at = usedBy.at(at)) {
                cycle.insert(cycle.begin(), uses.at(usedBy.at(at)).at(at));
            }
            return cycle;
        }
    }
    return {};
}

std::vector<std::string> shortestCycle(const Uses& uses) {
    std::vector<std::string> shortest;
    for (const auto& [part, others] : uses) {
        std::vector<std::string> cycle = cycleThrough(uses, part);
        if (!cycle.empty() && (shortest.empty() || cycle.size() < shortest.size())) shortest = std::move(cycle);
    }
    return shortest;
}

}

TEST(Includes, PointDown) {
    int seen = 0;
    for (const char* folder : {"platform", "content", "server", "src"}) {
        eachInclude(folder, [&](const Include& include) {
            ++seen;
            EXPECT_TRUE(mayInclude(include.path, include.header)) << include.place;
            EXPECT_FALSE(isOtherFeaturesScreen(include.path, include.header)) << include.place << ", another's screen";
        });
    }
    EXPECT_GT(seen, 5000);
}

// Features and the world have layers, too: none includes a feature that needs it, directly or indirectly. The servers'
// side of features is excluded.
TEST(Includes, LeadFromNoFeatureBackToItself) {
    Uses uses;
    eachInclude("src", [&](const Include& include) {
        const std::string from(featureOf(include.path)), to(featureOf(include.header));
        if (from.empty() || to.empty() || from == to || isServers(include.path) || isServers(include.header)) return;
        uses[from].try_emplace(to, include.place);
    });
    EXPECT_THAT(shortestCycle(uses), testing::IsEmpty());
    EXPECT_GT(uses.size(), 50u);
}

TEST(Includes, LeadFromNoPartOfTheCoreBackToItself) {
    Uses uses;
    eachInclude("src", [&](const Include& include) {
        const std::string from = partOfCore(include.path), to = partOfCore(include.header);
        if (!from.empty() && !to.empty() && from != to) uses[from].try_emplace(to, include.place);
    });
    EXPECT_THAT(shortestCycle(uses), testing::IsEmpty());
    EXPECT_GT(uses.size(), 200u);
}

TEST(Includes, PointDownWithinTheCore) {
    std::vector<std::string> up;
    std::set<std::string, std::less<>> hasReachedUp;
    eachInclude("src", [&](const Include& include) {
        const std::string_view path = std::string_view(include.path).substr(4);  // without src/
        if (layerOf(path) < 0 || layerOf(include.header) <= layerOf(path)) return;
        if (mayReachUp.contains(path)) hasReachedUp.emplace(path);
        else up.push_back(include.place);
    });
    EXPECT_THAT(up, testing::IsEmpty());
    for (const auto& [path, why] : mayReachUp)
        EXPECT_TRUE(hasReachedUp.contains(path)) << path << " needs no exception";
}

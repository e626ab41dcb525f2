// Windows on a slow connection don't guess: data that hasn't arrived is shown neither as 0 nor as "nobody yet".

#include "core/frames/TabFrame.h"
#include "tests/TestWorld.h"

namespace {

struct Unknown {
    const char *screen, *page, *path;  // page: "" if the window has no pages
};

// The second test of "page" picks rows that need a tab: MountRefineUI gets tab TYPE_XY, while an
// empty page leaves the window as it opened. A path is relative to its window, so the first label
// is "GuildRedpacketUI/task1/count".
constexpr Unknown unknown[] = {
    {"GuildRedpacketUI", "", "task1/count"},
    {"UnionRankHallUI", "bensaiji", "page:bensaiji/myrank/txtRank"},
    {"MountEquipUI", "", "equipStep/equipInfoBefore/attrValue"},
    {"MountRefineUI", "TYPE_XY", "page:refine/middle/attributes/group2/ahead/next"},
};

}

TEST(SlowLine, DataThatHasntArrivedIsntGuessed) {
    // The first look, after 0.5, comes well before an answer that takes 3, the second, after 6
    // more, well behind it.
    constexpr double slow = 3, untilAllIsDrawn = 0.5;
    TestWorld game(90);
    game.server.command("guild join");
    game.run(1);
    for (const auto& [screen, page, path] : unknown) {
        std::string label = std::string(screen) + "/" + path;
        auto isShown = [&] { return game.hand.find(label).isShown() && !game.text(label).empty(); };
        game.server.switches.slow = slow;
        uiManager().openUI(screen, {});
        if (*page) {
            auto& frame = dynamic_cast<TabFrame&>(*uiManager().getOpenedUI(screen));
            frame.choosePage(frame.tabIndex(page));
        }
        game.run(untilAllIsDrawn);
        EXPECT_FALSE(isShown()) << label << " says " << game.text(label);
        game.run(2 * slow);
        EXPECT_TRUE(isShown()) << label;
        // Waits as long as an answer took, so that late ones don't reach the next window.
        game.server.switches.slow = 0;
        uiManager().closeSilently(screen);
        game.run(slow);
    }
}

TEST(SlowLine, YesterdaysCountsArentShownToday) {
    constexpr const char *screen = "GuildRedpacketUI", *count = "GuildRedpacketUI/task1/count";
    TestWorld game(90);
    game.server.command("guild join");
    uiManager().openUI(screen, {});
    game.run(1);
    EXPECT_NE(game.text(count), "");
    uiManager().closeSilently(screen);
    game.run(1);
    // One minute into the next day: at 36000 s after the start of the day this skips 86400 + 60 -
    // 36000 = 50460 s.
    game.server.skip(game.server.dayStart() + 86400 + 60 - game.server.now());
    game.run(1);
    game.server.switches.slow = 3;
    uiManager().openUI(screen, {});
    game.run(0.5);
    EXPECT_EQ(game.text(count), "");
}

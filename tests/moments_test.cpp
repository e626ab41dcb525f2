// Celebrations: songs, titles, awards, proposals and other windows that open by themselves.

#include "core/base/UserAction.h"
#include "core/ui/PopUps.h"
#include "protocol/MarryProtocol.h"
#include "tests/TestGame.h"

#include <gmock/gmock.h>

#include <fstream>

namespace {

struct GreatMoments : testing::Test {
    TestGame game;
    // Declared after game, so it is built after it and ends before it, and covers all that a test
    // opens.
    UserAction::ByItself byThemselves;

    static void openAll() {
        for (const std::string& name : popUps().screensShownOneAtATime()) uiManager().openUI(name, {});
    }

    static std::vector<std::string> inSight() {
        std::vector<std::string> names = popUps().screensShownOneAtATime();
        // Open isn't enough: a window that waits for its turn may be open but hidden.
        std::erase_if(names, [](const std::string& name) {
            Panel* screen = uiManager().getOpenedUI(name);
            return !screen || !screen->isVisible();
        });
        return names;
    }
};

}

TEST_F(GreatMoments, ShowOneByOneAndCloseBeforeTheStoryContinues) {
    // In the capital, because elsewhere the earlier world starts auto-fight after a minute without taps.
    game.server.command("go 103 1500 1000");
    game.run(1);
    openAll();
    std::vector<std::string> due = popUps().screensShownOneAtATime(), seen;
    bool goesOn = false;
    // Stands for the story: its turn may come only when no celebration is left, and it ends the
    // loop.
    popUps().add({.turn = Turn::pursuit, .show = [&] { goesOn = true; }});
    constexpr double patience = 60, look = 0.2;
    // Allows 60 s for each window and then gives up, so a window that stays open fails the test
    // instead of hanging it.
    for (double seconds = 0; !goesOn && seconds < patience * double(due.size()); seconds += look) {
        std::vector<std::string> now = inSight();
        ASSERT_LE(now.size(), 1u) << testing::PrintToString(now);
        // A window that stays for many looks is noted once. One that returns after another is
        // noted again, and then fails the comparison below.
        if (!now.empty() && (seen.empty() || seen.back() != now.front())) seen.push_back(now.front());
        game.run(look);
    }
    EXPECT_TRUE(goesOn);
    EXPECT_THAT(seen, testing::UnorderedElementsAreArray(due));
}

TEST_F(GreatMoments, WaitForTheEndOfAFight) {
    bool fights = true;
    // The lambda refers to the variable, so setting fights to false later is enough to end the
    // fight.
    popUps().fight = [&fights] { return fights ? Fight::battle : Fight::none; };
    uiManager().openUI("SongUI", {});
    uiManager().openUI("DressGetUI", {});
    game.run(5);
    EXPECT_TRUE(inSight().empty());
    fights = false;
    game.run(1);
    // Both were held back by the fight, but they still come one at a time.
    EXPECT_EQ(inSight().size(), 1u);
}

TEST_F(GreatMoments, DontWaitForOneBelowTheWindowWhereTheyAreEarned) {
    uiManager().openUI("NewFirstChargeUI", {});
    game.run(1);
    ASSERT_EQ(inSight().size(), 1u);
    // Covers the first window. The result that follows is earned in MountUI, so it must open
    // without waiting for the one below.
    uiManager().openUI("MountUI", {"TYPE_ZQ"});
    game.run(0.5);
    uiManager().openUI("MountStepUpResultUI", {});
    game.run(0.5);
    EXPECT_TRUE(uiManager().isUIOpened("MountStepUpResultUI"));
}

TEST_F(GreatMoments, AreNotAnsweredByAFightThatBegins) {
    bool fights = false;
    popUps().fight = [&fights] { return fights ? Fight::battle : Fight::none; };
    uiManager().openUI("ProposeUI", {});
    game.run(1);
    fights = true;
    uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
    game.run(30);  // other pop-ups would have closed by themselves, but a proposal stays for a minute
    EXPECT_TRUE(inSight().empty());
    // Closing the proposal for the fight must not send an answer: the question stays open and
    // returns afterwards.
    EXPECT_TRUE(game.sent<CS_PROPOSE_REPLY>().empty());
    fights = false;
    game.run(1);
    EXPECT_EQ(inSight(), list(std::string("ProposeUI")));
}

// All commands in docs/commands.md.
static std::vector<std::string> serverCommands() {
    std::ifstream page(PROJECT_ROOT "/docs/commands.md");
    std::vector<std::string> commands;
    bool isBelowHeading = false;
    for (std::string line; std::getline(page, line);) {
        if (line.starts_with("**Commands**")) isBelowHeading = true;
        if (!isBelowHeading || !line.starts_with("| `")) continue;
        // Only the first cell counts, and each pair of backquotes in it is one command: "| `a`,
        // `b` | text |" gives "a" and "b".
        std::string first = line.substr(0, line.find(" | ", 2));
        for (std::size_t at = first.find('`'); at != first.npos; at = first.find('`', at + 1)) {
            std::size_t end = first.find('`', at + 1);
            commands.push_back(first.substr(at + 1, end - at - 1));
            at = end;
        }
    }
    return commands;
}

TEST(AGreatMoment, IsNotCoveredByServerEvents) {
    std::vector<std::string> commands = serverCommands();
    ASSERT_GT(commands.size(), 30u);
    for (const std::string& command : commands) {
        // A new game for each command, so that what one has caused can't affect the next.
        TestGame game(60);
        game.run(0.2);
        Ref<Panel> song = uiManager().openUI("SongUI", {});
        ASSERT_TRUE(song);
        game.server.command(command);
        game.run(1.5);
        // Death may open a screen of its own, so such a command isn't judged here.
        if (game.player.isDead()) continue;
        // With the song hidden, the world must be in front; anything else is a window that the
        // command has opened.
        song->setVisible(false);
        EXPECT_EQ(uiManager().foreground(), Foreground::world) << command << ": " << uiManager().getTopUIName();
    }
}

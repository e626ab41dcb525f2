/*
 * Plays the board through its screen, against a server in the same test world, and checks what the
 * player sees and pays. BoardGame opens the board and presses its button; run() lets the time pass
 * that the answers, the die and the walk need. The command "explore N" sets the server's position,
 * so that a test can begin just before the end or on a finished board. Requests made with
 * player.ask() go past the button and its checks.
 */
#include "config/ExplorationRow.h"
#include "config/SystemParamRow.h"
#include "core/scene/MainScene.h"
#include "core/ui/Badges.h"
#include "core/utils/Lang.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/exploration/Exploration.h"
#include "protocol/PlayerProtocol.h"
#include "tests/TestWorld.h"

namespace {

const std::string board = "ExplorationBattleUI/";
const std::string start = board + "rightBottom/start";

// The player starts with 1000 gold, so a test about missing gold has to take it away first.
struct BoardGame : TestWorld {
    BoardGame() { player.set(UPDATE_GOLD, 1000); }
    void open() {
        Exploration::openExplorationBattleUI();
        run(1);
    }
    void tap(const std::string& path, double thenWait = 0.5) {
        hand.tap(path);
        run(thenWait);
    }
    // The answer arrives while the finger is still down.
    void roll() {
        hand.hold(start, 0.3);
        run(0.1);
    }
    ExplorationInfo& info() { return explorationInfo(); }
    // Compares the figure's position with the cells of the table and accepts a distance below 2.
    // The board multiplies these positions by its stretch, so this needs a window about as large
    // as the picture. Between two stones the result is -1.
    int figureCell() {
        const Control& layer = dynamic_cast<const Control&>(hand.find(board + "board"));
        Vec2 at = layer.getChild("figureShow")->getPosition();
        for (const ExplorationRow& cell : conf::exploration_data().rows()) {
            if ((Vec2{cell.xpos, cell.ypos} - at).length() < 2) return cell.id;
        }
        return -1;
    }
};

}

TEST(Exploration, ARollLeadsFromStoneToStoneAndOpensChests) {
    BoardGame game;
    EXPECT_TRUE(badges().isOn({"exploration"}));
    game.open();
    EXPECT_EQ(game.figureCell(), 0);
    std::int64_t gold = game.player.data.gold;
    game.roll();
    EXPECT_EQ(game.info().rreeCount, 4);
    EXPECT_EQ(game.figureCell(), 0);  // the die is still rolling
    // A step takes one second, so the longest walk takes six. The rest is for the die, whose spin
    // alone can last 2.8 seconds.
    game.run(12);
    int reached = game.figureCell();
    EXPECT_GE(reached, 1);
    EXPECT_EQ(game.player.data.gold, gold);
    // The answer puts the figure on the server's cell, so a walk that had ended on a wrong one
    // would now show.
    network().sendMsg(CS_EXPLORATION_INFO{});
    game.run(0.5);
    EXPECT_EQ(game.figureCell(), reached);  // the server has the same position
    EXPECT_EQ(game.info().awardList.size(),
              std::size_t(std::ranges::count_if(conf::exploration_data().rows(),
                                                [&](auto& cell) { return cell.box_type != 0 && cell.id <= reached; })));
}

TEST(Exploration, AShortTapRollsThoughTheAnswerIsLate) {
    BoardGame game;
    game.open();
    game.server.switches.slow = 1;
    // The finger is up before the answer comes, so the release has to be remembered until the
    // steps are known.
    game.tap(start, 14);
    EXPECT_GE(game.figureCell(), 1);
}

TEST(Exploration, TheFirstRollThatCostsGoldSaysSoFirst) {
    BoardGame game;
    game.open();
    std::int64_t gold = game.player.data.gold;
    while (game.info().rreeCount > 0) {
        // Going back to the start keeps the board from ending before the free rolls are used up.
        game.server.command("explore 0");
        game.roll();
        game.run(12);
    }
    // The first press names the price and leaves the gold alone; the second one pays.
    for (bool pays : {false, true}) {
        game.roll();
        game.run(1);
        EXPECT_EQ(game.player.data.gold < gold, pays);
    }
}

TEST(Exploration, HurriedTapsAfterTheFreeRollsDoNotPay) {
    BoardGame game;
    game.open();
    // One free roll is left for the button: of five, four are used here.
    for (int free = game.info().rreeCount; free > 1; --free) {
        game.player.ask(CS_EXPLORATION_ROLL{});
        game.server.command("explore 0");
    }
    game.run(0.5);
    std::int64_t gold = game.player.data.gold;
    // One of these taps takes the last free roll. The others may not go on to a paid one.
    game.hand.rush(start, 100);
    EXPECT_EQ(game.info().rreeCount, 0);
    EXPECT_EQ(game.player.data.gold, gold);
    // After this pause the taps no longer count as a continuation of the hurry.
    game.run(1);
    game.hand.rush(start);
    game.run(1);
    EXPECT_LT(game.player.data.gold, gold);
}

// Each gain flies from its chest, and may arrive after the player has left the board.
TEST(Exploration, LeavingTheBoardWhileAGainIsFlyingIsSafe) {
    BoardGame game;
    BattleUIInterface::openBattleUI();  // gains fly to its bag
    auto flies = [] { return !mainScene().uiEffectLayer().nodes().empty(); };
    for (int rolls = 0; rolls < 3; ++rolls) {
        game.server.command("explore 1");  // there is a chest on the next cell
        game.open();
        game.roll();
        ASSERT_TRUE(game.until(flies, 15));
        // The flight is still in the air here, so its landing finds no open board.
        uiManager().closeSilently("ExplorationBattleUI");
        game.run(2);
        EXPECT_FALSE(flies());
    }
}

TEST(Exploration, TheEndGivesAnAwardAndAResetStartsANewBoard) {
    BoardGame game;
    game.open();
    // From here each side of the die leads to cell 20, the last one.
    game.server.command("explore 19");
    game.run(0.3);
    EXPECT_EQ(game.figureCell(), 19);
    EXPECT_TRUE(badges().isOn({"exploration"}));
    const std::string purse = board + "coinBar/top/coin2/lblMoney";
    std::string before = game.text(purse);
    game.roll();
    game.run(1);
    EXPECT_EQ(game.text(purse), before) << "it would tell how far the die will lead him";
    game.run(7);
    EXPECT_NE(game.text(purse), before);
    EXPECT_FALSE(badges().isOn({"exploration"})) << "the board is finished, so the free rolls can't be used";
    ASSERT_TRUE(uiManager().isUIOpened(Screen::ExplorationAwardUI));
    uiManager().closeTopUIByKeyEsc();  // the back key does the same as the button
    game.run(0.5);
    EXPECT_FALSE(game.hand.find(start).isVisible());
    std::int64_t gold = game.player.data.gold;
    game.tap(board + "rightBottom/reset");
    game.tap("TipsUI/ui/yes", 1);
    EXPECT_EQ(game.player.data.gold, gold - conf::systemParam(227));
    EXPECT_EQ(game.figureCell(), 0);
    EXPECT_TRUE(uiManager().isUIOpened("ShowAwardUI"));  // the fixed award of a reset
    // One of the day's two resets is used.
    EXPECT_EQ(game.info().resetCount, 1);
    EXPECT_TRUE(badges().isOn({"exploration"}));
}

TEST(Exploration, TheResultLeadsToANewBoard) {
    BoardGame game;
    game.open();
    game.server.command("explore 20");
    // Opened directly, because the command moves the player without a walk, and it is the end of a
    // walk that opens this screen.
    uiManager().openUI(Screen::ExplorationAwardUI, std::nullopt);
    game.run(0.5);
    ASSERT_EQ(game.figureCell(), 20);
    game.tap("ExplorationAwardUI/buttons/reset");
    game.tap("TipsUI/ui/yes", 2);
    EXPECT_EQ(game.figureCell(), 0);
    EXPECT_TRUE(game.hand.find(start).isVisible());
}

TEST(Exploration, ANewBoardAtMidnightShowsNoAwardOfAReset) {
    BoardGame game;
    game.open();
    game.server.command("explore 20");
    uiManager().openUI(Screen::ExplorationAwardUI, std::nullopt);
    game.run(0.5);
    game.tap("ExplorationAwardUI/buttons/reset");
    // The day changes while the question is open. The server has then put the finished board back
    // to the start, so the late yes is refused there and costs nothing.
    game.server.command("skip 86400");
    std::int64_t gold = game.player.data.gold;
    game.run(1);
    game.tap("TipsUI/ui/yes", 1);
    EXPECT_EQ(game.figureCell(), 0);
    EXPECT_EQ(game.player.data.gold, gold);
    EXPECT_FALSE(uiManager().isUIOpened("ShowAwardUI"));
}

TEST(Exploration, AResetThatWasNeverSentShowsTheNextCharacterNoAward) {
    BoardGame game;
    game.logIn();
    game.open();
    game.server.command("explore 20");
    game.run(0.3);
    game.reachable = false;
    game.server.dropAll();
    Exploration::askReset();
    game.tap("TipsUI/ui/yes");
    // This request reaches the server directly. The resets left fall from 2 to 1 while the client
    // is cut off, and that must not pass for the success of its own question.
    game.player.ask(CS_EXPLORATION_RESET{});  // the next character has had a reset today
    game.reachable = true;
    game.returnToTitle();
    game.logIn();
    game.run(2);
    EXPECT_EQ(game.info().resetCount, 1);
    EXPECT_FALSE(uiManager().isUIOpened("ShowAwardUI"));
}

TEST(Exploration, TheResultClosesAutomaticallyAndOffersTheReset) {
    BoardGame game;
    game.open();
    game.server.command("explore 20");
    uiManager().openUI(Screen::ExplorationAwardUI, std::nullopt);
    // Half a second more than the ten seconds of the countdown.
    game.run(10.5);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ExplorationAwardUI));
    EXPECT_TRUE(game.hand.find(board + "rightBottom/reset").isVisible());
}

TEST(Exploration, WithoutFreeRollsMaterialLowersThePrice) {
    BoardGame game;
    game.open();
    // Uses up the five free rolls past the screen and stays at the start.
    for (int i = 0; i < 5; ++i) {
        game.player.ask(CS_EXPLORATION_ROLL{});
        game.server.command("explore 0");
    }
    server::emptyBag(game.player);  // a chest may have contained material
    game.run(0.5);
    game.tap(board + "bottom/autoUse");
    EXPECT_EQ(game.said().back(), lang(6378));
    // More than a roll can use: the price below contains the discount for two.
    server::giveItem(game.player, ExplorationDefine::MATERIAL_ITEMTID, 5, BagSource::OTHER);
    game.run(0.3);
    game.tap(board + "bottom/autoUse");
    uiManager().closeSilently("ExplorationBattleUI");
    game.open();  // the option stays on
    EXPECT_EQ(game.text(board + "rightBottom/cost/cost1/moneyText"), "10");
    std::int64_t gold = game.player.data.gold;
    game.roll();
    EXPECT_EQ(game.player.data.gold, gold - 10);

    game.run(12);
    // With material a roll still costs 10, so 3 gold must be refused and stay.
    game.player.set(UPDATE_GOLD, 3);
    game.run(0.6);
    game.roll();
    EXPECT_EQ(game.player.data.gold, 3);
}

TEST(Exploration, ANewDaysFreeRollsReachAnOpenBoardAfterTheWalk) {
    BoardGame game;
    game.open();
    int free = game.info().rreeCount;
    game.roll();
    ASSERT_EQ(game.info().rreeCount, free - 1);
    int from = game.figureCell();
    game.server.command("skip 86400");
    // The roll isn't over yet, so the board still holds back its request for the new day's state.
    game.run(1.5);
    EXPECT_EQ(game.info().rreeCount, free - 1);  // the walk isn't over yet
    EXPECT_EQ(game.figureCell(), from);
    ASSERT_TRUE(game.until([&] { return game.info().rreeCount == free; }, 15));
    EXPECT_EQ(game.figureCell(), game.info().curPos);
    EXPECT_GT(game.info().curPos, from);
}

TEST(Exploration, AFinishedBoardIsResetOnTheNextDay) {
    BoardGame game;
    // Without gold, the new board can only come from the change of day, not from a paid reset.
    game.player.set(UPDATE_GOLD, 0);
    game.open();
    game.server.command("explore 20");
    game.server.command("skip 86400");
    game.run(2);
    EXPECT_EQ(game.figureCell(), 0);
    EXPECT_TRUE(badges().isOn({"exploration"}));
    game.roll();
    EXPECT_GT(game.info().curPos, 0);
}

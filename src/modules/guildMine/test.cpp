/*
 * Plays the guild mine from the client's side against a running server, and checks both what
 * guildMineInfo() holds and what the player gains or pays. Most tests tap through the pages; where
 * the screen would hold a request back, or to save steps, they send the packet directly. game.run
 * lets both sides work for some seconds, while server.skip jumps over long waits and needs a run
 * after it before results show. The last test feeds rows to a GuildMineInfo of its own, without a
 * server.
 */
#include "core/dialogs/TipsUI.h"
#include "core/ui/Helpers.h"
#include "modules/battleScene/TestHud.h"
#include "modules/guild/GuildServer.h"
#include "modules/guildMine/GuildMineInfo.h"
#include "modules/guildMine/GuildMineInterface.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::HasSubstr;

static const std::string digPage = "GuildMineUI/page:dragList/", ownPage = "GuildMineUI/page:myMineList/",
                         matePage = "GuildMineUI/page:assistList/", firstRow = "inner/item1/";

static void openMine(TestGame& game, const std::string& page) {
    GuildMineInterface::openGuildMine(page);
    game.run(2);
}

TEST(GuildMine, OreIsDugAndCarriedByAMate) {
    TestHud game(35);
    game.run(1);
    openMine(game, "dragList");
    game.hand.tap(digPage + "mineList/" + firstRow + "dragFree");
    game.run(0.5);
    ASSERT_EQ(guildMineInfo().myMiningInfo->mineList.size(), 1u);
    // The free dig has used up one of the four offers.
    EXPECT_EQ(guildMineInfo().miningInfo->mineList.size(), 3u);
    EXPECT_FALSE(guildMineInfo().isFreeDigDue());
    std::int64_t donate = game.player.data.guildDonate;

    game.hand.tap("GuildMineUI/mineTab/myMineList");
    game.run(1);
    game.hand.tap(ownPage + "mineList/" + firstRow + "reqHelp");
    game.run(2);
    EXPECT_EQ(game.text(ownPage + "mineList/" + firstRow + "reqHelp/btnName").substr(0, 3), "00:");
    // The button counts down after a call, and a tap in that time only shows a text.
    game.hand.tap(ownPage + "mineList/" + firstRow + "reqHelp");
    EXPECT_EQ(game.said().back(), lang(100253));
    // Longer than the five seconds after which a mate comes.
    game.run(6);
    EXPECT_EQ(guildMineInfo().myMiningInfo->mineList.front().state, MineState::carried);
    game.server.skip(900);
    game.run(2);
    auto produced = guildMineInfo().myMiningInfo->mineList.front().produceTime;
    game.hand.tap(ownPage + "mineList/" + firstRow + "getAward");
    // The server has to refuse this one, because the first request has already marked the award as
    // paid.
    network().sendMsg(CS_GET_MY_MINING{produced});  // a second tap
    game.run(1);
    EXPECT_TRUE(guildMineInfo().myMiningInfo->mineList.empty());
    std::int64_t gained = game.player.data.guildDonate - donate;
    EXPECT_TRUE(gained == 20 || gained == 40 || gained == 70 || gained == 120) << gained;
}

TEST(GuildMine, ACallForHelpIsAnsweredAfterARestart) {
    TempFolder folder;
    {
        // The first game must end before the second opens the same file, hence the inner scope.
        TestHud game(35, folder.path + "/players.db");
        game.run(1);
        network().sendMsg(CS_MINING{guildMineInfo().miningInfo->mineList.front().produceTime, 0});
        game.run(0.5);
        network().sendMsg(CS_GET_ASSIST{guildMineInfo().myMiningInfo->mineList.front().produceTime});
        // Too short for the mate, who comes after five seconds, so the call is still open when the
        // game ends.
        game.run(0.5);
    }
    TestHud game(35, folder.path + "/players.db");
    // followMines answers calls before it removes faded ore, which is why the ore outlasts the
    // eight hours.
    game.server.skip(8 * 3600);  // longer than ore waits for a carrier
    game.run(2);
    const std::vector<OwnMine>& own = guildMineInfo().myMiningInfo->mineList;
    ASSERT_EQ(own.size(), 1u);
    EXPECT_EQ(own.front().state, MineState::carried);
}

TEST(GuildMine, ACallForHelpWaitsUntilAMateIsFree) {
    TestHud game(35);
    game.run(1);
    std::vector<server::GuildMember>& mates = server::guildOf(game.player)->members;
    // Bots that are away are passed over, so the call finds nobody.
    for (server::GuildMember& mate : mates) mate.awaySince = 1;
    // An offer's time becomes the time of the ore dug from it, so the call can name the ore
    // without waiting for an answer to the dig.
    const std::int64_t dug = guildMineInfo().miningInfo->mineList.front().produceTime;
    network().sendMsg(CS_MINING{dug, 0});
    network().sendMsg(CS_GET_ASSIST{dug});
    game.run(10);
    EXPECT_EQ(guildMineInfo().myMiningInfo->mineList.front().state, MineState::waiting);
    for (server::GuildMember& mate : mates) mate.awaySince = 0;
    // The first try fails after about 5 seconds and sets the next one 60 seconds later, at about
    // 65. This run ends at about 70.
    game.run(60);
    EXPECT_EQ(guildMineInfo().myMiningInfo->mineList.front().state, MineState::carried);
}

TEST(GuildMine, ArrivedOreIsMailedAfterLeavingTheGuild) {
    TestHud game(35);
    game.run(1);
    // Copied, like the row below, since the lists in guildMineInfo() change when the server
    // answers.
    const MineOffer dug = guildMineInfo().miningInfo->mineList.front();
    const MateMine carried = guildMineInfo().transMiningInfo->transList.front();
    network().sendMsg(CS_MINING{dug.produceTime, 0});
    network().sendMsg(CS_GET_ASSIST{dug.produceTime});
    network().sendMsg(CS_MINING_TRANS{carried.playerId, carried.produceTime});
    game.run(8);
    // He leaves while both ores are on their way. The mail may come only when they have arrived.
    server::leaveGuild(game.player);
    game.run(2);
    EXPECT_TRUE(game.mailed(50133002).empty());
    game.server.skip(900);
    game.run(2);
    // One award as the owner and one as the carrier, in either order.
    EXPECT_THAT(game.mailed(50133002),
                testing::UnorderedElementsAre(conf::mining_config().at(dug.mineTId).award_list,
                                              conf::mining_config().at(carried.mineTId).trans_award));
    EXPECT_TRUE(guildMineInfo().myMiningInfo->mineList.empty());
}

TEST(GuildMine, CarryingAMatesOreCanBeFinishedWithGold) {
    TestHud game(35);
    game.run(1);
    openMine(game, "assistList");
    // The number up to which addOreOfBots fills the list.
    ASSERT_EQ(guildMineInfo().transMiningInfo->transList.size(), 3u);
    game.hand.tap(matePage + "assistList/" + firstRow + "assist");
    game.run(0.5);
    EXPECT_EQ(guildMineInfo().transMiningInfo->transTimes, 1);
    EXPECT_FALSE(guildMineInfo().checkHasAssistAward());  // the player can carry only one ore at a time

    std::int64_t gold = game.player.data.gold;
    MateMine mine = guildMineInfo().transMiningInfo->transList.front();
    // Accepts the carried row at either end of the list, so the test doesn't depend on where the
    // client puts it.
    if (mine.state != MineState::carried) mine = guildMineInfo().transMiningInfo->transList.back();
    // The price is rounded up, so the short time that has passed since the start isn't expected to
    // lower it.
    std::int64_t price = mineFinishPrice(conf::mining_config().at(mine.mineTId).trans_time);
    game.hand.tap(matePage + "assistList/" + firstRow + "finishNow");
    game.run(0.2);
    network().sendMsg(CS_FINISH_NOW{mine.playerId, mine.produceTime, -1000});  // the server computes the price itself
    // The packet above has already paid, so this tap must not cost anything more: one price is
    // taken in total.
    game.hand.tap("GuildMineGoldTipsUI/yes");
    game.run(0.5);
    EXPECT_EQ(game.player.data.gold, gold - price);
    std::int64_t bindGold = game.player.data.bindGold;
    game.hand.tap(matePage + "assistList/" + firstRow + "getAward");
    game.run(1);
    EXPECT_GT(game.player.data.bindGold, bindGold);
    EXPECT_EQ(guildMineInfo().transMiningInfo->transList.size(), 2u);
}

TEST(GuildMine, TheOfferToRechargeEndsWhenTheOreArrives) {
    TestHud game(35);
    game.run(1);
    openMine(game, "assistList");
    game.hand.tap(matePage + "assistList/" + firstRow + "assist");
    game.run(0.5);
    // Without gold, the attempt to finish early leads to the offer to recharge.
    game.player.set(UPDATE_GOLD, 0);
    game.run(0.2);
    game.hand.tap(matePage + "assistList/" + firstRow + "finishNow");
    game.run(4);
    ASSERT_TRUE(uiManager().isUIOpened(Screen::TipsUI));
    game.server.skip(12 * 3600);
    game.run(1);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::TipsUI));
}

TEST(GuildMine, ThereIsAlwaysOreToCarry) {
    TestHud game(35);
    game.run(1);
    openMine(game, "assistList");
    game.hand.tap(matePage + "assistList/" + firstRow + "assist");
    game.run(0.5);
    game.server.skip(3 * 3600);  // the ore that the player carried has arrived, and the others have expired
    game.run(2);
    auto waits = [](const MateMine& mine) { return mine.state == MineState::waiting; };
    // The arrived ore stays in the list until its award is fetched, so only waiting rows are
    // counted. The loss of the faded ones made the bots dig again.
    EXPECT_EQ(std::ranges::count_if(guildMineInfo().transMiningInfo->transList, waits), 3);
}

TEST(GuildMine, NewMembersWaitADay) {
    TestHud game(30);
    GuildMineInterface::openGuildMine("");
    game.run(0.1);
    EXPECT_THAT(game.said(), Contains(lang(6032)));
    game.server.command("guild join");
    game.run(2);
    GuildMineInterface::openGuildMine("");
    game.run(0.1);
    EXPECT_THAT(game.said(), Contains(HasSubstr("24")));
    // Sent without the screen to show that the server checks the day of membership itself.
    network().sendMsg(CS_MINING{guildMineInfo().miningInfo->mineList.front().produceTime, 0});
    game.run(0.5);
    EXPECT_THAT(game.said(), Contains(lang(100246)));
    EXPECT_TRUE(guildMineInfo().myMiningInfo->mineList.empty());
    // Exactly a day is enough, because digOne refuses only less than that.
    game.server.skip(86400);
    game.run(1);
    openMine(game, "");
    EXPECT_TRUE(uiManager().isUIOpened(Screen::GuildMineUI));
}

TEST(GuildMine, APaidDigTakesBoundGoldFirst) {
    TestHud game(60);
    game.run(1);
    // Meant to be less than the price, so that both kinds of gold are needed.
    game.player.set(UPDATE_BIND_GOLD, 5);
    openMine(game, "dragList");
    game.hand.tap(digPage + "mineList/" + firstRow + "dragFree");
    game.run(0.5);
    std::int64_t gold = game.player.data.gold;
    std::vector<MineOffer> left = guildMineInfo().miningInfo->mineList;
    game.hand.tap(digPage + "mineList/" + firstRow + "drag");
    game.run(0.2);
    game.hand.tap("TipsUI2/yes");
    game.run(0.5);
    std::int64_t price = 0;
    // The first row is expected to hold the dearest offer that is left.
    for (const MineOffer& one : left) price = std::max(price, conf::mining_config().at(one.mineTId).dig_gold);
    // With 100 gold and a price of 20, say, 85 must remain, none of it bound.
    EXPECT_EQ(game.player.data.bindGold + game.player.data.gold, gold + 5 - price);
    EXPECT_EQ(game.player.data.bindGold, 0);
}

TEST(GuildMine, TheQuestionToPayEndsWhenTheDigIsFree) {
    TestHud game(60);
    game.run(1);
    openMine(game, "dragList");
    // Uses up the free dig, so the next tap has to ask for payment.
    game.hand.tap(digPage + "mineList/" + firstRow + "dragFree");
    game.run(0.5);
    game.hand.tap(digPage + "mineList/" + firstRow + "drag");
    game.run(0.2);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::TipsUI2));
    // As long as freeDigEvery, so the free dig is due again and the question has lost its point.
    game.server.skip(1800);
    game.run(2);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::TipsUI2));
}

TEST(GuildMine, RepeatedTapsReplaceOffersOnlyOnce) {
    TestHud game(35);
    game.run(1);
    openMine(game, "dragList");
    game.hand.rush(digPage + "panBtnRefresh/btnRefresh", 3);
    game.run(1);
    // The server would accept each request while free changes are left, so a count of one shows
    // that the client held the others back.
    EXPECT_EQ(guildMineInfo().miningInfo->reqRefreshTimes, GuildMineDefine::MAX_FREE_REFRESH() - 1);
}

TEST(GuildMine, NoPaidDigOrRefreshAfterTheDailyLimit) {
    TestHud game(35);
    game.run(1);
    openMine(game, "dragList");
    SC_MINING_INFO info = *guildMineInfo().miningInfo;
    info.digTimes = GuildMineDefine::MAX_DIG_TIMES();
    info.reqRefreshTimes = 0;
    // Changes only what the client believes. The server's own counts stay as they were.
    game.player.send(info);
    // Even without gold, the daily limit must be the reason that the player is told.
    game.player.set(UPDATE_GOLD, 0);
    game.player.set(UPDATE_BIND_GOLD, 0);
    game.run(1);
    EXPECT_FALSE(game.hand.find(digPage + "imgCanDrag").isVisible());
    EXPECT_FALSE(game.hand.find(digPage + "txtFreeTimeTip").isVisible());
    for (const std::string& button :
         {"mineList/" + firstRow + "drag", std::string("panBtnGoldRefresh/btnGoldRefresh")}) {
        // Waits until earlier messages are gone, or the text from the first button could pass for
        // that of the second.
        ASSERT_TRUE(game.until([&] { return game.said().empty(); }));
        game.hand.tap(digPage + button);
        game.run(0.2);
        EXPECT_THAT(game.said(), Contains(lang(100284))) << button;
    }
}

TEST(GuildMine, ASecondTapOnAMatesOreIsIgnored) {
    TestHud game(35);
    game.run(1);
    openMine(game, "assistList");
    game.hand.rush(matePage + "assistList/inner/item3/assist", 3);
    game.run(1);
    // Counts requests and not results, because the server would refuse the repeats with
    // carriesAnother anyway.
    EXPECT_EQ(game.sent<CS_MINING_TRANS>().size(), 1u);
}

TEST(GuildMine, ListsFollowTheServersRows) {
    TestClient game;
    GuildMineInfo info;
    PlayerId own = master().attributes().playerId, mate = PlayerId(77), other = PlayerId(78);
    // Rows are told apart by player and time together: 77 and 78 both have time 1. The player's
    // own row is dropped, which leaves two.
    info.synTransMiningInfo({1, {{mate, 1, 1, MineState::waiting}, {own, 2, 1, MineState::waiting}, {other, 1, 2}}});
    ASSERT_EQ(info.transMiningInfo->transList.size(), 2u);
    info.addTransMining({{mate, 1, 3, MineState::waiting}, {own, 5, 1}});
    EXPECT_EQ(info.transMiningInfo->transList.back().mineTId, 3);  // moved to the end
    // The first row replaces its namesake. The second has a time that isn't in the list and is
    // ignored.
    info.updateTransMining({{mate, 1, 4, MineState::arrived}, {mate, 9, 1}});
    EXPECT_EQ(info.transMiningInfo->transList.size(), 2u);
    EXPECT_EQ(info.transMiningInfo->transList.back().state, MineState::arrived);
    // Player 78 has ore with the same time, which must stay.
    info.delTransMining(mate, 1);
    EXPECT_EQ(info.transMiningInfo->transList.size(), 1u);
    // 360 seconds still cost 1, and one second more starts the next step. Time that is already
    // over costs the minimum of 1.
    EXPECT_EQ(mineFinishPrice(360), 1);
    EXPECT_EQ(mineFinishPrice(361), 2);
    EXPECT_EQ(mineFinishPrice(-5), 1);
}

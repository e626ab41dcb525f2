/*
 * Plays the leaderboards through the real window, with client and server in one process: the tests
 * open tabs, tap rows and compare the page's texts with the lists in rankInfo(). game.run() gives
 * answers time to arrive and figures time to fade. Notices are sent by hand, as the server's own
 * interval is far longer than a test.
 */
#include "core/utils/Lang.h"
#include "modules/friend/FriendServer.h"
#include "modules/master/Master.h"
#include "modules/rank/RankInfo.h"
#include "protocol/PlayerProtocol.h"
#include "tests/TestGame.h"

namespace {

struct Leaderboards : testing::Test {
    std::string page(const std::string& path) { return "RankMainUI/page:rank/" + path; }
    // Dereferences the result, so the list must have arrived before.
    const RankInfo::List& list(RankType type) { return *rankInfo().getRankTypeList(type); }
    TestGame game{40};
};

}

TEST_F(Leaderboards, ShowTheFirstPlayerAndAddHimAsAFriend) {
    game.run(0.5);
    RankInterface::openRankPanel();
    game.run(1.5);
    // A copy, so that it doesn't depend on the stored list.
    const RankVo first = list(RankType::Fight).front();
    EXPECT_EQ(game.text(page("left/chosen/playerName")), first.name);
    EXPECT_EQ(game.text(page("rankList/myRank/txtPlayerName")), master().attributes().playerName);

    uiManager().openUI(Screen::RankMainUI, "2");
    game.run(1.5);
    EXPECT_EQ(game.text(page("left/chosen/playerName")), list(RankType::Lev).front().name);
    uiManager().openUI(Screen::RankMainUI, "3");
    game.run(1.5);
    EXPECT_TRUE(game.hand.find(page("left/gotoJingjie/jingjie3")).isShown());
    EXPECT_FALSE(game.hand.find(page("left/gotoJingjie/jingjie4")).isShown());

    // Also a copy: `present` points into it and is used again after several runs, when the stored
    // list may have been replaced.
    const auto ranking = list(RankType::Horse);
    auto isThere = [&](const RankVo& one) { return server::isOnline(*game.server.find(one.id)); };
    auto present = std::ranges::find_if(ranking, isThere);  // others don't answer
    // Rows count from 1: the player at index 2 is item3.
    game.hand.tap(page("rankList/list/inner/item" + std::to_string(present - ranking.begin() + 1)));
    game.run(0.5);
    game.hand.tap(page("left/btnAddFriend"));
    game.run(5);
    EXPECT_TRUE(server::areFriends(game.player, *game.server.find(present->id)));
    EXPECT_EQ(dynamic_cast<Button&>(game.hand.find(page("left/btnAddFriend"))).getState(), Button::UI_BUTTON_DISABLE);
}

TEST_F(Leaderboards, TheChosenPlayerStaysChosenWhenTheRankingChanges) {
    game.run(0.5);
    uiManager().openUI(Screen::RankMainUI, "2");
    game.run(1.5);
    game.hand.tap(page("rankList/list/inner/item2"));
    std::string second = list(RankType::Lev)[1].name;
    // This works as long as the player ranks below the second row. One level above the first, he
    // takes rank 1, and the second player moves from index 1 to 2.
    game.player.setLevel(int(list(RankType::Lev).front().value) + 1);  // all others move down by one
    game.player.send(SC_RANK_UPDATE{});
    game.run(1);
    ASSERT_EQ(list(RankType::Lev)[2].name, second);
    EXPECT_EQ(game.text(page("left/chosen/playerName")), second);
}

TEST_F(Leaderboards, ChangingTabsDropsWhatTheOldOneWasAboutToShow) {
    game.run(0.5);
    uiManager().openUI(Screen::RankMainUI, "3");
    game.run(1);
    // Starts a fade that changes the figure a moment later. The level tab has no growth line, so
    // that change must not run after the switch.
    game.hand.tap(page("rankList/list/inner/item2"));
    game.server.switches.slow = 0.5;
    uiManager().openUI(Screen::RankMainUI, "2");  // the tab's list hasn't arrived yet
    game.run(1);
    EXPECT_TRUE(game.takeErrors().empty());
}

TEST_F(Leaderboards, AnUnrankedPlayersValueStaysUntilTheNextUpdate) {
    game.run(0.5);
    RankInfo& ranks = rankInfo();
    // The list holds only a stranger, so getMyRankVo must build the player's own row.
    ranks.parseRankList({RankType::Lev, {{.roleId = PlayerId(7), .name = "S1.甲", .rankValue = 50}}});
    EXPECT_EQ(list(RankType::Lev).front().name, "甲");
    std::int64_t level = ranks.getMyRankVo(RankType::Lev).value;
    EXPECT_EQ(ranks.getMyRankVo(RankType::Lev).index, RankVo::notRanked);
    game.player.setLevel(int(level) + 1);
    game.run(1);
    EXPECT_EQ(ranks.getMyRankVo(RankType::Lev).value, level);

    game.player.send(SC_RANK_UPDATE{});
    game.run(0.2);
    // The notice cleared the lists, and no leaderboard is open to request them again.
    EXPECT_FALSE(ranks.getRankTypeList(RankType::Lev));
    EXPECT_EQ(ranks.getMyRankVo(RankType::Lev).value, level + 1);
}

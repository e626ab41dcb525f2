/*
 * Plays one-on-one duels from the lobby to the way home, with a simulated server and a clock that
 * moves only when a test calls run, until or skip. A test taps buttons by their path or calls
 * search(), lets time pass, steers the server with commands such as "slay", and then compares
 * duelInfo(), the open windows and the map the player stands on. The usual order is begin, open
 * the lobby, search, arrive on map 803, slay, tap Exit; each step needs the time that follows it.
 * The Duels fixture serves the tests that start from a running game, while the Duel tests build
 * their own world because they log in, quit or lose the connection.
 */
#include "config/AwardRow.h"
#include "config/DuelRow.h"
#include "core/ui/Button.h"
#include "core/utils/Lang.h"
#include "core/utils/SharedTexts.h"
#include "modules/CrossServerArena/CrossServerArena.h"
#include "modules/CrossServerArena/CrossServerArenaInfo.h"
#include "modules/friend/FriendInterface.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/operateActivity/OperateActivityServer.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/playHall/PlayHallInfo.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "protocol/OperateActivityProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "server/Play.h"
#include "src/modules/battleScene/TestHud.h"
#include "tests/TempFolder.h"
#include "tests/TestWorld.h"

#include <gmock/gmock.h>

namespace {

// Googletest builds this fixture anew for each TEST_F, so points, streaks and mail from one test
// don't reach the next.
struct Duels : testing::Test {
    // The first run lets the start of the activity take effect before the window opens, the second
    // lets the window fill before a test taps in it. It may be called again in the same test, as
    // after a search that was ended.
    void openLobby() {
        game.begin(ACTIVITY_ID::CrossServerArena);
        game.run(1);
        CrossServerArena::openWindow();
        game.run(1);
    }
    // page("match") gives "CrossServerArenaWindowUI/page:page/match", the path that the Duel tests
    // below have to write out.
    std::string page(const std::string& path) { return "CrossServerArenaWindowUI/page:page/" + path; }
    TestGame game{60};
};

}

// Two duels in a row, the first by a player who wasn't fighting before and the second by one who
// was hunting. What the duel interrupts has to come back: the mount, and the auto-fight with its
// target, but only where there was one.
TEST_F(Duels, AWonDuelOpensAChest) {
    constexpr int hare = 1001;
    openLobby();
    auto isRiding = [] { return sceneProxy().getPlayerRideState() != BattleDefine::ROLE_RIDE_STATE_DOWN; };
    sceneProxy().playerUpRide();
    game.run(2);
    ASSERT_TRUE(isRiding());
    // insert().second is false for a name that is already in the set, so the second duel fails
    // here if it brings the same opponent again.
    std::set<std::string> rivals;
    for (int wins = 1; wins <= 2; ++wins) {
        bool hunts = wins == 2;
        if (hunts) onHook().startOnHook(0, {{ObjectType::Monster, hare}});
        game.hand.tap(page("match"));
        EXPECT_TRUE(duelInfo().isMatching);
        game.run(9);
        // ASSERT, because the steps below would only produce misleading failures on another map.
        ASSERT_EQ(master().attributes().mapId, 803);
        EXPECT_TRUE(uiManager().isUIOpened(Screen::CrossServerFightTraceUI));
        EXPECT_TRUE(rivals.insert(duelInfo().enemy.enemyName).second);
        // After these four seconds the duel is fought automatically in both rounds, also in the
        // first, where the player had started nothing himself.
        game.run(4);
        EXPECT_TRUE(onHook().getIsAutoBattle());
        game.server.command("slay");
        game.run(1);
        // The title names the opponent, so duelInfo().enemy has to outlast the duel itself.
        EXPECT_EQ(game.text("CrossServerArenaResultUI/resultInfo/rtduptitle"), lang(13082, duelInfo().enemy.enemyName));
        game.hand.tap("CrossServerArenaResultUI/resultInfo/Exit");
        game.run(4);
        ASSERT_NE(master().attributes().mapId, 803);
        EXPECT_EQ(duelInfo().streakWin, wins);
        // Round 1 expects false: the auto-fight of the duel must not follow the player home. Round
        // 2 expects true, with the hare still as the target.
        EXPECT_EQ(onHook().getIsAutoBattle(), hunts);
        if (hunts) EXPECT_EQ(onHook().getTargetMonTid(), hare);
        game.run(2);
        EXPECT_TRUE(isRiding());
    }
    // Two wins bring the score from 0 to 20, which is still short of the 30 points of the first
    // stage.
    EXPECT_EQ(game.text(page("rank/rankExp")), "20/30");
    game.hand.tap(page("rewardBox/reward1"));
    game.run(0.5);
    game.hand.tap("ShowAwardUI/btnOk");
    game.run(0.5);
    // Two wins suffice for the first chest and not for the second. The first entry is alreadyGet
    // only because the chest was tapped and its award confirmed above.
    EXPECT_EQ(duelInfo().awardStateList[0].state, DuelRewardState::alreadyGet);
    EXPECT_EQ(duelInfo().awardStateList[1].state, DuelRewardState::unabelGet);
}

TEST_F(Duels, AnItemOnOfferMakesWayForTheDuel) {
    openLobby();
    game.server.command("give 5020001 1");
    game.run(0.5);
    // A window that is open but hidden counts as not offered, so the test accepts either way of
    // making room. getOpenedUI may return null, which is tested first.
    auto isOffered = [] {
        Panel* offer = uiManager().getOpenedUI("ItemFastUseUI");
        return offer && offer->isVisible();
    };
    EXPECT_TRUE(isOffered());
    game.hand.tap(page("match"));
    // Covers the 9 seconds of search and travel and the 4 seconds until the fight, which other
    // tests run separately.
    game.run(13);
    EXPECT_FALSE(isOffered());
    game.server.command("slay");
    game.run(1);
    game.hand.tap("CrossServerArenaResultUI/resultInfo/Exit");
    game.run(4);
    EXPECT_TRUE(isOffered());
}

// Opponents are bots, and so are the player's friends.
TEST_F(Duels, OpponentsAreNoFriendsOrGuildMates) {
    // The player needs a guild of his own here. Without one, an opponent without a guild would
    // have an equal guildId and the last check would fail for no good reason.
    game.server.command("guild join");
    openLobby();
    game.hand.tap(page("match"));
    game.run(9);
    ASSERT_EQ(master().attributes().mapId, 803);
    // The client knows the opponent only by name, so the name leads to the server's record with
    // the id and the guild. find gives null for an unknown name, hence the ASSERT before the
    // pointer is used.
    const server::Player* rival = game.player.game.find(duelInfo().enemy.enemyName);
    ASSERT_TRUE(rival);
    EXPECT_FALSE(FriendInterface::getFriendById(rival->id)) << duelInfo().enemy.enemyName;
    EXPECT_NE(rival->data.guildId, game.player.data.guildId);
}

// Leaves one possible opponent by putting the other free bots into the player's guild. If guild
// mates were drawn too, another name could come up.
TEST_F(Duels, TheOnlyFreeStrangerIsTheOpponent) {
    game.server.command("guild join");
    std::vector<server::Player*> mates = server::freeBots(game.player);
    server::Player& stranger = *game.player.game.find("叶知秋");
    // Compares pointers, and does nothing if the stranger isn't among the free bots.
    std::erase(mates, &stranger);
    for (server::Player* mate : mates) mate->data.guildId = game.player.data.guildId;
    // The stranger may have been in a guild already, so his is cleared after the others have got
    // theirs.
    stranger.data.guildId = {};
    openLobby();
    // A fixed seed makes the draw the same in each run of the test.
    game.server.dice.seed(3);
    game.hand.tap(page("match"));
    game.run(9);
    EXPECT_EQ(duelInfo().enemy.enemyName, stranger.data.playerName);
}

TEST_F(Duels, NoSearchBeforeTheActivityOpens) {
    game.begin(ACTIVITY_ID::CrossServerArena);
    game.server.skip(24 * 3600 - 300);  // to five minutes before the next day's opening
    CrossServerArena::openWindow();
    game.run(1);
    // The activity already counts as open while the button still says that it isn't: the button
    // follows the hour of the day, not this check alone.
    ASSERT_TRUE(playHallInfo().checkActicityOpen(ACTIVITY_ID::CrossServerArena));
    EXPECT_EQ(game.text(page("match/btnName")), "尚未开启");
    // 86,100 + 300 seconds make exactly one day. The window stays open across the opening, so the
    // button has to change its text by itself.
    game.server.skip(300);
    game.run(1);
    EXPECT_EQ(game.text(page("match/btnName")), lang(13068));
}

// Neither the chest for two wins nor the reward of the stage is claimed, so both have to arrive by
// mail. The streak is checked after the first day, the mail after the second, when exactly two
// letters are expected.
TEST_F(Duels, UnclaimedRewardsAreMailedAndWinsAreResetDaily) {
    openLobby();
    for (int wins = 1; wins <= 2; ++wins) {
        game.hand.tap(page("match"));
        game.run(13);
        game.server.command("slay");
        game.run(1);
        game.hand.tap("CrossServerArenaResultUI/resultInfo/Exit");
        game.run(4);
    }
    EXPECT_EQ(duelInfo().streakWin, 2);
    game.server.skip(24 * 3600);
    game.run(0.5);
    EXPECT_EQ(duelInfo().streakWin, 0);
    game.server.skip(24 * 3600);
    game.run(0.5);
    std::vector<Awards> mailed = game.mailed(50103002);
    ASSERT_EQ(mailed.size(), 2u);  // the newest first
    // The two wins leave 20 of 30 points, so the player is still in stage 1 and gets the award of
    // that row. The older letter holds the award for a streak of two.
    EXPECT_EQ(mailed[0].at(0).cnt, conf::cross_1v1_stage().at(1).award);
    EXPECT_EQ(mailed[1], conf::awardsOf(conf::cross_1v1_win_ctn().at(2).award_id));
}

TEST_F(Duels, TheLobbyShowsThatItsRewardsAreDoubled) {
    int activity = server::operatedId(game.server, ACTIVITY_TYPE::DOUBLE);
    // The message comes before the lobby exists, so the window has to look up the doubled areas
    // when it opens and can't rely on hearing of the change.
    game.receive(SC_DOUBLE_ACTIVITY_UPDATE{activity, {{AreaDefine::CROSS_1V1}}});
    CrossServerArena::openWindow();
    game.run(1);
    EXPECT_TRUE(game.hand.find(page("namebg1/doubleAward")).isShown());
}

TEST_F(Duels, OnASlowConnectionTheLobbyShowsTheDataOfTheLogin) {
    // Lets the data of the login arrive at normal speed; only what the lobby itself asks for is
    // slowed down.
    game.run(1);
    game.server.switches.slow = 5;
    CrossServerArena::openWindow();
    // Too short for a slowed answer, so the text can only come from what the client already held.
    game.run(0.2);
    EXPECT_EQ(game.text(page("rank/rankExp")), "0/30");
}

TEST_F(Duels, ARefusedSearchStopsItsClock) {
    openLobby();
    // The refusal is sent once before the tap and once after it. Wherever the first one falls, the
    // search has to end up stopped, with its flag cleared and its panel hidden.
    game.player.send(SC_CROSS_1V1_MATCH{71659});
    game.hand.tap(page("match"));
    game.player.send(SC_CROSS_1V1_MATCH{71659});
    game.run(0.2);
    EXPECT_FALSE(duelInfo().isMatching);
    EXPECT_FALSE(game.hand.find(page("matching")).isShown());
}

TEST_F(Duels, ClosingTheWindowOrEnteringADungeonEndsTheSearch) {
    openLobby();
    game.hand.tap(page("match"));
    game.hand.run("key back");
    // Elsewhere 9 seconds are enough to reach the duel. After 15 the player would be on map 803 if
    // the search had merely lost its window and gone on.
    game.run(15);
    EXPECT_NE(master().attributes().mapId, 803);

    openLobby();
    game.hand.tap(page("match"));
    game.server.command("dup 3001");
    game.run(3);
    ASSERT_EQ(master().attributes().mapId, 3001);
    // Back from the dungeon, the search must not pick up again, unlike the one behind another
    // window in TheSearchPausesBehindAnotherWindow.
    server::goHome(game.player);
    game.run(15);
    EXPECT_NE(master().attributes().mapId, 803);
}

TEST_F(Duels, TheSearchPausesBehindAnotherWindow) {
    openLobby();
    game.hand.tap(page("match"));
    uiManager().openUI("RechargeUI", {});
    // Longer than a search needs, so a search that isn't paused would bring the player to map 803
    // before the window closes.
    game.run(15);
    ASSERT_NE(master().attributes().mapId, 803);
    uiManager().closeUI("RechargeUI");
    game.run(9);
    EXPECT_EQ(master().attributes().mapId, 803);  // the search went on
}

TEST_F(Duels, NoDuelAfterACancelledSearchOnASlowConnection) {
    openLobby();
    game.hand.tap(page("match"));
    game.run(1);
    game.hand.tap(page("matching/cancelMatch"));
    // the server had sent this opponent before the search was cancelled
    game.player.send(SC_CROSS_1V1_ENTER_MAP{"温如玉", 90000, 1});
    game.run(3);
    // The map alone would not prove enough: the client must not even have answered the late
    // opponent with a request to enter.
    EXPECT_TRUE(game.sent<CS_CROSS_1V1_ENTER_MAP>().empty());
    EXPECT_NE(master().attributes().mapId, 803);
}

TEST_F(Duels, ASearchThatBeginsAgainAtOnceFindsAnOpponentOnASlowConnection) {
    openLobby();
    // The taps are one second apart, so answers to the first search and to its cancelling can
    // still be on the way when the last search starts. They must not stop it or be taken for its
    // own.
    game.server.switches.slow = 3;
    for (const char* button : {"match", "matching/cancelMatch", "match"}) {
        game.hand.tap(page(button));
        game.run(1);
    }
    game.run(30);
    EXPECT_EQ(master().attributes().mapId, 803);
}

TEST_F(Duels, AtATooLowLevelTheButtonIsGreyAndSaysWhy) {
    // Lowered before the lobby opens, so that the button is built for this level. The tap on the
    // grey button must still answer, with a text that contains 53.
    game.player.setLevel(45);
    openLobby();
    // A cast to a reference throws if the control isn't a Button, which ends the test with a clear
    // error.
    auto& match = dynamic_cast<Button&>(game.hand.find(page("match")));
    EXPECT_EQ(match.getState(), "disable");
    game.hand.tap(page("match"));
    EXPECT_THAT(game.said().back(), testing::HasSubstr("53"));
}

TEST_F(Duels, StagesHaveNamesAndProgress) {
    // Stage 0, a player without a stage yet, is named like stage 1.
    EXPECT_EQ(DuelStage(0).name, DuelStage(1).name);
    EXPECT_EQ(DuelStage(1).name, lang(13038) + lang(13045) + lang(13043));
    EXPECT_EQ(DuelStage(7).name, lang(13039) + lang(13046) + lang(13043));
    EXPECT_STREQ(DuelStage(25).icon, "qk.img.stage05");
    EXPECT_EQ(DuelStage(10).progress(12).text, "12/80");
    EXPECT_EQ(DuelStage(10).progress(12).percent, 100);

    // Stage 1 takes 30 points: 25 + 10 = 35 leads to stage 2 with 5 points left over. Then 5 - 8
    // would be -3, but the score stops at 0 and the stage, which comes with the message, stays 2.
    duelInfo().rankIndex = 1;
    duelInfo().score = 25;
    duelInfo().updateScore({.scoreAdd = 10, .currRank = 2});
    EXPECT_EQ(duelInfo().score, 5);
    duelInfo().updateScore({.scoreAdd = -8, .currRank = 2});
    EXPECT_EQ(duelInfo().score, 0);
}

// Scrolling requests a page again while its answer is on the way.
TEST_F(Duels, ARankingPageReceivedTwiceIsListedOnce) {
    // Each page has one row, named after its number. Five pages arrive, three of them different,
    // so three rows remain; and the late repeat of page 2 must not set rankPageNum back from 3, or
    // scrolling would ask for page 3 again.
    for (int page : {1, 2, 2, 3, 2}) duelInfo().updateChartList({page, 3, {{std::to_string(page), 1, 0}}});
    EXPECT_EQ(duelInfo().rankList.size(), 3u);
    EXPECT_EQ(duelInfo().rankPageNum, 3);
}

// Starts a search without the lobby. The flag is set by hand because no button is tapped that
// would set it.
static void search() {
    duelInfo().isMatching = true;
    network().sendMsg(CS_CROSS_1V1_MATCH{});
}

// The player is offline for longer than the duel lasts.
TEST(Duel, TheResultIsShownAtTheNextLogin) {
    TestWorld game(60);
    game.begin(ACTIVITY_ID::CrossServerArena);
    game.run(0.5);
    search();
    ASSERT_TRUE(game.until([] { return master().attributes().mapId == 803; }));
    game.returnToTitle();
    // The duel ends on the server during this time, so the result has to be kept until the player
    // is back.
    game.run(300);
    game.logIn();
    game.run(1);
    EXPECT_NE(master().attributes().mapId, 803);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::CrossServerArenaResultUI));
}

TEST(Duel, TheResultIsShownOnceEvenIfTheConnectionIsLostMeanwhile) {
    TestWorld game(60);
    game.logIn();
    game.begin(ACTIVITY_ID::CrossServerArena);
    game.run(0.5);
    search();
    ASSERT_TRUE(game.untilOn(803));
    game.run(4);
    game.server.command("slay");
    auto isShown = [] { return uiManager().isUIOpened(Screen::CrossServerArenaResultUI); };
    ASSERT_TRUE(game.until(isShown));
    game.run(0.5);
    // Nobody tapped Exit, so the window has to be gone through the reconnect itself, and the
    // result, already seen, must not be sent once more.
    game.reconnect();
    game.run(1);
    EXPECT_NE(master().attributes().mapId, 803);
    EXPECT_FALSE(isShown());
}

// Start 1 wins one duel and quits in the second. Start 2 has to show that second duel as lost,
// start 3 must not show it again or count it twice.
TEST(Duel, QuittingTheGameCountsAsOneLoss) {
    TempFolder folder;
    for (int start : {1, 2, 3}) {
        SCOPED_TRACE(start);
        // The world is built inside the loop and the folder outside it: the end of each round is
        // the quitting, and the next round loads the same players.db.
        TestWorld game(60, folder / "players.db");
        game.run(3);
        EXPECT_EQ(uiManager().isUIOpened(Screen::CrossServerArenaResultUI), start == 2);
        if (start == 2) EXPECT_EQ(game.text("CrossServerArenaResultUI/resultInfo/rankInfo/rankExp"), "6/30");
        // Nothing is fought before the first start; later it is 2, the duel that was won and the
        // one that was left.
        EXPECT_EQ(duelInfo().fightTimes, start == 1 ? 0 : 2);
        if (start != 1) continue;
        game.begin(ACTIVITY_ID::CrossServerArena);
        game.run(0.5);
        search();
        ASSERT_TRUE(game.untilOn(803));
        game.run(4);
        game.server.command("slay");
        game.run(1);
        game.hand.tap("CrossServerArenaResultUI/resultInfo/Exit");
        game.run(4);
        search();
        ASSERT_TRUE(game.untilOn(803));
    }
}

TEST(Duel, BackKeyAndLostConnectionDontDelayTheFight) {
    TestWorld game(60);
    game.begin(ACTIVITY_ID::CrossServerArena);
    game.logIn();
    game.run(1);
    search();
    ASSERT_TRUE(game.until([] { return master().attributes().mapId == 803; }));
    game.run(1);
    game.hand.run("key back");
    // The countdown has to survive the back key, which closes other windows.
    game.run(0.3);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::CrossServerArenaCountDownUI));
    ASSERT_TRUE(game.until([] { return !uiManager().isUIOpened(Screen::CrossServerArenaCountDownUI); }, 3));
    game.server.dropAll();  // before the client has reported that it is ready
    // Waits for the session to go before waiting for it to return; otherwise the old session would
    // satisfy the second wait at once.
    ASSERT_TRUE(game.until([&] { return !game.player.session; }));
    ASSERT_TRUE(game.until([&] { return game.player.session; }));
    EXPECT_TRUE(game.until([] { return onHook().getIsAutoBattle(); }, 3));
}

TEST(Duel, WhoIsHitHearsNothingOfAttackModes) {
    TestWorld game(60);
    game.begin(ACTIVITY_ID::CrossServerArena);
    game.logIn();
    game.run(1);
    search();
    ASSERT_TRUE(game.until([] { return master().attributes().mapId == 803; }));
    // A reference, so that the wait below sees the hit points fall.
    const PlayerData& hero = master().attributes();
    ASSERT_TRUE(game.until([&] { return hero.hp < hero.maxHp; }));
    game.run(0.5);
    EXPECT_EQ(hero.pkMode, PK_MODE_PEACE);
    constexpr int textCannotHitBack = 50108030, textPeace = 701;
    // Contains compares whole texts, so the expected one is put together with the name of the mode
    // already in it.
    EXPECT_THAT(game.said(), testing::Not(testing::Contains(lang(textCannotHitBack, lang(textPeace)))));
}

// Auto-fight started because the player was idle. He didn't ask for it, and wouldn't see it behind the lobby.
TEST(Duel, IdleAutoFightStopsBehindTheLobby) {
    // Declared before the game, so it is in force when the game is built and until after the game
    // is gone.
    InNewerWorld world;  // in the game's earlier world, idle players in safe areas don't begin to fight
    TestGame game{60};
    constexpr double secondsUntilIdle = 620;
    game.run(secondsUntilIdle);
    ASSERT_TRUE(onHook().getIsAutoBattle());
    game.begin(ACTIVITY_ID::CrossServerArena);
    search();
    game.run(13);
    ASSERT_EQ(master().attributes().mapId, 803);
    game.server.command("slay");
    game.run(1);
    game.hand.tap("CrossServerArenaResultUI/resultInfo/Exit");
    game.run(4);
    ASSERT_NE(master().attributes().mapId, 803);
    // AWonDuelOpensAChest is the counterpart: an auto-fight that the player started himself does
    // go on after the duel.
    EXPECT_FALSE(onHook().getIsAutoBattle());
}

TEST(Duel, AfterALostConnectionTheRankingReloadsAndTheSearchGoesOn) {
    TestWorld game(60);
    game.begin(ACTIVITY_ID::CrossServerArena);
    game.logIn();
    game.run(1);
    CrossServerArena::openWindow();
    game.run(1);
    auto hasChart = [] { return !duelInfo().rankList.empty(); };
    game.hand.tap("CrossServerArenaWindowUI/page:page/rankAward");
    ASSERT_TRUE(game.until(hasChart));
    // Emptied by hand, so that hasChart can only become true again through a page received after
    // the reconnect.
    duelInfo().rankList.clear();
    game.reconnect();
    EXPECT_TRUE(game.until(hasChart));

    // The search pauses behind another window, so the ranking has to be closed before the search
    // begins.
    uiManager().closeUI(Screen::CrossServerArenaRankUI);
    game.run(0.5);
    game.hand.tap("CrossServerArenaWindowUI/page:page/match");
    game.run(0.5);
    game.reconnect();
    auto isSearching = [&] { return game.hand.find("CrossServerArenaWindowUI/page:page/matching").isShown(); };
    EXPECT_TRUE(game.until(isSearching, 2));
    EXPECT_TRUE(game.until([] { return master().attributes().mapId == 803; }, 15));
}

TEST_F(Duels, TheGreyRewardOfTheRankingSaysWhy) {
    constexpr int textTakenToday = 50103004;
    uiManager().openUI(Screen::CrossServerArenaRankUI);
    // The window asks for the panel's data when it opens. Its answer has to be in before the loop
    // sets the state, or it would overwrite it.
    game.run(0.5);
    for (auto [state, text] : {std::pair(DuelRewardState::unabelGet, texts::cannotClaimYet),
                               {DuelRewardState::alreadyGet, textTakenToday}}) {
        duelInfo().chart.rewardState = state;
        // Makes the window read the state set above and choose the reason for its grey button
        // anew.
        eventBus().dispatch(Event::CrossServerArenaChartPanel{});
        game.hand.tap("CrossServerArenaRankUI/getReward");
        EXPECT_EQ(game.said().back(), lang(text));
    }
}

TEST(Duel, AnInterruptedWalkGoesOnAfterTheLobbyCloses) {
    constexpr int marsh = 104;
    TestHud game(60);
    game.begin(ACTIVITY_ID::CrossServerArena);
    game.run(1);
    sceneProxy().playerMoveTo(marsh, {200, 200}, {.fly = false});
    game.run(0.5);
    CrossServerArena::openWindow();
    game.run(1);
    game.hand.tap("CrossServerArenaWindowUI/page:page/match");
    ASSERT_TRUE(game.untilOn(803, 15));
    game.run(4);
    game.server.command("slay");
    game.run(1);
    game.hand.tap("CrossServerArenaResultUI/resultInfo/Exit");
    game.run(5);
    // The lobby is still open after the duel, and the walk has to wait for it. Only closing the
    // windows lets the player go on to the marsh.
    EXPECT_FALSE(sceneProxy().playerIsAutoFindPath()) << "the next duel may follow";
    uiManager().closeWindows();
    EXPECT_TRUE(game.untilOn(marsh, 90));
}

/*
 * Tests the arena from the client's windows down to the server's ranking. Some tests play whole
 * duels by tapping controls and letting time pass, some send requests straight to the server, and
 * others feed the client made-up packets and look at what it shows or sends. The last kind needs
 * no server, so exact numbers can be chosen. Most read the result from the client's copy of the
 * arena panel, which is filled only when a packet has arrived, so they let the game run after each
 * request.
 */
#include "config/ArenaRow.h"
#include "core/dialogs/PlayerMenuUI.h"
#include "core/ui/Button.h"
#include "core/ui/ListView.h"
#include "core/utils/Lang.h"
#include "modules/arena/Arena.h"
#include "modules/arena/ArenaDefine.h"
#include "modules/arena/ArenaInfo.h"
#include "modules/arena/arenaScene/DuelRules.h"
#include "modules/guide/GuideInfo.h"
#include "modules/guide/GuideInterface.h"
#include "modules/master/Master.h"
#include "modules/playHall/PlayHall.h"
#include "protocol/PlayerProtocol.h"
#include "tests/TempFolder.h"
#include "tests/TestWorld.h"

#include <set>

static const ArenaMainInfo& standing() { return arenaInfo().getMainInfo(); }

TEST(Arena, AWonChallengeImprovesThePlace) {
    TestGame game(40);
    game.run(1);
    PlayHall::OpenPlayHall();
    game.run(1);
    const std::string activityList = "PlayHallUI/page:daily/sysList";
    // The row's name is part of the path to its cell, so it is read from the list.
    std::string firstRow = dynamic_cast<ListView&>(game.hand.find(activityList)).getItem(1)->getName();
    game.hand.tap(activityList + "/inner/" + firstRow + "/cell1");
    game.run(1);
    int before = standing().ranking;
    EXPECT_EQ(game.text("ArenaWindowUI/page:page/own/rankingtxt"), lang(12480)) << "until the first duel";
    // The middle rival is the first target, and the first duel is always won. So the test doesn't
    // depend on chance.
    std::string rival = game.text("ArenaWindowUI/page:page/rival2/rivalInfo/nametxt");

    game.hand.tap("ArenaWindowUI/page:page/rival2/challeng");
    game.run(2);
    // The countdown is shown before the fight.
    EXPECT_TRUE(uiManager().isUIOpened(Screen::ArenaCount));
    EXPECT_EQ(game.text("ArenaBattleUI/stage/fighters/defender/name"), rival);
    game.run(3);
    game.hand.run("key back");  // mustn't close the window behind the duel
    game.run(10);
    ASSERT_TRUE(uiManager().isUIOpened(Screen::ArenaWinUI));
    // The player stays on the duel's map while the result is shown.
    EXPECT_EQ(master().attributes().mapId, 802);
    game.run(6);
    EXPECT_NE(master().attributes().mapId, 802) << "it ends by itself";
    EXPECT_TRUE(uiManager().isUIOpened(Screen::ArenaWindowUI));
    // A smaller number is a better place.
    EXPECT_LT(standing().ranking, before);
    // One of the ten challenges of the day is used.
    EXPECT_EQ(game.text("ArenaWindowUI/page:page/foot/timestxt"), "1/10");

    std::int64_t honor = master().attributes().honor;
    game.hand.tap("ArenaWindowUI/page:page/foot/award");
    game.run(0.5);
    // The player wasn't in the ranking when the day was reckoned, so he gets the award for place
    // 0, not for the place he has just won.
    std::int64_t award = getAwardConfig(0).ranking_award;
    EXPECT_EQ(master().attributes().honor, honor + award);
    EXPECT_EQ(game.said().back(), lang(100064, award));

    const std::string endPause = "ArenaWindowUI/page:page/foot/cd";
    auto canEndPause = [&] {
        return static_cast<Button&>(game.hand.find(endPause)).getState() == Button::UI_BUTTON_NORMAL;
    };
    // One duel is enough for a cooldown that can be ended for gold, even though the player needn't
    // wait yet.
    EXPECT_TRUE(canEndPause());
    game.hand.tap(endPause);
    game.hand.tap("TipsUI/ui/yes");
    game.run(0.5);
    EXPECT_FALSE(canEndPause());

    game.hand.tap("ArenaWindowUI/page:page/foot/times");
    game.hand.tap("TipsUI/ui/yes");
    game.run(0.5);
    // A purchase raises the total and leaves the used ones as they are.
    EXPECT_EQ(game.text("ArenaWindowUI/page:page/foot/timestxt"), "1/11");

    auto rivals = [] {
        std::vector<int> places;
        for (const ArenaRival& one : arenaInfo().getMainInfo().rivalList) places.push_back(one.ranking);
        return places;
    };
    std::vector<int> shown = rivals();
    // A bot beats the player and takes his place. The server then clears his rivals and tells his
    // client of the change.
    game.server.command("rival");
    game.run(0.5);
    EXPECT_EQ(game.said().back(), lang(13001));
    EXPECT_NE(rivals(), shown) << "it says that he has others";
    game.hand.tap("ArenaWindowUI/page:page/log");
    game.run(0.5);
    ASSERT_EQ(arenaInfo().getLogList().size(), 2u);
    // The newest duel comes first, so the defeat by the bot is before the player's own victory.
    EXPECT_FALSE(arenaInfo().getLogList()[0].isWin);
    EXPECT_EQ(arenaInfo().getLogList()[1].name, rival);
    // The open log must take in the new duel without being opened again.
    game.server.command("rival");  // while the player reads the log
    game.run(0.5);
    EXPECT_EQ(arenaInfo().getLogList().size(), 3u);
}

TEST(Arena, TheGuideLeadsThroughTheFirstDuel) {
    TestGame game(40);
    game.run(1);
    GuideInfo& guide = guideInfo();
    auto isPointedAt = [&](const std::string& path) {
        return bool(GuideInterface::getGuideArrow(dynamic_cast<Control*>(&game.hand.find(path))));
    };
    // Starts the guide at the step that leads to the arena, as if the player had come that far.
    guide.setCurGuideStep(GUIDE_ID::PLAYHALL_GUIDE, 1);
    PlayHall::OpenPlayHall();
    game.run(1);
    const std::string activityList = "PlayHallUI/page:daily/sysList";
    std::string cell = activityList + "/inner/" +
                       dynamic_cast<ListView&>(game.hand.find(activityList)).getItem(1)->getName() + "/cell1";
    EXPECT_TRUE(isPointedAt(cell));
    // Finds a point just inside the arrow's text and turns it into screen coordinates, since a tap
    // by path would go to a control and not test what lies on top.
    DisplayObject& words =
        *GuideInterface::getGuideArrow(dynamic_cast<Control*>(&game.hand.find(cell)))->getChild("text");
    Vec2 at = words.convertToWorldSpace({5, 5});
    // the quiz's button is behind the arrow's text
    game.hand.tap(std::to_string(int(at.x)) + "," + std::to_string(int(at.y)));
    game.run(0.5);
    // The tap went through the text to the button, so the arrow blocks nothing.
    EXPECT_TRUE(uiManager().isUIOpened("ExamUI"));
    uiManager().closeUI("ExamUI");
    game.run(1);
    game.hand.tap(cell);
    game.run(1);
    const std::string rival = "ArenaWindowUI/page:page/rival2/challeng";
    // The guide has moved on by itself to the middle rival, who is the first target.
    EXPECT_TRUE(isPointedAt(rival));
    game.hand.tap(rival);
    game.run(10);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::ArenaBattleUI));
    game.run(15);
    // With the guide, neither window comes back after the duel, unlike after a duel that the
    // player began himself.
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ArenaWindowUI));
    EXPECT_FALSE(uiManager().isUIOpened(Screen::PlayHallUI));
    // A default position means that no step is left.
    EXPECT_EQ(guide.getCurGuideStep(), GuidePosition()) << "it is over";
    // The opponent holds a weapon, even if he is a robot.
    EXPECT_GT(arenaInfo().getChallengeInfo().defenseInfo.armsFigure, 0);
}

// If a rival has another place by now, the server refuses the challenge and sends a new list.
TEST(Arena, ARivalWhoHasMovedIsNotFought) {
    TestGame game(40);
    game.run(1);
    Arena::openArenaUI();
    game.run(0.5);
    ASSERT_FALSE(standing().rivalList.empty());
    ArenaRival rival = standing().rivalList[0];
    // The place is right but the id isn't that of the fighter there, just as if somebody else had
    // taken it since.
    network().sendMsg(CS_ARENA_CHALLENGE{rival.ranking, PlayerId(123)});
    game.run(0.5);
    EXPECT_EQ(game.said().back(), lang(50105001));
    // A refused challenge costs nothing.
    EXPECT_EQ(standing().leftTimes, 10);
    EXPECT_FALSE(game.player.currentPlay());
}

TEST(Arena, TheServerSellsNoMoreChallengesThanItHasPrices) {
    TestGame game(40);
    // Enough for all purchases, so that the last one fails for want of a price and not of gold.
    game.player.set(UPDATE_GOLD, 10000);
    std::size_t sold = conf::award_1v1_number().rows().size();
    // Runs once more than there are prices. The extra request must be refused.
    for (std::size_t i = 0; i <= sold; ++i) {
        network().sendMsg(CS_ARENA_BUY_TIMES{});
        game.run(0.5);
    }
    EXPECT_EQ(standing().boughtTimes, int(sold));
    EXPECT_EQ(game.said().back(), lang(ArenaDefine::textNoneToBuy));
}

TEST(Arena, AChallengeIsRefusedBeforeItIsSent) {
    TestClient game;
    // Gives the client a panel, tries the challenge and returns what the player is told. Nothing
    // may have been sent.
    auto refusal = [&](ArenaPanel panel, ArenaLogic::Rival rival) {
        game.receive(SC_ARENA_PANEL{panel});
        ArenaLogic::challenge(rival);
        game.run(0.1);
        EXPECT_EQ(game.sent<CS_ARENA_CHALLENGE>().size(), 0u);
        return game.said().empty() ? "" : game.said().back();
    };
    std::int64_t later = gameClock().getServerTime().seconds + 100;
    const ArenaLogic::Rival rival{.ranking = 7, .id = PlayerId(9)};
    // The rival has the player's own id.
    EXPECT_EQ(refusal({.leftTimes = 1, .isCd = 1}, {7, master().attributes().playerId}), lang(12439));
    // The same text that the server would send if no challenge is left.
    EXPECT_EQ(refusal({.leftTimes = 0, .isCd = 1}, rival), lang(12471));
    // With `isCd` 0 the player must wait until `cd`.
    EXPECT_EQ(refusal({.leftTimes = 1, .cd = later, .isCd = 0}, rival), lang(13059));

    // the cooldown runs, but the player needn't wait
    game.receive(SC_ARENA_PANEL{{.leftTimes = 1, .cd = later, .isCd = 1}});
    ArenaLogic::challenge(rival);
    // The only request of the whole test, since the three before were stopped by the client.
    EXPECT_EQ(game.sent<CS_ARENA_CHALLENGE>().size(), 1u);
}

TEST(Arena, TheChallengeButtonDoesntOpenThePlayerMenu) {
    TestGame game(40);
    game.run(1);
    uiManager().openUI(Screen::ArenaRankingUI);
    game.run(1);
    const std::string first = "ArenaRankingUI/ranking/inner/item1";
    // The button lies inside the row, and a tap on it must not count as one on the row, too.
    game.hand.tap(first + "/handle");
    EXPECT_EQ(game.said().back(), lang(12432, 1));
    EXPECT_FALSE(uiManager().isUIOpened(Screen::PlayerMenuUI));
    // The same row does open the menu when its name is tapped.
    game.hand.tap(first + "/nametxt");
    EXPECT_TRUE(uiManager().isUIOpened(Screen::PlayerMenuUI));
}

TEST(Arena, TheFirstTargetStandsInTheMiddle) {
    TestClient game;
    ArenaPanel panel{.rivalList = {{.ranking = 30}, {.ranking = 10}, {.ranking = 20}}, .firstTarget = {{.ranking = 5}}};
    game.receive(SC_ARENA_PANEL{panel});
    std::vector<int> places;
    for (const ArenaRival& rival : standing().rivalList) places.push_back(rival.ranking);
    // The target comes between two of the rivals, and the one with place 20 drops out so that
    // there are still three.
    EXPECT_EQ(places, (std::vector{30, 5, 10}));
    EXPECT_TRUE(standing().isFirst);
}

TEST(Arena, ChallengesBoughtYesterdayAreUsedFirst) {
    TestClient game;
    EXPECT_EQ(standing().usedTimes(), 10);  // no data yet
    // With 11 left, one more than a day's ten, the count of used ones stays at 0 instead of going
    // negative. The next one is free to use as well: only at 9 left is one of today's used.
    for (auto [left, used] : {std::pair(11, 0), std::pair(10, 0), std::pair(9, 1), std::pair(0, 10)}) {
        game.receive(SC_ARENA_PANEL{{.leftTimes = left}});
        EXPECT_EQ(standing().usedTimes(), used);
        EXPECT_EQ(standing().totalTimes(), 10);
    }
}

// Logs in and begins the first duel, for the tests that lose the connection in the middle of it.
static void challengeRival(TestWorld& game) {
    game.logIn();
    Arena::requestInfo();
    game.run(1);
    uiManager().openUI(Screen::ArenaWindowUI);
    game.run(1);
    game.hand.tap("ArenaWindowUI/page:page/rival2/challeng");
}

// Either window will do, since these tests are about when a result is shown and not who wins.
static bool hasResult() {
    return uiManager().isUIOpened(Screen::ArenaWinUI) || uiManager().isUIOpened(Screen::ArenaLoseUI);
}

TEST(Arena, ADuelIsntRepeatedAfterALostConnection) {
    TestWorld game(40);
    challengeRival(game);
    int duels = 0;
    Scope scope;
    // Counts how often the client starts to show a duel. `scope` ends the listening with the test.
    eventBus().listen<Event::StartArenaCount>(scope, [&](const auto&) { ++duels; });
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::AreanEndEffectUI); }, 30));
    EXPECT_EQ(duels, 1);
    // First the connection is lost between the fight and its result, then again while the result
    // is open. Both times the result must be there afterwards, without a second fight.
    game.reconnect();
    ASSERT_TRUE(game.until(hasResult, 5));
    game.reconnect();
    game.run(1);
    EXPECT_TRUE(hasResult());
    EXPECT_EQ(duels, 1);
    // The lost connections mustn't keep the player on the duel's map.
    EXPECT_TRUE(game.until([] { return master().getCurMapId() != ArenaDefine::ARENA_MAP_ID; }, 10));
}

TEST(Arena, AResultThatClosesDuringALostConnectionDoesntReturn) {
    TestWorld game(40);
    challengeRival(game);
    ASSERT_TRUE(game.until(hasResult, 30));
    // Long enough for the result to close by itself in the meantime.
    game.reconnect(8);
    EXPECT_FALSE(hasResult());
    EXPECT_TRUE(game.until([] { return master().getCurMapId() != ArenaDefine::ARENA_MAP_ID; }, 3));
    // Waits a while longer, because a result that was told again would come only after the return.
    EXPECT_FALSE(game.until(hasResult, 3));
}

// Only the winner's last hit kills, or the first one of a far stronger winner.
TEST(Arena, TheHitsOfADuelAddUp) {
    TestClient game;
    using enum ChallengeResult;
    // A stronger winner, one who is stronger still, one with far less life than the loser, and a
    // weaker one. In the third case the loser's hits would kill without the limit in damage(): 990
    // a hit against a share of 461.
    for (auto [own, other, ret, winnersLife] : {std::tuple(1000, 900, won, 13000),
                                                {1000, 600, won, 13000},
                                                {1000, 990, won, 6000},
                                                {900, 1000, lost, 13000}}) {
        ArenaChallenge duel{
            .ret = ret, .attackInfo = {.fight = own, .maxHp = 13000}, .defenseInfo = {.fight = other, .maxHp = 13000}};
        (duel.isWon() ? duel.attackInfo : duel.defenseInfo).maxHp = winnersLife;
        std::int64_t byWinner = 0, byLoser = 0;
        for (int hit = 1; hit <= DuelRules::HURT_TOTAL; ++hit) {
            // Checked before each hit, so the loser must still be alive when the last one comes.
            EXPECT_LT(byWinner, 13000);
            byWinner += DuelRules::damage(duel, duel.isWon(), hit).value;
            byLoser += DuelRules::damage(duel, !duel.isWon(), hit).value;
        }
        EXPECT_GE(byWinner, 13000);
        // The loser's hits together never kill the winner.
        EXPECT_LT(byLoser, winnersLife);
    }
    // 1000 is more than twice 400. One hit takes at least 105% of 200, which is 210, and the other
    // side does nothing.
    ArenaChallenge crushing{.attackInfo = {.fight = 1000, .maxHp = 500}, .defenseInfo = {.fight = 400, .maxHp = 200}};
    EXPECT_TRUE(DuelRules::isCrushing(crushing));
    EXPECT_GE(DuelRules::damage(crushing, true, 1).value, 200);
    EXPECT_EQ(DuelRules::damage(crushing, false, 1).value, 0);
}

TEST(Arena, AfterQuittingInADuelItsResultIsShown) {
    using ArenaDefine::RANKING_MAX_NUM;
    // Both worlds use the same file, so the second one finds what the first has saved.
    TempFolder folder;
    {
        TestWorld game(40, folder / "players.db");
        Arena::requestInfo();
        game.run(1);
        ArenaRival rival = arenaInfo().getMainInfo().rivalList.at(0);
        game.player.ask(CS_ARENA_CHALLENGE{rival.ranking, rival.id});
        // The block ends while the fight is still being shown, which closes the first world like a
        // player who quits.
        ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::ArenaBattleUI); }));
    }
    TestWorld game(40, folder / "players.db");
    EXPECT_TRUE(game.until(hasResult));
    // Only the result comes, not the fight again.
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ArenaBattleUI));

    // A set drops repeated names, so its size shows whether all are different. This covers the
    // mixing of names in robotAt().
    std::set<std::string> names;
    game.player.ask(CS_ARENA_RANK_DATA{1, RANKING_MAX_NUM});
    game.run(0.5);
    for (int place = 1; place <= RANKING_MAX_NUM; ++place) names.insert(arenaInfo().getRankingInfo(place)->name);
    EXPECT_EQ(int(names.size()), RANKING_MAX_NUM);
}

TEST(Arena, ThreeDifferentRivalsAreProposed) {
    TestGame game(40);
    // The first three places have fewer than three others above them, 40 is an ordinary one, and
    // 150 is where the ranking ends at the beginning.
    for (int place : {1, 2, 3, 40, 150}) {
        game.server.command("ladder " + std::to_string(place));
        game.run(0.2);
        ASSERT_EQ(standing().ranking, place);
        // The player's own place is in the set from the start. So 4 means three different rivals,
        // none of them himself.
        std::set<int> places{place};
        for (const ArenaRival& rival : standing().rivalList) places.insert(rival.ranking);
        EXPECT_EQ(places.size(), 4u) << "at place " << place;
    }
}

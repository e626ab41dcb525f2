/*
 * Plays the war of the factions as a client would, with taps and network messages, and checks the
 * outcome on both sides: the server's objects through game.player and game.server, and what the
 * client was told through unionInfo() and uiManager(). WarGame gives a test a player with a
 * faction and a war that has begun; the test then enters, acts and lets time pass with run or
 * until before it looks. That order matters, since the client's state lags behind the server's
 * until messages have arrived. Later tests skip days, change factions or restart the server to
 * check that awards are paid once, and on the right day.
 */
#include "config/ItemDefine.h"
#include "config/MonsterRow.h"
#include "core/scene/MainScene.h"
#include "modules/achieve/Achieve.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/TestHud.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/union/UnionDefine.h"
#include "modules/union/UnionInfo.h"
#include "modules/union/UnionWarServer.h"
#include "protocol/CampProtocol.h"
#include "protocol/ChatProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/model/OnHookModel.h"
#include "qkgame/model/vo/SceneGraphVo.h"
#include "server/Deeds.h"
#include "server/Place.h"
#include "tests/TempFolder.h"

#include <gmock/gmock.h>

using namespace Union;

// A UNION_JUSTIC player enters the war at redHome and a UNION_EVIL one at blueHome.
static constexpr int redHome = 10308, blueHome = 10302, freeCity = 10305, nextCity = 10307;

namespace {

// Sets the faction before the activity begins, so the player already belongs to a side when the
// war starts. UNION_NONE is allowed too and serves to test refusals. Pass a file on disk if the
// data must outlive the object, as the default database lives in memory.
struct WarGame : TestHud {
    explicit WarGame(int faction = UNION_JUSTIC, const std::string& file = ":memory:") : TestHud(60, file) {
        player.set(UPDATE_ATTRIB_UNION, faction);
        begin(ACTIVITY_ID::UNION_BATTLE);
        run(0.5);
    }
    void enter() {
        reqEnterUnionBattle();
        run(3);
    }
    // Waits up to 60 seconds for the client to arrive, but doesn't report a timeout: a walk that
    // fails shows in the caller's next expectations. The last second lets news of the city come
    // in.
    void walkTo(int city) {
        sceneProxy().playerMoveTo(city, {1500, 1000});
        until([&] { return master().getCurMapId() == city; }, 60);
        run(1);
    }
    // The holder as the client knows it, not the server's ownerOf. Call run after a capture before
    // reading it.
    int holderOf(int city) { return unionInfo().getUnionCityInfoBySceneId(city)->unionId; }
    // Counts on the server who is at the player's place, including the player himself and the
    // dead: with four bots beside him his own faction gives 5.
    int countHere(int faction) {
        auto isTheirs = [&](server::Player* one) { return one->data.unionId == faction; };
        return int(std::ranges::count_if(player.where().place->players, isTheirs));
    }
};

}

TEST(UnionWar, TheEnemysHomeCantBeChosenOnTheMap) {
    WarGame game;
    game.enter();
    uiManager().closeWindows();
    uiManager().openUI("MiniMapUI", {});
    game.run(0.5);
    // The last tap hits the enemy's home. The refusal is a message, and the map has to stay open
    // after it.
    game.hand.run("tap 1070,95; wait 0.5; tap MiniMapUI/unionmap/land/unionMap/city13");
    EXPECT_THAT(game.said(), testing::Contains(lang(50160027)));
    EXPECT_TRUE(uiManager().isUIOpened("MiniMapUI"));
}

TEST(UnionWar, CitiesAreCapturedByBossAndBanners) {
    WarGame game;
    game.enter();
    ASSERT_TRUE(uiManager().isUIOpened(Screen::UnionBattleTrackUI));
    EXPECT_EQ(master().getCurMapId(), redHome);
    EXPECT_EQ(game.countHere(UNION_JUSTIC), 5);  // bots accompany the player
    EXPECT_EQ(game.countHere(UNION_EVIL), 0);

    game.walkTo(freeCity);
    EXPECT_TRUE(unionInfo().isBossAlive());
    EXPECT_EQ(game.countHere(UNION_JUSTIC), 5);
    // Defenders don't stand there on arrival, they come within these seconds.
    game.run(7);
    EXPECT_EQ(game.countHere(UNION_EVIL), 4);
    game.server.command("slay");
    game.run(0.5);
    EXPECT_EQ(game.holderOf(freeCity), UNION_JUSTIC);
    EXPECT_TRUE(mainScene().uiLayer().getChild("seizeSuccess"));
    auto showsBanners = [&] { return game.hand.find("UnionBattleTrackUI/panel/bg/panFlag").isVisible(); };
    // The city has changed hands but the client has no banners to list yet, so the panel must stay
    // hidden until they arrive.
    EXPECT_FALSE(showsBanners()) << "the list would be empty";
    game.run(3);
    ASSERT_EQ(unionInfo().flagInfoList.size(), 3u);
    EXPECT_TRUE(showsBanners());
    EXPECT_EQ(conf::monster().at(unionInfo().flagInfoList.front().flagId).name, "扶光战旗");
    EXPECT_GT(unionInfo().unionPlayerInfo->score, 60);

    game.walkTo(nextCity);
    server::Play& play = *game.player.currentPlay();
    // Others may have taken this city during the walk, so its boss is slain only if it still has
    // no holder.
    if (game.holderOf(nextCity) == UNION_NONE) {
        game.server.command("slay");
        game.run(3);
    }
    EXPECT_EQ(game.holderOf(nextCity), UNION_JUSTIC);
    // Whoever strikes down the banners decides who gets the city, so the test needs a living
    // enemy; he may be anywhere in the war.
    server::Player* enemy = nullptr;
    for (server::Player* one : play.players()) {
        if (one->data.unionId == UNION_EVIL && !one->isDead()) enemy = one;
    }
    ASSERT_TRUE(enemy);
    // livingMonsters covers the whole war, hence the check of the place. The damage equals the
    // banner's remaining hp, so one hit fells it.
    for (server::Monster* banner : play.livingMonsters()) {
        if (banner->where().place == game.player.where().place) hurt(*banner, *enemy, banner->data.hp);
    }
    game.run(2);
    EXPECT_EQ(game.holderOf(nextCity), UNION_EVIL);
    EXPECT_EQ(unionInfo().flagInfoList.at(0).unionId, UNION_EVIL);
}

TEST(UnionWar, BotsThatEscortALadyStayAway) {
    WarGame game;
    // Must come before enter, because the bots join the player on entry. With them he would be one
    // of 5.
    for (server::Player* bot : game.server.bots()) bot->data.convoyLevel = 1;
    game.enter();
    EXPECT_EQ(game.countHere(UNION_JUSTIC), 1);  // the player
}

TEST(UnionWar, DeadEnemiesDefendTheNextCityToo) {
    WarGame game;
    game.enter();
    server::Play& war = *game.player.currentPlay();
    // At each stop all living enemies of the war are killed, not just those nearby. So the four
    // expected at the next stop can't be survivors, and the return to freeCity shows that it works
    // more than once.
    for (int city : {freeCity, nextCity, freeCity}) {
        server::travel(game.player, war.spot(city, "boss"));
        game.run(7);
        EXPECT_EQ(game.countHere(UNION_EVIL), 4) << city;
        for (server::Player* one : war.players()) {
            if (one->data.unionId == UNION_EVIL && !one->isDead()) hurt(*one, game.player, one->data.hp);
        }
    }
}

TEST(UnionWar, CallsRespawnAndResult) {
    WarGame game;
    game.enter();
    game.walkTo(freeCity);
    network().sendMsg(CS_GVG_CALL_UP{});
    game.run(8);
    ASSERT_EQ(unionInfo().callList.size(), 1u);
    EXPECT_EQ(unionInfo().callList[0].answerPlayerIdList.size(), 3u);
    // The player's own call is in callList, yet it isn't offered to him to answer.
    EXPECT_TRUE(unionInfo().getCallListExpectMyCall().empty());

    game.server.command("war call");
    game.run(0.5);
    ASSERT_EQ(unionInfo().getCallListExpectMyCall().size(), 1u);
    GvgCall call = unionInfo().getCallListExpectMyCall()[0];
    reqEnterUnionBattle(GvgEntry::call, call.callId);
    game.run(3);
    EXPECT_EQ(master().getCurMapId(), call.sceneId);

    game.server.command("die");
    game.run(0.4);
    network().isEnterGame = false;
    game.hand.tap("UnionDeadUI/unionlayer/unionhome");  // fails without a connection, and the player can tap again
    game.run(1);
    network().isEnterGame = true;
    game.hand.tap("UnionDeadUI/unionlayer/unionhome");
    game.run(3);
    EXPECT_FALSE(game.player.isDead());
    EXPECT_EQ(master().getCurMapId(), redHome);

    std::int64_t merits = game.player.data.jungong;
    // He is dead when the battle runs out, so its end also has to close the window of the dead.
    game.server.command("die");
    game.server.command("skip 600");
    game.run(1);
    // The play is over but still holds the player; he leaves it with the exit button below.
    EXPECT_TRUE(game.player.currentPlay()->isOver());
    EXPECT_FALSE(uiManager().isUIOpened(Screen::UnionDeadUI));
    EXPECT_GE(game.player.data.jungong, merits);
    EXPECT_EQ(std::ranges::count(unionInfo().campTaskArr, GvgCampTaskState::open, &GvgCampTask::state), 0);
    game.hand.tap("UnionResultUI/exit/btExit");
    game.run(3);
    EXPECT_FALSE(game.player.currentPlay());
    EXPECT_FALSE(uiManager().isUIOpened(Screen::UnionBattleTrackUI));

    // After the war the cities of the player's faction pay him.
    auto award = [&] { return unionInfo().getUnionCityInfoBySceneId(10304)->awardState; };
    EXPECT_EQ(award(), CityAward::get);
    network().sendMsg(CS_GVG_SEIZE_AWARD{10304});
    game.run(0.3);
    // The claim has no effect yet. The same message succeeds at the end of this test, after the
    // activity has ended.
    EXPECT_EQ(award(), CityAward::get);

    game.enter();
    game.server.command("war call");
    game.run(0.5);
    EXPECT_GT(unionInfo().getCallListExpectMyCall().at(0).callId, call.callId)
        << "an old link in the chat would lead there";
    network().sendMsg(CS_GVG_LEAVE_MAP{});
    game.run(3);
    game.server.command("activity end");
    game.run(1.5);  // the war ends at 23:59:59, so a new day begins
    // The second claim must not disturb the state that the first one left.
    for (int i = 0; i < 2; ++i) network().sendMsg(CS_GVG_SEIZE_AWARD{10304});
    game.run(0.3);
    EXPECT_EQ(award(), CityAward::got);
}

TEST(UnionWar, TaskAwardsAreOfferedDuringTheWar) {
    WarGame game;
    game.enter();
    // A chat deed in the faction's channel is what hearTalk counts for TASK_TALK, so no real
    // message has to be sent.
    server::did(game.player, {server::Did::chat, int(ServerChannel::faction)});
    auto isOffered = [] { return uiManager().isUIOpened(Screen::AchieveGetUI); };
    EXPECT_TRUE(game.until(isOffered, 5));
    game.run(8);
    EXPECT_FALSE(isOffered());
    // State 1 means that the id is in tasksPaid. The test sends no claim itself, so the window
    // must have done it before it closed.
    EXPECT_EQ(std::ranges::find(unionInfo().personlTaskArr, 6, &GvgPersonalTask::id)->state, 1)
        << "no award was claimed";
}

TEST(UnionWar, TheDaysPlaceIsPaidTheNextDay) {
    // Returns what a claim of the day's place brought, as one sum; 0 means nothing was paid. An
    // award can be things or currencies, so the bag is emptied first and whatever is in it
    // afterwards counts as gain.
    auto take = [](WarGame& game) {
        server::emptyBag(game.player);
        std::int64_t before = game.player.data.bindGold + game.player.data.fame + game.player.data.jungong;
        network().sendMsg(CS_GVG_DRAW_AWARD{GvgAwardKind::rank, 0});
        game.run(0.3);
        std::int64_t things = std::ssize(server::unitsOf(game.player, BagType::BAG));
        return things + game.player.data.bindGold + game.player.data.fame + game.player.data.jungong - before;
    };
    WarGame game;
    server::did(*game.server.bots().front(), {server::Did::warScore, 0, 200});
    game.enter();
    server::did(game.player, {server::Did::warScore, 0, 300});
    network().sendMsg(CS_GVG_LEAVE_MAP{});
    game.run(3);
    EXPECT_EQ(take(game), 0) << "others may still overtake him";

    // The bot's points add up to 200 + 200 = 400 against the player's 300. He was ahead at his
    // first claim, but ends the day behind one better player, so his place is 1 + 1 = 2.
    server::did(*game.server.bots().front(), {server::Did::warScore, 0, 200});
    game.enter();
    game.server.command("activity end");
    game.run(0.5);
    ASSERT_TRUE(uiManager().isUIOpened(Screen::UnionResultUI));
    EXPECT_EQ(take(game), 0);
    game.hand.tap("UnionResultUI/award/btnAward");
    game.run(65);
    EXPECT_FALSE(game.player.currentPlay());
    EXPECT_TRUE(uiManager().isUIOpened(Screen::UnionTaskWindowUI)) << "he reads on, though he is sent home";
    EXPECT_EQ(unionInfo().ranknum, 2);
    // The new day has moved his place to duePlace, which makes it payable. The first claim sets
    // isPlacePaid, so the next one brings nothing.
    EXPECT_GT(take(game), 0);
    EXPECT_EQ(take(game), 0);
}

// Uses the item as a client does, by the id of its unit in the bag, so it has to be given first. A
// second call takes the player back to his former faction.
static void changeFaction(TestHud& game) {
    game.player.set(UPDATE_GUILID_ID, 0);
    server::giveItem(game.player, ITEM_CHANGE_CAMP, 1, BagSource::GM);
    const std::vector<BagUnit>& bag = server::unitsOf(game.player, BagType::BAG);
    game.player.ask(CS_USE_BY_ID{std::ranges::find(bag, ITEM_CHANGE_CAMP, &BagUnit::itemTId)->itemId, 1});
    game.run(0.5);
}

TEST(UnionWar, ChangingTheFactionPaysOldTasksButNotTheNewFactions) {
    constexpr int textMail = 50160021;
    WarGame game;
    game.enter();
    server::did(game.player, {server::Did::warScore, 0, 100});
    // campTasks hides finished tasks from players whose WarAwards::score is 0. This call copies
    // the score there from the tally.
    server::updateScoreAwards(game.player);
    // holding cities completes some tasks of each faction
    for (int i = 0; i < 12; ++i) server::renewCampTasks(game.server);
    network().sendMsg(CS_GVG_LEAVE_MAP{});
    game.run(3);
    auto done = [] { return std::ranges::count(unionInfo().campTaskArr, GvgCampTaskState::done, &GvgCampTask::state); };
    ASSERT_GT(done(), 0);
    changeFaction(game);
    ASSERT_EQ(master().attributes().unionId, UNION_EVIL);
    // One mail holds the awards of all finished tasks. The new faction's earlier tasks stay
    // hidden, as their indexes don't exceed lastCampTaskBefore.
    EXPECT_EQ(game.mailed(textMail).size(), 1u);
    EXPECT_EQ(done(), 0);
}

TEST(UnionWar, ChangingTheFactionEndsThePostAndGivesNoSecondCityAwards) {
    WarGame game;
    server::did(game.player, {server::Did::warScore, 0, 100});
    game.server.command("skip 86400");  // now he is an officer
    // Also refreshes the cities' award states, so call it after each change and before
    // checkHasCitySeizeAward. It asks about UNION_JUSTIC even while the player is on the other
    // side.
    auto isOfficer = [&] {
        network().sendMsg(CS_GVG_UNION_JOBS{UNION_JUSTIC});
        network().sendMsg(CS_GVG_SEIZE_INFO{});
        game.run(0.5);
        return contains(unionInfo().unionJobArr[UNION_JUSTIC], game.player.id, &GvgOfficer::playerid);
    };
    EXPECT_TRUE(isOfficer());
    EXPECT_TRUE(unionInfo().checkHasCitySeizeAward());
    changeFaction(game);
    EXPECT_FALSE(isOfficer());
    EXPECT_FALSE(unionInfo().checkHasCitySeizeAward());
    // The awards must vanish without being marked as claimed, or he couldn't get them after his
    // return.
    EXPECT_EQ(std::ranges::count(unionInfo().unionBattleInfo, CityAward::got, &GvgCity::awardState), 0)
        << "none was claimed";
    changeFaction(game);
    EXPECT_TRUE(isOfficer());
    EXPECT_TRUE(unionInfo().checkHasCitySeizeAward());
}

TEST(UnionWar, CityAwardsOfTheFirstDayAreMailedEvenAfterAChangeOfFaction) {
    constexpr int textMail = 50160025;
    TestHud game(46);
    game.player.ask(CS_SELECT_CAMP{CampChoice::justice});
    changeFaction(game);
    ASSERT_EQ(master().attributes().unionId, UNION_EVIL);
    game.server.command("skip 86400");
    game.run(0.5);
    EXPECT_EQ(game.mailed(textMail).size(), 1u);
}

TEST(UnionWar, FactionTasksAreMailedIfThePlayerMissesTheNextDaysBattle) {
    constexpr int textMail = 50160021;
    WarGame game;
    game.enter();
    server::did(game.player, {server::Did::warScore, 0, 1});  // too little for an award by score
    server::updateScoreAwards(game.player);
    // Each call closes the tasks of the one before, so 12 calls settle at least 11 rounds. Each
    // round has an even chance of a task to hold a city: if there is always one to choose, 11
    // rounds without it happen once in 2048.
    for (int i = 0; i < 12; ++i) server::renewCampTasks(game.server);
    network().sendMsg(CS_GVG_LEAVE_MAP{});
    game.run(3);
    ASSERT_GT(std::ranges::count(unionInfo().campTaskArr, GvgCampTaskState::done, &GvgCampTask::state), 0);
    // He must be offline when the day changes, or the new day would settle his awards at once.
    game.returnToTitle();
    game.run(1);
    game.server.skip(24 * 3600);
    // The first call finds tasks of another day, mails their awards and clears them. The second
    // finds today's and mails nothing. At login the old tasks are gone, so no second mail follows.
    for (int i = 0; i < 2; ++i) server::renewCampTasks(game.server);  // as in another player's battle
    game.logIn();
    game.run(1);
    EXPECT_EQ(game.mailed(textMail).size(), 1u);
}

TEST(UnionWar, TheResultIsShownAtHomeAfterADisconnect) {
    WarGame game;
    game.enter();
    game.returnToTitle();
    game.run(610);
    game.logIn();
    EXPECT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::UnionResultUI); }));
    EXPECT_FALSE(game.player.currentPlay());
}

TEST(UnionWar, TheResultIsShownAfterAnInterruptedConnection) {
    WarGame game;
    game.logIn();
    game.enter();
    game.run(590);
    // renewCampTasks caps the time of tasks at the battle's end: with 60 seconds left, a task of
    // 180 would otherwise run 120 seconds too long.
    EXPECT_LE(unionInfo().campTaskArr.at(0).time.seconds, game.player.currentPlay()->endTime);
    // The battle ends within these 20 seconds, so the client misses the news and has to learn the
    // result once it is connected again.
    game.server.switches.blackout = 20;
    game.run(22);
    EXPECT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::UnionResultUI); }));
}

TEST(UnionWar, EarningsArePaidAfterARestart) {
    TempFolder folder;
    std::int64_t before = 0;
    {
        WarGame game(UNION_JUSTIC, folder / "players.db");
        game.enter();
        before = game.player.data.prestige;
        auto& battle = *game.player.in<server::UnionWar>();
        std::vector<server::Player*> warriors = battle.players();
        // Reports the kill directly, so the test doesn't depend on how a fight goes.
        battle.onKill(**std::ranges::find_if(warriors, &server::Player::isBot), game.player);
        game.run(16);  // fights are saved every fifteen seconds
        EXPECT_GT(unionInfo().unionPlayerInfo->score, 0);
    }
    TestHud game(60, folder / "players.db");
    EXPECT_GT(game.player.data.prestige, before);
    // Moves past the times of the saved tasks. No battle is left to close them, so campTasks has
    // to drop the open ones by their time.
    game.server.command("skip 600");
    network().sendMsg(CS_GVG_AWARD_PANEL{});
    game.run(0.5);
    EXPECT_EQ(std::ranges::count(unionInfo().campTaskArr, GvgCampTaskState::open, &GvgCampTask::state), 0);
}

TEST(UnionWar, ACallsWindowClosesWhenItsPriceChanges) {
    WarGame game;
    game.enter();
    uiManager().closeWindows();
    game.player.set(UPDATE_GOLD, 5000);
    openCallUI();
    game.run(1);
    ASSERT_TRUE(uiManager().isUIOpened(Screen::UnionCallUI));
    // Sent past the open window, which still shows the old price.
    network().sendMsg(CS_GVG_CALL_UP{});  // an earlier call arrives late, and changes the price
    game.run(1);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::UnionCallUI));
}

TEST(UnionWar, CallsThatNobodyCanAnswerCostNothing) {
    WarGame game;
    game.enter();
    game.walkTo(freeCity);
    game.player.set(UPDATE_GOLD, 5000);
    std::vector<std::int64_t> gold;
    // Notes the gold before each call. The first one must cost something; by the fourth nobody is
    // left to answer, so the gold after the loop equals gold[3].
    for (int i = 0; i < 4; ++i) {
        gold.push_back(game.player.data.gold);
        network().sendMsg(CS_GVG_CALL_UP{});
        game.run(8);
    }
    EXPECT_GT(gold[0], gold[1]);
    EXPECT_EQ(gold[3], game.player.data.gold);
}

TEST(UnionWar, AutoFightReturnsToTheCityOfTheLastDeath) {
    WarGame game;
    game.enter();
    onHook().startHookByCondition();
    game.run(1);
    uiManager().openUI(Screen::UnionTaskWindowUI);
    game.run(20);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::UnionTaskWindowUI)) << "it closed when the map changed";
    uiManager().closeWindows();
    EXPECT_TRUE(game.until([] { return master().getCurMapId() == freeCity; }, 60));
    game.run(1);
    EXPECT_TRUE(contains(OnHookController::getTargetTypeList(), HookTarget{ObjectType::Player}));
    constexpr std::int64_t left = 400'000'000;
    // Gives the bosses so much hp that they outlast the fight. If the client later reads more than
    // 200,000,000, the boss he left is still there and no new one has replaced it.
    for (server::Monster* boss : game.player.currentPlay()->livingMonsters()) {
        boss->data.maxHp = 2 * left;
        boss->data.hp = left;
    }
    game.server.command("die");
    game.run(0.4);
    game.hand.tap("UnionDeadUI/unionlayer/unionhome");
    game.run(3);
    EXPECT_EQ(master().getCurMapId(), redHome);
    EXPECT_TRUE(game.until([] { return master().getCurMapId() == freeCity; }, 60));
    EXPECT_TRUE(onHook().getIsAutoBattle());
    game.run(1);
    EXPECT_GT(unionInfo().unionSceneBossInfo.bossHP, left / 2) << "another boss stood there";
}

TEST(UnionWar, AutoFightTakesNoWayThroughTheEnemysHome) {
    constexpr int here = 10311, target = 10313;  // both are beside that home
    WarGame game;
    game.enter();
    // Leaves the target as the one city in the enemy's hands; the shortcut to it would lead
    // through blueHome.
    for (int city : server::warMaps()) server::setOwner(game.server, city, city == target ? UNION_EVIL : UNION_JUSTIC);
    server::travel(game.player, game.player.currentPlay()->spot(here, "boss"));
    game.run(3);
    const SceneExit& refused = *SceneGraphVo::getPortal(here, blueHome);
    Vec2 way = onHookModel().monsterPointList.at(target).point;
    // The client's next point on the way to the target must lie well away from the exit into
    // blueHome.
    EXPECT_GT((way - Vec2{refused.posx, refused.posy}).length(), 100);
}

TEST(UnionWar, EntryIsRefusedWithoutAFactionOrACall) {
    WarGame game(UNION_NONE);
    int home = master().getCurMapId();
    // Asks to enter and tells whether the player is outside the war afterwards. The 5 is the id of
    // a call that doesn't exist.
    auto isRefused = [&](GvgEntry type) {
        game.player.ask(CS_GVG_APPLY_ENTER{type, 5});
        game.run(0.5);
        return game.player.currentPlay() == nullptr;
    };
    EXPECT_TRUE(isRefused(GvgEntry::war));
    game.player.set(UPDATE_ATTRIB_UNION, UNION_EVIL);
    EXPECT_TRUE(isRefused(GvgEntry::call));
    EXPECT_EQ(master().getCurMapId(), home);

    EXPECT_FALSE(isRefused(GvgEntry::war));
    game.run(3);
    EXPECT_EQ(master().getCurMapId(), blueHome);
    isRefused(GvgEntry::war);  // players who are in the war can't enter again
    game.run(2);
    // Still 5: the repeated request must not bring a second escort.
    EXPECT_EQ(game.countHere(UNION_EVIL), 5);
    game.server.command("activity end");
    game.run(70);
    EXPECT_FALSE(game.player.currentPlay());
    EXPECT_TRUE(isRefused(GvgEntry::war));
}

/*
 * Plays the activity through with a client and a server together, running time forward until a
 * state is reached or a limit in seconds has passed. The tests take a player from the hall to the
 * boxes and check what auto-fight, the panel and the countdown do there. Then they interrupt him
 * with a reconnect, a fight, a duel, a cancelled trip or the end of the activity. Some messages
 * are handed to the client directly, which changes what it shows but not what the server has
 * counted.
 */
#include "core/scene/MainScene.h"
#include "core/ui/ListView.h"
#include "core/utils/Lang.h"
#include "core/utils/SharedTexts.h"
#include "modules/arena/Arena.h"
#include "modules/arena/ArenaDefine.h"
#include "modules/bag/BagServer.h"
#include "modules/bag/BagWindow.h"
#include "modules/battleScene/TestHud.h"
#include "modules/dup/Dup.h"
#include "modules/heavenBox/HeavenBox.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallDefine.h"
#include "protocol/ArenaProtocol.h"
#include "protocol/HeavenBoxProtocol.h"
#include "server/Awards.h"
#include "server/Monster.h"
#include "server/Place.h"

static const std::string panel = "layLeftMid/HeavenBoxUI/mainUI/pan/";

// Looks in both cells of each row for this caption and returns the path of the cell, ready for a
// tap; empty if no row shows it. Searching by caption keeps the test independent of the order of
// the list.
static std::string dailyCell(TestHud& game, std::string_view caption) {
    auto& list = dynamic_cast<ListView&>(game.hand.find("PlayHallUI/page:daily/sysList"));
    for (const Ref<DisplayObject>& item : list.getItems()) {
        for (const char* cell : {"/cell1", "/cell2"}) {
            std::string path = "PlayHallUI/page:daily/sysList/inner/" + item->getName() + cell;
            if (game.text(path + "/name") == caption) return path;
        }
    }
    return "";
}

TEST(HeavenBox, TheHallLeadsToTheBoxesAndTheLastOneBringsAGift) {
    InNewerWorld world;
    TestHud game(60);
    game.logIn();
    game.begin(ACTIVITY_ID::HEAVENBOX);
    game.run(1);
    uiManager().openUI(Screen::PlayHallUI, "daily");
    game.run(1.5);
    game.hand.tap(dailyCell(game, "天降宝箱"));
    game.run(0.5);
    game.hand.tap("HeavenBoxHallWindowUI/page:page/btnFight");
    ASSERT_TRUE(game.untilOn(103, 200));
    // No further tap is made, so the count can reach 1 only if the trip itself leads on to opening
    // boxes.
    ASSERT_TRUE(game.until([&] { return game.read(panel + "rtRewardGetInfo") == lang(84004, "1/10"); }, 90));
    EXPECT_FALSE(game.shows("lefttask"));

    game.server.dropAll();
    ASSERT_TRUE(game.until([] { return HeavenBoxInterface::checkCompleted(); }, 200));
    game.run(0.5);
    // This auto-fight was started for the boxes, so it ends with the last of them.
    EXPECT_FALSE(onHook().getIsAutoBattle());
    // the sword pool's new level is shown first
    EXPECT_TRUE(game.until([] { return uiManager().isUIOpened("ItemAwardUI"); }));
    // The panel gives way one second after the count is full, so by now the quests must be back in
    // its place.
    game.run(2);
    EXPECT_TRUE(game.shows("lefttask") && !game.shows("layLeftMid/HeavenBoxUI/mainUI"));

    // Auto-fight ignores the remaining boxes.
    uiManager().closeUI("ItemAwardUI");
    onHook().startHookByCondition();
    game.run(8);
    EXPECT_TRUE(onHook().getIsAutoBattle());

    // After a reconnect on another map the count is still known, and no free flight is used up.
    game.goTo(101, {1500, 900});
    game.reconnect();
    game.run(2);
    EXPECT_TRUE(HeavenBoxInterface::checkCompleted());
    HeavenBoxInterface::gotoHeavenBox();
    EXPECT_EQ(game.said().back(), lang(HeavenBoxDefine::textEnough));
    // Here the timeout is the wanted result: five seconds pass and he hasn't arrived in the
    // capital.
    EXPECT_FALSE(game.untilOn(103, 5));
}

TEST(HeavenBox, ThePanelStaysWhileThereIsSomethingToOpenHere) {
    TestHud game(60);
    game.logIn();
    auto hasPanel = [] { return BattleUIInterface::getLayLeftMidUILoad(HeavenBoxDefine::HEAVEN_BOX_UI_NAME); };
    game.begin(ACTIVITY_ID::HEAVENBOX2);
    game.run(1);
    EXPECT_FALSE(hasPanel());  // the player is on another map
    game.goTo(103, {1800, 1280});
    EXPECT_TRUE(hasPanel());
    // A time already past means that the boxes fall now, so the client only says so. The next
    // message lies 8 seconds ahead and opens the countdown.
    game.receive(SC_CHEST_REFRESH{game.server.now() - 1});
    EXPECT_EQ(game.said().back(), lang(6033));
    game.receive(SC_CHEST_REFRESH{game.server.now() + 8});
    // Asks whether the countdown is visible, not whether it is open: under a presentation or a
    // window it stays open and is only hidden. The result of getOpenedUI is used at once, so call
    // this only while the countdown is open.
    auto isCounting = [] { return uiManager().getOpenedUI(Screen::DupCDUI)->isVisible(); };
    EXPECT_TRUE(isCounting());
    uiManager().openUI("DressGetUI", {});
    game.run(0.5);
    ASSERT_EQ(uiManager().foreground(), Foreground::presentation);
    EXPECT_FALSE(isCounting());
    uiManager().closeUI("DressGetUI");
    game.run(0.5);
    EXPECT_TRUE(isCounting());
    uiManager().openUI(Screen::BagUI, "ALL");
    game.run(0.5);
    EXPECT_FALSE(isCounting()) << "it would cover the open window";
    server::grant(game.player, {{HeavenBoxDefine::HEAVEN_BOX_ITEM_TID}}, BagSource::OTHER);
    game.run(0.1);
    // Only the client gets this count; the server's own record stays at 0.
    game.receive(SC_DROP_BOX_INFO{1, 10});
    EXPECT_FALSE(mainScene().getChild("_bagIcon")) << "no icon flies to the bag over an open window";
    uiManager().closeUI("BagUI");
    game.run(0.5);
    EXPECT_TRUE(isCounting());

    game.reconnect();  // after a reconnect the server sends the progress again
    game.run(2);
    EXPECT_TRUE(hasPanel());
    // Seeing 0 instead of the 1 from the message above shows that the reconnect really brought the
    // server's count.
    EXPECT_EQ(game.read(panel + "rtRewardGetInfo"), lang(84004, "0/10"));
    game.server.command("activity end");
    game.run(0.5);
    EXPECT_FALSE(hasPanel());
    EXPECT_TRUE(game.shows("lefttask"));
    HeavenBoxInterface::gotoHeavenBox();
    EXPECT_EQ(game.said(), list(lang(71659)));
}

TEST(HeavenBox, AutoFightGoesOnWhenAllBoxesAreOpened) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::HEAVENBOX);
    game.goTo(103, {1800, 1280});
    onHook().startHookByCondition();
    game.run(1);
    ASSERT_TRUE(onHook().getIsAutoBattle());
    // The message tells the client that he has opened his boxes. This auto-fight was started for
    // monsters in general, so unlike one started for the boxes it must go on.
    game.receive(SC_CHEST_ERROR{CHEST_ERROR_ENOUGH});
    EXPECT_TRUE(onHook().getIsAutoBattle());
}

TEST(HeavenBox, AutoFightLeavesTheBoxesAloneBelowTheirLevel) {
    // 34 is the lowest level that may take part. After ten seconds beside the boxes the player of
    // level 33 must have nothing from them, and the one of level 34 at least one item.
    for (int level : {33, 34}) {
        TestHud game;
        game.player.setLevel(level);
        game.begin(ACTIVITY_ID::HEAVENBOX);
        game.goTo(103, {430, 1270});
        onHook().startHookByCondition();
        game.run(10);
        EXPECT_EQ(server::countItem(game.player, HeavenBoxDefine::HEAVEN_BOX_ITEM_TID) > 0, level == 34);
        // Auto-fight has to pass over the boxes silently: a message about the level is for a
        // player who tries by himself.
        EXPECT_EQ(std::ranges::count(game.said(), lang(texts::opensAtLevel, 34)), 0);
    }
}

TEST(HeavenBox, BetweenTwoFallsThePlayerWaitsAndAttacksNobody) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::HEAVENBOX);
    game.goTo(103, {1800, 1280});
    HeavenBoxInterface::enterHeavenBoxPlace(HeavenBoxDefine::PLACE_ID_A);
    ASSERT_TRUE(game.until([] { return onHook().getIsAutoBattle(); }, 60));
    server::Place& town = *game.player.where().place;
    // Emptying the town by hand brings about the wait between two falls without anyone having to
    // open every box.
    for (server::Actor* actor : town.actors()) {
        auto* thing = actor->monster();
        if (thing && thing->row.id == HeavenBoxDefine::HEAVEN_BOX_TID) thing->remove();
    }
    // Gives him time to come to rest, so that a change of position in the next ten seconds would
    // mean that he went after something.
    game.run(3);
    Vec2 here = game.here();
    game.run(10);
    EXPECT_EQ(game.here(), here);
    EXPECT_TRUE(onHook().getIsAutoBattle());

    game.player.send(SC_CHEST_REFRESH{game.server.now() + 30});
    game.run(0.5);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::DupCDUI));
    game.server.command("activity end");
    game.run(1);
    EXPECT_FALSE(onHook().getIsAutoBattle());
    EXPECT_FALSE(uiManager().isUIOpened(Screen::DupCDUI)) << "nothing more falls";
}

// The same trip is made in both worlds, since leaving a fight has to work in each.
template <class World> static void leaveAFightForTheBoxes() {
    World world;
    TestHud game(60);
    game.begin(ACTIVITY_ID::HEAVENBOX);
    game.goTo(103, {1300, 1270});
    ActorId enemy = game.spawn(1201, {60, 0});
    // With a billion hit points the enemy outlives the test, so there is always a fight that
    // auto-fight could go back to.
    game.monster(enemy)->data.hp = game.monster(enemy)->data.maxHp = 1'000'000'000;
    onHook().startOnHook();
    ASSERT_TRUE(game.until([&] { return sceneProxy().getPlayerTargetId() == enemy; }, 5));
    HeavenBoxInterface::enterHeavenBoxPlace(HeavenBoxDefine::PLACE_ID_A);
    // The fight is at about x 1300 and the boxes of place A lie below 700, so x alone tells where
    // he is.
    auto isAtTheBoxes = [&] { return game.here().x < 700; };
    ASSERT_TRUE(game.until(isAtTheBoxes, 30));
    EXPECT_FALSE(game.until([&] { return !isAtTheBoxes(); }, 10)) << "he has gone back to his enemy";
}

TEST(HeavenBox, ThePlayerStaysAtTheBoxesAfterLeavingAFightForThem) {
    leaveAFightForTheBoxes<InNewerWorld>();
    leaveAFightForTheBoxes<InEarlierWorld>();
}

TEST(HeavenBox, AfterADuelOpeningBoxesGoesOnUnlessTheActivityHasEnded) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::HEAVENBOX);
    game.goTo(103, {1800, 1280});
    // The order matters: the second round ends the activity, which the first still needs.
    for (bool isOver : {false, true}) {
        HeavenBoxInterface::enterHeavenBoxPlace(HeavenBoxDefine::PLACE_ID_A);
        ASSERT_TRUE(game.until([] { return onHook().getIsAutoBattle(); }, 60));
        Arena::openArenaUI();
        game.run(1);
        game.hand.tap("ArenaWindowUI/page:page/rival1/challeng");
        ASSERT_TRUE(game.untilOn(ArenaDefine::ARENA_MAP_ID, 5));
        // It ends while he is on the arena's map, so the client has to notice on his return that
        // there is nothing to go on with.
        if (isOver) game.server.command("activity end");
        game.run(1);
        network().sendMsg(CS_ARENA_LEAVE{});
        ASSERT_TRUE(game.untilOn(103, 5));
        game.run(3);
        EXPECT_EQ(onHook().getIsAutoBattle(), !isOver);
        // Auto-fight alone could be aimed at any monster, so the first target has to be a box.
        if (!isOver) EXPECT_EQ(onHook().getTargets().front().configId, HeavenBoxDefine::HEAVEN_BOX_TID);
        uiManager().closeWindows();
    }
}

// Without free flights the player walks, and can turn back.
TEST(HeavenBox, ACancelledTripIsNotResumedLater) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::HEAVENBOX);
    game.player.set(UPDATE_VIP, 0);
    game.player.set(UPDATE_FLY_LEFT_COUNT, 0);
    game.run(1);
    HeavenBoxInterface::gotoHeavenBox();
    game.run(0.5);
    ASSERT_TRUE(sceneProxy().playerIsAutoFindPath());
    for (int tap = 0; tap < 2; ++tap) game.tapGround(game.here() + Vec2{60, 0});  // the first tap only shows a warning
    game.run(2);
    ASSERT_FALSE(sceneProxy().playerIsAutoFindPath());
    // Now he comes to the capital by other means. A trip that was still remembered would send him
    // on to a place and start auto-fight there.
    game.goTo(103, {1800, 1140});
    game.run(5);
    EXPECT_FALSE(sceneProxy().playerIsAutoFindPath() || onHook().getIsAutoBattle());
}

/*
 * Drives the main player of the earlier world in a simulated game and checks how he walks, jumps,
 * rides and talks. Most tests give an order by sceneProxy(), a tap or a server command, let time
 * pass with game.run() or game.until(), and then look at his place, his state or the events heard.
 * The order of the steps counts: a walk, jump or stun must still be under way when the next order
 * comes. ASSERT lines check such preconditions, so that a test can't pass for the wrong reason.
 */
#include "core/SystemEvents.h"
#include "core/managers/TextureCache.h"
#include "core/utils/Lang.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "platform/base/Change.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/earlier/mainPlayer/PlayerManager.h"
#include "qkgame/earlier/map/Npc.h"
#include "qkgame/earlier/tests/EarlierWorldPlay.h"
#include "qkgame/view/scene/MainPlayerEvents.h"
#include "qkgame/view/scene/tests/Heard.h"

namespace earlier {

TEST_F(EarlierWorldPlay, AChangeOfMapByTheServerEndsAnAutomaticWalk) {
    // The goal is 900 away, so he is still on his way when the map changes.
    sceneProxy().playerMoveTo({}, game.here() + Vec2{900, 0});
    EXPECT_TRUE(sceneProxy().playerIsAutoFindPath());
    game.goTo(103, {1500, 1100});
    EXPECT_FALSE(sceneProxy().playerIsAutoFindPath());
}

TEST_F(EarlierWorldPlay, ATouchOfTheJoysticksMiddleEndsAnAutomaticWalk) {
    sceneProxy().playerMoveTo({}, game.here() + Vec2{900, 0});
    game.run(0.5);
    // The stick is released without having been pushed, which is what a touch of its middle
    // amounts to.
    sceneProxy().playerRockerStand();
    EXPECT_TRUE(sceneProxy().getPlayerIsWait());
    EXPECT_FALSE(sceneProxy().playerIsAutoFindPath());
}

TEST_F(EarlierWorldPlay, PicturesKeptDuringADungeonAreReleasedAfterAReconnect) {
    game.logIn();
    // The names are copied while the first map is shown, as the test leaves that map later.
    std::vector<std::string> ground = battleScene()->getMap().getBlockFiles();
    ASSERT_FALSE(ground.empty());
    // Each call first drops the temporary textures. A picture that is still found is therefore
    // held for another reason.
    auto isKept = [&ground] {
        textureCache().removeAllTempTexture();
        return std::ranges::any_of(ground, [](const std::string& file) { return textureCache().getTexture(file); });
    };
    game.server.command("dup 100");
    game.run(8);
    ASSERT_EQ(sceneModel().getCurSceneId(), 2050);
    EXPECT_TRUE(isKept());
    game.reconnect();
    game.run(2);
    ASSERT_EQ(sceneModel().getCurSceneId(), 2050);
    // Leaving the dungeon after the reconnect is the moment that counts: from here on nothing may
    // hold the first map's pictures.
    game.goTo(103, {1500, 900});
    EXPECT_FALSE(isKept());
}

// If the player stands beyond the NPC's point for talks, he must come nearer first.
TEST_F(EarlierWorldPlay, ANpcCanBeTalkedToFromAnyDistance) {
    constexpr int herbalist = 8001;
    const SceneNpc& npc = SceneModel::getNpcConfig(TestWorld::village, herbalist);
    // The vector from the NPC to its point for talks gives only the direction. Were it 100 long,
    // an `away` of 250 would scale it by 2.5 and put the player 150 beyond that point.
    Vec2 npcAt{npc.posx, npc.posy}, aside = Vec2{npc.talkx, npc.talky} - npcAt;
    for (float away : {20.f, 87.f, 95.f, 152.f, 155.f, 250.f}) {
        game.goTo(TestWorld::village, npcAt + aside * (away / aside.length()));
        game.run(1);
        // A new listener in each round starts from a count of 0, and it exists before the order,
        // so it also hears an event that is sent at once.
        Heard<Event::NPCClicked> talk;
        sceneProxy().talkNpc({}, herbalist);
        EXPECT_TRUE(game.until([&] { return talk.count > 0; }, 5)) << away;
    }
}

TEST_F(EarlierWorldPlay, ABystanderInFrontOfAnNpcLetsTapsThrough) {
    constexpr int herbalist = 8001;
    const SceneNpc& npc = SceneModel::getNpcConfig(TestWorld::village, herbalist);
    game.goTo(TestWorld::village, {npc.talkx, npc.talky});
    game.run(1);
    Control& npcFigure = *battleScene()->getMap().getNpc(herbalist);
    // meet() takes a place relative to the player, so his own position is subtracted. The
    // bystander gets a y that is 3 less than the NPC's.
    meet(1, npcFigure.getPosition() - Vec2{0, 3} - game.here());
    game.run(1);
    ASSERT_TRUE(shownHero(1));
    Heard<Event::NPCClicked> talk;
    // The tap is 40 from the NPC's point and about 43 from the bystander's, so it falls on both
    // figures.
    game.tapGround(npcFigure.getPosition() + Vec2{0, 40});
    EXPECT_TRUE(game.until([&] { return talk.count > 0; }, 5));
}

TEST_F(EarlierWorldPlay, ATapOnAnNpcOfTheLastMapDoesNothing) {
    Vec2 npcAt = battleScene()->getMap().getNpc(8006)->getPosition();
    // Only the record changes here, as in SceneModel::noteNextMap(). The old map and its NPCs are
    // still on the screen.
    master().attributes().mapId = 103;  // the player's record names the next map before the change itself
    game.tapGround(npcAt + Vec2{0, 40});
    // Not even a walk towards the NPC may begin.
    EXPECT_TRUE(sceneProxy().getPlayerIsWait());
}

TEST_F(EarlierWorldPlay, TheJoystickCanLeadThroughAnExit) {
    // The test relies on the village having an exit to map 103.
    const SceneExit& exit = *std::ranges::find(conf::scene().at(TestWorld::village).exits, 103, &SceneExit::sid);
    game.goTo(TestWorld::village, {exit.posx - 200, exit.posy});
    EXPECT_TRUE(game.until([&] {
        // The goal is set anew at each check, 80 to the right of where he is by then, so he never
        // reaches it and runs on over the 200 units to the exit.
        sceneProxy().playerRockerMove(game.here() + Vec2{80, 0});
        return sceneModel().getCurSceneId() == 103;
    }, 10));
}

TEST_F(EarlierWorldPlay, ATapDuringAJumpCountsAfterTheLanding) {
    Vec2 goal = game.here() + Vec2{400, 50};
    // The first walk leads 500 beyond the tapped goal. If the tap were lost, he would end far
    // outside the 30 units allowed below.
    sceneProxy().playerMoveTo({}, goal + Vec2{500, 0});
    game.run(0.3);
    sceneProxy().playerDoJump();
    game.run(0.3);
    ASSERT_TRUE(mainPlayer().isJumping());
    game.tapGround(goal);
    game.run(4);
    EXPECT_LT(Math::distance(game.here(), goal), 30);  // not exact, as the map was scrolling when the ground was tapped
}

TEST_F(EarlierWorldPlay, AWalkOrderedDuringAJumpWaitsUntilTheJoystickIsReleased) {
    Vec2 from = game.here();
    auto pushLeft = [&] { sceneProxy().playerRockerMove(game.here() - Vec2{80, 0}); };
    // The stick is already pushed when the jump begins, and the jump goes the other way.
    pushLeft();
    mainPlayer().leapTo(from + Vec2{250, 0});
    game.run(0.2);
    bool isThere = false;
    sceneProxy().playerMoveTo({}, from + Vec2{300, 0}, {.onArrive = [&] { isThere = true; }});
    // He lands about 250 to the right of the start. To get left of it he must walk back, which
    // shows that the stick outranks the waiting order.
    ASSERT_TRUE(game.until([&] {
        pushLeft();
        return game.here().x < from.x;
    }, 5));
    // Only the release lets the order go on, and onArrive must still belong to it.
    sceneProxy().playerRockerStand();
    EXPECT_TRUE(game.until([&] { return isThere; }, 5));
}

// In front of a broad cliff no other jump is possible.
TEST_F(EarlierWorldPlay, AfterAJumpOnTheSpotThePlayerStands) {
    // The landing is his own place, so the jump covers no distance, but it must end all the same.
    mainPlayer().leapTo(game.here(), true);
    EXPECT_TRUE(game.untilIdle(3));
}

TEST_F(EarlierWorldPlay, AnOrderThatNeedsNoWalkEndsTheFormerWalk) {
    sceneProxy().playerMoveTo({}, game.here() + Vec2{900, 0}, {.fly = false});
    game.run(0.5);
    // He already stands within the radius of 100, so there is nothing to walk. The former goal
    // must be dropped nevertheless, or he would still be walking half a second later.
    sceneProxy().playerMoveTo({}, game.here(), {.radius = 100, .fly = false});
    game.run(0.5);
    EXPECT_TRUE(sceneProxy().getPlayerIsWait());
}

TEST_F(EarlierWorldPlay, AnOrderThatNeedsNoWalkShowsNoWalk) {
    Vec2 landing = game.here() + Vec2{300, 0};
    bool isThere = false;
    mainPlayer().leapTo(landing);
    game.run(0.2);
    // The order comes in mid-air and its goal is the landing, so he is within the radius as soon
    // as he lands.
    sceneProxy().playerMoveTo({}, landing, {.radius = 100, .onArrive = [&] { isThere = true; }});
    ASSERT_TRUE(game.until([&] { return isThere; }, 3));
    game.run(0.1);
    EXPECT_FALSE(mainPlayer().getIsAutoFindPath());
}

TEST_F(EarlierWorldPlay, AJumpThatEndsBesideTheGoalIsAnArrivalAndHeDoesNotArriveAgain) {
    Vec2 goal = game.here() + Vec2{300, 0};
    int arrivals = 0;
    sceneProxy().playerMoveTo({}, goal, {.onArrive = [&] { ++arrivals; }});
    game.run(0.2);
    // The jump ends 15 short of the goal. That counts as the arrival, although the order names no
    // radius.
    mainPlayer().leapTo(goal - Vec2{15, 0});
    ASSERT_TRUE(game.until([&] { return arrivals > 0; }, 3));
    // Another second gives a remainder of the walk the time to report a second arrival.
    game.run(1);
    EXPECT_EQ(arrivals, 1);
}

TEST_F(EarlierWorldPlay, TheEdgeOfASafeAreaShowsAtMostOneMessage) {
    Vec2 from{2069, 1125}, to{2230, 1206};
    game.goTo(103, from);
    int crossings = 0;
    // Samples the way in steps of 0.02. It is about 180 long, so neighbouring samples lie some 3.6
    // apart, and each pair that differs is one crossing of the edge.
    for (float part = 0; part < 1; part += 0.02f) {
        auto isSafe = [&](float way) { return battleScene()->getMap().isSafeGrid(from + (to - from) * way); };
        crossings += isSafe(part) != isSafe(part + 0.02f);
    }
    // With fewer crossings the way wouldn't run along the ragged edge, and one message would prove
    // nothing.
    ASSERT_GT(crossings, 2);
    // Messages from the arrival on the map must be gone before the counting starts.
    ASSERT_TRUE(game.until([&] { return game.said().empty(); }));
    game.tapGround(to);
    std::size_t max = 0;
    double end = client().timers.now() + 3;
    // Messages vanish again, so the highest number shown at once is recorded during 3 seconds. The
    // result of until() doesn't matter here.
    game.until([&] {
        max = std::max(max, game.said().size());
        return client().timers.now() > end;
    });
    EXPECT_EQ(game.here(), to);
    EXPECT_LE(max, 1u);
}

TEST_F(EarlierWorldPlay, ASafeAreaIsAnnouncedWhenTheWindowCloses) {
    constexpr int textEnters = 6020;
    Vec2 from{2069, 1125}, to{2230, 1206};
    game.goTo(103, from);
    auto isSafe = [](Vec2 at) { return battleScene()->getMap().isSafeGrid(at); };
    // Which end is safe depends on the map's data. The ends are swapped if necessary, so that he
    // always walks into the safe area.
    if (isSafe(from)) {
        std::swap(from, to);
        game.goTo(103, from);
    }
    ASSERT_TRUE(!isSafe(from) && isSafe(to));
    ASSERT_TRUE(game.until([&] { return game.said().empty(); }));
    game.tapGround(to);
    // The window opens right after the tap, so he crosses the edge while it covers the scene.
    uiManager().openUI("BagUI", {});
    game.run(3);
    EXPECT_EQ(game.here(), to);
    EXPECT_THAT(game.said(), testing::IsEmpty());
    uiManager().closeUI("BagUI");
    game.run(0.5);
    // Exactly one message is expected, the one for entering: it was held back, not lost.
    EXPECT_THAT(game.said(), testing::ElementsAre(lang(textEnters)));
}

// Its monsters live on both sides of the square.
TEST(EarlierWorldHunt, InTheCapitalDoesntRepeatThatTheSquareIsSafe) {
    constexpr int textEnters = 6020, textLeaves = 6021;
    // Declared before the game, so that it is in force when the world is built and until the world
    // is gone.
    InEarlierWorld setting;
    TestWorld game{60};
    game.goTo(103, {1800, 780});
    onHook().startOnHook(0);
    int crossings = 0;
    bool isSafe = false;
    // until() returns true as soon as one of the two texts is said, so success here means 40
    // seconds without either. The crossings are counted on the side.
    EXPECT_FALSE(game.until([&] {
        crossings += changeTo(isSafe, battleScene()->getMap().isSafeGrid(game.here()));
        return game.hasSaid(textEnters) || game.hasSaid(textLeaves);
    }, 40));
    // Without enough crossings the silence would prove nothing.
    EXPECT_GT(crossings, 4);
}

TEST_F(EarlierWorldPlay, AStopOrderAndALostConnectionEndAWalk) {
    // The parameter is `auto` because the two events have different types. His place is read right
    // after the event, so any further step in the next half second shows.
    auto stopsAt = [&](auto event) {
        sceneProxy().playerMoveTo(103, {1500, 900}, {});
        game.run(0.5);
        EXPECT_TRUE(mainPlayer().getIsAutoFindPath());
        eventBus().dispatch(event);
        Vec2 at = game.here();
        game.run(0.5);
        EXPECT_EQ(game.here(), at);
        EXPECT_FALSE(mainPlayer().getIsAutoFindPath());
    };
    stopsAt(Event::PlayerStopAutoPath{});
    // The server's idea of his place is compared too, while the connection still exists.
    EXPECT_LT(Math::distance(game.player.where().at, game.here()), 2) << "for the server he walks on";
    stopsAt(Event::Disconnect{});
}

TEST_F(EarlierWorldPlay, AfterADashIntoWaterThePlayerStandsOnHisMount) {
    constexpr Vec2 shore{2250, 590}, lake{2350, 590};
    game.player.set(UPDATE_RIDE_FIGURE, 10001);
    game.goTo(TestWorld::village, shore);
    // The dash covers 100 units, from land into the lake.
    PlayerManager::playerFastMove(lake, {});
    ASSERT_TRUE(game.untilIdle());
    game.run(0.2);
    EXPECT_TRUE(mainPlayer().getIsSwimState());
    EXPECT_EQ(sceneProxy().getPlayerRideState(), BattleDefine::ROLE_RIDE_STATE_STAND);
}

TEST_F(EarlierWorldPlay, AWalkContinuesAfterAStun) {
    Vec2 goal = game.here() + Vec2{400, 0};
    bool hasArrived = false;
    sceneProxy().playerMoveTo({}, goal, {.fly = false, .onArrive = [&] { hasArrived = true; }});
    game.run(0.3);
    mainPlayer().doDizzy();
    game.run(0.1);
    // Read a moment after the stun began, and compared exactly a second later.
    Vec2 stunnedAt = mainPlayer().getPosition();
    game.run(1);
    EXPECT_EQ(mainPlayer().getPosition(), stunnedAt);
    mainPlayer().stopDizzy();
    // No new order is given: the callback of the first one must still be called.
    EXPECT_TRUE(game.until([&] { return hasArrived; })) << "what he was going for is forgotten";
    EXPECT_LE(Math::distance(mainPlayer().getPosition(), goal), 40);
}

TEST_F(EarlierWorldPlay, ASwipeAcrossFiguresMountsOrDismounts) {
    using namespace BattleDefine;
    game.player.set(UPDATE_RIDE_FIGURE, 10001);
    game.run(1);
    // A figure near him makes sure that the swipe passes over something that a tap would select.
    game.spawn(1001, {0, 120});
    game.run(0.5);
    Vec2 onHim = sceneProxy().toWindow(mainPlayer().getPosition() + Vec2{0, 140});
    auto swipe = [&](float from, float to) {
        // The hand takes places as text, "x,y" in whole window units.
        auto place = [&](float rise) { return fmt::format("{},{}", int(onHim.x), int(onHim.y + rise)); };
        game.hand.drag(place(from), place(to));
        game.run(1);
    };
    // The same stretch is swiped in both directions: from -130 to 0 he mounts, from 0 to -130 he
    // dismounts.
    swipe(-130, 0);
    EXPECT_EQ(sceneProxy().getPlayerRideState(), ROLE_RIDE_STATE_UP);
    swipe(0, -130);
    EXPECT_EQ(sceneProxy().getPlayerRideState(), ROLE_RIDE_STATE_DOWN);
    // A swipe that was also taken for a tap would have left a target selected.
    EXPECT_EQ(sceneProxy().getPlayerTargetId(), ActorId::None);
}

TEST_F(EarlierWorldPlay, APlayerWhoIsStillMountingIgnoresTheOrderToDismount) {
    using namespace BattleDefine;
    game.player.set(UPDATE_RIDE_FIGURE, 10001);
    game.run(1);
    sceneProxy().playerUpRide();
    game.run(0.5);
    EXPECT_EQ(sceneProxy().getPlayerRideState(), ROLE_RIDE_STATE_UP);
    sceneProxy().playerDownRide();
    game.run(0.5);
    // The early order is dropped, not queued: half a second later he is still mounted. Only a new
    // order, a second after he began to mount, gets him down.
    EXPECT_EQ(sceneProxy().getPlayerRideState(), ROLE_RIDE_STATE_UP) << "he was still getting on";
    sceneProxy().playerDownRide();
    game.run(0.5);
    EXPECT_EQ(sceneProxy().getPlayerRideState(), ROLE_RIDE_STATE_DOWN);
}

}

/*
 * Sends the main player about by taps, joystick, swipes and direct orders, and checks his way, his
 * state and what the server is told. Each test builds its own game, gives an order and lets time
 * pass with run, until or untilIdle before it looks at the outcome; a check right after an order
 * covers what must happen within the call. Heard objects collect events from their creation on, so
 * they stand before the order whose events they count.
 */
#include "core/managers/UIManager.h"
#include "core/utils/Lang.h"
#include "modules/master/Master.h"
#include "qkgame/model/util/FindPathUtil.h"
#include "qkgame/view/scene/MainPlayerEvents.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerMapMover.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerStateUtil.h"
#include "qkgame/view/scene/scene_objects/fixtures/NpcSo.h"
#include "qkgame/view/scene/tests/Heard.h"
#include "qkgame/view/scene/tests/Visitors.h"
#include "qkgame/view/scene/util/SceneUtil.h"

using namespace StateConsts;

TEST(WorldWalk, ATapOnTheGroundTakesHimThereAndTheServerKnows) {
    SceneTest game;
    Vec2 goal = game.here() + Vec2{150, 130};
    game.tapGround(goal);
    EXPECT_TRUE(game.hero().isMoveState());
    // The goal lies 150 pixels to the right and 130 up, as y grows upwards. The direction must be
    // right at once, before any time has passed.
    EXPECT_EQ(game.hero().getDirStateConst(), Directions::RightUp);

    ASSERT_TRUE(game.untilIdle());
    // The hero can be idle before his last step has reached the server, so the server's position
    // is compared a little later.
    game.run(0.2);
    EXPECT_EQ(game.here(), goal);
    EXPECT_EQ(game.player.where().at, goal);
}

TEST(WorldWalk, HeWalksAroundObstaclesInAFewStraightLines) {
    SceneTest game;
    Heard<Event::RoleFindPath> found;
    Vec2 goal{2400, 260};  // beyond the pavilion and the pond
    ASSERT_TRUE(SceneController::mainPlayerMoveTo({}, goal));
    // No time has passed since the order, so the path must be found within the call. The limit of
    // 10 points makes sure that it consists of long lines and not of single grid cells.
    EXPECT_LT(found.last->path.size(), 10u);
    ASSERT_TRUE(game.untilIdle());
    EXPECT_EQ(game.here(), goal);
}

TEST(WorldWalk, OnlyWhatIsNearTheCameraIsDrawn) {
    SceneTest game;
    NpcSo& villager = *sceneView()->getNpc(8005);
    NpcSo& scholar = *sceneView()->getNpc(8004);
    // Both NPCs exist as scene objects all the time. Only getRo() tells whether one has something
    // to draw, and it is null for the scholar, who is far away.
    EXPECT_TRUE(villager.getRo());
    EXPECT_FALSE(scholar.getRo());

    SceneController::mainPlayerMoveTo({}, {2600, 910});
    ASSERT_TRUE(game.untilIdle());
    EXPECT_FALSE(villager.getRo());
    EXPECT_TRUE(scholar.getRo());
}

TEST(WorldWalk, AfterATapOnAnNpcHeWalksThereToTalk) {
    SceneTest game;
    Heard<Event::NPCClicked> talk;
    game.tap(*sceneView()->getNpc(8006));
    // The event comes at the end of the walk, not at the tap. That he has left the square shows
    // that he didn't talk from afar.
    ASSERT_TRUE(game.until([&] { return talk.count == 1; }));
    EXPECT_EQ(talk.last->npcId, 8006);
    EXPECT_NE(game.here(), SceneTest::square);
    EXPECT_TRUE(MainPlayerStateUtil::getPlayerTalkToNpc(SceneTest::village, 8006));
}

TEST(WorldWalk, ATapOnAnNpcOfTheLastMapDoesNothing) {
    SceneTest game;
    master().attributes().mapId = 103;  // the server names the next map before the change itself
    game.tap(*sceneView()->getNpc(8006));
    EXPECT_TRUE(sceneProxy().getPlayerIsWait());
}

TEST(WorldWalk, ABystanderInFrontOfAnNpcLetsTheTapThrough) {
    SceneTest game;
    Heard<Event::NPCClicked> talk;
    NpcSo& villager = *sceneView()->getNpc(8006);
    // The stranger stands 3 pixels lower than the villager, so the two overlap and the tap meets
    // both.
    meet(game, strangerAt(villager.getPosition() - Vec2{0, 3}));
    game.tap(villager);
    EXPECT_TRUE(game.until([&] { return talk.count == 1; }));
}

TEST(WorldWalk, AnAutomaticWalkStopsOnlyAtTheSecondTap) {
    SceneTest game;
    int arrivals = 0;
    SceneController::mainPlayerMoveTo(103, {1500, 900}, {.onArrive = [&] { ++arrivals; }, .autoFind = true});
    // Taps the ground 60 pixels below his position. The point is worked out at each tap, because
    // he walks on in between.
    auto tapAbove = [&] { game.tapGround(game.here() + Vec2{0, -60}); };

    tapAbove();
    EXPECT_EQ(game.said(), list(lang(89119)));
    // Longer than the time allowed between two taps. The next tap therefore counts as a first one
    // again, and the one right after it is the second that stops him.
    game.run(2.2);
    tapAbove();  // too late for a second tap
    EXPECT_TRUE(MainPlayerStateUtil::getPlayerIsAutoFinding());

    tapAbove();
    EXPECT_FALSE(MainPlayerStateUtil::getPlayerIsAutoFinding());
    EXPECT_FALSE(sceneView()->mapMover().isMapMoving());
    ASSERT_TRUE(game.untilIdle());
    // A walk that was stopped must not call onArrive, even when he has come to rest.
    EXPECT_EQ(arrivals, 0);
}

TEST(WorldWalk, AfterAStunHeWalksOnUnlessHeWasSentElsewhere) {
    SceneTest game;
    // The second round starts where the first one ended, 300 pixels further right, and aims back
    // to the left.
    for (bool isSentElsewhere : {false, true}) {
        int arrivals = 0;
        Vec2 goal = *findNearestAttainable(game.here() + Vec2{isSentElsewhere ? -300.0f : 300.0f, 0});
        Vec2 elsewhere = *findNearestAttainable(game.here() + Vec2{0, 60});
        SceneController::mainPlayerMoveTo({}, goal, {.onArrive = [&] { ++arrivals; }, .autoFind = true});
        game.run(0.3);
        game.hero().doDizzy();
        game.run(0.5);
        EXPECT_TRUE(game.hero().isDizzyState());
        // This order comes during the stun, so it can't be carried out yet. It must take the place
        // of the interrupted walk, whose onArrive is then never called: 0 arrivals instead of 1.
        if (isSentElsewhere) SceneController::mainPlayerMoveTo({}, elsewhere);
        game.hero().stopDizzy();
        EXPECT_EQ(MainPlayerStateUtil::getPlayerIsAutoFinding(), !isSentElsewhere);
        ASSERT_TRUE(game.untilIdle());
        EXPECT_EQ(game.here(), isSentElsewhere ? elsewhere : goal);
        EXPECT_EQ(arrivals, isSentElsewhere ? 0 : 1);
    }
}

// At each BehaviorChange, the main screen shows or hides its sign for automatic walks.
TEST(WorldWalk, AFightAStunOrHisDeathEndsAnAutomaticWalk) {
    SceneTest game(50);
    // Copies the main screen's way of learning: it changes only at a BehaviorChange. If a walk
    // ended without that event, the sign would stay true and the check after the interruption
    // would fail.
    bool sign = false;
    Scope scope;
    eventBus().listen<Event::BehaviorChange>(
        scope, [&](const Event::BehaviorChange&) { sign = MainPlayerStateUtil::getPlayerIsAutoFinding(); });
    ActorId hare = game.spawn(1001, {-400, 0});
    // Death stands last, as nothing in the loop revives him for another round.
    const std::function<void()> interruptions[] = {[&] { game.tap(hare); }, [&] { game.hero().doDizzy(); },
                                                   [&] { game.server.command("die"); }};
    for (const auto& interrupt : interruptions) {
        SceneController::mainPlayerMoveTo(103, {1500, 900}, {.autoFind = true, .fly = false});
        EXPECT_TRUE(sign);
        interrupt();
        game.run(0.1);
        EXPECT_FALSE(sign);
        // Called in each round, though only the second one stuns him; otherwise the next order
        // would have to wait.
        game.hero().stopDizzy();
        // A walk ordered by the automatic fight doesn't count as an automatic walk, so it must not
        // bring the sign back.
        SceneController::mainPlayerMoveTo({}, game.here() + Vec2{100, 0}, {.byAutoFight = true});
        EXPECT_FALSE(MainPlayerStateUtil::getPlayerIsAutoFinding());
    }
}

TEST(WorldWalk, TheJoystickMovesHimWithoutAStopBetweenItsSteps) {
    SceneTest game;
    SceneController::playerRockerMove(game.here() + Vec2{0, 40});
    // Enough time to finish the step of 40 pixels. He must stay in the move state all the same,
    // since the joystick hasn't been let go.
    game.run(0.5);
    EXPECT_EQ(game.here(), SceneTest::square + (Vec2{0, 40}));
    EXPECT_TRUE(game.hero().isMoveState());

    // Takes out the steps sent so far, so that the count below holds only the message caused by
    // letting go.
    game.sent<CS_MAP_PLAYERMOVESTEP>();
    SceneController::playerRockerStand();
    EXPECT_TRUE(game.hero().isIdleState());
    EXPECT_FALSE(game.hero().getRockerDirection());
    EXPECT_EQ(game.sent<CS_MAP_PLAYERMOVESTEP>().size(), 1u);
}

TEST(WorldWalk, TheJoystickCanLeadThroughAnExit) {
    SceneTest game(50);
    // The result is dereferenced unchecked: the village must have an exit to map 103.
    const SceneExit& exit = *std::ranges::find(conf::scene().at(SceneTest::village).exits, 103, &SceneExit::sid);
    game.goTo(SceneTest::village, {exit.posx - 200, exit.posy});
    // Serves as the condition of until, but also moves him: each check pushes the joystick's goal
    // to 80 pixels right of where he is by then. From 200 pixels before the exit he so walks into
    // it.
    auto hold = [&] {
        SceneController::playerRockerMove(game.here() + Vec2{80, 0});
        return sceneModel().getCurSceneId() == 103;
    };
    EXPECT_TRUE(game.until(hold, 10)) << game.here().x;
}

TEST(WorldWalk, SwipesChangeHowHeRidesAndBeforeALongWalkHeMounts) {
    SceneTest game;
    game.player.set(UPDATE_RIDE_FIGURE, 10001);
    game.run(1);
    const char *low = "640,330", *high = "640,450";
    // The rows build on each other. From the ground, a swipe up mounts, the next makes him stand,
    // a third makes him sit again, and a swipe down dismounts.
    struct {
        bool up;
        RideState rides;
    } swipes[] = {
        {true, MountStates::Up}, {true, MountStates::Stand}, {true, MountStates::Up}, {false, MountStates::Down}};
    for (auto [up, rides] : swipes) {
        game.hand.drag(up ? low : high, up ? high : low);
        ASSERT_TRUE(game.untilIdle());
        EXPECT_EQ(game.hero().getMountStatesConsts(), rides);
        // Exactly one message per swipe, with the state just reached.
        EXPECT_EQ(game.sent<CS_ADVANCED_STATE>(), list(CS_ADVANCED_STATE{rides}));
    }
    EXPECT_EQ(game.here(), SceneTest::square);

    ActorId id = game.spawn(1001, {0, -60});
    game.run(0.5);
    const BaseSo* monster = game.find(id);
    ASSERT_TRUE(monster && monster->getRo());
    // The rectangle is relative to the monster's position, so that is added before the point is
    // turned into window coordinates for the hand.
    Vec2 from = sceneProxy().toWindow(monster->getPosition() + monster->getRo()->getCheckRect().centre());
    game.hand.drag(fmt::format("{},{}", int(from.x), int(from.y)),
                   fmt::format("{},{}", int(from.x), int(from.y) + 130));
    ASSERT_TRUE(game.untilIdle());
    EXPECT_TRUE(game.hero().getIsRideUp()) << "a swipe that begins on a monster is no attack";
    EXPECT_EQ(sceneProxy().getPlayerTargetId(), ActorId::None);
    // The distances below are to be tried from the ground.
    sceneProxy().playerDownRide();
    ASSERT_TRUE(game.untilIdle());

    // He walks 400 pixels on foot but mounts for 1000, so the limit lies between them. Both checks
    // follow without a pause: he mounts within the call.
    SceneController::mainPlayerMoveTo({}, game.here() + Vec2{400, 0});
    EXPECT_TRUE(game.hero().getIsRideDown());
    SceneController::mainPlayerMoveTo({}, game.here() + Vec2{1000, 0});
    EXPECT_TRUE(game.hero().getIsRideUp());
    game.goTo(103, {1500, 1100});
    EXPECT_TRUE(game.hero().getIsRideUp());
    game.goTo(TestWorld::village, villagePond);
    // He arrives riding. The first swipe makes him stand; the second would make him sit again on
    // the square, but here on the pond he must keep standing, and no message appears.
    for (int swipe = 0; swipe < 2; ++swipe) {
        game.hand.drag(low, high);
        ASSERT_TRUE(game.untilIdle());
        EXPECT_TRUE(game.hero().getIsRideStand());
        EXPECT_THAT(game.said(), testing::IsEmpty());
    }
}

static Vec2 entryOf(int mapId) {
    const SceneRow& map = conf::scene().at(mapId);
    return {map.safeposx, map.safeposy};
}

TEST(WorldWalk, HeCrossesThreeMapsByTheirExitsAndTheCallbackMaySendHimOn) {
    SceneTest game(50);
    Heard<Event::MapChange> changes;
    bool isBack = false;
    // Runs inside the callback of the first walk and orders the next one from there. The finished
    // walk must not wipe out this new order afterwards.
    auto turnBack = [&] {
        EXPECT_EQ(sceneModel().getCurSceneId(), 104);
        EXPECT_EQ(game.here(), entryOf(104));
        SceneController::mainPlayerMoveTo(103, entryOf(103), {.onArrive = [&] { isBack = true; }, .fly = false});
    };
    ASSERT_TRUE(SceneController::mainPlayerMoveTo(104, entryOf(104), {.onArrive = turnBack, .fly = false}));
    ASSERT_TRUE(game.until([&] { return isBack; }, 120));
    // Two changes on the way out, to 103 and on to 104, and one on the way back to 103.
    EXPECT_EQ(changes.count, 3);
    EXPECT_FALSE(SceneController::mainPlayerMoveTo(2054, {500, 500}, {.fly = false}));  // no exit leads into a dungeon
}

TEST(WorldWalk, HeCanLeaveBlockedGround) {
    SceneTest game;
    for (Vec2 stranded : {Vec2{1560, 1400}, Vec2{-900, 5000}}) {  // in the hall's roof; off the map
        // Sets the position directly, as no walk could lead there. The next check makes sure that
        // the point really is blocked; otherwise the test would prove nothing.
        game.hero().getVo().setPosition(stranded);
        game.run(0.1);
        ASSERT_FALSE(SceneUtil::isPixelAttainable(stranded));
        ASSERT_TRUE(SceneController::mainPlayerMoveTo({}, SceneTest::square, {.fly = false}));
        ASSERT_TRUE(game.untilIdle(40));
        EXPECT_EQ(game.here(), SceneTest::square);
    }
}

/*
 * Checks jumps and flights of the main player, from the bare height curve up to flights between
 * maps. Orders go in through SceneController, the scene view, the scene proxy or the hero himself;
 * time then passes, and the tests compare his height, position, messages and events. Three
 * scenarios are static functions that run twice, the second time while an InEarlierWorld object is
 * alive, and must give the same result both times. Many cases depend on timing: a short run after
 * an order puts the next one into the middle of a jump or flight.
 */
#include "core/ui/Helpers.h"
#include "core/utils/Lang.h"
#include "core/utils/Math.h"
#include "modules/master/Master.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/view/scene/MainPlayerEvents.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerStateUtil.h"
#include "qkgame/view/scene/states/action/JumpCurve.h"
#include "qkgame/view/scene/tests/Heard.h"
#include "qkgame/view/scene/tests/SceneTest.h"
#include "qkgame/view/scene/util/CommandQueueUtill.h"
#include "qkgame/view/scene/util/SceneUtil.h"

using namespace StateConsts;
using RenderObjectConsts::Parts;

static float heightOf(const MainPlayerSo& hero) { return hero.getRo()->getHeight(); }

TEST(WorldJump, AJumpRisesQuicklyAndFallsSlowly) {
    // With a duration of 1 the peak comes at 0.3, which leaves 0.7 for the fall.
    JumpCurve first(1, 0, false);
    EXPECT_NEAR(first.heightAt(0.3), JumpHeight, 0.01);
    EXPECT_NEAR(first.heightAt(1), 0, 0.01);

    // A second jump starts at the height already reached, here 60, and not on the ground. Its peak
    // lies at the same share of the time: 0.3 of 0.85 is 0.255.
    JumpCurve second(1, 60, true);  // its curve lasts 0.85 s
    EXPECT_NEAR(second.heightAt(0), 60, 0.01);
    EXPECT_NEAR(second.heightAt(0.3 * 0.85), JumpHeight2 + 30, 0.01);
}

TEST(WorldJump, TheServerIsToldOfTakeOffWayAndLanding) {
    SceneTest game;
    // The result is dropped on purpose: steps sent before the jump must not count among the four
    // expected below.
    game.sent<CS_MAP_PLAYERMOVESTEP>();
    Vec2 goal = game.here() + Vec2{250, 0};
    SceneController::playerJumpTo(goal);
    ASSERT_TRUE(game.untilIdle(1));
    EXPECT_EQ(game.here(), goal);
    EXPECT_EQ(heightOf(game.hero()), 0);

    auto steps = game.sent<CS_MAP_PLAYERMOVESTEP>();
    // For 250 pixels there are two steps on the way, at 96 and 192, because the next would be at
    // 288, beyond the goal. With take-off and landing that makes four.
    ASSERT_EQ(steps.size(), 4u);  // take-off, one after each 96 pixels, landing
    EXPECT_EQ(steps.front().x, SceneTest::square.x);
    EXPECT_EQ(steps.back().x, goal.x);
    for (const auto& step : steps) EXPECT_EQ(step.moveType, MoveType::Jump);
}

TEST(WorldJump, HeCanJumpOnceMoreInTheAirAndThenGoesWhereHeWasSent) {
    SceneTest game;
    game.sent<CS_MAP_PLAYERMOVE>();
    game.hero().setDirState(Directions::Right);
    // The presses follow each other so quickly that the second and third come in the air. The
    // second becomes the double jump; the third must not send a move.
    for (int press = 0; press < 3; ++press) {
        SceneController::playerDoJump();
        game.run(0.2);
    }
    auto moves = game.sent<CS_MAP_PLAYERMOVE>();
    ASSERT_EQ(moves.size(), 2u);
    // The parentheses around the vector are needed: without them the preprocessor would split the
    // macro's arguments at the comma inside the braces.
    EXPECT_EQ(moves[0].path[0].point(), SceneTest::square + (Vec2{460, 0}));
    EXPECT_EQ(moves[1].moveType, MoveType::DoubleJump);

    // False means that he cannot set off while he is in the air. The order is kept all the same,
    // and he is at its goal once he is idle.
    EXPECT_FALSE(SceneController::mainPlayerMoveTo({}, SceneTest::square));
    ASSERT_TRUE(game.untilIdle());
    EXPECT_EQ(game.here(), SceneTest::square);
}

TEST(WorldJump, AJumpFromAnyHeightComesDown) {
    SceneTest game;
    for (float height : {50, 125, 180, 300}) {
        Vec2 goal = game.here() + Vec2{0, 20};
        // The height is set by hand just before the jump, so that the curve has to start there and
        // still end at exactly zero.
        game.hero().getRo()->setHeight(height);
        game.hero().doJump(goal, JumpOrder::second);
        ASSERT_TRUE(game.untilIdle(2)) << height;
        EXPECT_EQ(heightOf(game.hero()), 0);
        EXPECT_EQ(game.here(), goal);
    }
}

// Three starting points and eight directions give 24 landings, each of which must be on attainable
// ground.
TEST(WorldJump, TheJumpButtonNeverLeadsOntoBlockedGround) {
    SceneTest game;
    for (Vec2 start : {Vec2{1540, 1100}, Vec2{100, 790}, Vec2{2900, 910}}) {
        game.hero().getVo().setPosition(start);
        for (int dir = 1; dir <= 8; ++dir) {
            game.hero().setDirState(Direction(dir));
            Vec2 landing = MainPlayerStateUtil::getPlayerJumpPointByDir();
            EXPECT_TRUE(SceneUtil::isPixelAttainable(landing)) << start.x << " " << dir;
            // A full jump covers 460 pixels, so this allows 2 pixels of rounding.
            EXPECT_LE(Math::distance(start, landing), 462);
        }
    }
    game.hero().getVo().setPosition({50, 935});  // from here, he lands on the border of two cells
    game.hero().setDirState(Direction(3));
    // Starting at x 50, a landing beyond 400 keeps more than 350 of the 460 pixels, so the cell
    // border must not cut the jump short.
    EXPECT_GT(MainPlayerStateUtil::getPlayerJumpPointByDir().x, 400);
}

TEST(WorldJump, JumpsOnTheWayDoNotEndAnAutomaticWalk) {
    // One press gives a single jump, two give a double jump. Each count gets its own world, so he
    // starts on the square with arrived still false.
    for (int jumps : {1, 2}) {
        SceneTest game;
        bool arrived = false;
        Vec2 goal = SceneTest::square + Vec2{300, 0};
        // The callback is the real check: standing at the goal would not show that the automatic
        // walk survived the jumps and ended in the regular way.
        SceneController::mainPlayerMoveTo({}, goal, {.onArrive = [&] { arrived = true; }, .autoFind = true});
        game.run(0.3);
        for (int press = 0; press < jumps; ++press) {
            SceneController::playerDoJump();
            game.run(0.2);
        }
        ASSERT_TRUE(game.until([&] { return arrived; }, 5)) << jumps;
        EXPECT_EQ(game.here(), goal);
    }
}

TEST(WorldJump, AnOrderDuringAFlightIsCarriedOutAfterTheLandingUnlessHeDies) {
    SceneTest game;
    Vec2 start = game.here(), goal = start + Vec2{-100, 0};
    auto isFlying = [&] { return game.hero().isFlyState(); };
    // The first pass leaves him at the goal. The second then flies him away from it before he
    // dies, so a position equal to the goal could only come from an order that was wrongly carried
    // out.
    for (bool dies : {false, true}) {
        sceneView()->playerFlySnapMapMove({}, {2800, 910});
        game.run(0.4);
        ASSERT_TRUE(isFlying());
        SceneController::mainPlayerMoveTo({}, goal);
        if (dies) game.server.command("die");
        ASSERT_TRUE(game.until([&] { return !isFlying(); }));
        // He is revived only after the flight is over; from then on an order that was kept by
        // mistake would have the time to move him.
        if (dies) game.server.command("relive");
        ASSERT_TRUE(game.untilIdle(30));
        EXPECT_EQ(game.here() == goal, !dies);
        // The queue must be empty in both cases: the order was either carried out or thrown away
        // with his death.
        EXPECT_EQ(CommandQueueUtill::getCommandNum(), 0);
    }
}

// Starts him 440 pixels to the left of an exit and walking towards it, so that a forward jump of
// 460 pixels could carry him into it. During auto-fight he must land behind his starting point
// instead and stay on the map.
static void jumpBackFromExit() {
    constexpr int hills = 102;
    TestWorld game(30);
    const SceneExit& exit = conf::scene().at(hills).exits.front();
    game.goTo(hills, Vec2{exit.posx, exit.posy} - Vec2{440, 0});
    Vec2 from = game.here();
    sceneProxy().playerMoveTo({}, from + Vec2{200, 0});
    game.run(0.2);
    onHookModel().isDisconnect = true;  // auto-fight runs, but takes no step
    OnHookController::startOnHook();
    sceneProxy().playerDoJump();
    game.run(0.8);
    EXPECT_EQ(master().getCurMapId(), hills);
    EXPECT_LT(game.here().x, from.x);
}

TEST(WorldJump, DuringAutoFightHeJumpsAwayFromAnExit) {
    // The first call runs in the usual setting. The object declared after it lives until the end
    // of the test, so the second call runs under it.
    jumpBackFromExit();
    InEarlierWorld setting;
    jumpBackFromExit();
}

// Begins with five paid flights; the way east must leave four and the way back three.
static void flyThereAndBack() {
    TestWorld game(60);
    Vec2 west{150, 790}, east{2800, 910};
    game.goTo(TestWorld::village, west);
    game.player.set(UPDATE_FLY_LEFT_COUNT, 5);
    for (auto [goal, left] : {std::pair(east, 4), {west, 3}}) {
        sceneProxy().playerMoveTo({}, goal, {.fly = true});
        ASSERT_TRUE(game.until([&] { return (game.here() - goal).length() < 30; }));
        // Waits on after the arrival, so that a second payment that comes late would still be seen
        // in the count.
        game.run(2);
        EXPECT_EQ(game.player.data.flyLeftCount, left);
    }
}

TEST(WorldJump, EachFlightIsPaidOnce) {
    flyThereAndBack();
    InEarlierWorld setting;
    flyThereAndBack();
}

// Cuts the connection after the flight has been paid but before it has ended. He must still reach
// the goal, and resuming must not cost another flight.
static void flyOnAfterAReconnect() {
    TestWorld game(60);
    game.logIn();
    Vec2 west{150, 790}, east{2800, 910};
    game.goTo(TestWorld::village, west);
    game.player.set(UPDATE_FLY_LEFT_COUNT, 5);
    sceneProxy().playerMoveTo({}, east, {.fly = true});
    // The count on the server's side is the signal that the payment has been made; reconnecting
    // earlier would test another case.
    ASSERT_TRUE(game.until([&] { return game.player.data.flyLeftCount == 4; }));
    game.reconnect(5);
    ASSERT_TRUE(game.until([&] { return (game.here() - east).length() < 30; }));
    EXPECT_EQ(game.player.data.flyLeftCount, 4);
}

TEST(WorldJump, AFlightThatALostConnectionInterruptsIsPaidOnce) {
    flyOnAfterAReconnect();
    InEarlierWorld setting;
    flyOnAfterAReconnect();
}

// The press must leave him idle and produce one hint, not a silent refusal.
TEST(WorldJump, HeCannotJumpWhileHeEscorts) {
    SceneTest game;
    game.hero().getVo().setConvoyLevel(1);
    SceneController::playerDoJump();
    EXPECT_TRUE(game.hero().isIdleState());
    EXPECT_EQ(game.said(), list(lang(44014)));
}

TEST(WorldJump, AFlightToAnotherMapLeavesTheScreenAlsoFromTheMapsLowerEdge) {
    SceneTest game;
    // The second starting point is close to the lower edge of the map, where he may stand at
    // another height in the window and so need another climb to leave it.
    for (Vec2 from : {SceneTest::square, Vec2{1480, 60}}) {
        game.goTo(SceneTest::village, from);
        game.run(0.5);
        sceneView()->playerFlySnapMapMove(103, {1500, 900});
        float highest = 0;
        ASSERT_TRUE(game.until([&] {
            bool isUp = game.hero().getStatesConsts() == States::ChangeMapUp;
            // Adds his place in the window to his height above the ground, which gives the height
            // at which he is seen. Starting at 200 in a window 640 high, he would have to climb
            // 440 to reach the top.
            if (isUp) highest = sceneProxy().toWindow(from).y + game.hero().getRo()->getHeight();
            // The second condition keeps the wait from ending before the climb has begun, when
            // isUp is still false. Once he has been up, the last value stored is his height
            // shortly before the map changes.
            return !isUp && highest > 0;
        }, 5));
        EXPECT_NEAR(highest, stage().winSize().height, 20) << from.y;
        ASSERT_TRUE(game.untilOn(103));
    }
}

TEST(WorldJump, AFlightIsAFewJumpsWithoutTheMountAndItsEndIsAlwaysReported) {
    SceneTest game(50);
    game.hero().getVo().setRide(10001);
    game.hero().doForcePlayerRideStand({}, Motion::none);
    // Reads the node anew at each call, as the mount is hidden during the flight and shown again
    // after it.
    auto mountOpacity = [&] { return game.hero().getRo()->getPartsNode(Parts::HorseStand)->getOpacity(); };
    Heard<Event::MapFlyStart> starts;
    Heard<Event::MapFlyComplete> ends;
    Vec2 goal{2800, 910};

    sceneView()->playerFlySnapMapMove({}, goal);
    eventBus().dispatch(Event::ShrinkAllLayerEvent{});
    game.tapGround(game.here());  // ignored: it may have been meant for a button that slides away
    EXPECT_EQ(mountOpacity(), 0);
    ASSERT_TRUE(game.untilIdle());
    EXPECT_LT(Math::distance(game.here(), goal), 30);
    EXPECT_EQ(mountOpacity(), 255);
    // This single flight reports two starts but only one end, so listeners must not expect the two
    // events in pairs.
    EXPECT_EQ(starts.count, 2);
    EXPECT_EQ(ends.count, 1);

    sceneView()->playerFlySnapMapMove({}, SceneTest::square);
    game.run(0.4);
    // Dying in mid-flight must put him on the ground at once and still report the end, which
    // raises the count from one to two.
    game.hero().doDied();
    EXPECT_EQ(heightOf(game.hero()), 0);
    EXPECT_EQ(ends.count, 2);
}

TEST(WorldJump, AFlightLiftsHimOutOfOneMapAndDropsHimIntoTheNext) {
    SceneTest game(50);
    Heard<Event::ChangeMapDown> landed;
    bool hasArrived = false;
    const SceneRow& marsh = conf::scene().at(104);
    Vec2 goal{marsh.safeposx, marsh.safeposy};
    // The goal is the safe position in the map's own row, and he is expected to stand exactly on
    // it at the end.
    ASSERT_TRUE(SceneController::mainPlayerMoveTo(104, goal, {.onArrive = [&] { hasArrived = true; }, .fly = true}));

    // He has to be high up before the map changes and still high up just after it, so that the
    // change itself happens out of sight. Only then does he come down, and only after that is the
    // arrival reported.
    ASSERT_TRUE(game.until([&] { return heightOf(game.hero()) > 400; }, 2));
    EXPECT_EQ(sceneModel().getCurSceneId(), SceneTest::village);
    game.tapGround(game.here() + Vec2{100, 0});  // ignored during the flight
    ASSERT_TRUE(game.until([&] { return sceneModel().getCurSceneId() == 104; }, 2));
    EXPECT_GT(heightOf(game.hero()), 400);
    EXPECT_FALSE(hasArrived);

    ASSERT_TRUE(game.until([&] { return hasArrived; }, 4));
    EXPECT_EQ(landed.count, 1);
    EXPECT_EQ(game.here(), goal);
    EXPECT_TRUE(game.hero().isIdleState());
}

TEST(WorldJump, ANewCharacterGlidesInFromTheUpperLeft) {
    SceneTest game;
    int landings = 0;
    // The checks follow at 0.4, 1.0 and 1.7 after this call: still invisible, then visible at the
    // upper left, then landed with the callback called once.
    SceneController::playerFlyIntoMap([&] { ++landings; });
    engine::Node& figure = *game.hero().getRo()->getNode();
    game.run(0.4);
    EXPECT_FALSE(figure.isVisible());

    game.run(0.6);
    EXPECT_TRUE(figure.isVisible());
    // The point 300 to the left and 300 up is where the glide is at this moment; it ends exactly
    // on the square.
    EXPECT_LT(Math::distance(figure.getPosition(), SceneTest::square + Vec2{-300, 300}), 30);

    game.run(0.7);
    EXPECT_EQ(landings, 1);
    EXPECT_EQ(figure.getPosition(), SceneTest::square);
    EXPECT_TRUE(game.hero().isIdleState());
}

// He jumps once on the first map and once on the second, so the route has to survive a jump both
// before and after the change of map.
TEST(WorldJump, AJumpOnTheWayToAnotherMapDoesNotChangeHisRoute) {
    SceneTest game(60);
    sceneProxy().playerMoveTo({}, game.here() + Vec2{60, 0});
    game.untilIdle();
    int arrivals = 0;
    sceneProxy().playerMoveTo(102, {2450, 1180}, {.fly = false, .onArrive = [&] { ++arrivals; }});
    game.run(0.5);
    sceneProxy().playerDoJump();
    ASSERT_TRUE(game.untilOn(102, 60));
    game.run(0.5);
    sceneProxy().playerDoJump();
    EXPECT_TRUE(game.until([&] { return arrivals == 1; }, 60));
    EXPECT_LT(Math::distance(game.here(), {2450, 1180}), 30);
}

TEST(WorldJump, HeArrivesOnceIfAFlightToTheNextMapBeginsInAJump) {
    SceneTest game;
    int arrivals = 0;
    sceneProxy().playerDoJump();
    // Short enough that he is still in the air when the flight is ordered.
    game.run(0.1);
    sceneProxy().playerMoveTo(103, {1500, 900}, {.fly = true, .onArrive = [&] { ++arrivals; }});
    ASSERT_TRUE(game.until([&] { return arrivals > 0; }));
    // A second report would come after the first one, so time has to pass before the count is
    // checked.
    game.run(1);
    EXPECT_EQ(arrivals, 1);
}

// Each row changes one circumstance and names the expected answer: a positive number is the text
// he is shown, zero a refusal without words, and -1 permission. The near goal, some 1300 pixels
// away, is refused silently, while the far one at 2700 is allowed. Having no flights left matters
// within the map but not on the way to another one.
TEST(WorldJump, WhenAFlightIsRefused) {
    constexpr int allowed = -1, silently = 0;
    constexpr Vec2 start{100, 790}, near{1400, 850}, far{2800, 910}, roof{1560, 1400};
    struct {
        const char* name;
        int mapId;
        Vec2 to;
        void (*prepare)(PlayerVo&, PlayerData&);
        int text;
    } cases[] = {
        {"far", 101, far, nullptr, allowed},
        {"near", 101, near, nullptr, silently},
        {"no ground", 101, roof, nullptr, 70821},
        {"no flights left", 101, far, [](PlayerVo&, PlayerData& me) { me.flyLeftCount = me.vip = 0; }, 115},
        {"to another map without any", 102, far, [](PlayerVo&, PlayerData& me) { me.flyLeftCount = me.vip = 0; },
         allowed},
        {"too young", 105, far, [](PlayerVo&, PlayerData& me) { me.level = 20; }, 12516},
        {"red name", 102, far, [](PlayerVo& vo, PlayerData&) { vo.setEvil(41); }, 12},
        {"in a fight", 102, far, [](PlayerVo& vo, PlayerData&) { vo.setPkStateTime(5000); }, 801},
        {"escorting", 102, far, [](PlayerVo& vo, PlayerData&) { vo.setConvoyLevel(1); }, silently},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        // A new world for each row, so that a fight, a red name or an escort does not carry over
        // into the next.
        SceneTest game;
        master().attributes().level = 60;
        master().attributes().flyLeftCount = 3;
        game.hero().getVo().setPosition(start);
        // Comes after the defaults, because a row may overwrite them: "too young" replaces level
        // 60 with 20.
        if (c.prepare) c.prepare(game.hero().getVo(), master().attributes());
        EXPECT_EQ(isAllowedOrSay(MainPlayerStateUtil::whyNotFlyTo(c.to, c.mapId)), c.text == allowed);
        EXPECT_EQ(game.said(), c.text > 0 ? list(lang(c.text)) : std::vector<std::string>());
    }
}

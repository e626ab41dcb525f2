// Something interrupts the main player in each of his states. Afterwards he stands on the ground, is visible, and walks
// where he is sent.

#include "core/scene/MainScene.h"
#include "qkgame/model/util/FindPathUtil.h"
#include "qkgame/view/scene/MainPlayerEvents.h"
#include "qkgame/view/scene/tests/Heard.h"
#include "qkgame/view/scene/tests/SceneTest.h"

using namespace StateConsts;

namespace {

// Pairs a state of the hero with the order that leads him into it. A plain function pointer is
// enough because the lambdas in the table capture nothing.
struct Doing {
    int state;
    void (*begin)(SceneTest&);
};

Vec2 ahead(SceneTest& game) { return game.here() + Vec2{700, 0}; }
// Serves two rows: one flight passes through both map-change states, and the wait in
// continuesAfter picks the one in which the interruption comes.
void flyToCity(SceneTest&) { sceneView()->playerFlySnapMapMove(103, {1500, 900}); }

// The order of the rows matters: AMoveByTheServer takes the first five, which are the states in
// which he travels towards a goal on the same map.
const Doing doings[] = {
    {States::Move, [](SceneTest& game) { SceneController::mainPlayerMoveTo({}, ahead(game)); }},
    {States::Jump, [](SceneTest& game) { game.hero().doJump(ahead(game)); }},
    {States::Fly, [](SceneTest& game) { sceneView()->playerFlySnapMapMove({}, ahead(game)); }},
    {States::Rush, [](SceneTest& game) { game.hero().doRush(ahead(game)); }},
    {States::Skill2Rush, [](SceneTest& game) { game.hero().doSkill2Rush(ahead(game)); }},
    {States::Attack, [](SceneTest& game) { sceneView()->playerAttack(4, game.spawn(1001, {80, 0})); }},
    {States::Gather, [](SceneTest& game) { sceneView()->playerGather(game.spawn(1101, {60, 0})); }},
    {States::Dizzy, [](SceneTest& game) { game.hero().doDizzy(); }},
    {States::BeatBack, [](SceneTest& game) { game.hero().doBeatBack(ahead(game)); }},
    {States::FlyIntoMap, [](SceneTest&) { SceneController::playerFlyIntoMap(); }},
    {States::ChangeMapUp, flyToCity},
    {States::ChangeMapDown, flyToCity},
    {States::Died, [](SceneTest& game) { game.server.command("die"); }},
};

// Runs the interruption once in each state of the table, starting from the village square each
// time. A failed ASSERT leaves this function, so the remaining states are then not tried.
void continuesAfter(SceneTest& game, const std::function<void()>& interrupt) {
    for (const Doing& doing : doings) {
        SCOPED_TRACE(testing::Message() << "state " << doing.state);
        Heard<Event::MapFlyStart> flights;
        Heard<Event::MapFlyComplete> landings;
        game.goTo(SceneTest::village, SceneTest::square);
        doing.begin(game);
        // Some states come later than the order, such as ChangeMapDown after ChangeMapUp, so the
        // state is awaited instead of checked at once.
        ASSERT_TRUE(game.until([&] { return game.hero().getStatesConsts() == doing.state; }, 3));
        game.run(0.1);

        interrupt();
        game.run(0.3);
        // The Died row and the Death interruption can both leave him dead. He is revived only in
        // that case, so that the checks below serve every combination.
        if (game.player.isDead()) network().sendMsg(CS_PLAYER_RELIVE{});
        game.run(4);
        ASSERT_TRUE(game.untilIdle(10));
        EXPECT_EQ(sceneModel().getCurSceneId(), game.player.data.mapId);
        EXPECT_EQ(game.hero().getRo()->getHeight(), 0);
        EXPECT_TRUE(game.hero().getRo()->getNode()->isShown());
        EXPECT_FALSE(mainScene().uiEffectLayer().getChild("mapChange")) << "the screen stays dark";
        // A flight that is cut off must still report its end. In a row without a flight both
        // counts may be zero, which passes too.
        EXPECT_EQ(flights.count, landings.count);

        // He may be on another map by now, where the point 90 pixels to the left can be blocked,
        // so the nearest attainable one is taken.
        Vec2 goal = *findNearestAttainable(game.here() + Vec2{-90, 0});
        ASSERT_TRUE(SceneController::mainPlayerMoveTo({}, goal));
        ASSERT_TRUE(game.untilIdle());
        EXPECT_EQ(game.here(), goal);
    }
}

}

TEST(WorldInterruption, AChangeOfMap) {
    SceneTest game(50);
    continuesAfter(game, [&] { server::travel(game.player, server::commonSpot(game.server, 103)); });
}

TEST(WorldInterruption, AChangeOfMapByFlight) {
    SceneTest game(50);
    continuesAfter(game, [&] {
        // Set again before each travel, since the lambda runs once for each row of the table.
        sceneModel().setNeedChangeMapFly();
        server::travel(game.player, server::commonSpot(game.server, 103));
    });
}

TEST(WorldInterruption, Death) {
    SceneTest game(50);
    continuesAfter(game, [&] { game.server.command("die"); });
}

TEST(WorldInterruption, ALostConnection) {
    SceneTest game(50);
    // This test and the next log in first, because they cut or renew a connection.
    game.logIn();
    continuesAfter(game, [&] { game.server.dropAll(); });
}

TEST(WorldInterruption, ALogoutAndALogin) {
    SceneTest game(50);
    game.logIn();
    continuesAfter(game, [&] { game.logIn(); });
}

TEST(WorldInterruption, AMoveByTheServer) {
    SceneTest game(50);
    server::Spot there = server::commonSpot(game.server, SceneTest::village, SceneTest::square - Vec2{0, 200});
    // No wait for the state is needed here: these five must hold 0.1 after the order, and the
    // server moves him while he is still under way.
    for (const Doing& doing : std::span(doings).first(5)) {
        SCOPED_TRACE(testing::Message() << "state " << doing.state);
        game.goTo(SceneTest::village, SceneTest::square);
        doing.begin(game);
        game.run(0.1);
        ASSERT_EQ(game.hero().getStatesConsts(), doing.state);
        server::travel(game.player, there);
        game.run(1);
        // The client's and the server's idea of his position must both match the spot, so neither
        // may carry on with the interrupted way.
        EXPECT_EQ(game.here(), there.at);
        EXPECT_EQ(game.player.where().at, there.at);
    }
}

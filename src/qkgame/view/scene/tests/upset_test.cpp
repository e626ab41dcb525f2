// Whatever the main player is in the middle of, and whatever befalls him then: afterwards he stands on the ground, is
// to be seen, and walks where he is sent.

#include "core/scene/MainScene.h"
#include "qkgame/view/scene/MainPlayerEvents.h"
#include "qkgame/view/scene/tests/Heard.h"
#include "qkgame/view/scene/util/SceneUtil.h"
#include "tests/TestWorld.h"

using namespace StateConsts;

namespace {

// Pairs a state with the order that brings the main player into it. The order only starts things:
// goesOnAfter waits up to 3 seconds for the hero to report the state.
struct Doing {
    int state;
    void (*begin)(TestWorld&);
};

Vec2 ahead(TestWorld& game) { return game.here() + Vec2{700, 0}; }
// One flight to the other map passes through ChangeMapUp and ChangeMapDown. Both rows share it,
// and the wait for the state decides in which part the upset comes.
void flyToCity(TestWorld&) { sceneView()->playerFlySnapMapMove(103, {1500, 900}); }

const Doing doings[] = {
    {States::Move, [](TestWorld& game) { SceneController::mainPlayerMoveTo({}, ahead(game)); }},
    {States::Jump, [](TestWorld& game) { game.hero().doJump(ahead(game)); }},
    {States::Fly, [](TestWorld& game) { sceneView()->playerFlySnapMapMove({}, ahead(game)); }},
    {States::Rush, [](TestWorld& game) { game.hero().doRush(ahead(game)); }},
    {States::Skill2Rush, [](TestWorld& game) { game.hero().doSkill2Rush(ahead(game)); }},
    {States::Attack, [](TestWorld& game) { sceneView()->playerAttack(4, game.spawn(1001, {80, 0})); }},
    {States::Gather, [](TestWorld& game) { sceneView()->playerGather(game.spawn(1101, {60, 0})); }},
    {States::Dizzy, [](TestWorld& game) { game.hero().doDizzy(); }},
    {States::BeatBack, [](TestWorld& game) { game.hero().doBeatBack(ahead(game)); }},
    {States::FlyIntoMap, [](TestWorld&) { SceneController::playerFlyIntoMap(); }},
    {States::ChangeMapUp, flyToCity},
    {States::ChangeMapDown, flyToCity},
    {States::Died, [](TestWorld& game) { game.server.command("die"); }},
};

// Each round puts him on the village square, begins one doing, lets the upset strike 0.1 seconds
// after the state is reached and then checks that he can go on. A failed ASSERT leaves the
// function, so the doings after it aren't tried.
void goesOnAfter(TestWorld& game, const std::function<void()>& upset) {
    for (const Doing& doing : doings) {
        SCOPED_TRACE(testing::Message() << "state " << doing.state);
        // Created anew in each round, before the doing begins, so that both counts cover this
        // round alone. A flight that is cut short must still report its end, or the counts differ
        // below.
        Heard<Event::MapFlyStart> flights;
        Heard<Event::MapFlyComplete> landings;
        game.goTo(TestWorld::village, TestWorld::square);
        doing.begin(game);
        ASSERT_TRUE(game.until([&] { return game.hero().getStatesConsts() == doing.state; }, 3));
        game.run(0.1);

        upset();
        game.run(0.3);
        // He can be dead through the upset or through the Died row itself, so the server's player
        // is asked in each round.
        if (game.player.isDead()) network().sendMsg(CS_PLAYER_RELIVE{});
        game.run(4);
        ASSERT_TRUE(game.untilIdle(10));
        EXPECT_EQ(sceneModel().getCurSceneId(), game.player.data.mapId);
        EXPECT_EQ(game.hero().getRo()->getHeight(), 0);
        EXPECT_TRUE(game.hero().getRo()->getNode()->isShown());
        EXPECT_FALSE(mainScene().uiEffectLayer().getChild("mapChange")) << "the screen stays dark";
        EXPECT_EQ(flights.count, landings.count);

        // The upset may have left him on another map, where the point 90 pixels to his left can be
        // blocked. The arrival is compared exactly, so the goal must be attainable.
        Vec2 goal = *SceneUtil::findNearestAttainable(game.here() + Vec2{-90, 0});
        ASSERT_TRUE(SceneController::mainPlayerMoveTo({}, goal));
        ASSERT_TRUE(game.untilIdle());
        EXPECT_EQ(game.here(), goal);
    }
}

}

TEST(WorldUpset, AChangeOfMap) {
    TestWorld game(50);
    goesOnAfter(game, [&] { server::travel(game.player, server::commonSpot(game.server, 103)); });
}

TEST(WorldUpset, AFlownChangeOfMap) {
    TestWorld game(50);
    goesOnAfter(game, [&] {
        // Set before the travel, so that the flag is already there when the change of map reaches
        // the scene.
        sceneModel().setNeedChangeMapFly();
        server::travel(game.player, server::commonSpot(game.server, 103));
    });
}

TEST(WorldUpset, Death) {
    TestWorld game(50);
    goesOnAfter(game, [&] { game.server.command("die"); });
}

TEST(WorldUpset, ALostConnection) {
    TestWorld game(50);
    game.logIn();
    goesOnAfter(game, [&] { game.server.dropAll(); });
}

TEST(WorldUpset, TheWayBackToTheTitleAndInAgain) {
    TestWorld game(50);
    game.logIn();
    goesOnAfter(game, [&] { game.logIn(); });
}

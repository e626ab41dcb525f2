/*
 * Plays flights within a map and between maps, by the main player and by others, and checks what
 * is seen, said and paid on the way. Orders go through sceneProxy or Flights, while messages about
 * other players are put in with receive. A flight to another map passes through MapChange and
 * later MapChangeEnd, and the tests use Heard counters to stop between the two. until and run let
 * the time pass, and the state is compared at each stage.
 */
#include "core/game/MapUtil.h"
#include "core/scene/MainScene.h"
#include "core/utils/Lang.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerChecks.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/earlier/mainPlayer/Flights.h"
#include "qkgame/earlier/tests/EarlierWorldPlay.h"
#include "qkgame/view/scene/MainPlayerEvents.h"
#include "qkgame/view/scene/tests/Heard.h"

namespace earlier {

TEST_F(EarlierWorldPlay, AFlyingPlayerOutOfViewLandsBeforeHeIsRemoved) {
    using namespace BattleDefine;
    meet(1, {150, 0});
    game.run(0.5);
    MapPoint first = MapPoint::of(game.here() + Vec2{600, 0}), last = MapPoint::of(game.here() + Vec2{1200, 0});
    PlayerId flyer{70001};
    game.receive(SC_MAP_PLAYERMOVE{
        .playerId = flyer, .moveType = ROLE_MOVE_TYPE_FLY, .flyState = ROLE_FLY_STATE_FLY, .path = {first}});
    game.run(0.2);
    // The landing and the removal arrive while he is still on the first part of his flight. He
    // must stay visible until he has finished the second part.
    game.receive(SC_MAP_PLAYERMOVE{
        .playerId = flyer, .moveType = ROLE_MOVE_TYPE_FLY, .flyState = ROLE_FLY_STATE_FLY_FALL, .path = {last}});
    game.receive(SC_MAP_REMOVEPLAYER{flyer});
    ASSERT_TRUE(shownHero(1));
    // The reference keeps the hero alive after the scene has dropped him, so that his last
    // position can still be read.
    Ref<Hero> hero = shownHero(1);
    EXPECT_TRUE(game.until([] { return !shownHero(1); }, 10));
    // The path was sent as map points, so the goal is converted back from one instead of being
    // compared with the original pixels.
    EXPECT_EQ(hero->getPosition(), last.point());
}

TEST_F(EarlierWorldPlay, APlayerWhoAppearsInFlightCrossesTheScreen) {
    SeenPlayer flyer = passerBy(1, game.here());
    flyer.flyState = BattleDefine::ROLE_FLY_STATE_FLY;
    // The goal is 3000 to the right. He must begin more than 700 left of the window, pass through
    // its width of 1280 and end more than 700 beyond it, so he neither pops up nor vanishes in
    // view.
    flyer.tPostX = int(game.here().x) + 3000;
    flyer.tPostY = int(game.here().y);
    game.receive(SC_MAP_SEEPLAYER{flyer});
    ASSERT_TRUE(game.until([] { return shownHero(1); }));
    auto place = [] { return sceneProxy().toWindow(shownHero(1)->getPosition()).x; };
    EXPECT_LT(place(), -700);
    EXPECT_TRUE(game.until([&] { return place() > 0 && place() < 1280; }));
    EXPECT_TRUE(game.until([&] { return !shownHero(1)->getIsFlyMap(); }));
    EXPECT_GT(place(), 1280 + 700);
}

TEST_F(EarlierWorldPlay, AFlightToAnotherMapHidesTheMount) {
    using namespace BattleDefine;
    game.player.set(UPDATE_RIDE_FIGURE, 10001);
    game.player.set(UPDATE_IS_RIDE, ROLE_RIDE_STATE_STAND);
    game.run(1);
    // The mount consists of two parts, either of which can be missing. One visible part is enough
    // to count as seen.
    auto isMountSeen = [] {
        return std::ranges::any_of(std::array{Figure::horseBack, Figure::horseStand}, [](Figure::Part part) {
            const ModelRo* mount = mainPlayer().figure().get(part);
            return mount && mount->isVisible();
        });
    };
    ASSERT_TRUE(isMountSeen());
    ASSERT_TRUE(sceneProxy().playerMoveTo(103, {1500, 900}, {.fly = true}));
    ASSERT_TRUE(game.until([] { return mainPlayer().getIsChangeMapIng(); }));
    game.run(0.2);
    EXPECT_FALSE(isMountSeen());
    Heard<Event::MapChangeEnd> end;
    // The map is already the new one, but the flight into it still goes on. The mount must stay
    // hidden here too and return only with the end of the change.
    ASSERT_TRUE(game.until([] { return master().getCurMapId() == 103 && mainPlayer().getIsChangeMapIng(); }));
    EXPECT_FALSE(isMountSeen());
    ASSERT_TRUE(game.until([&] { return end.count == 1; }));
    EXPECT_TRUE(isMountSeen());
}

TEST_F(EarlierWorldPlay, TheNewMapIsVisibleDuringTheFlightIntoIt) {
    Heard<Event::MapChange> change;
    Heard<Event::MapChangeEnd> end;
    ASSERT_TRUE(sceneProxy().playerMoveTo(103, {1500, 900}, {.fly = true}));
    ASSERT_TRUE(game.until([&] { return change.count == 1; }));
    game.run(0.5);
    // Half a second after the change the landing must still be going on. Otherwise the check for
    // covering nodes would look at a finished change and prove nothing.
    EXPECT_EQ(end.count, 0);
    EXPECT_TRUE(mainPlayer().getIsChangeMapIng());
    EXPECT_FALSE(mainScene().uiEffectLayer().getChild("mapChange") ||
                 mainScene().uiEffectLayer().getChild("mapChanged"));
    EXPECT_TRUE(game.until([&] { return end.count == 1; }));
}

TEST_F(EarlierWorldPlay, AChangeOfMapDuringTheFlightOutReplacesTheFirst) {
    constexpr int hills = 102, city = 103;
    Heard<Event::MapChange> change;
    sceneProxy().playerMoveTo(city, {1500, 900}, {.fly = true});
    ASSERT_TRUE(game.until([] { return mainPlayer().getIsChangeMapIng(); }));
    game.goTo(hills, {1500, 900});
    // One change is the one to the hills. The interrupted flight to the city must not add its own,
    // and the player must come to rest afterwards.
    EXPECT_EQ(change.count, 1);
    EXPECT_TRUE(game.untilIdle(5));
}

TEST_F(EarlierWorldPlay, TheJoystickCanBeReleasedInFlight) {
    sceneProxy().playerRockerMove(game.here() + Vec2{60, 0});
    game.run(0.1);
    Flights::flyAcross({2600, 910});
    game.run(0.5);
    ASSERT_TRUE(mainPlayer().getIsFlyMap());
    // The release comes while the flight has control of the player. If it were lost, the push to
    // the right would still be in force after the landing and disturb the walk to the left.
    sceneProxy().playerRockerStand();
    ASSERT_TRUE(game.until([] { return !mainPlayer().getIsFlyMap(); }));
    game.run(0.5);
    Vec2 goal = game.here() - Vec2{200, 0};
    game.tapGround(goal);
    EXPECT_TRUE(game.until([&] { return game.here() == goal; }, 5));
}

TEST_F(EarlierWorldPlay, AnOrderDuringTheLandingStartsAfterIt) {
    Heard<Event::MapChange> change;
    Heard<Event::MapChangeEnd> end;
    sceneProxy().playerMoveTo(103, {1500, 900}, {.fly = true});
    ASSERT_TRUE(game.until([&] { return change.count == 1; }));
    Vec2 landing = game.here(), goal = landing + Vec2{200, 0};
    int arrivals = 0;
    // The order is given between the change of map and its end. It must neither move him during
    // the landing nor get lost, and its onArrive must be called once he has walked the 200.
    sceneProxy().playerMoveTo({}, goal, {.onArrive = [&] { ++arrivals; }});
    game.run(0.5);
    EXPECT_EQ(end.count, 0);
    EXPECT_EQ(game.here(), landing);
    EXPECT_TRUE(game.until([&] { return arrivals == 1; }, 6));
    EXPECT_EQ(game.here(), goal);
}

TEST_F(EarlierWorldPlay, AFlightShowsAtMostOneMessageAboutSafeAreas) {
    game.goTo(TestWorld::village, {2700, 900});
    Flights::flyAcross({635, 157});
    std::size_t messages = 0;
    ASSERT_TRUE(game.until([&] {
        // Each call hands over only the messages since the one before, so they are added up over
        // the whole flight.
        messages += game.said().size();
        return !mainPlayer().getIsFlyMap();
    }));
    EXPECT_LE(messages, 1u);
}

TEST_F(EarlierWorldPlay, ADeathInFlightEndsTheTouchMask) {
    Heard<Event::MapFlyComplete> end;
    Vec2 from = game.here();
    Flights::flyAcross({2600, 910});
    game.run(0.5);
    ASSERT_TRUE(mainPlayer().getIsFlyMap());
    EXPECT_TRUE(mainScene().uiLayer().getChild("maskLayer"));
    game.server.command("die");
    game.run(0.5);
    // Death must end the flight and remove the mask together, since a mask left behind would go on
    // blocking touches. The end is reported exactly once, and he isn't put back to where he
    // started.
    EXPECT_FALSE(mainPlayer().getIsFlyMap() || mainScene().uiLayer().getChild("maskLayer"));
    EXPECT_EQ(end.count, 1);
    EXPECT_NE(game.here(), from);
}

TEST_F(EarlierWorldPlay, AFlightWaitsForTheEndOfAStun) {
    Vec2 from = game.here();
    // One flight stays on the map and one leaves it. Only the first pair names its type; the
    // second takes it over from the list.
    for (auto [mapId, to] : {std::pair(TestWorld::village, Vec2{2600, 910}), {103, {1500, 900}}}) {
        // The first flight ends elsewhere, so each round returns to the same starting point, with
        // which the position during the stun is compared.
        game.goTo(TestWorld::village, from);
        mainPlayer().doDizzy();
        game.run(0.2);
        bool isThere = false;
        sceneProxy().playerMoveTo(mapId, to, {.fly = true, .onArrive = [&] { isThere = true; }});
        game.run(2);
        EXPECT_EQ(game.here(), from) << mapId;
        EXPECT_FALSE(mainPlayer().getIsChangeMapIng());
        mainPlayer().stopDizzy();
        EXPECT_TRUE(game.until([&] { return isThere; }, 30)) << mapId;
    }
}

TEST_F(EarlierWorldPlay, ARefusedFlightShowsTheReason) {
    constexpr int textNoFlightLeft = 50101065;
    game.player.data.flyLeftCount = 0;  // only the server knows that no flight is left
    // The client accepts the order because its own count is unchanged; the refusal comes with the
    // server's answer.
    EXPECT_TRUE(sceneProxy().playerMoveTo(103, {1500, 900}, {.fly = true}));
    game.run(0.5);
    EXPECT_EQ(game.said(), list(lang(textNoFlightLeft)));

    Vec2 elsewhere{1500, 1100};  // the refused order must not continue there
    game.goTo(103, elsewhere);
    game.run(1);
    EXPECT_EQ(game.here(), elsewhere);
}

TEST_F(EarlierWorldPlay, AFlightBeyondTheEntranceIsPaidOnce) {
    const SceneRow& city = conf::scene().at(103);
    // The search goes right from 105 in steps of 30, to 135, 165 and so on, until the player can
    // stand there. The row must contain such a point, or the loop would not end.
    Vec2 entrance{city.safeposx, city.safeposy}, farAway{105, 105};
    while (!MapUtil::isPixelAttainable(city.id, farAway)) farAway.x += 30;
    // Only a goal farther from the entrance than this distance needs a second flight inside the
    // city, and that one must be free: the count goes from 5 to 4, not to 3.
    ASSERT_GT(Math::distance(entrance, farAway), BattleDefine::ROLE_MAP_FLY_DISTANCE);
    game.player.set(UPDATE_LEVEL, 60);
    game.player.set(UPDATE_FLY_LEFT_COUNT, 5);
    ASSERT_TRUE(sceneProxy().playerMoveTo(city.id, farAway, {.fly = true}));
    Heard<Event::MapFlyComplete> landed;
    ASSERT_TRUE(game.until([&] { return landed.count > 0; }, 20));
    EXPECT_EQ(game.player.data.flyLeftCount, 4);
}

TEST_F(EarlierWorldPlay, WithoutTheRightToFlyOnThePlayerWalksFromTheEntrance) {
    const SceneRow& city = conf::scene().at(103);
    Vec2 farAway{105, 105};
    while (!MapUtil::isPixelAttainable(city.id, farAway)) farAway.x += 30;
    game.player.set(UPDATE_LEVEL, 16);
    game.player.set(UPDATE_FLY_LEFT_COUNT, 5);
    // Gives the client time to learn the new level, on which the check below depends.
    game.run(1);
    ASSERT_FALSE(PlayerChecks::checkCanFly());
    ASSERT_TRUE(sceneProxy().playerMoveTo(city.id, farAway, {.fly = true}));
    // The flight to the city itself still happens. From the entrance he goes on by an automatic
    // walk, and message 115 must not appear.
    ASSERT_TRUE(game.until([&] { return master().getCurMapId() == city.id && mainPlayer().getIsAutoFindPath(); }, 20));
    EXPECT_THAT(game.said(), testing::Not(testing::Contains(lang(115))));
}

TEST_F(EarlierWorldPlay, AFlightToAnNpcEndsWithATalk) {
    constexpr int city = 103, envoy = 8053, smith = 8022;  // the smith has a separate point for talks
    auto fliesAndTalks = [&](int npcId) {
        const SceneNpc& npc = SceneModel::getNpcConfig(city, npcId);
        Heard<Event::NPCClicked> talk;
        sceneProxy().talkNpc(city, npcId, true);
        EXPECT_TRUE(game.until([&] { return talk.count > 0; }, 20)) << npcId;
        // He must land or stop beside the person, not on the same spot.
        EXPECT_GT(Math::distance(game.here(), {npc.posx, npc.posy}), 30) << npcId;
    };
    game.player.set(UPDATE_LEVEL, 60);
    // Each of the two is visited twice: from another map, and then from a far corner of the same
    // city. That makes four journeys, each of which must end with a talk.
    for (int npcId : {envoy, smith}) {
        game.goTo(TestWorld::village, TestWorld::square);
        fliesAndTalks(npcId);
        Vec2 corner{105, 105};
        while (!MapUtil::isPixelAttainable(city, corner)) corner.x += 30;
        game.goTo(city, corner);
        fliesAndTalks(npcId);
    }
}

// Quests give such an order when the player returns from their dungeon.
TEST_F(EarlierWorldPlay, AnOrderOnArrivalLeadsToTheRightNpc) {
    constexpr int hills = 102, city = 103, envoy = 8053;
    game.player.set(UPDATE_LEVEL, 60);
    Heard<Event::NPCClicked> talk;
    Scope once;
    // The order is given inside the handler, while the change of map is still being reported. The
    // check of the map keeps the arrival in the city from giving it again, and the scope keeps the
    // listener for the length of the test.
    eventBus().listen<Event::MapChange>(once, [&](const Event::MapChange& change) {
        if (change.mapId == hills) sceneProxy().talkNpc(city, envoy, true);
    });
    game.goTo(hills, {1500, 1360});
    EXPECT_TRUE(game.until([&] { return talk.count > 0; }, 20));
    EXPECT_EQ(master().getCurMapId(), city);
}

}

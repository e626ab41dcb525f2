/*
 * Plays through the map scene in a test world with its own server and checks what the player would
 * notice: what is shown near him, where taps lead, what a change of map or a lost connection
 * keeps, and how long actors stay cached. Tests move the player or send a message, let game time
 * run, and then read the state of the scene. Several pick values on both sides of a limit, so a
 * changed constant in the scene can make them fail.
 */
#include "core/managers/TextureCache.h"
#include "qkgame/earlier/mainPlayer/Player.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/earlier/map/Map.h"
#include "qkgame/earlier/map/Npc.h"
#include "qkgame/earlier/map/Portal.h"
#include "qkgame/view/scene/tests/Heard.h"
#include "tests/TestWorld.h"

namespace earlier {

struct EarlierWorld : testing::Test {
    // Declared before game, so it is set up first and torn down last.
    InEarlierWorld setting;
    TestWorld game;

    static Map& map() { return battleScene()->getMap(); }
    // getNpc gives null for an NPC that isn't shown, which becomes false here.
    static bool shows(int npcId) { return map().getNpc(npcId); }
};

TEST_F(EarlierWorld, TheMapShowsNearNpcsAndFollowsThePlayer) {
    constexpr int smith = 8005, scholar = 8004;
    // The view keeps the player in the middle of the width, but 140 below the middle of the
    // height.
    EXPECT_EQ(sceneProxy().toWindow(game.here()), (Vec2{640, 360 - 140}));
    EXPECT_TRUE(shows(smith));
    EXPECT_FALSE(shows(scholar));

    game.goTo(TestWorld::village, {2600, 910});
    EXPECT_FALSE(shows(smith));
    EXPECT_TRUE(shows(scholar));
    EXPECT_FALSE(map().getPortalList().empty());
}

TEST_F(EarlierWorld, ATapOnTheGroundMovesThePlayerThere) {
    Vec2 goal = game.here() + Vec2{150, 130};
    game.tapGround(goal);
    EXPECT_EQ(sceneProxy().getPlayerState(), StateConsts::States::Move);
    ASSERT_TRUE(game.untilIdle());
    game.run(0.2);
    EXPECT_EQ(game.here(), goal);
    EXPECT_EQ(game.player.where().at, goal);
    // The same window position as before the walk: the view moved along with him.
    EXPECT_EQ(sceneProxy().toWindow(goal), (Vec2{640, 360 - 140}));
}

TEST_F(EarlierWorld, ATapOnANearNpcStartsATalk) {
    constexpr int smith = 8005;
    Heard<Event::NPCClicked> talk;
    Vec2 smithy = map().getNpc(smith)->getPosition();
    game.goTo(TestWorld::village, smithy + Vec2{20, -20});
    // The hero already stands beside the NPC, and the tap lands 60 above the NPC's position, on
    // his body and not on the ground.
    game.tapGround(smithy + Vec2{0, 60});
    ASSERT_EQ(talk.count, 1);
    EXPECT_EQ(talk.last->npcId, smith);
}

TEST_F(EarlierWorld, AChangeOfMapIsSentToTheServerAndToFeatures) {
    Heard<Event::MapChange> change;
    Heard<Event::MapChangeEnd> end;
    game.sent<CS_MAP_ENTER>();
    game.goTo(103, {1500, 900});
    EXPECT_EQ(game.sent<CS_MAP_ENTER>().size(), 1u);
    EXPECT_EQ(list(change.count, change.last->oldMapId, change.last->mapId, end.count), list(1, 101, 103, 1));
    EXPECT_EQ(list(map().getMapId(), sceneProxy().getCurMapId()), list(103, 103));
    EXPECT_TRUE(battleScene()->getPlayer()->isShown());
}

TEST_F(EarlierWorld, ALostConnectionKeepsTheMapAndAddsNoSecondPlayer) {
    game.logIn();
    Map* before = &map();
    game.server.dropAll();
    // Waits for the loss first. isEnterGame is still true right after dropAll, so the next wait
    // alone could end before the connection was lost.
    ASSERT_TRUE(game.until([] { return !network().isEnterGame; }));
    ASSERT_TRUE(game.until([] { return network().isEnterGame && sceneProxy().getPlayerFigure(); }));
    // The same address shows that the map was kept and not built again.
    EXPECT_EQ(&map(), before);
    EXPECT_EQ(sceneModel().getAllPlayers().size(), 1u);
}

// Cells are 30 wide.
TEST_F(EarlierWorld, TheGroundIsReadByCells) {
    struct Case {
        Vec2 point;
        GridCell cell;
    };
    // The values fit a division by 30, rounded up, with 0 turned into 1: 30 gives 1, 30.5 gives 2,
    // -1 gives 0 and so 1, and -40 gives -1.
    for (const auto& [point, cell] : std::initializer_list<Case>{
             {{0, 0}, {1, 1}}, {{30, 30}, {1, 1}}, {{30.5f, 1}, {2, 1}}, {{-1, 5}, {1, 1}}, {{-40, 5}, {-1, 1}}})
        EXPECT_EQ(Map::getGridByPixel(point), cell);
    EXPECT_TRUE(map().isSwimGrid({2350, 590}));
    EXPECT_FALSE(map().isPixelAttainable({-40, 5}));
    // Points far outside the map must answer false and not fail.
    EXPECT_EQ(list(map().isSafeGrid({-900, 5}), map().isSwimGrid({99999, 5})), list(false, false));

    constexpr int maze = 1900;
    server::travel(game.player, game.server.begin<server::Play>().spot(maze, "entry"));
    ASSERT_TRUE(game.untilOn(maze));
    Vec2 jump = map().getGround().jumpsOf(1).at(0).from;
    // The limit is the cell width plus 40, so 70, and it is exclusive.
    EXPECT_TRUE(map().isInJumpCross(jump + Vec2{0, 69}));
    EXPECT_FALSE(map().isInJumpCross(jump + Vec2{0, 70}));
}

TEST_F(EarlierWorld, AMazeAddsJumpPointsUntilTheMapChanges) {
    Vec2 place = game.here() + Vec2{100, 0};
    EXPECT_FALSE(map().getConfigJumpPoint(place));
    sceneProxy().pushConfigJumpPoint({.posx = place.x, .posy = place.y, .radius = 2}, 7);
    // A radius of 2 cells is 60 pixels, with the edge outside. ASSERT stops the test here, because
    // the next line reads through the returned pointer.
    ASSERT_TRUE(map().getConfigJumpPoint(place + Vec2{59, 0}));
    EXPECT_EQ(map().getConfigJumpPoint(place)->jumpIndex, 7);
    EXPECT_FALSE(map().getConfigJumpPoint(place + Vec2{60, 0}));
    game.goTo(103, {1500, 900});
    // Coming back to the same map shows that the area was forgotten and not just out of sight.
    game.goTo(TestWorld::village, TestWorld::square);
    EXPECT_FALSE(map().getConfigJumpPoint(place));
}

TEST_F(EarlierWorld, OnlyALongJumpShowsClouds) {
    // The clouds' parent is the last node of the scene, so this counts clouds only after showCloud
    // has added it.
    auto clouds = [] { return battleScene()->nodes().back()->nodes().size(); };
    std::size_t layers = battleScene()->nodes().size();
    // One below the shortest jump that shows clouds, so no node is added.
    battleScene()->showCloud({799, 0}, 1.2f);
    EXPECT_EQ(battleScene()->nodes().size(), layers);
    battleScene()->showCloud({800, 0}, 1.2f);
    ASSERT_EQ(battleScene()->nodes().size(), layers + 1);
    EXPECT_EQ(clouds(), 2u);
    // The two clouds run from 0.2 to 0.7 and from 0.7 to 1.2 seconds: at 0.9 only the second is
    // left, and at 1.5 none.
    game.run(0.9);
    EXPECT_EQ(clouds(), 1u);
    game.run(0.6);
    EXPECT_EQ(clouds(), 0u);
}

TEST_F(EarlierWorld, AMapThatThePlayerLeftForADungeonStaysInMemory) {
    game.run(1);
    // Copies the names while the first map is shown, as they can't be read from it after the
    // change.
    std::vector<std::string> ground = map().getBlockFiles();
    ASSERT_FALSE(ground.empty());
    auto isThere = [&] { return bool(textureCache().getTexture(ground[ground.size() / 2])); };
    server::travel(game.player, game.server.begin<server::Play>().spot(3001, "entry"));
    ASSERT_TRUE(game.untilOn(3001));
    EXPECT_TRUE(isThere());
    // Two more ordinary maps are enough to push the first one's textures out of the cache.
    game.goTo(102, {1700, 700});
    game.goTo(103, {1500, 900});
    EXPECT_FALSE(isThere());
}

TEST_F(EarlierWorld, AShakingScreenShowsNothingOutsideTheMap) {
    // So close to the right edge the view can't go further right, and the shake may move the layer
    // to one side only.
    battleScene()->getPlayer()->placeAt({map().getMapSize().width - 100, 900});
    battleScene()->shake(4, 15, 20);
    float min = 0, max = 0;
    for (int frame = 0; frame < 20; ++frame) {
        game.run(1.0 / 60);
        min = std::min(min, map().getSceneLayer().getOffset().x);
        max = std::max(max, map().getSceneLayer().getOffset().x);
    }
    // min starts at 0, so this says that no frame had a negative offset. The check of max proves
    // that the screen shook at all.
    EXPECT_EQ(min, 0);
    EXPECT_GT(max, 5);
}

// Each number gives a player of its own, with an id from 70000 up, so several can stand on the map
// together.
static Ref<PlayerVo> passerBy(int number) {
    return make<PlayerVo>(SeenPlayer{.playerId = PlayerId(70000 + number),
                                     .playerName = "过客",
                                     .actor = {.posX = 1500, .posY = 900, .hp = 100, .maxHp = 100},
                                     .sex = SEX_WOMAN,
                                     .dressId = 21010010});
}

struct Busy : Hero {
    explicit Busy(int number) : Hero(passerBy(number)) {}
    // Reports work once and then none until isWaiting is set again.
    bool act() override { return std::exchange(isWaiting, false); }
    bool isWaiting = true;
};

TEST_F(EarlierWorld, FourActorsActPerFrameAndNoneIsForgotten) {
    std::vector<Ref<Busy>> busy;
    for (int i = 0; i < 10; ++i) battleScene()->addObj(busy.emplace_back(create<Busy>(i)));
    auto waiting = [&] { return std::ranges::count_if(busy, [](const Ref<Busy>& one) { return one->isWaiting; }); };
    // Ten waiting less four leaves 6. Two are set waiting again, so 8 less four leaves 4, and the
    // last frame brings 0.
    for (long left : {6, 4, 0}) {
        game.run(1.0 / 30);
        EXPECT_EQ(waiting(), left);
        if (left == 6) busy[0]->isWaiting = busy[1]->isWaiting = true;  // the first ones have something to do again
    }
}

TEST_F(EarlierWorld, AStatueStandsWhereTheServerPutsIt) {
    auto statues = [] {
        int count = 0;
        // The comparison adds 1 for each statue and 0 for other children.
        map().getRoleLayer().eachChild([&](DisplayObject& child) { count += child.uiType() == "Statue"; });
        return count;
    };
    game.receive(
        SC_MAP_SEESTATUE{{{.statueId = 3, .statueName = "S1.剑圣", .sex = SEX_MAN, .posX = 1600, .posY = 950}}});
    game.goTo(TestWorld::village, TestWorld::square);
    EXPECT_EQ(statues(), 1);
    // Far from the statue's place, so it must be gone from the layer.
    game.goTo(TestWorld::village, {2600, 910});
    EXPECT_EQ(statues(), 0);
}

TEST_F(EarlierWorld, HeroesOutOfViewAreCached) {
    auto hero = create<Hero>(passerBy(1));
    battleScene()->addObj(hero);
    battleScene()->cacheHero(*hero);
    // A cached hero is neither found among the scene's objects nor shown, though he still exists.
    EXPECT_FALSE(battleScene()->getObj(hero->getObjId()) || hero->isShown());
    // Less than the time a hero is kept, so the same object comes back and not a new one.
    game.run(15);
    EXPECT_EQ(battleScene()->takeCachedHero(hero->getObjId()), hero);
    EXPECT_TRUE(battleScene()->getObj(hero->getObjId()) && hero->isShown());

    battleScene()->cacheHero(*hero);
    // Caching him again starts the time afresh, and 31 seconds exceed it. The test's own reference
    // keeps the object alive, so dead() can still be asked.
    game.run(31);
    EXPECT_TRUE(hero->dead());
    EXPECT_FALSE(battleScene()->takeCachedHero(hero->getObjId()));
}

}

/*
 * Places exits, jump points, ground buffs, drops, NPCs and statues around the hero and checks how
 * they react to him. A test builds its own SceneTest, brings the object in through a packet, a
 * direct call or the map's own data, and lets time pass with run, until or untilIdle. It then
 * compares positions, drawn parts or the messages the client sent. Positions are read after the
 * waiting, because moves and animations need game time to take effect.
 */
#include "platform/engine/Texture.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/model/util/AoiManager.h"
#include "qkgame/model/vo/DropVo.h"
#include "qkgame/model/vo/FixtureVo.h"
#include "qkgame/view/scene/scene_objects/fixtures/NpcSo.h"
#include "qkgame/view/scene/tests/Heard.h"
#include "qkgame/view/scene/tests/Visitors.h"

TEST(WorldFixtures, AnExitTakesAPlayerWhoStopsInItButNotOneWhoWalksAcross) {
    SceneTest game;
    const ExitVo& exit = *sceneModel().getAllExits().begin()->second;
    Vec2 middle = exit.getPosition();
    // Points from the exit towards the hero, so that he starts on the map's side of it. With the
    // exit at x 100 and the hero at 1000 it is 1, and he starts at x 300.
    float inwards = middle.x < game.here().x ? 1 : -1;
    game.goTo(game.village, middle + Vec2{inwards * 200, 0});
    // The path runs through the middle of the exit and back to the start, so he touches the exit
    // without ending his walk in it.
    game.hero().doMovePath({{middle}, {game.here()}});
    ASSERT_TRUE(game.untilIdle());
    EXPECT_TRUE(game.sent<CS_MAP_LEAVE>().empty());

    game.server.switches.silent = true;
    game.hero().doMove(middle);
    game.run(3);
    // He stands in the exit for the whole run, yet the list must hold exactly one request; a
    // repeated one would fail here.
    EXPECT_EQ(game.sent<CS_MAP_LEAVE>(), list(CS_MAP_LEAVE{exit.getConfigId()}));
}

TEST(WorldFixtures, AJumpPointThrowsHimToItsTarget) {
    constexpr int maze = 1900;
    SceneTest game;
    const SceneJump& jump = SceneModel::getMapConfig(maze).jump.at(0);
    // He arrives 120 pixels beside the jump point, so that it is his own walk that sets it off.
    server::travel(game.player, game.server.begin<server::Play>().spot(maze, Vec2{jump.posx - 120, jump.posy}));
    game.run(0.3);
    game.hero().doMove({jump.posx, jump.posy});
    ASSERT_TRUE(game.until([&] { return game.hero().isJumpState(); }, 3));
    ASSERT_TRUE(game.untilIdle());
    game.run(1);  // the jump point over there doesn't throw the player back
    EXPECT_LT((game.here() - Vec2{jump.tx, jump.ty}).length(), 20);
}

TEST(WorldFixtures, ABuffOnTheGroundIsRequestedOnceFromNearby) {
    SceneTest game;
    // The same MapPoint supplies the coordinates in the packets and, through point(), the pixels
    // he walks to, so both mean one place.
    MapPoint at = MapPoint::of(game.here() + Vec2{200, 0});
    game.receive(SC_BATTLE_BUFF_LIST{{{at.posX, at.posY, 36752, 30101}}});
    game.run(0.3);
    EXPECT_TRUE(game.sent<CS_ACTIVITY_BATTLE_BUFF>().empty());
    game.server.switches.silent = true;
    game.hero().doMove(at.point());
    game.run(2);
    EXPECT_EQ(game.sent<CS_ACTIVITY_BATTLE_BUFF>(), list(CS_ACTIVITY_BATTLE_BUFF{30101, at.posX, at.posY}));

    // Counted before the answer arrives, which must take exactly one object out of the scene.
    std::size_t withIt = aoiManager().objectCount();
    game.receive(SC_ACTIVITY_BATTLE_BUFF{.buffId = 30101, .x = at.posX, .y = at.posY});
    EXPECT_EQ(aoiManager().objectCount(), withIt - 1);
    EXPECT_EQ(game.said(), list(std::string("获得加持：攻击提升 20%，持续 30 秒")));
}

TEST(WorldFixtures, ADropLiesWhereItIsOrIsThrownToTheRight) {
    SceneTest game;
    for (bool fromMonster : {false, true}) {
        // Created anew for each drop, so that the count starts at zero and the removal of the
        // first drop is not taken for that of the second.
        Heard<Event::RemoveSceneDrop> removed;
        sceneView()->addSceneDrop(
            createVo<DropVo>(DropData{.position = game.here(), .isDropFromMonster = fromMonster}));
        game.run(0.5);
        textures().finish();
        EXPECT_EQ(removed.count, 0);
        game.run(1.5);
        ASSERT_EQ(removed.count, 1);
        // Both kinds start at the hero's position; the one from a monster must end about 210
        // pixels to the right of it.
        EXPECT_NEAR(removed.last->position.x - game.here().x, fromMonster ? 210 : 0, 30);
    }
}

TEST(WorldFixtures, AnNpcSaysHisLineUnlessAQuestWaitsToBeHandedIn) {
    SceneTest game;
    NpcSo& guard = *sceneView()->getNpc(8003);
    auto speaks = [&] {
        auto isSpeech = [](const Ref<engine::Node>& node) { return node->getName() == "speech"; };
        return std::ranges::any_of(guard.getRo()->getPartsNode(Parts::Title)->nodes(), isSpeech);
    };
    game.tap(guard);
    ASSERT_TRUE(game.until(speaks, 3));
    ASSERT_TRUE(game.until([&] { return !speaks(); }, 3));
    guard.say();
    ASSERT_TRUE(speaks());
    ASSERT_TRUE(game.until([&] { return !speaks(); }, 3));

    // Replaces the status query for every NPC id. A spoken line shows directly after say(), as
    // seen above, so its absence can be checked without waiting.
    worldNeeds().npcStatus = [](int) { return NPC_STATUS_FINISH; };
    guard.say();
    EXPECT_FALSE(speaks());
}

TEST(WorldFixtures, AStatueSitsOnItsMount) {
    SceneTest game;
    MapPoint at = MapPoint::of(game.here() + Vec2{200, 0});
    SeenStatue seen{.statueId = 1, .statueName = "城主", .posX = at.posX, .posY = at.posY};
    seen.figureList = {{StatueFigure::dress, 21010001}, {StatueFigure::ride, 10001}};
    game.receive(SC_MAP_SEESTATUE{{seen}});
    game.run(0.1);
    BaseSo& statue = *sceneView()->getActorByAoiid(sceneModel().getAllStatue().at(1)->getAoiObjID());
    auto playsFacingDown = [&](Parts part, int action) {
        return statue.getRo()->getParts<ModelRo>(part)->isPlaying(action, StateConsts::Directions::RightDown);
    };
    EXPECT_TRUE(playsFacingDown(Parts::Body, StateConsts::Actions::RideStand));
    EXPECT_TRUE(playsFacingDown(Parts::HorseFront, StateConsts::Actions::Stand));
    EXPECT_GT(statue.getRo()->getParts(Parts::Body)->getPosition().y, 0);
}

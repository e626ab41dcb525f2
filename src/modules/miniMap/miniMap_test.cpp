/*
 * Plays the map windows through the test HUD: taps go to nodes or window coordinates, game time is
 * run forward, and the results are read from labels, layers and events. MapGame gathers the taps
 * and counts that several tests need. The waits between taps matter, because slides, the tap
 * cooldown and the server's clock all run on game time. The last test needs no game and checks
 * dotsAlong by itself.
 */
#include "core/ui/ListView.h"
#include "modules/battleScene/TestHud.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "modules/master/Master.h"
#include "modules/miniMap/MapPicture.h"
#include "modules/miniMap/MiniMapInfo.h"
#include "modules/miniMap/MiniMapInterface.h"
#include "modules/onHook/OnHook.h"
#include "protocol/MiniMapProtocol.h"
#include "qkgame/ResManager.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/view/scene/tests/Heard.h"

#include <fmt/format.h>

namespace {

const std::string onMap = "MiniMapUI/currMap/mapsize/playerMapsp/", inPanel = "MiniMapUI/currMap/side/leftpanel/";

struct MapGame : TestHud {
    explicit MapGame(int level) : TestHud(level) {}
    void open() { press("topright/radarmap/mapcontent"); }
    // Rows count from 1: the NPC test taps row 1 and expects npc[0].
    void tapListed(int number) {
        Vec2 entry = middleInWindow(*dynamic_cast<ListView&>(hand.find(inPanel + "npclist")).getItem(number));
        hand.tap(fmt::format("{},{}", int(entry.x), int(entry.y)));
    }
    int count(const std::string& layer) { return dynamic_cast<Control&>(hand.find(onMap + layer)).getChildrenCount(); }
    // Takes a point in map units and scales it to the drawn image. With an image 800 wide and a
    // map 4000 wide, the factor is 0.2 and {1515, 600} becomes {303, 120} in the image.
    void tapMap(Vec2 point) {
        DisplayObject& image = hand.find(onMap + "image");
        float mapWidth = float(ResManager::getMapConfigData(conf::scene().at(master().getCurMapId()).resid).width);
        Vec2 at = image.convertToWorldSpace(point * (image.getContentSize().width / mapWidth));
        hand.tap(fmt::format("{},{}", int(at.x), int(at.y)));
    }
};

}

TEST(MiniMap, ATapOnTheMapShowsTheRouteAndStartsTheWalk) {
    MapGame game(1);
    game.open();
    EXPECT_EQ(game.text("MiniMapUI/currMap/coordination/coordinationText"), "1515,900");
    Vec2 goal{1515, 600};
    game.tapMap(goal);
    game.tapMap({400, 810});  // ignored: too soon after the first tap
    EXPECT_GT(game.count("dots"), 4);
    ASSERT_TRUE(game.untilIdle());
    // The walk may end a little off the goal, so a distance below 30 is enough.
    EXPECT_LT((game.here() - goal).length(), 30);
    game.run(1);
    EXPECT_EQ(game.count("dots"), 0);
    EXPECT_TRUE(kept<MiniMapInfo>().path.empty());
}

TEST(MiniMap, TheListLeadsToAnNpc) {
    MapGame game(1);
    // Must listen before the walk begins, or the event could be missed.
    Heard<Event::NPCClicked> talk;
    game.open();
    game.hand.tap("MiniMapUI/find");
    // The side panel slides for 0.2 seconds. A tap before that would aim at a row that is still
    // moving.
    game.run(0.3);
    game.hand.tap(inPanel + "selectNpc");
    game.tapListed(1);
    ASSERT_TRUE(game.until([&] { return talk.last.has_value(); }));
    EXPECT_EQ(talk.last->npcId, conf::scene().at(TestWorld::village).npc[0].id);
    EXPECT_FALSE(uiManager().isInAWindow());  // otherwise the NPC wouldn't answer
}

TEST(MiniMap, AutoFightStartedOnTheWayToAListedMonsterGoesOnThere) {
    MapGame game(60);
    game.open();
    game.hand.tap("MiniMapUI/find");
    game.run(0.5);
    game.tapListed(1);
    game.hand.run("key back");
    game.run(1);
    // The player must still be on the way here; otherwise the test would only show auto fight
    // started at rest.
    ASSERT_TRUE(sceneProxy().playerIsAutoFindPath());
    game.press("bottomright/skill/hook");
    game.until([] { return !sceneProxy().playerIsAutoFindPath(); });
    game.run(1);
    EXPECT_TRUE(onHook().getIsAutoBattle());
}

TEST(MiniMap, TheWorldMapLeadsToMapsOfThePlayersLevel) {
    MapGame game(20);
    game.open();
    game.hand.tap("MiniMapUI/cur");
    game.hand.tap("MiniMapUI/worldmap/mapList/map101");
    game.hand.tap("MiniMapUI/worldmap/mapList/map104");
    // One message for two taps: map101 is where the player stands, so its tap is ignored silently,
    // and map104 is refused for the level.
    EXPECT_EQ(game.said(), list(std::string("达到 35 级才能前往")));
    game.hand.tap("MiniMapUI/worldmap/mapList/map102");
    // The window closes as soon as the journey starts, well before the arrival awaited below.
    EXPECT_FALSE(uiManager().isUIOpened(Screen::MiniMapUI));
    ASSERT_TRUE(game.untilOn(102, 60));
    game.run(3);
    game.open();
    EXPECT_EQ(game.text("MiniMapUI/currMap/coordination/mapname"), "翠屏山");
}

TEST(MiniMap, TeammatesShowInTheirDungeonAndCitiesInTheFactionWar) {
    MapGame game(60);
    SC_UPDATE_TEAMMATE_POS three{{{100, 100}, {200, 200}, {300, 300}}};
    game.receive(three);
    // Outside the dungeon the positions are received but not handed out.
    EXPECT_TRUE(MiniMapInterface::checkAndGetTeammatePosInMultiDup().empty());
    auto& play = game.server.begin<server::Play>();
    auto enter = [&](int mapId) {
        server::travel(game.player, play.spot(mapId, "entry"));
        game.run(3);
        MiniMapInterface::openMinimapUI();
    };
    enter(6001);
    game.receive(three);
    // The message carries one position more than the map is expected to show.
    EXPECT_EQ(game.count("teammates"), 2);
    EXPECT_FALSE(game.hand.find("MiniMapUI/cur").isShown());
    // tellTeammates runs once a second, so 1.1 seconds are sure to include a run. Its empty list
    // replaces the three positions.
    game.run(1.1);  // the server reports that the player is alone
    EXPECT_EQ(game.count("teammates"), 0);
    uiManager().closeUI(Screen::MiniMapUI);
    MiniMapInterface::openMinimapUI(MINI_MAP_TYPE::worldType);  // the world map can't be opened from here
    EXPECT_FALSE(game.hand.find("MiniMapUI/worldmap").isShown());
    uiManager().closeUI(Screen::MiniMapUI);

    // Supplies a plain control as the union map, so that the view has something to show and the
    // test can find it by name.
    MiniMapInterface::setUnionMap([] {
        Ref<Control> cities = create<Control>();
        cities->setName("cities");
        cities->setContentSize({1280, 720});
        return cities;
    });
    enter(10303);
    eventBus().dispatch(Event::UpdateDynamicMonster{{{1201, 500, 500}}});
    EXPECT_EQ(game.count("reported"), 2);  // the monster's marker and name
    game.hand.tap("MiniMapUI/cur");
    EXPECT_TRUE(game.hand.find("MiniMapUI/unionmap/cities").isShown());
}

TEST(MiniMap, DotsFillGapsAndLeaveOutPointsTooCloseTogether) {
    // Seven dots spread evenly from end to end leave gaps of about 16.7, so the given 10 is not
    // the exact distance between dots.
    EXPECT_EQ(dotsAlong({{0, 0}, {100, 0}}, 10).size(), 7u);
    // {4, 4} is about 5.7 from the start, less than 10, and drops out. The remaining stretch of 20
    // gets one dot in the middle.
    EXPECT_EQ(dotsAlong({{0, 0}, {4, 4}, {20, 0}}, 10), list(Vec2{0, 0}, Vec2{10, 0}, Vec2{20, 0}));
    EXPECT_EQ(dotsAlong({{0, 0}, {17, 0}, {18, 0}}, 10).size(), 3u);
}

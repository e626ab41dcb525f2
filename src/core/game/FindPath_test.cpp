/*
 * Checks path finding on small maps drawn as text, where `#` is a blocked cell and a dot is free
 * ground, and then on the maps of the scene table. drawn() turns the text into a MapRecord,
 * MapGround derives cells, groups and jumps from it, and FindPath is asked for ways between
 * points. Points in queries are measured from the grid's lower edge, but jumps and places in a
 * MapRecord from the picture's. Most drawn maps therefore have 10 pixels below the grid, so that a
 * forgotten conversion shows up in the expected numbers.
 */
#include "config/SceneRow.h"
#include "core/game/FindPath.h"
#include "core/game/MapUtil.h"
#include "tests/TestClient.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;

// `lines`: from top to bottom.
static MapRecord drawn(const std::vector<std::string>& lines, std::vector<MapJump> jumps = {}) {
    // The height isn't a multiple of 30, and its remainder is what gridOffsetY() returns: 3 rows
    // give 100 pixels, and 100 % 30 = 10.
    int columns = int(lines[0].size()), rows = int(lines.size());
    MapRecord map{.width = columns * 30, .height = rows * 30 + 10, .columns = columns, .rows = rows};
    map.jumps = std::move(jumps);
    // The ground is stored from the lowest row upwards, as getGridMaskData() reads it, so the last
    // line of the drawing goes in first.
    for (auto line = lines.rbegin(); line != lines.rend(); ++line) {
        for (char c : *line) map.ground += char(c == '#' ? groundBlocked : 0);
    }
    return map;
}

// The walls cover x from 300 to 450 and from 900 to 1620 at every height. A third, low obstacle at
// x 90 to 180 and y 0 to 30 can be walked around. The jumps over the first wall are at y 15 and 75
// of the grid, the one over the second at 45.
struct Ways : testing::Test {
    // Three areas, with jumps over both walls. Jumps are measured from the picture's lower edge, 10 below the grid.
    MapGround ground{drawn({"..........#####...............########################......",
                            "..........#####...............########################......",
                            "...###....#####...............########################......"},
                           {{{290, 25}, {460, 25}}, {{290, 85}, {460, 85}}, {{890, 55}, {1630, 55}}})};
    // The finder keeps a pointer to the ground, so the ground must live as long as it is used.
    FindPath find;
    void SetUp() override { find.initMap(ground); }
    int group(Vec2 point) { return ground.getGridGroup(ground.getGridByPixel(point)); }
};

// Cell 0 doesn't exist: -10 would give it and is counted to cell 1, while -31 is floor(-1.03) + 1
// = -1. The jump drawn at height 25 comes back at 15, less the 10 pixels below the grid.
TEST_F(Ways, CellsAndGroups) {
    EXPECT_EQ(ground.getGridByPixel({0, 0}), (GridCell{1, 1}));
    EXPECT_EQ(ground.getGridByPixel({29.9f, 30}), (GridCell{1, 2}));
    EXPECT_EQ(ground.getGridByPixel({-10, -31}), (GridCell{1, -1}));
    EXPECT_EQ(ground.getPixelByGrid({2, 3}), (Vec2{45, 75}));
    EXPECT_EQ(ground.maxGroup(), 3);
    EXPECT_EQ(group({310, 15}), 0);
    EXPECT_NE(group({15, 15}), group({460, 15}));
    EXPECT_EQ(ground.jumpsOf(group({15, 15}))[0].from, (Vec2{290, 15}));
}

// Start and target in one spot give no way, so callers must treat that case apart. The blocked
// walk advances by 24 pixels: 60 + 9 * 24 = 276 is the last free point, as the next one, 300, is
// already in the wall. For a blocked point only the cells around it are tried: beside 310/15 the
// middle of cell 10/2 is found, 285/45, but 400/45 is in column 14, with wall in columns 13 to 15.
TEST_F(Ways, OnFootLeadAroundWallsAndEndBeforeGaps) {
    auto same = find.areaFindPath({15, 15}, {20, 20});
    EXPECT_THAT(same.points, ElementsAre(PathPoint{false, {15, 15}}, PathPoint{false, {20, 20}}));
    EXPECT_FALSE(find.areaFindPath({15, 15}, {15, 15}).ok);
    auto round = find.areaFindPath({80, 10}, {200, 10});  // a wall stands in between
    EXPECT_TRUE(round.ok);
    EXPECT_GT(round.points.size(), 4u);
    EXPECT_EQ(round.points.front().point, (Vec2{80, 10}));
    EXPECT_EQ(round.points.back().point, (Vec2{200, 10}));
    auto blocked = find.areaFindPath({60, 75}, {400, 75});
    EXPECT_FALSE(blocked.ok);
    EXPECT_THAT(blocked.points, ElementsAre(PathPoint{false, {60, 75}}, PathPoint{false, {276, 75}}));
    EXPECT_LT(find.areaFindPath({80, 10}, {280, 10}, false, 60).points.back().point.x, 280);
    EXPECT_EQ(find.findNearestVilidPoint({310, 15}), (Vec2{285, 45}));
    EXPECT_FALSE(find.findNearestVilidPoint({400, 45}));
    Vec2 along = find.fixRockerDestPoint({15, 89}, {95, 200});  // beyond the map: the player walks along its edge
    EXPECT_TRUE(along.y == 89 && along.x > 100);
}

// The first target is 455 pixels away, less than ROLE_JUMP_LENGTH, and is reached by one free leap
// instead of the map's jump. From height 75 the key points use the upper jump, whose foot is
// nearer than that at 15.
TEST_F(Ways, OverJumps) {
    auto near = find.areaFindPath({15, 15}, {470, 15});
    EXPECT_THAT(near.points, ElementsAre(PathPoint{false, {15, 15}}, PathPoint{true, {470, 15}}));
    EXPECT_THAT(find.findKeyPointBySite({15, 75}, {1700, 15}),
                ElementsAre(PathPoint{false, {15, 75}}, PathPoint{false, {290, 75}}, PathPoint{true, {460, 75}},
                            PathPoint{false, {890, 45}}, PathPoint{true, {1630, 45}}, PathPoint{false, {1700, 15}}));
    auto far = find.areaFindPath({15, 75}, {1700, 15});
    EXPECT_TRUE(far.ok);
    EXPECT_EQ(std::ranges::count(far.points, true, &PathPoint::isJump), 2);
    EXPECT_FALSE(find.areaFindPath({15, 15}, {470, 15}, true).ok);  // mustn't jump
    auto line = find.areaLineFind({600, 15}, {1700, 15});
    EXPECT_FALSE(line.ok);  // a straight way ignores the map's jumps
    EXPECT_LT(line.points.back().point.x, 900);
    // No jump may be longer than 1200, so 2500 pixels take three of 833.3 each. The points between
    // are cut to whole pixels.
    EXPECT_EQ(find.getFlyPath({0, 0}, {2500, 0}), (std::vector<Vec2>{{833, 0}, {1666, 0}, {2500, 0}}));
}

// Both sides of this wall are groups 1 and 2, which the first map did link. A graph left over from
// the earlier initMap() would thus give a way here.
TEST_F(Ways, AnotherMapHasItsOwnJumps) {
    MapGround walled{drawn({"....#####...."})};
    find.initMap(walled);
    EXPECT_THAT(find.dijkstraFixStartWeight(1, 2, {15, 15}), ElementsAre());
}

// The way over 2 and 3 costs 1 + 1 + 1 = 3, against 6 over 3 alone and 10 over 2 alone. Steps
// count in one direction only: 5 leads to 1, but nothing leads to 5.
TEST_F(Ways, RoutesAreShortest) {
    FindPath::Graph graph{{1, {{2, 1}, {3, 5}}}, {2, {{3, 1}, {4, 9}}}, {3, {{4, 1}}}, {5, {{1, 1}}}};
    EXPECT_THAT(FindPath::dijkstra(graph, 1, 4), ElementsAre(1, 2, 3, 4));
    EXPECT_THAT(FindPath::dijkstra(graph, 1, 1), ElementsAre(1));
    EXPECT_THAT(FindPath::dijkstra(graph, 1, 5), ElementsAre());
}

// A dozen islands lie between two long shores. All ways have equally many jumps.
TEST(Jumps, OfManyEqualWaysTheNearestIsTaken) {
    std::string shore(24, '.'), water(24, '#'), islands;
    std::vector<MapJump> jumps;
    // Each island is one free cell, and its middle is at x = 60 * i + 15. One jump leads there
    // from the lower shore and one goes on to the upper shore.
    for (int i = 0; i < 12; ++i) {
        islands += ".#";
        float x = float(i * 60 + 15);
        jumps.push_back({{x, 25}, {x, 85}});
        jumps.push_back({{x, 85}, {x, 145}});
    }
    MapGround ground{drawn({shore, water, islands, water, shore}, jumps)};
    FindPath find;
    find.initMap(ground);
    // The target stays at x 300, so only the nearness of the first jump to the start can select
    // the island. Of the six points, number 2 is the landing on it.
    for (float x : {15.0f, 315.0f, 675.0f}) {
        std::vector<PathPoint> way = find.findKeyPointBySite({x + 5, 15}, {300, 135});
        ASSERT_EQ(way.size(), 6u);
        EXPECT_EQ(way[2], (PathPoint{true, {x, 75}}));
    }
}

TEST(MapUtil, CellsAndView) {
    EXPECT_EQ(MapUtil::getGridByPixel({0, 30}), (GridCell{1, 1}));
    EXPECT_EQ(MapUtil::getGridByPixel({31, 60}), (GridCell{2, 2}));
    MapRecord map{.width = 3000, .height = 3010};
    // At 0/0 and 3000/3000 the picture stops at its edges: 1280 - 3000 = -1720 and 720 - 3000 =
    // -2280, with the height cut to whole cells. In the middle it follows the character: 640 -
    // 1500 = -860 and 360 - 1500 - 140 = -1280.
    struct {
        Vec2 role, map;
    } cases[] = {{{0, 0}, {0, 0}}, {{3000, 3000}, {-1720, -2280}}, {{1500, 1500}, {-860, -1280}}};
    for (auto& c : cases) EXPECT_EQ(MapUtil::mapPosition(map, c.role, {1280, 720}), c.map);
    EXPECT_EQ(MapUtil::mapPosition({.width = 900, .height = 900}, {5, 5}, {1280, 720}).x, 380);  // a narrow map
}

TEST(MapUtil, SampleMapsCanBeWalked) {
    TestClient game;
    for (const SceneRow& scene : conf::scene().rows()) {
        MapGround& ground = MapUtil::getMaskData(scene.id);
        FindPath find;
        find.initMap(ground);
        const std::vector<MapPlace>& places = ground.map().places;
        // An assertion that ends the test, because the first place is read next.
        ASSERT_FALSE(places.empty()) << scene.name;
        Vec2 below{0, float(ground.gridOffsetY())}, entry = places[0].at - below;
        EXPECT_TRUE(MapUtil::isPixelAttainable(scene.id, entry)) << scene.name;
        for (const MapPlace& place : places) {
            auto way = find.areaFindPath(entry, place.at - below);
            // The first place is the start itself, for which areaFindPath() reports no way.
            EXPECT_TRUE(way.ok || place.at == places[0].at) << scene.name << ": " << place.kind << " " << place.name;
        }
    }
}

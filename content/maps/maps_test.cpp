/*
 * Paints small maps from texts in the tests and checks the marks of their walk grids, a place and
 * a colour, or the error that a wrong text causes. Each text goes through readLines, readRecipe
 * and paintMap, and marksAt finds the grid cell for a pixel of the text. The last test takes the
 * game's scene table instead and asks MapGround whether the places where players arrive can be
 * reached.
 */
#include "config/SceneRow.h"
#include "content/maps/Painting.h"
#include "core/game/MapGround.h"
#include "qkgame/ResManager.h"
#include "tests/TestClient.h"

using namespace content::maps;

// The ground's marks at a pixel. As in a map's text, x and y count from the upper left.
static int marksAt(const MapRecord& record, int x, int y) {
    // Row 0 is the lowest. With cells of 30 x 30 and 20 rows, pixel 650,170 is in row 20 - 1 - 170
    // / 30 = 14 and column 21, so at index 14 * 30 + 21 = 441. A y below the last whole row would
    // give row -1.
    int row = record.rows - 1 - y / record.cellHeight;
    return int(record.ground[std::size_t(row * record.columns + x / record.cellWidth)]);
}

TEST(Maps, GridFitsThePicture) {
    const char* text =
        "size 900 615\npond 200 130 650,170\nwall 0 90 slate 150,380 420,380\nsafe 70 50 150,500\nentry 150,500\nexit "
        "7 700,500\n";
    PaintedMap map = paintMap(readRecipe(content::readLines("a.map", text)));
    const MapRecord& record = map.record;
    ASSERT_EQ(record.ground.size(), 30u * 20u);  // a height of 615 has room for 20 whole cells
    EXPECT_EQ(marksAt(record, 650, 170), groundSwim);
    EXPECT_EQ(marksAt(record, 150, 500), groundSafe);
    // Halfway between the wall's ends at 150 and 420, a little above its line.
    EXPECT_EQ(marksAt(record, 285, 375), groundBlocked);
    EXPECT_EQ(marksAt(record, 700, 560), 0);
    EXPECT_EQ(marksAt(record, 700, 100), groundBlocked) << "the player would stand above the upper edge of the window";
    EXPECT_EQ(marksAt(record, 885, 560), groundBlocked) << "the window's right edge would cut the player in two";
    // The exit is the second place, after the entry. Places count y from below: 615 - 500 = 115.
    EXPECT_EQ(record.places.at(1), (MapPlace{"exit", "7", {700, 115}}));
    Ink pond = map.picture.at(650, 170);
    EXPECT_GT(pond[2], pond[0] * 1.2f) << "blue water";
}

TEST(Maps, ErrorsNameTheLine) {
    const std::pair<const char*, const char*> cases[] = {
        {"npc 1 2 甲 300,299\nhuose 100,100", "a.map:4: there is no \"huose\" on maps"},
        {"tree leefy 300 300,300", "a.map:3: unknown word \"leefy\""},
        {"well deep 300,300", "a.map:3: unknown word \"deep\""},
        {"safe 100 90 300,300\nmonsters 1001 3 60 50 300,300", "a.map:4: only 0 of 3 find room here"},
        // the chat would cover monsters at the lower edge
        {"jars 100,100\nmonsters 1001 3 60 50 300,540", "a.map:4: only 0 of 3 find room here"}};
    for (const auto& [text, told] : cases) {
        // Two lines go in front of each case, so its own first line is number 3 in the messages.
        std::string map = std::string("size 600 600\nentry 300,300\n") + text;
        try {
            paintMap(readRecipe(content::readLines("a.map", map)));
            ADD_FAILURE() << text;
        } catch (const content::SourceError& error) {
            EXPECT_TRUE(std::string_view(error.what()).starts_with(told)) << error.what();
        }
    }
}

TEST(Maps, NobodyWalksOnARoof) {
    const char* text =
        "size 900 900\nhouse 0 300 200 slate 300,600\ntree leafy 330 700,500\nbanner 700,800\nentry 300,860\n";
    const MapRecord record = paintMap(readRecipe(content::readLines("a.map", text))).record;
    // The next three points go straight up from the house's place at 300,600 to find where blocked
    // ground ends: 450 and 315 are blocked, 230 is free.
    EXPECT_EQ(marksAt(record, 300, 450), groundBlocked) << "the roof";
    EXPECT_EQ(marksAt(record, 300, 315), groundBlocked) << "right above its ridge";
    EXPECT_EQ(marksAt(record, 300, 230), 0) << "the meadow behind the house";
    EXPECT_EQ(marksAt(record, 700, 290), groundHidden) << "behind the crown of a tree";
    EXPECT_EQ(marksAt(record, 700, 770), 0) << "behind the pole of a banner";
}

// These places don't stand in the maps' texts: players land behind the other sign, and arrive beside an exit.
TEST(Maps, PlayersArriveOnFreeGround) {
    TestClient game;
    for (const SceneRow& row : conf::scene().rows()) {
        const auto expectFree = [&](int map, Vec2 at) {
            // Several maps can share one picture, so the ground is found by the row's resid, not
            // by the map's own id.
            const MapGround ground(ResManager::getMapConfigData(conf::scene().at(map).resid));
            EXPECT_TRUE(ground.isPixelAttainable(at - Vec2{0, float(ground.gridOffsetY())}))
                << "from map " << row.id << " to map " << map << " at " << at.x << "," << at.y;
        };
        // An exit's target is a place on the map it leads to, a jump's is on the same map, so they
        // are checked against different grounds.
        for (const SceneExit& exit : row.exits) expectFree(exit.sid, {exit.tx, exit.ty});
        for (const SceneJump& jump : row.jump) expectFree(row.id, {jump.tx, jump.ty});
    }
}

// Maps: the grid lies where the picture shows it.

#include "content/maps/Painting.h"

#include <gtest/gtest.h>

using namespace content::maps;

TEST(Maps, GridFitsThePicture) {
    const char* text =
        "size 900 615\npond 200 130 650,170\nwall 0 90 slate 150,380 420,380\nsafe 70 50 150,500\nentry 150,500\nexit "
        "7 700,500\n";
    PaintedMap map = paintMap(readRecipe(content::readLines("a.map", text)));
    const MapRecord& record = map.record;
    ASSERT_EQ(record.ground.size(), 30u * 20u);  // whole cells, from the upper edge down
    auto marks = [&](float x, float y) {         // a place as the text gives it, from the upper left
        int row = record.rows - 1 - int(y) / 30;
        return int(record.ground[std::size_t(row * record.columns + int(x) / 30)]);
    };
    EXPECT_EQ(marks(650, 170), groundSwim);
    EXPECT_EQ(marks(150, 500), groundSafe);
    EXPECT_EQ(marks(285, 375), groundBlocked);
    EXPECT_EQ(marks(700, 560), 0);
    EXPECT_EQ(record.places.at(1), (MapPlace{"exit", "7", {700, 115}}));
    Colour pond = map.picture.at(650, 170);
    EXPECT_GT(pond[2], pond[0] * 1.2f) << "blue water";

    try {
        paintMap(readRecipe(content::readLines(
            "a.map", "size 600 600\nentry 300,300\n\nnpc 1 2 甲 300,299\npond 100 90 300,300\nhuose 100,100")));
        ADD_FAILURE() << "an unknown word is an error";
    } catch (const content::SourceError& error) {
        EXPECT_STREQ(error.what(), "a.map:6: there is no \"huose\" on maps");
    }
}

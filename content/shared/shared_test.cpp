/*
 * Tests the packing of pictures and the reading of options. For the sheets it puts each picture
 * together again from its frame and compares all pixels, and it checks the area for boxes that can
 * be packed without gaps. For the options it reads one line with every kind of meaning, then wrong
 * lines whose errors must name their place.
 */
#include "content/shared/Sheet.h"
#include "content/shared/Words.h"
#include "platform/base/Errors.h"

#include <gtest/gtest.h>

using namespace content;

TEST(ContentSheet, KeepsEveryPictureWhole) {
    std::vector<Picture> pictures;
    for (int i = 0; i < 40; ++i) {
        // Widths from 10 to 59 and heights from 8 to 67, so the packing meets many shapes.
        Picture picture{"p" + std::to_string(i), Image(10 + i * 7 % 50, 8 + i * 13 % 60)};
        // Leaves up to 4 rows free at the top, 2 at the bottom and 3 columns at the left, so that
        // there are borders to cut off.
        for (int y = i % 5; y < picture.image.height - i % 3; ++y) {
            for (int x = i % 4; x < picture.image.width; ++x)
                picture.image.row(y)[x] = 0xff000000u | unsigned(i / 2 * 40 + x * y);
        }
        pictures.push_back(std::move(picture));
    }
    pictures.push_back({"empty", Image(5, 5)});
    // Equal pixels under another name: it shares a place on the sheet but must still get a frame
    // of its own.
    pictures.push_back({"twin", pictures[7].image});
    std::vector<Sheet> sheets = makeSheets(pictures, 2, 128);
    // The small side of 128 forces the pictures onto several sheets, so the rounds after the first
    // are tested too.
    EXPECT_GT(sheets.size(), 1u);
    std::size_t found = 0;
    for (const Sheet& sheet : sheets) {
        for (const FrameRecord& frame : sheet.record.frames) {
            ++found;
            const Image& painted = std::find_if(pictures.begin(), pictures.end(), [&](const Picture& p) {
                return p.name == frame.name;
            })->image;
            EXPECT_EQ(frame.size, (Size{float(painted.width) / 2, float(painted.height) / 2}));
            // Starts empty and gets only the pixels of the frame. If the cut had removed a visible
            // pixel, the comparison would miss it.
            Image again(painted.width, painted.height);
            // Undoes the scale of 2 and turns the offset from the bottom into a row from the top:
            // 60 high, a frame of 40 and an offset of 7.5 give 60 - 40 - 15 = 5.
            int left = int(frame.offset.x * 2), top = painted.height - frame.height - int(frame.offset.y * 2);
            for (int y = 0; y < frame.height; ++y) {
                for (int x = 0; x < frame.width; ++x)
                    again.row(top + y)[left + x] = sheet.image.row(frame.y + y)[frame.x + x];
            }
            EXPECT_EQ(again.pixels, painted.pixels) << frame.name;
        }
    }
    EXPECT_EQ(found, pictures.size());
    Picture large{"large", Image(200, 20)};
    // Filled, because an empty picture would be cut to one pixel and fit.
    std::fill(large.image.pixels.begin(), large.image.pixels.end(), 0xffffffffu);
    EXPECT_THROW(makeSheets({large}, 1, 128), Error);
}

TEST(ContentSheet, LeavesLittleOfASheetEmpty) {
    for (auto [width, height, count] : {std::tuple{130, 20, 1}, {140, 30, 3}, {30, 140, 2}, {70, 70, 5}}) {
        std::vector<Picture> pictures;
        for (int i = 0; i < count; ++i) {
            pictures.push_back({"p" + std::to_string(i), Image(width, height)});
            // Each gets its own colour; equal pictures would share one place and the area would
            // come out too small.
            std::ranges::fill(pictures.back().image.pixels, 0xff000000u | unsigned(i));
        }
        std::vector<Sheet> sheets = makeSheets(pictures, 1, 512);
        ASSERT_EQ(sheets.size(), 1u);
        // Each box has an edge of one pixel on every side. Five pictures of 70 x 70 fit in a row
        // of 360 x 72, which is 5 * 72 * 72 = 25920 pixels.
        int withGaps = count * (width + 2) * (height + 2);
        EXPECT_EQ(sheets[0].image.width * sheets[0].image.height, withGaps) << width << " x " << height;
    }
}

TEST(ContentWords, OptionsSetMembersAndUnknownOnesNameTheirLine) {
    struct Cloth {
        bool soft = false;
        int folds = 0;
        double length = 0;
        content::Color trim;
        std::string name;
    };
    static constexpr Option<Cloth> options[] = {{"soft", &Cloth::soft},
                                                {"folds", &Cloth::folds},
                                                {"length", &Cloth::length},
                                                {"trim", &Cloth::trim},
                                                {"called", [](Cloth& cloth, Line& line) { cloth.name = line.word(); }}};
    auto read = [](const std::string& text) {
        Cloth cloth;
        readOptions(readLines("robe.figure", "\n" + text)[0], cloth, options);
        return cloth;
    };
    const Cloth cloth = read("length 2.5 called cape trim #ff000080 soft folds 3");
    EXPECT_TRUE(cloth.soft && cloth.folds == 3 && cloth.length == 2.5 && cloth.name == "cape");
    // The alpha 80 is 128 / 255, about 0.502, hence the tolerance.
    EXPECT_TRUE(cloth.trim.r == 1 && cloth.trim.g == 0 && std::abs(cloth.trim.a - 0.5) < 0.01);
    // In turn: an unknown word after a good one, a word instead of a number, a colour with too few
    // digits, and a missing value.
    for (const char* wrong : {"soft fold 3", "folds many", "trim #ff00", "length"}) {
        try {
            read(wrong);
            ADD_FAILURE() << wrong;
        } catch (const SourceError& error) {
            EXPECT_TRUE(std::string_view(error.what()).starts_with("robe.figure:2: ")) << error.what();
        }
    }
}

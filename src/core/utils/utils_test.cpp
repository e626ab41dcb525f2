/*
 * Tests tables, texts, colours, geometry and time by worked examples. Tests on Helpers put tables
 * into files and then read them through conf::, lang or numToStr; wrong cells don't stop a test
 * but arrive in errors, which it compares. The fixture also holds the clock that the time tests
 * read and move. The plain tests need none of this.
 */
#include "core/utils/ColorText.h"
#include "core/utils/Common.h"
#include "core/utils/Math.h"
#include "core/utils/TableLoader.h"
#include "core/utils/Time.h"
#include "core/utils/Url.h"
#include "platform/base/PackageFile.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;
using testing::HasSubstr;

struct Prize {
    int item = 0;
    std::int64_t count = 1;
    RECORD(item, count)
};
struct SampleRow {
    int id = 0;
    std::string name;
    float speed = 1.5f;
    std::vector<Prize> prizes;
    std::optional<int> level;
    std::vector<std::vector<std::string>> words;
    RECORD(id, name, speed, prizes, level, words)
};
struct SoundRow {
    std::string id;
    std::vector<std::string> res;
    RECORD(id, res)
};
namespace conf {
const Table<SampleRow>& line(const std::string& name);
const Table<SoundRow>& sound(const std::string& name);
}
TABLES(line, SampleRow)
TABLES(sound, SoundRow)

struct Helpers : testing::Test {
    std::map<std::string, TableRecord> files;
    Tables tables;
    GameClock clock;
    Random random{7};

    static inline std::vector<std::string> errors;
    void SetUp() override {
        errors.clear();
        // A table is looked up in files when it is read, so a test fills files before its first
        // conf:: call. An unknown path makes at() throw.
        tables.read = [this](const std::string& path) { return packed(files.at(path)); };
        setErrorListener([](const std::string& text) { errors.push_back(text); });
        clock.setManual(1709083800000);  // Wednesday, 2024-02-28, 9:30 in China
    }
    void TearDown() override { setErrorListener(nullptr); }
};

TEST_F(Helpers, TablesReadCellsAndNameTheWrongOnes) {
    files["config/sample.table"] = {{"name", "id", "prizes", "speed", "words", "level"},
                                    {{"初出茅庐, 一", "1", "10015,5;10016", "", "a\\,b,c;d", "3"},
                                     {"", "2", "10015,5,9", "fast", "", ""},
                                     {"again", "1", "", "2.5", "", "99999999999"}}};
    const SampleRow* row = conf::line("sample").find(1);
    ASSERT_TRUE(row);
    EXPECT_EQ(row->name, "初出茅庐, 一");
    EXPECT_THAT(row->prizes, ElementsAre(Prize{10015, 5}, Prize{10016, 1}));
    // The backslash keeps the first comma in its text; a semicolon divides the lists, and a comma
    // their texts.
    EXPECT_THAT(row->words, ElementsAre(ElementsAre("a,b", "c"), ElementsAre("d")));
    EXPECT_EQ(row->speed, 1.5f);
    // This id has 1 in its low 32 bits; cut to an int it would find row 1.
    EXPECT_EQ(conf::line("sample").find(std::int64_t(1) << 32 | 1), nullptr);
    EXPECT_FALSE(conf::line("sample").at(2).level);
    EXPECT_THROW(conf::line("sample").at(3), Error);
    // Fields are read in the order of RECORD, so speed is reported before prizes, though its
    // column comes later. "10015,5,9" has one part too many for a Prize, and 99999999999 doesn't
    // fit an int.
    EXPECT_THAT(errors, ElementsAre(HasSubstr("table sample: row 2, column speed"), HasSubstr("row 2, column prizes"),
                                    HasSubstr("row 3, column level"), HasSubstr("row 3: id 1 a second time")));
}

TEST_F(Helpers, TablesOfOneShapeAreFoundByNameAndRowsMayHaveTextIds) {
    files["config/mount.table"] = {{"id", "name", "speed", "prizes", "words"}, {{"1", "踏云"}}};
    files["config/wing.table"] = {{"id", "nmae", "speed", "prizes", "words"}, {{"1", "流光"}}};
    files["config/sampleSound.table"] = {{"id", "res"}, {{"ui_click", "a,b"}}};
    EXPECT_EQ(conf::line("mount").at(1).name, "踏云");
    EXPECT_EQ(conf::line("wing").at(1).name, "");
    // The heading nmae fits no field; the absence of name is what gets reported, and the text
    // stays empty.
    EXPECT_THAT(errors, ElementsAre("table wing: no column name"));
    EXPECT_THAT(conf::sound("sampleSound").at("ui_click").res, ElementsAre("a", "b"));
    EXPECT_ANY_THROW(conf::line("pet"));
}

TEST_F(Helpers, LangPutsValuesIn) {
    files["config/language.table"] = {{"id", "language"}, {{"1", "{0}x{1}，{0}{10}{2}"}, {"10443", "万"}}};
    EXPECT_EQ(lang(1), "{0}x{1}，{0}{10}{2}");
    // A value that looks like a placeholder isn't replaced again, and placeholders without a value
    // stay.
    EXPECT_EQ(lang(1, "{1}", 2.5), "{1}x2.5，{1}{10}{2}");
    // Numbers have up to 14 significant digits, and 3.0 is written as 3.
    EXPECT_EQ(lang(1, 3.0, std::string("b"), 1e15 / 3), "3xb，3{10}3.3333333333333e+14");
    EXPECT_EQ(lang(2) + lang(2), "");
    EXPECT_EQ(errors.size(), 1u);
    // 125000 gives 12万: whole units of 10000, with the rest cut off.
    EXPECT_EQ(Common::numToStr(9999) + Common::numToStr(125000), "999912万");
}

TEST(Common, Texts) {
    using namespace Common;
    EXPECT_THAT(split("a,b,,", ","), ElementsAre("a", "b", "", ""));
    EXPECT_THAT(split("a#&b#&c", "#&", 2), ElementsAre("a", "b"));
    EXPECT_THAT(split("", ","), ElementsAre(""));
    EXPECT_EQ(stripServerName("S1.李.白") + stripServerName("杜甫"), "李.白杜甫");
}

TEST(Url, EncodesAndDecodes) {
    std::string odd = "é &=%+\n-_.~\x01";
    EXPECT_EQ(Url::urlEncode(odd), "%C3%A9+%26%3D%25%2B%0D%0A-_.~%01");
    EXPECT_EQ(Url::urlDecode(Url::urlEncode(odd) + "%zz%4"), odd + "%zz%4");
    EXPECT_EQ(Url::makeURL("http://x/", {}), "http://x/?");
    EXPECT_EQ(Url::parseURL(Url::makeURL("http://x/", {{"a b", "1&2"}, {"c", ""}})),
              (std::map<std::string, std::string>{{"a b", "1&2"}, {"c", ""}}));
}

TEST(Color, TextsInBothDirections) {
    // #12 is too short for a colour and is passed over; FF8000 is 255, 128, 0 in either case of
    // letters.
    EXPECT_EQ(Color::parseStr("x #12 #fF8000"), Color::parseStr("rgb 255,128,0"));
    EXPECT_THROW(Color::parseStr("255,128"), Error);
    EXPECT_EQ(getColorTxt(Color::GREEN, "<b>&"), "<font color='#3fff7e'>&lt;b&gt;&amp;</font>");
}

TEST_F(Helpers, DirectionsAndHits) {
    using namespace BattleDefine;
    // A hero is turned to the right or left over a wider angle than a monster: at -10 and 170
    // degrees the two differ.
    struct {
        double degrees;  // anticlockwise from the right
        Direction hero, monster;
    } cases[] = {{0, DIRECTION_RIGHT, DIRECTION_RIGHT},
                 {-10, DIRECTION_RIGHT, DIRECTION_RIGHT_DOWN},
                 {-20, DIRECTION_RIGHT_DOWN, DIRECTION_RIGHT_DOWN},
                 {45, DIRECTION_RIGHT_UP, DIRECTION_RIGHT_UP},
                 {89.7, DIRECTION_UP, DIRECTION_UP},
                 {120, DIRECTION_LEFT_UP, DIRECTION_LEFT_UP},
                 {170, DIRECTION_LEFT, DIRECTION_LEFT_UP},
                 {180, DIRECTION_LEFT, DIRECTION_LEFT},
                 {-90, DIRECTION_DOWN, DIRECTION_DOWN},
                 {-140, DIRECTION_LEFT_DOWN, DIRECTION_LEFT_DOWN}};
    for (auto& c : cases) {
        Vec2 to{float(std::cos(c.degrees * M_PI / 180) * 100), float(std::sin(c.degrees * M_PI / 180) * 100)};
        EXPECT_EQ(Math::getDirectionByPoint({}, to), c.hero) << c.degrees;
        EXPECT_EQ(Math::getDirectionByPointForMonster({}, to), c.monster) << c.degrees;
    }
    EXPECT_EQ(Math::getDirectionByPoint({1, 1}, {1, 1}), DIRECTION_RIGHT);
    EXPECT_FALSE(Math::isInCircle({0, 0}, {5, 0}, 2, 3));
    // The point lies 2 beyond the end and 1 beside the edge, half of the width 4 being 2. The
    // corner is sqrt(5), about 2.24, away: within 2.3 but not 2.2.
    EXPECT_TRUE(Math::isInRectangle({0, 0}, {0, 10}, {3, 12}, 4, 2.3f));
    EXPECT_FALSE(Math::isInRectangle({0, 0}, {0, 10}, {3, 12}, 4, 2.2f));
    // The target stands at 90 degrees, the edge of a 180 degree sector, and at the full distance
    // 5. Edges count.
    EXPECT_TRUE(Math::isInSector({}, {9, 0}, {0, 5}, 5, 180, 0));
    EXPECT_FALSE(Math::isInSector({}, {9, 0}, {0, 5}, 5, 90, 0));
    // The way is (30, -40), 50 long; 5 / 50 of it is (3, -4).
    EXPECT_EQ(Math::getDistantPoint2({10, 10}, {40, -30}, 5), (Vec2{13, 6}));

    EXPECT_NEAR(Math::round(2.25), 2.3, 1e-9);
    EXPECT_EQ(Math::round(-2.5, 0), -2);
    EXPECT_NEAR(Math::getFloorDecimal(12.34, 1), 12.4, 1e-9);
    // 12.34 goes up to 12.4, while the 0.005 here is too little for a step.
    EXPECT_NEAR(Math::getFloorDecimal(12.305, 1), 12.3, 1e-9);
    EXPECT_EQ(CosSinUtil::cos(359.6), 1);
    EXPECT_EQ(CosSinUtil::sin(-90), -1);
    EXPECT_EQ(CosSinUtil::sin(720), 0);
    EXPECT_THAT(Math::RandFetch(5, 5), testing::UnorderedElementsAre(1, 2, 3, 4, 5));
}

TEST_F(Helpers, DaysAndDurations) {
    Time::DHMS part = Time::getDHMSByTime(90061.5);
    EXPECT_TRUE(part.days == 1 && part.hours == 1 && part.minutes == 1 && part.seconds == 1.5);
    // Hours don't turn into days here, nor minutes into hours; parts of a second are cut off.
    EXPECT_EQ(Time::getHMSByTime(86400) + " " + Time::getMSByTime(7200.9), "24:00:00 120:00");
    ServerTime noon = Time::getTimeByString("2024022812");
    // Noon is 2.5 hours after the clock's 9:30, so the text is read as time in China.
    EXPECT_EQ(noon - gameClock().deviceTime(), 2.5 * 3600);
    EXPECT_EQ(Time::getZoreTime(Time::getTimeByString("20240228235959")), Time::getZoreTime(gameClock().deviceTime()));
    EXPECT_TRUE(Time::isToday(noon));
    clock.advance(86400);
    EXPECT_FALSE(Time::isToday(noon) || Time::isToday({}));
    EXPECT_THROW(Time::getTimeByString("2024-2-28"), Error);
}

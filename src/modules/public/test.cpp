/*
 * Checks attribute texts, return codes, the word filter and random names. Tests that need the
 * tables or the messages create a TestClient first; the filter's own test fills a local filter
 * with three words and does without.
 */
#include "core/Feature.h"
#include "core/game/RandomName.h"
#include "core/utils/Lang.h"
#include "modules/master/Master.h"
#include "modules/public/Public.h"
#include "modules/public/PublicDefine.h"
#include "modules/public/SensitiveFilter.h"
#include "modules/unused/GrowthAttributes.h"
#include "protocol/PlayerProtocol.h"
#include "tests/TestClient.h"

TEST(Public, AttributesAsThePlayerReadsThem) {
    TestClient game;
    // 500 is the first line's first statistic, in ten-thousandths. 547 is 500 + 5 + 7 * 6, a skill
    // level, so its 3 stays a plain number.
    struct {
        int id;
        std::int64_t raw;
        const char* text;
    } cases[] = {{500, 2500, "+25%"}, {579, 1234, "+12.34%"}, {500, 5, "+0.05%"},
                 {547, 3, "+3"},      {21, 0, "+0"},          {583, 1500, "+15%"}};
    for (auto& [id, raw, text] : cases) EXPECT_EQ(Public::getAttVal(id, raw), text) << id;
    EXPECT_EQ(Public::getAttValue(500, 2500), 0.25);
    EXPECT_EQ(Public::getAttName(growthAttribute(ATTR_LINGWU, SKILL_LEVEL), {2}), "灵兵流云斩等级");
    EXPECT_EQ(Public::getAttName(growthAttribute(ATTR_RIDE, SKILL_LEVEL), {2, 3}), "坐骑全部技能等级");
    // The neighbours of the known numbers: a range that is one too wide would show here.
    for (int id : {29, 35, 42, 499, 580, 581, 584}) EXPECT_FALSE(attCnf(id)) << id;
    EXPECT_EQ(retCodeOf(905), BINDGOLD_NOT_ENOUGH);
    EXPECT_EQ(retCodeOf(906), RET_UNKNOWN);
}

TEST(Public, EveryAttributeHasItsName) {
    TestClient game;
    int attributes = 0;
    for (int id = 0; id < 1000; ++id) {
        // Counts an attribute only if it is right: those below 582 must have a name, the two from
        // there on must have none.
        if (attCnf(id)) attributes += Public::getAttName(id).empty() == (id >= ATTR_MONSTER_HURT_PROB);
    }
    // 8 base attributes, 6 from 36 to 41, 77 of the growth lines and 5 single ones from 577 on.
    EXPECT_EQ(attributes, 96);
    EXPECT_EQ(growthAttribute(ATTR_LINGWU, SKILL_LEVEL), ATTR_LINGWU_SSKILL_LEVEL);
    EXPECT_EQ(growthAttribute(ATTR_LINGQI, EUQIP_HP_PROB), ATTR_LINGQI_EUQIP_HP_PROB);
}

TEST(Public, ResultCodesAreShownAsMessages) {
    TestClient game;
    // 903 is read as BINDGOLD_NOT_ENOUGH, while 3 and 906 have no text and must say nothing.
    for (int code : {903, 3, 906, 915}) Public::retCode(code);
    EXPECT_EQ(game.said(), list(lang(100430), lang(100431)));
}

TEST(SensitiveFilter, WalksOnceFromLeftToRight) {
    SensitiveFilter filter;
    // "丁丁戊" shows the limit of a single pass: in "丁丁丁戊" the third 丁 starts a new match, so 戊 finds
    // only one 丁 before it and the word is missed.
    for (const char* word : {"甲乙", "甲乙丙", "丁丁戊"}) filter.add(word);
    struct {
        const char *text, *shown;
        bool flagged;
    } cases[] = {{"", "", false},
                 {"甲丙", "甲丙", false},
                 {"甲乙丙甲乙", "**丙**", true},
                 {"丁丁丁戊", "丁丁丁戊", false},
                 {"甲甲乙", "甲**", true},
                 {"a.b", "a.b", true},
                 {"3.5", "3.5", false},
                 {"a.B", "a.B", false},
                 {"www.x", "www.x", true},
                 {"1google_.x", "1google_.x", true},
                 {"google_.x", "google_.x", false},
                 {"完。", "完。", false}};
    for (auto& [text, shown, flagged] : cases) {
        // Addresses are flagged but shown unchanged, hence "a.b" with true.
        EXPECT_EQ(filter.filterSensitiveWord(text), shown);
        EXPECT_EQ(filter.hasSensitiveWord(text), flagged) << text;
    }
}

TEST(RandomName, NamesMayBeUsed) {
    TestClient game;
    for (int i = 0; i < 100; ++i) {
        // The joined name is checked, as a forbidden word may arise where the two parts meet.
        std::string name = getRandomName(i % 2);
        EXPECT_FALSE(sensitiveFilter().hasSensitiveWord(name)) << name;
    }
}

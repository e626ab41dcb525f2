/*
 * Tests sets through the strength page of the client, through Suites directly, and through the
 * costumes that the server gives. The strengths and qualities are chosen so that one piece
 * decides: seven of eight fulfil a level, and the eighth completes it or doesn't.
 */
#include "modules/equip/ForgeFixture.h"
#include "modules/equipSuite/Suites.h"
#include "server/Deeds.h"

TEST(ForgeSets, TheWeakestPieceCompletesTheSetAndItsBonusCounts) {
    ForgeGame game;
    // Seven pieces have strength 6 and the first has 2, so the set of +3 stands at 7/8. One more
    // point on the weakest completes it, and the other seven already fulfil +6.
    for (int pos = 1; pos <= 8; ++pos) game.setStrength(pos, pos == 1 ? 2 : 6);
    game.give({{7170001, 2}});
    game.open(EquipPage::strength);
    game.tapOn("mid/btnSuit");
    EXPECT_EQ(game.textsIn("EquipSuiteUI/tips"), "全身强化 +3(7/8)|");
    game.hand.tap("EquipSuiteUI/tips");
    game.run(0.4);

    std::int64_t power = game.player.data.fight;
    game.tapOn("bottom/info/btnStrength");
    EXPECT_EQ(game.player.data.fight, power + 150 + conf::suite_strength_cfg().at(1).fight);
    game.tapOn("mid/btnSuit");
    EXPECT_EQ(game.textsIn("EquipSuiteUI/tips"), "全身强化 +3（已激活）|全身强化 +6(7/8)|");
    EXPECT_EQ(game.text("EquipSuiteUI/tips/nextGroup/lblAttrValueDt3"), "+200");
}

TEST(ForgeSets, OnlyStonesCountWhileAPlaceIsEmpty) {
    TestClient game;
    // Each of the seven pieces is far stronger than a set needs, but the missing eighth makes
    // stepOf return 0 for color and strength.
    std::vector<BagUnit> worn(7, {.itemTId = 9011003, .strength = 100, .stone = {8010002, 8020001, STONE_HOLE_EMPTY}});
    auto steps = [&] {
        using enum EquipSuiteType;
        return list(Suites::stepOf(color, worn), Suites::stepOf(stone, worn), Suites::stepOf(strength, worn));
    };
    EXPECT_EQ(steps(), list(0, 1, 0));
    // The strength of 10 now limits the set of strength, whatever the other seven have.
    worn.push_back({.itemTId = 9088001, .strength = 10});  // green, but four orange pieces are enough for a set
    EXPECT_EQ(steps(), list(4, 1, 3));
}

TEST(ForgeSets, TheCostumeOfASetComesOnce) {
    constexpr int costume = 21010012;
    ForgeGame game;
    game.player.set(UPDATE_SEX, SEX_WOMAN);
    // four orange and four green pieces make a higher set, but no purple one
    for (int pos = 1; pos <= 8; ++pos) server::reforgeWorn(game.player, 9000000 + 11000 * pos + (pos <= 4 ? 3 : 1));
    // Suites::stepOf would give the higher step here, but costumes follow the levels completed in
    // order.
    EXPECT_EQ(server::countItem(game.player, costume), 0);
    for (int pos = 1; pos <= 7; ++pos) server::reforgeWorn(game.player, 9000002 + 11000 * pos);
    game.run(0.1);
    EquipSuiteInterface::openEquipSuiteUI(EquipSuiteType::color);
    EXPECT_THAT(game.textsIn("EquipSuiteUI/tips"),
                testing::HasSubstr("全身紫色装备(7/8)|" + lang(84814) + "[墨染烟罗]"));
    EXPECT_EQ(server::countItem(game.player, costume), 0);
    // Completes the purple set, breaks it and completes it again. The server's givenUpTo doesn't
    // fall in between, so the second completion brings nothing.
    for (int ring : {9088002, 9088001, 9088002}) server::reforgeWorn(game.player, ring);
    EXPECT_EQ(server::countItem(game.player, costume), 1);
}

TEST(ForgeSets, ACharacterThatStartsWithSetsGetsNoCostumes) {
    TestGame game(60);
    // Without a set worn from the start, the test would prove nothing.
    ASSERT_GE(Suites::stepOf(EquipSuiteType::color, server::wornItems(game.player)), 3);
    server::did(game.player, {server::Did::wear, 1});
    EXPECT_EQ(server::countItem(game.player, 21010003), 0);
}

/*
 * Plays the composing and smelting pages by taps, with a server running in the same process, and
 * checks what is shown, what was sent and what the bag holds. Each test of a page sets up its own
 * ForgeGame. The number after a tap's path is the time that then passes, so it decides whether the
 * next step falls into a running animation or after it. Switches on the server delay or suppress
 * its answers.
 */
#include "core/ui/Badges.h"
#include "modules/chat/ChatServer.h"
#include "modules/equip/Compose.h"
#include "modules/equip/EquipInfo.h"
#include "modules/equip/ForgeFixture.h"
#include "modules/equip/furnace/Furnace.h"
#include "modules/equip/furnace/ItemSelectUI.h"
#include "modules/item/GainWays.h"
#include "modules/item/Needed.h"
#include "protocol/SystemProtocol.h"
#include "tests/GainLines.h"

using EquipDefine::stoneOf;

static constexpr int weaponClip = 28010001, crownClip = 28010002, robeClip = 28010003;
static constexpr int greenRune = 32519001, blueRune = 32519002, purpleRune = 32010001;

TEST(ForgeCompose, TheCountOfStonesStartsAtTheMaximum) {
    ForgeGame game;
    // 10 stones at 3 apiece allow 3 products and leave one stone over. The 3 new stones then make
    // one of the third level.
    game.give({{stoneOf(2, 1), 10}, {stoneOf(3, 1), 3}});
    game.open(EquipPage::compose);
    EXPECT_EQ(game.read("mid/preview/lblCnt"), "气血 +180");
    EXPECT_EQ(game.read("mid/items/item1/lblCnt"), "10/3");
    // The count is at its maximum of 3 already, so there is only a message.
    game.tapOn("bottom/numchose/btnAdd");
    EXPECT_TRUE(game.hasSaid(6027));
    game.tapOn("bottom/btnCompose", 1.6);
    EXPECT_EQ(Bag::getCntByItemTId(stoneOf(2, 2)), 3);
    EXPECT_EQ(game.read("mid/preview/lblName"), "三级翡翠");  // selected by itself, as it can be made now

    game.tapOn("right/onlyHad", 0.6);
    game.tapOn("bottom/btnCompose", 1.6);
    EXPECT_EQ(Bag::getCntByItemTId(stoneOf(2, 3)), 1);
    game.tapOn("bottom/btnCompose", 1.6);  // this tab is empty now, so the next one is selected
    EXPECT_EQ(Bag::getCntByItemTId(stoneOf(3, 2)), 1);
    game.tapOn("bottom/btnCompose");  // now all tabs are empty
    EXPECT_TRUE(game.hasSaid(10260));
    EXPECT_EQ(game.sent<CS_GEM_SYN>(),
              list(CS_GEM_SYN{stoneOf(2, 1), 3, 9}, CS_GEM_SYN{stoneOf(2, 2), 1, 3}, CS_GEM_SYN{stoneOf(3, 1), 1, 3}));
}

// The nine stones of level 3 allow a product of the fourth level, so an automatic selection would
// have somewhere else to go. In the first case the tapped product can't be made either: after
// composing, there is one stone of the three it needs.
TEST(ForgeCompose, ASelectionDuringComposingStays) {
    struct Case {
        int second;      // stones of level 2, the material for the tapped product
        bool isOnlyHad;  // hides products without material
    };
    for (auto [second, isOnlyHad] : {Case{0, false}, {3, true}}) {
        ForgeGame game;
        game.give({{stoneOf(2, 1), 3}, {stoneOf(2, 2), second}, {stoneOf(2, 3), 9}});
        game.open(EquipPage::compose);
        if (isOnlyHad) game.tapOn("right/onlyHad", 0.6);
        ASSERT_EQ(game.read("mid/preview/lblName"), "二级翡翠");
        // Other tests give composing 1.6 seconds, so the next tap lands in the middle of it.
        game.tapOn("bottom/btnCompose", 0.4);
        game.tapOn("right/tbList/inner/item4_2", 1.2);
        EXPECT_EQ(game.read("mid/preview/lblName"), "三级翡翠");
    }
}

TEST(ForgeCompose, SelectingAnotherProductSkipsTheAnimation) {
    ForgeGame game;
    game.give({{stoneOf(2, 1), 3}, {stoneOf(3, 1), 3}});
    game.open(EquipPage::compose);
    game.tapOn("right/onlyHad", 0.6);
    game.tapOn("bottom/btnCompose", 0.2);
    game.tapOn("right/tbList/inner/item5_0", 0.2);
    // This request follows the first after 0.4 seconds, too soon for a composing that runs its
    // full time.
    game.tapOn("bottom/btnCompose", 0.2);
    EXPECT_EQ(game.sent<CS_GEM_SYN>(), list(CS_GEM_SYN{stoneOf(2, 1), 1, 3}, CS_GEM_SYN{stoneOf(3, 1), 1, 3}));
}

TEST(ForgeCompose, SelectsTheNextProductEvenOnASlowConnection) {
    for (bool isLineLost : {false, true}) {
        ForgeGame game;
        game.logIn();
        game.give({{stoneOf(2, 1), 3}, {stoneOf(2, 2), 3}});
        game.open(EquipPage::compose);
        game.server.switches.slow = 3;
        game.tapOn("bottom/btnCompose", 1);
        // The line breaks while the delayed answer is still due, and the page has to reach the
        // same selection after that.
        if (isLineLost) game.server.dropAll();
        game.server.switches.slow = isLineLost ? 0 : 3;
        game.run(7);
        EXPECT_EQ(game.read("mid/preview/lblName"), "三级翡翠") << isLineLost;
    }
}

TEST(ForgeCompose, ALinkSelectsItsItemOnTheOpenPageToo) {
    ForgeGame game;
    game.give({{stoneOf(2, 1), 3}});
    game.open(EquipPage::compose);
    ASSERT_EQ(game.read("mid/preview/lblName"), "二级翡翠");
    // The bag has no material for this stone, so only the link can have selected it.
    gainWays().goFrom(conf::item_data().find(stoneOf(1, 2)), 75);
    game.run(0.3);
    EXPECT_EQ(game.read("mid/preview/lblName"), "二级红玛瑙");
}

TEST(ForgeCompose, ComposesNoMoreCostumesThanTheStarsNeed) {
    constexpr int silk = 7160007, ink = 21010003, copiesInAll = 10;
    ForgeGame game;
    // The silk would do for ten copies, but with nine in the bag the stars need just one more. So
    // 60 of the 600 are used and 540 stay.
    game.give({{silk, 60 * copiesInAll}, {ink, copiesInAll - 1}});
    game.open(EquipPage::compose, ink);
    ASSERT_EQ(game.read("mid/preview/lblName"), "墨染江山");
    game.tapOn("bottom/btnCompose", 1.6);
    EXPECT_EQ(Bag::getCntByItemTId(ink), copiesInAll);
    EXPECT_EQ(Bag::getCntByItemTId(silk), 60 * (copiesInAll - 1));
    EXPECT_EQ(Compose::maxComposable(EquipDefine::ComposeItemType::ITEM, ink), 0);

    // A copy moved from the bag to a mail looks missing to the client, which therefore sends its
    // request. The server counts the mail too and refuses before it takes silk.
    server::takeItem(game.player, ink, 1);
    server::sendMail(game.player, "", "", {{ink, 1}});
    game.run(0.3);
    game.open(EquipPage::compose, ink);
    game.tapOn("bottom/btnCompose");
    EXPECT_TRUE(game.hasSaid(Item::textHasIt));
    EXPECT_EQ(Bag::getCntByItemTId(silk), 60 * (copiesInAll - 1));
}

TEST(ForgeCompose, AWeaponFragmentNeedsFourOthers) {
    ForgeGame game;
    game.give({{crownClip, 3}, {robeClip, 1}});
    game.open(EquipPage::compose);
    // The four fragments are enough for one product, yet they light no badge.
    EXPECT_FALSE(badges().isOn({EquipPage::compose}));
    game.tapOn("mid/items/item4/item", 0.6);
    // Each tap on the same kind fills another slot. The fourth is refused, so one slot stays empty
    // and composing sends nothing.
    for (int i = 0; i < 4; ++i) game.tapOn("redMaterial/item1/item", 0);
    EXPECT_TRUE(game.hasSaid(10260));  // the bag has only three
    game.tapOn("bottom/btnCompose");
    EXPECT_EQ(game.sent<CS_ITEM_COMPOSE>().size(), 0u);

    game.tapOn("redMaterial/item2/item");
    game.tapOn("redMaterial/btnConfirm", 0.6);
    game.tapOn("bottom/btnCompose", 1.6);
    EXPECT_EQ(Bag::getCntByItemTId(weaponClip), 1);
    EXPECT_EQ(Bag::getCntByItemTId(crownClip) + Bag::getCntByItemTId(robeClip), 0);
    EXPECT_EQ(game.itemsIn(game.page + "mid/items"), std::vector<int>());
}

TEST(ForgeCompose, LootDoesNotChangeTheSelection) {
    ForgeGame game;
    const std::string count = "bottom/numchose/numberBg/lblCnt";
    game.give({{crownClip, 4}});
    game.open(EquipPage::compose);
    game.tapOn("mid/items/item4/item", 0.6);
    game.tapOn("redMaterial/item1/item");
    game.give({{stoneOf(2, 1), 10}});
    EXPECT_EQ(game.itemsIn(game.page + "mid/items"), list(crownClip));
    game.give({{robeClip, 1}});
    EXPECT_EQ(game.itemsIn(game.page + "mid/items"), list(crownClip));

    game.tapOn("redMaterial/btnConfirm", 0.6);
    game.tapOn("right/onlyHad", 0.6);  // selects a stone, the first product with material
    // 10 stones allow 3, and this tap makes it 2. The 5 stones that come later raise the maximum
    // to 5, but the chosen count has to stay.
    game.tapOn("bottom/numchose/btnMinus");
    game.give({{greenRune, 1}});
    EXPECT_EQ(game.read(count), "2");
    game.give({{stoneOf(2, 1), 5}});
    EXPECT_EQ(game.read(count), "2");
}

TEST(ForgeCompose, ComposingWorksAgainAfterARefusal) {
    constexpr int source = 7160008;
    ForgeGame game;
    game.give({{source, 10}});
    EXPECT_TRUE(badges().isOn({EquipPage::compose}));
    game.open(EquipPage::compose);
    game.server.switches.silent = true;
    // Answers in place of the silent server, so that the page goes on as with a live connection.
    auto answerHeartbeat = [&] { game.receive(SC_SYS_PING{gameClock().getServerTime().seconds}); };
    game.tapOn("bottom/btnCompose");
    game.receive(SC_ITEM_NORMAL_COMPOSE{ForgeResult::wrongMaterial});
    answerHeartbeat();
    // This try has to end by itself after some time, or the third tap would send nothing.
    game.tapOn("bottom/btnCompose", 2.2);  // this time without any answer
    answerHeartbeat();
    game.tapOn("bottom/btnCompose");
    EXPECT_EQ(game.sent<CS_ITEM_NORMAL_COMPOSE>(), std::vector(3, CS_ITEM_NORMAL_COMPOSE{7120001, source, 10}));
}

TEST(ForgeCompose, TheSelectionOfKindsHasALimitAndIsSentWhenItCloses) {
    ForgeGame game;
    game.give({{crownClip, 1}, {robeClip, 1}});
    std::set<int> told;
    Scope listening;
    eventBus().listen<Event::ItemPlusEvent>(listening, [&](const auto& event) { told = event.selectedList; });
    uiManager().openUI(Screen::ItemSelectUI, {{crownClip}, 1, weaponClip});
    // The bag has none of the third kind, and crownClip, marked from the start, fills the limit of
    // 1. That makes two different refusals.
    for (const char* kind : {"source3", "source2"}) game.hand.tap("laySelectPan/" + std::string(kind) + "/icon");
    EXPECT_TRUE(game.hasSaid(6028) && game.hasSaid(84612));
    // The first tap unmarks crownClip, which makes room for robeClip.
    for (const char* kind : {"source1", "source2"}) game.hand.tap("laySelectPan/" + std::string(kind) + "/icon");
    game.hand.tap("laySelectPan/bg/title");
    game.run(0.3);
    EXPECT_EQ(told, std::set{robeClip});
}

TEST(ForgeSmelt, TheButtonSmeltsAllPlainRunes) {
    TempFolder folder;
    std::int64_t power = 0;
    {
        ForgeGame game(folder);
        const std::string runes = "EquipUI/page:EquipMeltingUI/right/tbList";
        power = game.player.data.fight;
        game.give({{greenRune, 4}, {purpleRune, 2}, {blueRune, 2}});
        game.open(EquipPage::melting);
        EXPECT_EQ(game.said(), std::vector<std::string>());
        game.tapOn("right/btnMelting");
        EXPECT_TRUE(game.sent<CS_MELTING>().empty());  // the player could wear them, so a question comes first
        game.hand.tap("TipsUI/ui/yes");
        game.run(0.3);
        EXPECT_THAT(game.said(), testing::Contains(lang(100195, 120)));
        EXPECT_EQ(game.read("bottom/att1/lblValue"), "0");  // the furnace's level rises later
        // The fire climbs 0.36 levels a second, so the 1.13 levels take about 3.1 seconds.
        game.run(3.6);
        EXPECT_THAT(gainLines(), testing::Contains("熔炉升到了一级"));
        EXPECT_EQ(game.read("mid/sprEffect/lblPresent"), "13%");
        EXPECT_EQ(game.read("bottom/att1/lblValue"), "12");
        EXPECT_EQ(game.itemsIn(runes), list(purpleRune, purpleRune));

        game.tapOn("right/btnMelting");
        EXPECT_TRUE(game.hasSaid(100976));
        // The button leaves purple runes alone. A tap on the rune itself smelts just that one,
        // again after a question.
        game.tapItem(runes, purpleRune);
        game.hand.tap("TipsUI/ui/yes");
        game.run(1.2);
        EXPECT_EQ(game.itemsIn(runes), list(purpleRune));
    }
    // Opened on the same folder after the first game has ended, so these values come from what was
    // saved.
    ForgeGame game(folder);
    EXPECT_EQ(kept<EquipInfo>().meltingInfo.value, 80);
    EXPECT_EQ(master().attributes().fight, power + 160);
}

TEST(ForgeSmelt, SmeltedRunesDoNotReappearOnASlowConnection) {
    ForgeGame game;
    game.give({{greenRune, 4}, {blueRune, 2}});
    game.open(EquipPage::melting);
    // The answer takes longer than the 1.5 seconds that pass after the confirmation, so the list
    // has to be empty before it arrives.
    game.server.switches.slow = 1.6;
    game.tapOn("right/btnMelting", 0.3);
    game.hand.tap("TipsUI/ui/yes");
    game.run(1.5);
    EXPECT_THAT(game.itemsIn("EquipUI/page:EquipMeltingUI/right/tbList"), testing::IsEmpty());
    EXPECT_TRUE(game.until([&] { return game.read("mid/sprEffect/lblPresent") != "0%"; }, 3));
    EXPECT_TRUE(game.until([] { return std::ranges::count(gainLines(), "熔炉升到了一级") == 1; }, 5));
}

TEST(ForgeSmelt, TwentyPlainRunesCauseARedDotBelowTheHighestLevel) {
    ForgeGame game;
    // These are twenty runes but just 19 plain ones, as the purple one doesn't count.
    game.give({{greenRune, 19}, {purpleRune, 1}});
    EXPECT_FALSE(badges().isOn({EquipPage::melting}));
    game.give({{blueRune, 1}});
    EXPECT_TRUE(badges().isOn({EquipPage::melting}));

    game.open(EquipPage::melting);
    // Step 12 has no next row, so the bar is full and the badge goes out although the twenty plain
    // runes are still there.
    game.receive(SC_MELTING_INFO{.step = 12});
    EXPECT_FALSE(badges().isOn({EquipPage::melting}));
    EXPECT_EQ(game.read("mid/sprEffect/lblPresent"), "100%");
    EXPECT_TRUE(game.shows("mid/sprMaxSign"));
    game.tapOn("right/btnMelting");
    EXPECT_TRUE(game.hasSaid(100196));
    EXPECT_EQ(game.sent<CS_MELTING>().size(), 0u);
}

TEST(ForgeSmelt, LevelsAreSpelledInNumerals) {
    // 10 has no leading 1 and 20 no trailing 0, while level 0 keeps its single numeral.
    for (auto [level, numerals] :
         {std::pair(0, list(0)), {10, list(10)}, {15, list(10, 5)}, {20, list(2, 10)}, {35, list(3, 10, 5)}}) {
        EXPECT_EQ(getNumList(level), numerals);
    }
}

/*
 * Plays the forge window against a game server and compares what the page shows with what the
 * server holds. A test typically prepares pieces, bag and gold through ForgeGame, opens a page,
 * taps or holds its controls and lets time run. It then reads labels, worn pieces, bag counts or
 * the requests sent. Setup comes before opening the page unless the test is about a page that must
 * follow a change while it is open.
 */
#include "config/ItemRow.h"
#include "config/ShopRow.h"
#include "core/SystemEvents.h"
#include "core/ui/Badges.h"
#include "modules/battleScene/TestHud.h"
#include "modules/equip/EquipInfo.h"
#include "modules/equip/ForgeFixture.h"
#include "modules/equip/ui/EquipUI.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/guide/GuideInfo.h"
#include "modules/guide/GuideInterface.h"
#include "modules/power/Power.h"
#include "server/Deeds.h"

using EquipDefine::stoneOf;
using EquipDefine::StoneState;

static constexpr int strengthStone = 7170001, essence = 7160001;

// The window must be open, because the result of opened is used unchecked.
static std::vector<std::string> forgeTabs() {
    std::vector<std::string> names;
    for (const TabCnf& tab : uiManager().opened<EquipUI>()->tabs()) names.push_back(tab.pageName);
    return names;
}

TEST(Forge, PagesOpenOneByOneAndBringTheirFirstMaterials) {
    ForgeGame game(12);
    // At level 12 the function is still closed, so the request ends in a message and no window
    // appears.
    game.open(EquipPage::strength);
    EXPECT_EQ(game.said().back(), "14 级主线任务开启");
    EXPECT_FALSE(game.isOpen("EquipUI"));

    server::openFunction(game.player, EQUIP_STRENGTH);
    game.run(0.2);
    // The badge comes from the 12 strength stones that giveFirstMaterials grants when the function
    // opens. Without them, after emptyBag, the mark on the tab goes out again.
    EXPECT_TRUE(badges().isOn({EquipPage::strength}));
    uiManager().openUI(Screen::EquipUI, EquipPage::stone, std::nullopt);  // its function isn't open: no tab
    EXPECT_EQ(forgeTabs(), list<std::string>(EquipPage::strength));
    EXPECT_TRUE(commonUI().isRed(*uiManager().opened<EquipUI>()->tabItem(EquipPage::strength)));
    game.emptyBag();
    EXPECT_FALSE(commonUI().isRed(*uiManager().opened<EquipUI>()->tabItem(EquipPage::strength)));
}

TEST(Forge, ClosingTheWindowEndsOnlyItsOwnGuide) {
    ForgeGame game;
    GuideInfo& guide = guideInfo();
    // The first pair is a guide of another window, which must survive the closing unchanged; the
    // second is the forge's own, which must turn into OVER_GUIDE.
    for (auto [before, after] :
         {std::pair(GUIDE_ID::MOUNT_GUIDE1, GUIDE_ID::MOUNT_GUIDE1), {GUIDE_ID::FORGE_GUIDE, GUIDE_ID::OVER_GUIDE}}) {
        game.open(EquipPage::compose);
        guide.setCurGuideStep(before, 1);
        game.hand.tap("EquipUI/top/close");
        EXPECT_EQ(guide.getCurGuideStep().guideId, after);
        game.run(0.5);
    }
}

TEST(Forge, AQuestSelectsItsPieceOnTheOpenPageToo) {
    ForgeGame game;
    game.setStrength(2, 7);
    game.open(EquipPage::strength);
    game.choose(1);
    // The page is already open with piece 1 selected, so the request has to move the selection.
    // Piece 2 alone was set to strength 7, which makes the label tell them apart.
    EquipInterface::openEquipUI(EquipPage::strength, 2);
    game.run(0.3);
    EXPECT_EQ(game.read("attr/level/lblCur"), "7");
}

TEST(Forge, TheNextCharacterInheritsNothing) {
    ForgeGame game;
    game.player.set(UPDATE_VIP, 3);
    game.run(0.6);
    EXPECT_TRUE(kept<EquipInfo>().getRefineSlotState(5));
    // Losing the VIP level doesn't close slot 5 again within the same login. Only BackLogin clears
    // the remembered slot state, together with the melting step.
    game.player.set(UPDATE_VIP, 0);
    game.receive(SC_MELTING_INFO{.step = 4});
    game.run(0.6);
    EXPECT_TRUE(kept<EquipInfo>().getRefineSlotState(5));
    eventBus().dispatch(Event::BackLogin{});
    EXPECT_FALSE(kept<EquipInfo>().getRefineSlotState(5));
    EXPECT_EQ(kept<EquipInfo>().meltingInfo.step, 0);
}

TEST(Forge, ANewLevelOpensASlotOnTheOpenRefiningPage) {
    ForgeGame game(59);
    game.open(EquipPage::refine);
    ASSERT_EQ(game.read("mid/item6/number"), "60 级开启");
    // The level changes while the page stays open, so the label has to refresh without a new
    // selection or a second opening.
    game.player.set(UPDATE_LEVEL, 60);
    game.run(0.5);
    EXPECT_NE(game.read("mid/item6/number"), "60 级开启");
}

TEST(Forge, AnEssenceTellsWhenItsSlotOpens) {
    ForgeGame game;
    game.player.setLevel(45);
    game.open(EquipPage::refine);
    for (int slot = 3; slot <= EquipDefine::REFINE_SLOTS; ++slot) {
        // Slots count from 1 and rows from 0, so slot 3 reads row 2. The item's description and
        // each shop text for it must contain exactly the words on the slot's label.
        const ItemRow& item = conf::item_data().at(conf::equip_refine_cfg().rows().at(std::size_t(slot - 1)).id);
        std::string opens = game.read("mid/item" + std::to_string(slot) + "/number");
        EXPECT_THAT(item.itemdes, testing::HasSubstr(opens));
        for (const ShopRow& row : conf::shop_data().rows())
            if (row.item_id == item.id) EXPECT_THAT(row.desc, testing::HasSubstr(opens));
    }
}

// The block ends the first game before a second one starts from the same folder. What the second
// one reads must therefore have been stored, not just kept in memory.
TEST(Forge, TheResultsOfAnAutomaticRunAreThereAfterANewLogin) {
    TempFolder folder;
    std::int64_t power = 0;
    {
        ForgeGame game(folder);
        power = game.player.data.fight;
        game.give({{strengthStone, 40}});
        game.open(EquipPage::strength);
        EXPECT_EQ(game.read("attr/main/lblCur"), "30");
        EXPECT_EQ(game.read("attr/power/ext/lblDt"), "150");
        EXPECT_EQ(game.read("attr/lblRate"), "成功率 100%");
        game.tapOn("bottom/info/btnAutoStrength", 1.1);
        EXPECT_EQ(game.worn(1).strength, 3);  // one every half second
        game.run(5);
        EXPECT_EQ(game.read("attr/level/lblCur"), "10");
        // Ten attempts took 25 of the 40 stones, which leaves 15, and the next attempt needs 4.
        EXPECT_EQ(game.read("bottom/info/lblMaterialCnt"), "15/4");
        EXPECT_EQ(game.read("bottom/info/btnAutoStrength/lblDes"), lang(100208));
        EXPECT_EQ(server::tally(game.player, server::Did::strengthen, 1).best, 10);
    }
    ForgeGame game(folder);
    EXPECT_EQ(game.worn(1).strength, 10);
    // Strength 10 has opened all three holes; 1 marks a hole that is open and empty.
    EXPECT_EQ(game.worn(1).stone, list(1, 1, 1));
    // The page promised 150 power for a level, so ten levels add 1500.
    EXPECT_EQ(master().attributes().fight, power + 1500);
}

TEST(Forge, MissingMaterialIsOfferedOrBoughtAndARefusalEndsTheRun) {
    ForgeGame game;
    game.setStrength(1, 4);
    game.give({{strengthStone, 1}});
    // Five are spent in all: the 4 bound ones and then 1 of the 3 gold, which leaves 2.
    game.player.set(UPDATE_BIND_GOLD, 4);  // bound gold is spent first
    game.player.set(UPDATE_GOLD, 3);
    game.open(EquipPage::strength);
    EXPECT_EQ(game.read("attr/level/lblCur"), "0");  // selects the piece that costs least
    game.choose(1);
    game.tapOn("bottom/info/btnAutoStrength", 0.6);
    EXPECT_TRUE(game.isOpen("ShopQuickBuyUI"));
    // Without automatic buying, a lack of material opens the shop before anything is sent to the
    // server.
    EXPECT_EQ(game.sent<CS_PLAYER_EQUIP_STRENGTH>().size(), 0u);
    uiManager().closeUI("ShopQuickBuyUI");
    game.run(0.6);

    game.tapOn("bottom/info/autobuy");
    game.tapOn("bottom/info/btnAutoStrength", 2);
    EXPECT_EQ(game.worn(1).strength, 5);
    EXPECT_EQ(game.player.data.bindGold, 0);
    EXPECT_EQ(game.player.data.gold, 2);
    // The first request succeeds and raises the piece to 5. The second is refused for lack of
    // gold; it must end the run instead of being repeated.
    EXPECT_EQ(game.sent<CS_PLAYER_EQUIP_STRENGTH>().size(), 2u);
    EXPECT_TRUE(game.isOpen("TipsUI"));  // offers to recharge
    EXPECT_EQ(game.read("bottom/info/btnAutoStrength/lblDes"), lang(100208));
}

TEST(Forge, ARunForBoundGoldEndsBeforeItCostsGold) {
    constexpr int textGoldFromHere = 50122002;
    ForgeGame game;
    game.setStrength(1, 48);  // from 50 on the stone costs unbound gold only
    game.player.set(UPDATE_BIND_GOLD, 5000);
    game.player.set(UPDATE_GOLD, 5000);
    game.open(EquipPage::strength);
    game.choose(1);
    game.tapOn("bottom/info/autobuy");
    game.tapOn("bottom/info/btnAutoStrength");
    while (game.read("bottom/info/btnAutoStrength/lblDes") != lang(100208)) game.run(0.1);
    // The steps from 48 to 50 are paid with bound gold. The run stops there with a message naming
    // the price of 60, and the gold is still untouched.
    EXPECT_EQ(game.worn(1).strength, 50);
    EXPECT_EQ(game.player.data.gold, 5000);
    EXPECT_THAT(game.said(), testing::Contains(lang(textGoldFromHere, 60)));

    game.tapOn("bottom/info/btnAutoStrength", 0.3);  // the gold was announced, so this tap pays
    EXPECT_EQ(game.player.data.gold, 5000 - 60);
}

TEST(Forge, SpendingGoldNeedsAWarningFirst) {
    constexpr int textGoldEachTime = 50122003;
    ForgeGame game;
    for (int place : {1, 2}) game.setStrength(place, 50);
    game.player.set(UPDATE_BIND_GOLD, 5000);
    game.player.set(UPDATE_GOLD, 5000);
    game.open(EquipPage::strength);
    game.choose(1);
    game.tapOn("bottom/info/autobuy");
    EXPECT_THAT(game.said(), testing::Contains(lang(textGoldEachTime, 60)));
    game.choose(2);  // the box "autobuy" stays ticked; the first tap only warns
    // The numbers are totals after each tap: the first tap warns and spends nothing, the second
    // pays 60.
    for (int spent : {0, 60}) {
        game.tapOn("bottom/info/btnStrength", 1);
        EXPECT_EQ(game.player.data.gold, 5000 - spent);
    }
    game.player.data.gold = 5000;
    game.setStrength(2, 100);
    // An attempt at strength 100 takes 18 of these stones, so 17 leave one to buy.
    game.give({{7170002, 17}});  // one is missing for this attempt, and all for the next
    game.choose(1);
    game.choose(2);
    game.tapOn("bottom/info/btnAutoStrength", 4);
    game.tapOn("bottom/info/btnAutoStrength", 4);
    // Both runs together may spend 30, the price of the single missing stone. Going on to the next
    // attempt would mean buying all its stones, a far higher price than the one announced.
    EXPECT_EQ(game.player.data.gold, 5000 - 30);
}

TEST(Forge, FailedAttemptsCountInARunAndCostMaterial) {
    constexpr int greatStone = 7170002;
    ForgeGame game;
    game.setStrength(1, 100);  // here half of the attempts fail
    game.give({{greatStone, 400}});
    game.open(EquipPage::strength);
    game.tapOn("bottom/info/btnAutoStrength", 5.5);
    // At one attempt every half second, ten fit into 5.5 seconds. The run ends after ten attempts,
    // not after ten successes.
    EXPECT_EQ(game.sent<CS_PLAYER_EQUIP_STRENGTH>().size(), 10u);
    EXPECT_THAT(game.said(), testing::Contains(lang(50122001, 10)));
    // Ten attempts must bring at least one success and fewer than ten. The check relies on chance
    // or on the fixture's random numbers, so it can't name an exact level.
    EXPECT_THAT(game.worn(1).strength, testing::AllOf(testing::Gt(100), testing::Lt(110)));
    // Failures cost as much as successes: ten attempts at 18 or more leave at most 220 of 400.
    EXPECT_LE(Bag::getCntByItemTId(greatStone), 400 - 10 * 18);
}

TEST(Forge, AnotherPieceEndsTheRunAndTheHighestLevelHasNoNext) {
    ForgeGame game;
    game.setStrength(2, 200);
    game.give({{strengthStone, 40}});
    game.open(EquipPage::strength);
    // No time passes after the tap, so just the first attempt is under way when the other piece is
    // chosen. In the 1.5 seconds that follow, a run still going would have sent more requests.
    game.tapOn("bottom/info/btnAutoStrength", 0);
    game.choose(2);
    game.run(1.5);
    EXPECT_EQ(game.sent<CS_PLAYER_EQUIP_STRENGTH>().size(), 1u);
    // Piece 2 is at 200, the highest strength, so the page replaces the material and the next
    // level with a tip.
    EXPECT_TRUE(game.shows("bottom/maxTip"));
    EXPECT_FALSE(game.shows("bottom/info") || game.shows("attr/level/ext"));
}

TEST(Forge, ALateResultDoesntCountForAnotherPiece) {
    ForgeGame game;
    for (int piece : {1, 2}) game.setStrength(piece, 0);
    game.give({{strengthStone, 60}});
    game.open(EquipPage::strength);
    game.choose(1);
    // Delays the server's answers, so that the result for piece 1 arrives when piece 2 is already
    // selected.
    game.server.switches.slow = 1;
    game.tapOn("bottom/info/btnStrength", 0.1);
    game.choose(2);
    game.tapOn("bottom/info/btnAutoStrength", 0.6);
    // The success effect belongs to piece 1 and must not appear on the model of piece 2.
    EXPECT_FALSE(static_cast<Control&>(game.hand.find(game.page + "mid/piece/model")).getChild("success"));
    game.run(15);
    EXPECT_EQ(game.worn(1).strength, 1);
    // A run makes ten attempts. If the late result of piece 1 were counted as one of them, piece 2
    // would stop at 9.
    EXPECT_EQ(game.worn(2).strength, 10);
}

TEST(Forge, TheActionOfAHoleDependsOnTheBag) {
    struct Case {
        int inlaid;
        Awards bag;
        StoneState state;
        bool canBuy;
    };
    // Three stones make one of the next level, so a level 3 stone is worth nine of level 1. With a
    // level 2 stone inlaid, a bag of one level 2 and three level 1 gives 3 + 3 + 3 = 9, enough for
    // LEVEL_UP; with two of level 1 it is 8, one short.
    const int one = stoneOf(1, 1), two = stoneOf(1, 2), three = stoneOf(1, 3), top = stoneOf(1, 9);
    ForgeGame game;
    // A stone of kind 2 doesn't fit hole 1, so that bag counts as having no material. With two of
    // level 2 and one of level 3 an upgrade could be paid too, but the finished better stone wins
    // and gives CAN_CHANGE. The top stone has no next level, however many lie in the bag.
    for (const Case& each : std::vector<Case>{{STONE_HOLE_LOCKED, {{one, 1}}, StoneState::LOCK, false},
                                              {STONE_HOLE_EMPTY, {{stoneOf(2, 1), 1}}, StoneState::NO_MATERIAL, true},
                                              {two, {{two, 1}, {one, 2}}, StoneState::NORMAL, true},
                                              {two, {{two, 1}, {one, 3}}, StoneState::LEVEL_UP, false},
                                              {two, {{two, 2}, {three, 1}}, StoneState::CAN_CHANGE, false},
                                              {three, {}, StoneState::NORMAL, false},
                                              {top, {{top, 5}}, StoneState::NORMAL, false}}) {
        game.emptyBag();
        game.give(each.bag);
        game.forge(1, [&](BagUnit& piece) { piece.stone[0] = each.inlaid; });
        StoneHole hole = EquipInfo::getEquipInlayDataByEquipIndex(1)[0];
        EXPECT_EQ(std::pair(hole.state, hole.canBuy), std::pair(each.state, each.canBuy)) << each.inlaid;
        // The badge is asked for the whole page, so it also shows that no other hole has work in
        // these cases.
        EXPECT_EQ(badges().isOn({EquipPage::stone}), hole.hasWork()) << each.inlaid;
    }
}

TEST(Forge, AStoneIsInlaidReplacedAndUpgraded) {
    const std::string hole = "mid/stone/stone1/";
    ForgeGame game;
    // Strength 3 opens the first hole; the second needs 6 and only answers with a message.
    game.setStrength(3, 3);
    game.give({{stoneOf(1, 1), 3}});
    game.open(EquipPage::stone);
    EXPECT_EQ(game.read("mid/stone/stone2/lblTips"), "强化 +6 开启");
    game.tapOn("mid/stone/stone2/item");
    EXPECT_TRUE(game.hasSaid(100205));

    game.tapOn(hole + "item");
    EXPECT_EQ(game.read(hole + "lblTips"), "攻击 +6");
    game.give({{stoneOf(1, 2), 2}});
    game.tapOn(hole + "item");
    EXPECT_EQ(game.worn(3).stone[0], stoneOf(1, 2));
    // One of the three was inlaid and came back when the level 2 stone replaced it.
    EXPECT_EQ(Bag::getCntByItemTId(stoneOf(1, 1)), 3);
    // The inlaid level 2 stone, the one left in the bag and the three of level 1 are worth 3 + 3 +
    // 3 = 9 of level 1, exactly one stone of level 3.
    game.tapOn(hole + "item");  // all stones together become one of level 3
    EXPECT_EQ(game.read(hole + "lblTips"), "攻击 +36");
    EXPECT_EQ(Bag::getCntByItemTId(stoneOf(1, 1)) + Bag::getCntByItemTId(stoneOf(1, 2)), 0);
    // With no stones left there is nothing to inlay or upgrade, so the tap shows the item instead.
    game.tapOn(hole + "item");
    EXPECT_TRUE(game.isOpen("ItemTipUI"));
}

TEST(Forge, BoundStonesAreUsedBeforeSellableOnes) {
    ForgeGame game;
    game.setStrength(3, 3);
    for (int level : {1, 2}) {  // into the empty hole first, then instead of that stone
        int stone = stoneOf(1, level);
        // The two stones differ only in their source. The one still in the bag after the tap must
        // be the sellable one, which shows that the bound one was used.
        game.give({{stone, 1}}, BagSource::DROP);
        game.give({{stone, 1}});
        game.open(EquipPage::stone);
        game.tapOn("mid/stone/stone1/item");
        EXPECT_EQ(game.worn(3).stone[0], stone);
        EXPECT_EQ(Bag::getItemByItemTId(stone)->isBind, ITEM_NO_BING_KEY);
        uiManager().closeUI("EquipUI");
    }
}

TEST(Forge, ADoubleTapInlaysASingleStone) {
    ForgeGame game;
    game.setStrength(3, 3);
    game.give({{stoneOf(1, 1), 3}});
    game.open(EquipPage::stone);
    // The second tap comes before the first is answered. If it counted as well, the inlaid stone
    // and the two left could merge into one of level 2, and the bag would be empty.
    game.hand.rush(game.page + "mid/stone/stone1/item", 2);
    game.run(0.3);
    EXPECT_EQ(game.worn(3).stone[0], stoneOf(1, 1));
    EXPECT_EQ(Bag::getCntByItemTId(stoneOf(1, 1)), 2);
}

TEST(Forge, AHurriedTapComposesOnlyTheShownProductAndCount) {
    ForgeGame game;
    const std::string name = "mid/preview/lblName", count = "bottom/numchose/numberBg/lblCnt";
    game.give({{stoneOf(1, 1), 9}});
    game.open(EquipPage::compose);
    game.tapOn("bottom/numchose/btnMinus");
    game.give({{stoneOf(1, 1), 3}});
    // Nine stones allow 3 products and the button lowered that to 2. Three more stones allow 4,
    // but the number the player chose must stay.
    EXPECT_EQ(game.read(count), "2");
    std::string made = game.read(name);
    game.tapOn("bottom/numchose/btnMax");
    game.hand.tap(game.page + "bottom/btnCompose");
    // Steps of 0.01 seconds catch the moment the page switches to the next product, so that the
    // hurried tap falls right after it. The loop gives up after 300 steps and the assertion then
    // fails.
    for (int frame = 0; frame < 300 && game.read(name) == made; ++frame) game.run(0.01);
    ASSERT_NE(game.read(name), made);  // the next level is selected now
    game.hand.rush(game.page + "bottom/btnCompose");
    game.run(2);
    // Twelve stones of level 1 make these 4. Had the hurried tap counted for the newly selected
    // product, three of them would be gone.
    EXPECT_EQ(Bag::getCntByItemTId(stoneOf(1, 2)), 4);
}

TEST(Forge, HoldingASlotRefinesUpToTheNextBreakthrough) {
    ForgeGame game;
    game.player.setLevel(50);
    game.forge(1, [](BagUnit& piece) { piece.itemTId = sample::sword; });  // it can be refined ten times
    game.emptyBag();
    game.give({{essence, 20}});
    game.open(EquipPage::refine);
    EXPECT_TRUE(Power::isShownByPage());
    EXPECT_EQ(game.read("mid/item4/number"), "镇妖塔 5 层开启");
    game.tapOn("mid/item4");
    EXPECT_TRUE(game.hasSaid(100825));
    game.tapOn("mid/item2");
    EXPECT_TRUE(game.hasSaid(100824));

    // Of this drag and the tap after it, just one leads to a request.
    game.hand.drag(game.page + "mid/item1", game.page + "mid/piece", 2);  // the finger slides off
    game.tapOn("mid/item1");
    game.hand.hold(game.page + "mid/item1", 6);
    game.run(0.3);
    EXPECT_EQ(game.read("mid/item1/number"), "5/5");
    EXPECT_TRUE(game.shows("mid/item1/upgradeLv"));
    game.hand.hold(game.page + "mid/item1", 2.5);
    game.run(0.3);
    // One refining, then four in a single request up to 5/5, where holding stops. The breakthrough
    // to 6 goes alone, although the finger stays down. Six of the 20 essences are spent, which
    // leaves the 14 shown.
    EXPECT_EQ(game.sent<CS_EQUIP_REFINE>(),
              list(CS_EQUIP_REFINE{1, 1, 1}, CS_EQUIP_REFINE{1, 1, 4}, CS_EQUIP_REFINE{1, 1, 1}));
    EXPECT_EQ(game.read("mid/item1/number"), "6/10");
    EXPECT_EQ(game.read("mid/item1/righttop/rightnumber"), "14");
    EXPECT_EQ(game.read("bottom/attack/label"), "攻击 + 120");

    // Ten is the limit of this sword, so the tap is answered with a message instead of a request.
    game.forge(1, [](BagUnit& piece) { piece.refine[0].refineCnt = 10; });
    game.tapOn("mid/item1");
    EXPECT_TRUE(game.hasSaid(100826));
    game.hand.tap("EquipUI/top/close");
    game.run(0.5);
    EXPECT_FALSE(Power::isShownByPage());
}

TEST(Forge, AnUpgradedPieceKeepsStrengthAndStones) {
    ForgeGame game;
    game.forge(5, [](BagUnit& piece) {
        piece.strength = 6;
        piece.stone[1] = stoneOf(2, 1);
    });
    game.open(EquipPage::step);
    game.tapOn("bottom/btnStep");
    EXPECT_TRUE(game.hasSaid(10260));

    // A pop-up shows the first blueprint. The tap that closes it also uses the blueprint.
    game.give({{7320005, 1}});
    game.choose(5);
    EXPECT_EQ(game.worn(5).itemTId, 9055002);

    game.choose(5);
    EXPECT_EQ(game.read("bottom/material/lblMaterialCnt1"), "0/2");
    game.give({{7320005, 2}, {28010005, 4}});
    EXPECT_EQ(game.read("mid/equipNext/rtName"), "赤阳腰带");
    // 2700 of the piece, 1800 of its strength, and the stone
    EXPECT_EQ(game.read("attr/attr1/lblCur"), "4560");
    EXPECT_EQ(game.read("attr/attr1/ext/lblDt"), "2100");
    game.tapOn("bottom/btnStep");
    EXPECT_EQ(game.worn(5).itemTId, 9055003);
    EXPECT_EQ(game.worn(5).strength, 6);
    // At strength 6 the first hole is open and empty, the second keeps its stone and the third is
    // still locked.
    EXPECT_EQ(game.worn(5).stone, list(1, stoneOf(2, 1), 0));
    EXPECT_TRUE(game.shows("bottom/bestTips") && !game.shows("bottom/btnStep"));
    game.forge(5, [](BagUnit& piece) { piece.itemTId = 9010102; });  // it has no steps
    EXPECT_TRUE(game.shows("bottom/levelLimited") && !game.shows("attr"));
    EXPECT_TRUE(game.shows("bottom/levelLimited/btnLink"));
    // A better piece in the bag changes the hint: it names that piece and drops the link to other
    // sources.
    game.give({{9055002, 1}});  // now the bag has a better piece
    EXPECT_THAT(game.read("bottom/levelLimited/rtLblGetTips"), testing::HasSubstr("紫霄腰带"));
    EXPECT_FALSE(game.shows("bottom/levelLimited/btnLink"));
    game.choose(3);
    // This piece belongs to place 3 and would be offered like the belt before, were the worn one
    // not of the highest quality.
    game.give({{9033002, 1}});
    // of the highest quality, so no better one is offered
    game.forge(3, [](BagUnit& piece) { piece.itemTId = 9010104; });
    EXPECT_TRUE(game.shows("bottom/bestTips") && !game.shows("bottom/levelLimited"));
}

TEST(Forge, InvalidRequestsChangeNothing) {
    ForgeGame game(50);
    game.emptyBag();
    game.give({{essence, 20}, {7160005, 5}, {stoneOf(3, 1), 4}, {28010002, 3}, {28010003, 1}});
    // std::pair copies both lists, so the first result stays a snapshot that later requests can't
    // alter.
    auto things = [&] { return std::pair(server::unitsOf(game.player, BagType::BAG), server::wornItems(game.player)); };
    auto before = things();
    server::Player& player = game.player;
    // The requests go straight to the server, past the checks of the window, so the server itself
    // has to refuse them.
    player.ask(CS_EQUIP_REFINE{1, 1, 6});  // it includes a breakthrough
    player.ask(CS_EQUIP_REFINE{1, 1, -1});
    player.ask(CS_EQUIP_REFINE{1, 5, 1});                                       // for VIPs only
    player.ask(CS_PUT_STONE{Bag::getItemByItemTId(stoneOf(3, 1))->itemId, 1});  // the hole is locked
    player.ask(CS_STONE_UP{1, 1});
    player.ask(CS_GEM_SYN{stoneOf(3, 1), 2, 3});
    player.ask(CS_GEM_SYN{stoneOf(3, 1), 2, 6});
    player.ask(CS_ITEM_COMPOSE{28010002, {{28010002, 1}, {28010003, 1}}});  // made of itself
    player.ask(CS_ITEM_COMPOSE{28010004, {{28010002, 2}, {28010003, 1}}});
    // The bag has one of these, and the request lists it twice: each entry could be paid alone,
    // but not both together.
    player.ask(CS_ITEM_COMPOSE{28010004, {{28010003, 1}, {28010003, 1}}});
    player.ask(CS_ITEM_COMPOSE{28010001, {{28010002, 1}, {28010003, 1}}});  // a weapon fragment needs four
    player.ask(CS_ITEM_NORMAL_COMPOSE{21010001, essence, 20});
    player.ask(CS_MELTING{{Bag::getItemByItemTId(essence)->itemId}});
    EXPECT_EQ(things(), before);
}

TEST(Forge, TheGuideLeadsThroughThreeAttemptsAndClosesTheWindow) {
    const std::string strengthen = "EquipUI/page:EquipStrengthUI/bottom/info/btnStrength", close = "EquipUI/top/close";
    TestHud game(13);
    game.server.command("task");
    game.run(7.2);
    game.press("bottomright/entry/forge");
    game.run(1);
    for (const std::string& path : {strengthen, strengthen, strengthen, close}) {
        // The arrow must point at the control before it is tapped; otherwise the test stops here
        // instead of tapping on without the guide.
        ASSERT_TRUE(GuideInterface::getGuideArrow(dynamic_cast<Control*>(&game.hand.find(path)))) << path;
        game.hand.tap(path);
        game.run(0.7);
    }
    int strength = 0;
    // The test doesn't fix which piece the guide selects, so it looks for the highest strength
    // among all worn ones.
    for (const auto& [pos, piece] : Bag::getBagByType(BagType::EQUIP)) strength = std::max(strength, piece.strength);
    EXPECT_EQ(strength, 4);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::EquipUI));
    EXPECT_FALSE(guideInfo().isGuide());
}

TEST(Forge, TheButtonWorksAfterClosingDuringAnAttempt) {
    ForgeGame game;
    game.setStrength(1, 0);
    game.give({{strengthStone, 10}});
    game.open(EquipPage::strength);
    // Only 0.1 seconds pass before the window closes, so the attempt is cut short. The button must
    // not stay blocked by it when the page opens again.
    game.tapOn("bottom/info/btnStrength", 0.1);
    uiManager().closeUI(Screen::EquipUI);
    game.run(1);
    game.open(EquipPage::strength);
    // Counted after reopening, so stones spent by the first attempt can't make the check pass.
    std::int64_t before = Bag::getCntByItemTId(strengthStone);
    game.tapOn("bottom/info/btnStrength", 1);
    EXPECT_LT(Bag::getCntByItemTId(strengthStone), before);
}

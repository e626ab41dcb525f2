/*
 * Checks item tips, the ways to gain items and the handling of refused requests. Tests built on
 * ItemGame open screens, let time run, tap and read the texts found under a screen's path. Tests
 * built on TestClient mostly feed in server packets and look at what the client sends or says.
 * Expected tip texts are fragments in which | ends each piece of text.
 */
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "config/PromoteRow.h"
#include "modules/bag/BagFixture.h"
#include "modules/item/EquipDetails.h"
#include "modules/item/GainWays.h"
#include "modules/item/Tips.h"
#include "protocol/EquipProtocol.h"

using namespace sample;
using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

TEST(ItemTips, EachKindOfItemHasItsOwn) {
    ItemGame game;
    // The stone's case below gives no count, so the 12 in its tip has to come from the bag.
    game.give({{stone, 12}});
    // The two potions show both readings of expTime: 7200 is told as a span of 2 hours,
    // 2'000'000'000 as a date. The rune with {500, 250, 800} shows +2.5% and a maximum of 8%, so
    // these values are hundredths of a percent.
    const struct {
        BagUnit unit;
        const char *screen, *says;
    } cases[] = {
        {{.itemTId = stone}, "ItemTipUI", "数量 12|"},
        {{.itemTId = EXP_ITEM_TID, .cnt = 500}, "ItemTipUI", "可获得 500 点经验"},
        {{.itemTId = EXP_ITEM_TID, .cnt = 1}, "ItemTipUI", "积满经验"},  // the amount isn't stated
        {{.itemTId = potion, .expTime = 7200}, "ItemTipUI", "有效期：2 小时"},
        {{.itemTId = potion, .expTime = 2'000'000'000}, "ItemTipUI", "有效期：2033年5月18日 11:33:20"},
        {{.itemTId = 21010011}, "OverViewTipUI", "气血 +1400|"},
        {{.itemTId = 25511001}, "OverViewTipUI", "攻击 +40|"},
        {{.itemTId = 31511001}, "OverViewTipUI", "坚韧 +12|"},
        {{.itemTId = sword, .strength = 2, .stone = {8010003, 1, 0}},
         "EquipTipUI",
         "攻击 +60|宝石属性|攻击 +36|[三级红玛瑙]|防御 +0|"},
        {{.itemTId = saddle, .strength = 2, .step = 2, .refinement_lv = 1},
         "EquipTipUI",
         "命中 +2|会心 +2|精炼属性|攻击 +3|(等级 1/7)|"},
        {{.itemTId = rune}, "EquipTipUI", "装备说明|"},
        {{.itemTId = rune, .rune = {{500, 250, 800}, {4711, 3, 4}}}, "EquipTipUI", "坐骑攻击加成 +2.5%|上限 8%|"},
    };
    for (const auto& one : cases) {
        Item::showTipOf(one.unit);
        game.run(0.1);
        EXPECT_THAT(game.textsIn(one.screen), HasSubstr(one.says));
        // The tap has to close the tip, so the next case starts without it.
        game.hand.tap("60,600");
        EXPECT_FALSE(game.isOpen(one.screen));
    }
}

TEST(ItemTips, AWrongAnswerIsNotRequestedAgain) {
    TestClient game;
    Item::showEquipTip({{.itemTId = saddle, .step = 2, .refinement_lv = 3}});
    EXPECT_EQ(game.sent<CS_EQUIP_DETAIL_TID>().size(), 1u);
    // This answer lacks the refinement level 3 that was asked for, so its power of 70 must not be
    // taken for the shown piece.
    game.receive(SC_EQUIP_DETAIL{{.bagType = BagType::BAG, .itemTId = saddle, .step = 2, .power = 70}});
    // The request counted above has to be used up by that look, or it would be found here again.
    EXPECT_TRUE(game.sent<CS_EQUIP_DETAIL_TID>().empty());
    // the power isn't known yet
    EXPECT_FALSE(uiManager().getOpenedUI(Screen::EquipTipUI)->find("ui/power")->isVisible());
}

TEST(ItemTips, TheGainWaysSlideWithTheirCardIfItsDetailsArriveMeanwhile) {
    ItemGame game;
    game.emptyBag();
    // The saddle has to be worn before the screen opens, since a comparison without a worn piece
    // turns into a single tip.
    server::setUnit(game.player, BagType::RIDE_EQUIP, {.itemTId = saddle, .pos = 1, .cnt = 1, .step = 1});
    game.run(0.2);
    uiManager().openUI(Screen::EquipCompareUI, {{.itemTId = saddle, .cnt = 1, .step = 2}});
    game.run(0.5);
    // Measures the distance between the panel of gain ways and its card. Both may move, but at the
    // end they must be as far apart as before.
    auto gap = [&] {
        return game.hand.find("EquipCompareUI/GainWayUI/ui").convertToWorldSpace({}).x -
               game.hand.find("EquipCompareUI/otherEquip").convertToWorldSpace({}).x;
    };
    float before = gap();
    game.hand.tap("EquipCompareUI/GainWayUI/ui/btnOpen");
    game.run(0.2);
    // The details arrive 0.2 seconds after the tap, to catch the slide under way. The longer run
    // after it lets the movement end.
    eventBus().dispatch(Event::OtherEquipDetail{{.itemTId = saddle, .step = 2}});
    game.run(1);
    EXPECT_NEAR(gap(), before, 1);
}

TEST(ItemTips, TheLatestDetailsCountOnlyForTheSameRefining) {
    TestClient game;
    EquipDetail detail{.itemTId = sword, .step = 2, .lv = 9, .power = 100, .refineAttr = {{1, 4}, {2, 5}}};
    game.receive(SC_EQUIP_DETAIL{detail});
    detail.power = 200;
    // Both answers describe the same piece and differ only in power, so the later 200 has to
    // replace the 100.
    game.receive(SC_EQUIP_DETAIL{detail});
    auto powerWith = [](std::vector<RefineLevel> refine, int level) {
        const EquipDetail* known =
            Item::getRoleEquipCache({.itemTId = sword, .step = 2, .refine = refine}, BagType::EQUIP, level);
        return known ? known->power : -1;
    };
    // The order of the refining entries doesn't matter, but their content does: 3 in place of 2
    // finds nothing, and neither does level 10 in place of 9.
    EXPECT_EQ(powerWith({{2, 5}, {1, 4}}, 9), 200);
    EXPECT_EQ(powerWith({{1, 4}, {3, 5}}, 9), -1);
    EXPECT_EQ(powerWith({{1, 4}, {2, 5}}, 10), -1);
    // Each of the two misses sends a request, while the hit sends none.
    EXPECT_EQ(game.sent<CS_EQUIP_DETAIL_TID>().size(), 2u);
}

TEST(ItemTips, WithoutAWornPieceAComparisonIsASingleTip) {
    ItemGame game;
    // The sale travels along when the comparison gives way to the single tip, so its price and buy
    // button must work there.
    uiManager().openUI(Screen::EquipCompareUI, {.unit = {.itemTId = saddle, .step = 1}, .saleId = 5, .price = 88});
    EXPECT_FALSE(game.isOpen("EquipCompareUI"));
    EXPECT_EQ(game.text("EquipTipUI/ui/foot/buy/money"), "88");
    game.hand.tap("EquipTipUI/ui/foot/buy/btnBuy");
    EXPECT_FALSE(game.isOpen("EquipTipUI"));
}

TEST(ItemTips, TwoColumnsShowTheDifferenceInPower) {
    ItemGame game;
    // Position 1 is where the game's worn sword is found. Its power of 150 makes the difference
    // 1350 - 150 = 1200.
    uiManager().openUI(Screen::RoleEquipTipUI, {.itemTId = sword, .pos = 1, .step = 2}, TipColumns::compare, false);
    game.run(0.1);
    EXPECT_THAT(game.textsIn("RoleEquipTipUI/equipA"), HasSubstr("战力：150|"));
    EXPECT_THAT(game.textsIn("RoleEquipTipUI/equipB"), HasSubstr("战力：1350 (+1200)|"));
}

TEST(ItemJumps, EachNumberInARowLeadsSomewhere) {
    TestClient game;
    std::map<std::string, int> leads;
    for (const ItemRow& item : conf::item_data().rows()) {
        for (const GainWay& way : Item::gainWaysOf(item)) {
            EXPECT_TRUE(way.number != 0 && gainWays().has(way.number)) << item.name << " " << way.name;
            // try_emplace keeps the first number stored under a name and returns that one, so each
            // later way of the same name is compared with the first.
            int there = leads.try_emplace(way.name, way.number).first->second;
            EXPECT_EQ(way.number, there) << item.name << ": " << way.name << " leads elsewhere than from other items";
        }
        // An item with uicode 0 has no use code to look up.
        EXPECT_TRUE(item.uicode == 0 || useCodes().has(item.uicode)) << item.name;
    }
    for (const auto& [check, badge] : hud().stronger) {
        EXPECT_TRUE(gainWays().has(conf::promote().at(int(check)).type)) << badge;
    }
}

TEST(ItemResults, TheRequestDecidesHowARefusalIsShown) {
    TestClient game;
    Scope scope;
    int stopped = 0;
    eventBus().listen<Event::EquipStrengthStopAutoEvent>(scope, [&](const auto&) { ++stopped; });
    const std::int64_t strengthen = packetType<CS_PLAYER_EQUIP_STRENGTH>().id;
    // These three must stay silent: code 13, a refusal that names no request, and one with the
    // packet id in first place before another value.
    game.receive(SC_ITEM_ERROR{13, {strengthen}});
    game.receive(SC_ITEM_ERROR{212, {}});
    game.receive(SC_ITEM_ERROR{212, {packetType<CS_USE_BY_TID>().id, 1}});
    EXPECT_EQ(std::pair(stopped, game.said().size()), std::pair(0, std::size_t(0)));

    // With the packet id as the last value the same code 212 is shown as a message.
    game.receive(SC_ITEM_ERROR{212, {1, packetType<CS_USE_BY_TID>().id}});
    EXPECT_EQ(game.said(), list(lang(212)));
    // For strengthening, code 901 both stops the automatic run and opens a dialog.
    game.receive(SC_ITEM_ERROR{901, {strengthen}});
    EXPECT_EQ(stopped, 1);
    EXPECT_TRUE(uiManager().isUIOpened("TipsUI"));
}

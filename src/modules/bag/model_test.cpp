/*
 * Checks the client's picture of the bag and the server's rules for changing it. The fixture feeds
 * messages to a client without a server and records the events that follow, so a test can compare
 * both their order and their numbers. The other tests mostly play a whole game and compare what
 * the server holds with what the client shows. Bag, clock and player attributes are reached
 * through global functions, so each test sets the values it relies on.
 */
#include "config/ItemRow.h"
#include "modules/bag/BagFixture.h"
#include "modules/bag/UseCheck.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/item/Item.h"
#include "modules/item/Stones.h"
#include "modules/master/Master.h"
#include "modules/mount/LineEquip.h"
#include "modules/mount/MountLogic.h"
#include "server/Awards.h"

using namespace sample;

namespace {

// The client without a server, with a bag of ten cells. Logs what updates report.
struct BagModel : testing::Test {
    TestClient game;
    Scope scope;
    // The events in the order they came, each ended by "; ". Comparing the whole text also finds
    // events that are surplus or out of order.
    std::string told;

    BagModel() {
        // Sent before the listeners are registered, so the first filling of the bag leaves no
        // trace in the log.
        game.receive(SC_BAG_INIT{BagType::BAG, 10, {{1, potion, 1, 5}, {2, stone, 2, 7}}});
        auto ids = [](const char* name, const std::vector<std::int64_t>& list) {
            std::string text = name;
            for (std::int64_t id : list) text += " " + std::to_string(id);
            return text;
        };
        hear<Event::BagRefresh>([](const auto&) { return "refresh"; });
        // Lists the counts gained, while the other events list item ids: "gain 3" means three
        // more, "del 1" means that the pile with id 1 is gone.
        hear<Event::BagAddUnit>([=](const auto& gain) {
            std::vector<std::int64_t> counts;
            for (const BagUnit& unit : gain.unitList) counts.push_back(unit.cnt);
            return ids("gain", counts);
        });
        hear<Event::BagDel>([=](const auto& event) { return ids("del", event.delIds); });
        hear<Event::BagAdd>([=](const auto& event) { return ids("add", event.addIds); });
        hear<Event::BagUpdate>([=](const auto& event) { return ids("update", event.refreshIds); });
    }
    template <class E> void hear(auto describe) {
        eventBus().listen<E>(scope, [this, describe](const E& event) { told += std::string(describe(event)) + "; "; });
    }
    // Fills a bag with units that name only what matters. A missing position or count becomes the
    // unit's number or 1, and the id is always set from bag type and number, so the second unit in
    // BAG gets id 102. The message replaces what that bag held before.
    void hold(std::vector<BagUnit> units, BagType type = BagType::BAG) {
        for (int number = 0; BagUnit & unit : units) {
            unit.itemId = 100 * int(type) + ++number;
            if (unit.pos == 0) unit.pos = number;
            if (unit.cnt == 0) unit.cnt = 1;
        }
        game.receive(SC_BAG_INIT{type, 10, units});
    }
};

}

TEST_F(BagModel, AnUpdateReportsItsChangesAndIgnoresOnlyInvalidUnits) {
    // A valid unit sent along with invalid ones. It must still be added, which shows that a bad
    // unit doesn't stop the rest of the update.
    const BagUnit good{3, expPill, 3, 4};
    const struct {
        const char* what;
        std::vector<BagUnit> units;
        std::vector<std::int64_t> removed;
        const char* told;
        int potions;
        // Growing from 5 to 8 is a gain of 3; shrinking or moving gains nothing, but is still
        // reported. A pile that takes another's place removes it. A count of 0 deletes a known
        // pile and is ignored for an unknown one.
        std::size_t piles;
    } cases[] = {
        {"a pile grows", {{1, potion, 1, 8}}, {}, "refresh; gain 3; update 1; ", 8, 2},
        {"a pile shrinks", {{1, potion, 1, 2}}, {}, "refresh; gain; update 1; ", 2, 2},
        {"removed twice, and unknown", {}, {1, 1, 9}, "refresh; gain; del 1; ", 0, 1},
        {"a gain outside the bag", {{0, potion, 0, 9}}, {}, "refresh; gain 9; ", 5, 2},
        {"a pile moves", {{1, potion, 6, 5}}, {}, "refresh; gain; update 1; ", 5, 2},
        {"another thing takes a place", {{3, expPill, 1, 4}}, {}, "refresh; gain 4; del 1; update 3; ", 0, 2},
        {"unknown template", {{4, 424242, 4, 1}, good}, {}, "refresh; gain 4; add 3; ", 5, 3},
        {"outside the bag", {{4, potion, 11, 1}, {5, potion, -1, 1}, good}, {}, "refresh; gain 4; add 3; ", 5, 3},
        {"a count of 0", {{4, potion, 4, 0}, {1, potion, 1, 0}, good}, {}, "refresh; gain 4; del 1; add 3; ", 0, 2},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        game.receive(SC_BAG_INIT{BagType::BAG, 10, {{1, potion, 1, 5}, {2, stone, 2, 7}}});
        // Resetting the bag is reported too, so the log is emptied between the reset and the
        // update under test.
        told.clear();
        game.receive(SC_BAG_UPDATE{
            .bagType = BagType::BAG, .units = one.units, .removed = one.removed, .source = BagSource::OTHER});
        EXPECT_EQ(told, one.told);
        EXPECT_EQ(Bag::getCntByItemTId(potion), one.potions);
        EXPECT_EQ(Bag::getBagByType(BagType::BAG).size(), one.piles);
    }
}

TEST_F(BagModel, TheUseCheckSaysHowManyOrWhyNot) {
    master().attributes().level = 20;
    FuncOpen::notifyFuncStateChange(UNION, false);
    master().attributes().evil = 25;
    master().attributes().maxHp = 1000;  // three potions aren't too many
    std::int64_t now = gameClock().getServerTime().seconds;
    // A row without a refusal expects a count and no message. An item is still usable in the
    // second it expires and refused one second later. With 25 evil, three items that remove ten
    // each are enough, although nine are wanted.
    const struct {
        BagUnit unit;
        std::int64_t wanted, allowed;
        int refusal;
    } cases[] = {
        {{.itemTId = potion}, 3, 3, 0},
        {{.itemTId = potion, .expTime = now}, 3, 3, 0},
        {{.itemTId = potion, .expTime = now - 1}, 5, 0, 212},
        {{.itemTId = potion}, 0, 0, 69569},
        {{.itemTId = 18020002}, 5, 1, 0},  // one at a time
        {{.itemTId = 1511001}, 1, 0, 70364},
        {{.itemTId = 7200002}, 1, 0, 100368},  // factions aren't open
        {{.itemTId = stone}, 1, 0, 69559},
        {{.itemTId = 7280001}, 1, 0, 69570},  // a blueprint, but no piece is worn
        {{.itemTId = 1110001}, 9, 3, 0},      // each removes ten points of evil
        {{.itemTId = 1290036, .expTime = now - 1}, 1, 0, 133105},
    };
    constexpr int minLevel = 59;  // of item 1511001
    for (const auto& one : cases) {
        SCOPED_TRACE(one.unit.itemTId);
        std::vector<std::string> before = game.said();
        Bag::Usable usable = Bag::checkItemCanUseOrSay(one.unit, one.wanted);
        EXPECT_EQ(usable ? usable.count : 0, one.allowed);
        // The level is passed for every refusal, though only the text for item 1511001 needs it.
        if (one.refusal) EXPECT_EQ(game.said().back(), lang(one.refusal, minLevel));
        else EXPECT_EQ(game.said(), before);
    }
}

TEST_F(BagModel, UsesNoMorePotionsThanNeeded) {
    PlayerData& own = master().attributes();
    own.maxHp = 1000;
    // A potion makes up for 300 life: with 300 missing one is enough, with 301 it takes two, and
    // with all 1000 missing four. At full life the answer is still 1, not 0.
    for (auto [life, needed] : {std::pair(1000, 1), {999, 1}, {700, 1}, {699, 2}, {0, 4}}) {
        own.hp = life;
        EXPECT_EQ(Bag::checkItemCanUseOrSay({.itemTId = potion}, 99).count, needed) << life;
    }
}

TEST_F(BagModel, LowerStonesCountAsComposedOnes) {
    hold({{.itemTId = 8010001, .cnt = 7}, {.itemTId = 8010002, .cnt = 1}, {.itemTId = 8020001}});
    // Three stones make one of the next level. Seven of the lowest give two, and with the one
    // already there that makes three; those three in turn make one of the level above. The stone
    // of the other kind doesn't count.
    EXPECT_EQ(Item::checkStoneCnt(1, 8010002), 3);
    EXPECT_EQ(Item::checkStoneCnt(1, 8010003), 1);
    // Asks for a stone better than the given one. The second pile, with id 102, beats 8010001;
    // nothing in the bag beats 8010002 without composing, and an id of 0 says so.
    EXPECT_EQ(Item::getBestStone(8010001, 1).itemId, 102);
    EXPECT_EQ(Item::getBestStone(8010002, 1).itemId, 0);

    // The pieces get positions 1 and 2 from their order in the list, and the checks below ask for
    // them by these numbers.
    hold({{.itemTId = 9011001, .stone = {8010002, 1, 1}}, {.itemTId = 9022001, .stone = {8010003, 0, 8030009}}},
         BagType::EQUIP);
    EXPECT_EQ(Item::checkEquipStone(1).holes, (std::array{true, true, false}));
    EXPECT_FALSE(Item::checkEquipStone(2).any);
}

TEST(BagLines, TheStateOfAPlaceDependsOnThePiecesInTheBag) {
    using enum MOUNT_EQUIP_STATE;
    ItemGame game;
    game.server.command("line TYPE_ZQ 8");  // its second big step
    // An award names the item, its count, its step and its strength. The rows compare the worn
    // saddle with the bag: step comes before strength, and two saddles of step 1 are enough to
    // refine one of step 2, while one is not.
    const struct {
        Awards worn, inBag;
        MOUNT_EQUIP_STATE state;
    } cases[] = {
        {{}, {{saddle, 1, 1}}, CAN_WEAR},
        {{}, {{saddle, 1, 3}, {bridle, 1, 1}}, NORMAL},  // the saddle's step is too high, the bridle has another place
        {{{saddle, 1, 1}}, {{saddle, 1, 2}}, CAN_STEP},
        {{{saddle, 1, 1}}, {{saddle, 1, 1, 1}}, CAN_STEP},  // only its strength is higher
        {{{saddle, 1, 2}}, {{saddle, 1, 1, 1}}, NORMAL},    // its step is lower, so it couldn't be put on
        {{{saddle, 1, 2}}, {{saddle, 1, 1}}, NORMAL},       // half of the material for the next level
        {{{saddle, 1, 2}}, {{saddle, 2, 1}}, CAN_REFINE},
    };
    for (const auto& one : cases) {
        std::vector<BagUnit> worn;
        for (const Award& piece : one.worn) worn.emplace_back(server::newUnit(game.server, piece)).pos = 1;
        // Also sent when the row has no worn piece, as the empty list takes off what the row
        // before had put on.
        server::setUnits(game.player, BagType::RIDE_EQUIP, worn);
        game.emptyBag();
        game.give(one.inBag);
        EXPECT_EQ(Mount::getMountEquipStateByItemTId(saddle), one.state) << &one - cases;
    }
}

TEST(BagLines, APreviewHasTheColourOfTheRealPiece) {
    TestClient game;
    for (const ItemRow& item : conf::item_data().rows()) {
        if (Item::isGrowthLineEquip(item))
            EXPECT_EQ(Item::getItemColor(item.id), Item::getItemColor(item.id, 1)) << item.name;
    }
}

TEST(BagServer, ItemsWithoutRoomAreMailedAndAPriceIsPaidInFullOrNotAtAll) {
    // A type of its own, so that these awards get their own slot among the player's unsaved data.
    struct Mailed : Awards {};
    ItemGame game;
    // Records what doesn't fit, so the test can read the exact remainder.
    server::onOverflow(game.server,
                       [](server::Player& player, const Awards& left, bool) { player.unsaved<Mailed>() = {left}; });
    game.emptyBag();
    // Leaves one free cell. It takes a full pile of 999 stones, so 201 of the 1200 and all the
    // potions are left over.
    game.give({{sword, Bag::getCapacity() - 1}});
    server::grant(game.player, {{stone, 1200}, {potion, 3}}, BagSource::OTHER);
    game.run(0.1);
    EXPECT_EQ(Bag::getCntByItemTId(stone), 999);
    EXPECT_EQ(Awards(game.player.unsaved<Mailed>()), (Awards{{stone, 201}, {potion, 3}}));

    // There are enough swords but one stone too few. The swords must stay as well, so the whole
    // price has to be checked before anything is taken.
    EXPECT_FALSE(server::takeItems(game.player, {{sword, 5}, {stone, 1000}}));
    EXPECT_EQ(server::countItem(game.player, sword), Bag::getCapacity() - 1);
}

// A window names a pile by its id, other requests only name the item. Both must use up the same pile.
TEST(BagServer, ClientAndServerUseThePileThatExpiresFirst) {
    ItemGame game;
    std::int64_t now = game.server.now();
    // The order in the bag differs from the order of use: first the pile with 500 seconds left,
    // then the one with 900, then those without an end, with the one marked ITEM_NO_BING_KEY last.
    // The expired pile comes after all of them.
    server::setUnits(game.player, BagType::BAG,
                     {{0, potion, 1, 1, ITEM_BING_KEY, now - 1},
                      {0, potion, 2, 1, ITEM_NO_BING_KEY},
                      {0, potion, 3, 1},
                      {0, potion, 4, 1, ITEM_BING_KEY, now + 900},
                      {0, potion, 5, 1, ITEM_BING_KEY, now + 500}});
    game.run(0.1);
    for (int next : {5, 4, 3, 2}) {
        // The client names the pile it would use, then the server takes one potion by item alone.
        // If the two chose differently, the pile named here would still be there afterwards.
        EXPECT_EQ(Bag::getItemByItemTId(potion)->pos, next);
        EXPECT_TRUE(server::takeItem(game.player, potion, 1));
        game.run(0.1);
        EXPECT_EQ(Bag::getItemByPos(BagType::BAG, next), nullptr);
    }
    EXPECT_EQ(Bag::getItemByItemTId(potion)->pos, 1);
}

TEST(BagServer, ARefusedUseTakesNothing) {
    constexpr int doubleExp = 5040001;
    ItemGame game;
    game.emptyBag();
    game.give({{expPill, 2}, {stone, 1}, {expPill, 1, 0, 0, game.server.now() - 5}, {24010001}, {doubleExp}});
    game.player.set(UPDATE_GOLD, 0);
    // A copy taken before the requests. Its indices follow the order of the gifts: pills, stone,
    // expired pill, 24010001 and double experience.
    const auto before = server::unitsOf(game.player, BagType::BAG);
    // Asks for more than the pile holds, for none, for a negative count, for a stone, for an
    // expired pill, for item 24010001 without any gold, and for an id that doesn't exist.
    for (CS_USE_BY_ID request : {CS_USE_BY_ID{before[0].itemId, 3},
                                 {before[0].itemId, 0},
                                 {before[0].itemId, -1},
                                 {before[1].itemId, 1},
                                 {before[2].itemId, 1},
                                 {before[3].itemId, 1},
                                 {987654, 1}}) {
        network().sendMsg(request);
    }
    network().sendMsg(CS_USE_BY_TID{expPill, 3});  // the third one has expired
    // The stone can't be worn as a mount's piece, and the deletion after it names a bag that
    // doesn't hold the item. Both must leave the bag as it was.
    network().sendMsg(CS_BAG_DRAG{.fromBag = BagType::BAG, .fromPos = 2, .toBag = BagType::RIDE_EQUIP, .toPos = 1});
    network().sendMsg(CS_BAG_DELETE{BagType::EQUIP, before[0].itemId});
    game.run(0.1);
    EXPECT_EQ(server::unitsOf(game.player, BagType::BAG), before);
    EXPECT_EQ(game.player.data.exp, 0);

    game.player.setLevel(server::topLevel);
    // With level and experience at their highest, the pills and the double experience would be
    // wasted. These two requests are otherwise valid, so only that can be the reason why nothing
    // is taken.
    game.player.gainExp(game.player.data.maxExp, 0);  // the highest possible value
    network().sendMsg(CS_USE_BY_ID{before[0].itemId, 2});
    network().sendMsg(CS_USE_BY_ID{before[4].itemId, 1});
    game.run(0.1);
    EXPECT_EQ(server::unitsOf(game.player, BagType::BAG), before);
}

/*
 * Plays the bag's features from the server's containers to the text on the screen. Each test makes
 * its own ItemGame, puts items into the player's containers, taps through the windows by their
 * paths, and then reads the shown cells and texts or the client's own Bag. Time passes only as the
 * test asks for it, so the waits between a tap and a check are part of the test: answers and
 * windows need them to arrive. Some tests also drop the connection or change the server's side
 * behind the client's back.
 */
#include "config/ShopRow.h"
#include "core/ui/PopUps.h"
#include "modules/bag/BagFixture.h"
#include "modules/bag/BagWindow.h"
#include "modules/equip/EquipServer.h"
#include "modules/item/EquipDetails.h"
#include "modules/item/Tips.h"
#include "protocol/ShopProtocol.h"

using namespace sample;
using testing::HasSubstr;

// The second string is built from the first, so their order in this declaration matters.
static const std::string bagPage = "BagUI/page:bag/", cells = bagPage + "lvItems";

// The mark isn't part of the ItemGrid but its neighbour in the same slot, hence the way over the
// parent.
static bool isMarkedNew(ItemGrid& cell) { return cell.getParent()->getChild("newFlag")->isVisible(); }

static void buy(ItemGame& game, int itemTId, int count) {
    // Sends an order for every row that sells the item in the bindGold tab, so the count is exact
    // only if there is one such row.
    for (const ShopRow& row : conf::shop_data().rows()) {
        if (row.item_id == itemTId && row.category_id == ShopTab::bindGold)
            network().sendMsg(CS_SHOP_BUY{row.id, count});
    }
    game.run(0.1);
    // New items may bring up the window that offers them for use, which would lie over the windows
    // under test.
    uiManager().closeUI("ItemFastUseUI");
}

TEST(Bag, ItemsAreUsedAndDiscardedAndTidyingClosesTheGaps) {
    ItemGame game;
    game.emptyBag();
    game.give({{stone, 3}, {sword}});
    buy(game, expPill, 10);
    game.hand.tap("BattleUI/bottomright/bag");
    game.hand.run("tap ItemFastUseUI/ui/close; wait 0.2");
    // The stone was given first but is shown last: the cells don't follow the order of arrival.
    EXPECT_EQ(game.itemsIn(cells), list(sword, expPill, stone));
    EXPECT_FALSE(isMarkedNew(game.cellOf(cells, sword)));  // it is selected
    EXPECT_TRUE(isMarkedNew(game.cellOf(cells, expPill)));

    game.tapItem(cells, expPill);
    // The tap has selected the pills, and selecting an item takes away its mark.
    EXPECT_FALSE(isMarkedNew(game.cellOf(cells, expPill)));
    EXPECT_THAT(game.textsIn(bagPage + "detail"), testing::AllOf(HasSubstr("修为丹|"), HasSubstr("数量 10|")));
    // Max chooses all 10 and two taps on dec make it 8. The hurried taps on use must spend those 8
    // once, so 10 - 8 = 2 remain.
    game.hand.run("tap " + bagPage +
                  "use; tap BagUseUI/max; tap BagUseUI/dec; tap BagUseUI/dec; rush BagUseUI/use 3; wait 0.2");
    EXPECT_EQ(Bag::getCntByItemTId(expPill), 2);
    EXPECT_GT(game.player.data.level, 5);
    // The window stays open and its number has followed the pile down to 2.
    EXPECT_EQ(game.text("BagUseUI/txtcnt"), "2");

    game.hand.run("tap BagUseUI/cancel; tap " + bagPage + "more; wait 0.4; tap " + bagPage + "moreOperateTip/discard");
    game.hand.run("tap TipsUI/ui/yes; wait 0.2");
    // The 0 is an empty cell. A discard leaves a gap, so the stone doesn't jump to another place
    // under the player's finger.
    EXPECT_EQ(game.itemsIn(cells), list(sword, 0, stone));
    // the earlier of the two nearest items is selected
    EXPECT_THAT(game.textsIn(bagPage + "detail"), HasSubstr("紫霄剑"));

    game.give({{card}, {rune}});
    // The first new item fills the gap and the second goes to the end.
    EXPECT_EQ(game.itemsIn(cells), list(sword, card, stone, rune));
    game.hand.tap(bagPage + "tidy");
    // Tidying sorts the list again, so the rune moves ahead of the stone and the card goes last.
    EXPECT_EQ(game.itemsIn(cells), list(sword, rune, stone, card));
    // The button counts down from 5 seconds after use. Running 6 seconds gets past the end, and
    // its usual text returns.
    EXPECT_EQ(game.text(bagPage + "tidy/btnTxt"), "5秒");
    game.run(6);
    EXPECT_EQ(game.text(bagPage + "tidy/btnTxt"), "整理");
}

TEST(Bag, ComparesAPieceWithTheWornOneAndMarksUsableItems) {
    constexpr int talisman = 3010001, firework = 1290036;  // the firework is for the main city
    constexpr int rose = 17010001;
    ItemGame game(24);
    game.emptyBag();
    // The fifth value is the time of expiry, here 10 seconds ago, so the rose is in the bag but
    // out of date.
    game.give({{sword}, {talisman}, {firework}, {rose, 1, 0, 0, game.server.now() - 10}});
    uiManager().openUI(Screen::BagUI, "ALL");
    game.run(0.3);
    // Looks the button up at each call, so it reports the state for the item selected at that
    // moment.
    auto canUse = [&] {
        return dynamic_cast<Button&>(game.hand.find(bagPage + "use")).getState() != Button::UI_BUTTON_DISABLE;
    };
    game.tapItem(cells, sword);
    game.run(0.3);
    EXPECT_THAT(game.textsIn(bagPage + "detail"), testing::AllOf(HasSubstr("攻击"), HasSubstr("比身上的")));
    // Gains as much experience as the whole current level needs, so the level changes while the
    // window is open.
    game.player.gainExp(game.player.data.maxExp, BattleDefine::ExpSourceType::killMonster);
    game.run(0.3);
    EXPECT_THAT(game.textsIn(bagPage + "detail"), HasSubstr("比身上的")) << "at his new level, too";
    // Two different reasons disable the button: the firework is in the wrong place, and the rose
    // has expired.
    for (int itemTId : {firework, rose}) {
        game.tapItem(cells, itemTId);
        EXPECT_FALSE(canUse()) << itemTId;
    }
    game.tapItem(cells, talisman);
    EXPECT_TRUE(canUse());
    game.hand.tap(bagPage + "use");
    EXPECT_TRUE(uiManager().isUIOpened("MiniMapUI"));
}

TEST(Bag, ABetterSwordIsRecognizedThoughTheWornOneIsForged) {
    constexpr int bambooSword = 9011001, violetSword = 9011002;
    ItemGame game(24);
    game.emptyBag();
    server::wearItem(game.player, bambooSword, 13, BagSource::OTHER);
    // Empties the main bag again after the sword has been put on, so the violet sword is the only
    // item there and is selected when the window opens.
    game.emptyBag();
    game.give({{violetSword}});
    uiManager().openUI(Screen::BagUI, "ALL");
    game.run(0.3);
    // Taken before the exchange, so that the promised difference can be checked against the real
    // one.
    std::int64_t before = game.player.data.fight;
    EXPECT_THAT(game.textsIn(bagPage + "detail"), HasSubstr("比身上的青竹剑高 1200"));
    game.hand.tap(bagPage + "use");
    game.run(0.3);
    // The number in the text and the gain in fight must agree; a comparison that overlooked the
    // forging of the worn sword would fail here.
    EXPECT_EQ(game.player.data.fight - before, 1200);

    game.run(2);
    // The bamboo sword now lies in the bag, and this tap is to put it back on.
    game.hand.tap(bagPage + "use");
    game.run(0.5);
    // Nothing has changed yet: a worse piece is put on only after the question is answered with
    // yes.
    EXPECT_EQ(game.player.data.fight - before, 1200);
    game.hand.tap("TipsUI/ui/yes");
    game.run(0.5);
    // Exactly the old value, so the forged state has survived both exchanges.
    EXPECT_EQ(game.player.data.fight, before);
}

TEST(Bag, WarnsBeforeAnExchangeBreaksASet) {
    constexpr int bambooRing = 9088001;
    ItemGame game(24);
    // The ids go from 9011002 for place 1 to 9088002 for place 8. The ring 9088001 is thus meant
    // for place 8, and putting it on takes one piece out of the full set.
    for (int pos = 1; pos <= 8; ++pos) server::reforgeWorn(game.player, 9000002 + 11000 * pos);  // all purple
    game.emptyBag();
    game.give({{bambooRing}});
    uiManager().openUI(Screen::BagUI, "ALL");
    game.run(0.3);
    std::int64_t before = game.player.data.fight;
    game.hand.tap(bagPage + "use");
    game.run(0.5);
    // Read before the tap on yes, which closes the window. The loss it names can be checked only
    // afterwards.
    std::string question = game.textsIn("TipsUI/ui");
    game.hand.tap("TipsUI/ui/yes");
    game.run(0.5);
    EXPECT_LT(game.player.data.fight, before);
    // The warning must name the real loss, including what the broken set costs, and not just the
    // difference between two rings.
    EXPECT_THAT(question, HasSubstr("降低 " + std::to_string(before - game.player.data.fight) + "。"));
}

TEST(Bag, TheNextComparisonUsesTheNewlyWornPiece) {
    constexpr int bambooSword = 9011001, violetSword = 9011002;
    ItemGame game(24);
    server::wearItem(game.player, bambooSword, 13, BagSource::OTHER);
    game.emptyBag();
    // Three swords, so that others are still in the bag to be compared after the first has been
    // put on.
    game.give({{violetSword, 3}});
    uiManager().openUI(Screen::BagUI, "ALL");
    game.run(0.3);
    game.hand.tap(bagPage + "use");
    game.run(1);
    // The text must name the violet sword now worn, and call the two equal. The bamboo sword here
    // would mean that an old comparison was kept.
    EXPECT_THAT(game.textsIn(bagPage + "detail"), HasSubstr("和身上的紫霄剑不相上下"));
}

TEST(Bag, ATabShowsOnlyItsOwnItems) {
    ItemGame game;
    game.emptyBag();
    uiManager().openUI(Screen::BagUI, "EQUIP");
    // The stone belongs to another tab, so the open one stays empty and its use button can only
    // answer with a message.
    game.give({{stone}});
    game.hand.tap(bagPage + "use");
    EXPECT_TRUE(game.hasSaid(100081));
    EXPECT_TRUE(game.hand.find(bagPage + "noting").isVisible());

    game.give({{saddle, 1, 1}, {saddle, 1, 3}});
    // The window is still open, so the new pieces must appear without a change of tab.
    EXPECT_FALSE(game.hand.find(bagPage + "noting").isVisible());
    game.hand.run("tap BagUI/left/tabList/inner/item3");
    EXPECT_EQ(game.itemsIn(cells), list(stone));
    game.hand.run("tap BagUI/left/tabList/inner/item2");
    // The saddle of step 3 was given second but is shown first.
    EXPECT_EQ(game.shown<ItemGrid>(cells)[0]->shown().step, 3);
}

TEST(Bag, AFullBagHasARedDotAndNodesOnlyForVisibleCells) {
    ItemGame game;
    EXPECT_FALSE(commonUI().isRed(game.node("bottomright/bag")));
    // Fills all cells that are left. The count is worked out before the items are given.
    game.give({{sword, Bag::getRemainCapacity()}});
    EXPECT_TRUE(commonUI().isRed(game.node("bottomright/bag")));
    Bag::openBagUI();
    game.run(0.5);
    // Of 200 items no more than 48 have nodes, as the table creates lines only for what can be
    // seen.
    EXPECT_LE(game.shown<ItemGrid>(cells).size(), 48u);
    EXPECT_EQ(game.text(bagPage + "capacity"), "容量 200/200");
}

TEST(Bag, AMountsPieceIsWornComparedAndExchanged) {
    ItemGame game;
    // The command also brings up a result window, which is closed below so that it doesn't cover
    // the bag.
    game.server.command("line TYPE_ZQ 8");
    game.run(0.5);
    uiManager().closeUI("MountStepUpResultUI");
    game.emptyBag();
    game.give({{saddle, 1, 1}});
    uiManager().openUI(Screen::BagUI, "");
    // The attributes aren't known to the client at first. They come with the server's answer, so
    // they are missing here and present 0.2 seconds later.
    EXPECT_THAT(game.textsIn(bagPage + "detail"), testing::Not(HasSubstr("基础属性")));
    game.run(0.2);
    EXPECT_THAT(game.textsIn(bagPage + "detail"), HasSubstr("基础属性|攻击 +12|"));
    // One request is enough, even though the detail has been drawn more than once.
    EXPECT_EQ(game.sent<CS_EQUIP_DETAIL_TID>().size(), 1u);

    std::int64_t bare = game.player.data.attack;
    game.hand.run("tap " + bagPage + "use; wait 0.2");
    ASSERT_TRUE(Bag::getItemByPos(BagType::RIDE_EQUIP, 1));
    // The gain equals the number shown in the detail.
    EXPECT_EQ(game.player.data.attack, bare + 12);

    game.give({{saddle, 1, 2}});
    uiManager().openUI(Screen::EquipCompareUI, {*Bag::getItemByItemTId(saddle), true});
    game.run(0.2);
    // Step 1 gives 12 and step 2 gives 24, so each side of the window can be told apart by its
    // number.
    EXPECT_THAT(game.textsIn("EquipCompareUI/myEquip"), HasSubstr("攻击 +12|"));
    EXPECT_THAT(game.textsIn("EquipCompareUI/otherEquip"), HasSubstr("攻击 +24|"));
    game.hand.tap("EquipCompareUI/otherEquip/foot/actions/btnLeft");  // the better one can't be used as material
    EXPECT_TRUE(game.hasSaid(132423));
    game.hand.run("tap EquipCompareUI/otherEquip/foot/actions/btnRight; wait 0.2");
    EXPECT_EQ(Bag::getItemByPos(BagType::RIDE_EQUIP, 1)->step, 2);
    uiManager().closeUnanchoredUI(UIManager::FullScreens::close);

    // The saddle in the bag is now the one of step 1 that was taken off. Being the worse one, it
    // can be used as material this time.
    uiManager().openUI(Screen::EquipCompareUI, {*Bag::getItemByItemTId(saddle), true});
    game.hand.run("tap EquipCompareUI/otherEquip/foot/actions/btnLeft; wait 0.2");
    // The material is used up: the worn piece gains 10 and no saddle remains in the bag.
    EXPECT_EQ(Bag::getItemByPos(BagType::RIDE_EQUIP, 1)->refinement_exp, 10);
    EXPECT_EQ(Bag::getCntByItemTId(saddle), 0);

    Item::showTipOf(*Bag::getItemByPos(BagType::RIDE_EQUIP, 1), BagType::RIDE_EQUIP);
    game.hand.run(
        "wait 0.2; tap EquipTipUI/GainWayUI/ui/btnOpen; wait 1.1; tap EquipTipUI/GainWayUI/ui/linkContainer/btnLink1");
    EXPECT_EQ(uiManager().getTopUIName(), "ShopUI");
    // Following the link to the shop must also close the tip, which would otherwise stay above it.
    EXPECT_FALSE(game.isOpen("EquipTipUI"));
}

TEST(Bag, DeclinedItemsAreNotOfferedEachTimeTheBagOpens) {
    constexpr int gift = 19010001;
    ItemGame game;
    game.emptyBag();
    game.give({{gift, 1}});
    Bag::checkHasFastUseItem();
    game.run(0.6);
    // Closing the window counts as declining the gift.
    game.hand.run("tap ItemFastUseUI/ui/close; wait 0.6");
    Bag::checkHasFastUseItem();
    game.run(0.6);
    // The gift is still in the bag, yet the second check brings no offer.
    EXPECT_FALSE(game.isOpen("ItemFastUseUI"));

    game.logIn();  // a new login may be another player's
    Bag::checkHasFastUseItem();
    EXPECT_TRUE(game.until([&] { return game.isOpen("ItemFastUseUI"); }, 5));
}

TEST(Bag, AnOfferStaysWhileTheConnectionIsLost) {
    constexpr int gift = 19010001;
    ItemGame game;
    game.emptyBag();
    game.give({{gift, 1}});
    Bag::checkHasFastUseItem();
    game.run(0.6);
    network().isEnterGame = false;
    // The tap can't be carried out now, so the window must stay. If it closed, the player would
    // lose the offer without having used the gift.
    game.hand.run("tap ItemFastUseUI/ui/use; wait 0.6");
    EXPECT_TRUE(game.isOpen("ItemFastUseUI"));
    network().isEnterGame = true;
    game.hand.run("tap ItemFastUseUI/ui/use; wait 0.6");
    // The same window works again once the connection is back.
    EXPECT_EQ(Bag::getCntByItemTId(gift), 0);
}

TEST(Bag, ExpiringItemsAreAnnouncedAndThenDiscarded) {
    ItemGame game;
    game.emptyBag();
    // The different expiry keeps these in two piles: 4 at position 1 and 3 at position 2.
    game.give({{potion, 4}, {potion, 3, 0, 0, game.server.now() + 3700}});
    auto skip = [&](int seconds) {
        game.server.skip(seconds);
        game.run(1.2);
    };
    // 3700 - 50 = 3650 seconds are left, which is still more than an hour, so no warning is due.
    skip(50);
    EXPECT_FALSE(game.isOpen("LimitItemFastUseUI"));
    skip(100);  // 3550 seconds are left: less than an hour
    // 3550 / 60 is a little over 59, and the text drops the fraction.
    EXPECT_EQ(game.text("LimitItemFastUseUI/ui/restTime"), "59 分钟后过期");
    game.player.set(UPDATE_HP, 1);
    game.hand.run("tap LimitItemFastUseUI/ui/use; wait 0.2");
    EXPECT_EQ(Bag::getItemByPos(BagType::BAG, 2)->cnt, 2);  // one was used, from the pile in the warning
    // Two of the expiring potions are left, so the warning stays.
    EXPECT_TRUE(game.isOpen("LimitItemFastUseUI"));
    game.hand.run("tap LimitItemFastUseUI/ui/close; wait 5");  // to have lost life counts as a fight

    // More time than was left has passed, so the window comes again with another text.
    skip(3600);
    EXPECT_EQ(game.text("LimitItemFastUseUI/ui/restTime"), "已经过期");
    game.hand.run("tap LimitItemFastUseUI/ui/use; wait 2");  // the potions have expired
    skip(2000);
    EXPECT_FALSE(game.isOpen("LimitItemFastUseUI"));
    // The client's count leaves out the two expired potions, though they still lie in the bag, as
    // the detail below shows.
    EXPECT_EQ(Bag::getCntByItemTId(potion), 4);

    Bag::openBagUI();
    // Answering no with the box ticked keeps the question from coming at the next opening.
    game.hand.run("tap BagDiscardUI/todayremind; tap BagDiscardUI/no");
    Bag::openBagUI();
    EXPECT_FALSE(game.isOpen("BagDiscardUI"));
    // Both piles hold the same item, so a search by item can't tell them apart. The second cell is
    // tapped by its coordinates instead.
    ItemGrid& expired = *game.shown<ItemGrid>(cells).at(1);
    Vec2 at = expired.convertToWorldSpace(expired.centerInner());
    game.hand.run("tap " + std::to_string(int(at.x)) + "," + std::to_string(int(at.y)) + "; wait 0.2");
    EXPECT_THAT(game.textsIn(bagPage + "detail"), HasSubstr("数量 2|"));
    Bag::setDiscardRemind(false);
    Bag::openBagUI();
    game.hand.run("tap BagDiscardUI/yes; wait 0.2");
    // Yes discards the expired pile alone; the one without expiry stays.
    EXPECT_EQ(game.itemsIn(cells), list(potion));
}

TEST(Bag, ADrawingForAWornPiecesNextStepLeadsToTheForge) {
    constexpr int sword = 9011002, drawing = 7280001;
    ItemGame game;
    // Puts the sword straight into the container for worn pieces, without passing through the bag.
    server::setUnit(game.player, BagType::EQUIP, {.itemTId = sword, .pos = 1, .cnt = 1});
    server::giveItem(game.player, drawing, 1, BagSource::OTHER);
    game.run(0.1);
    Bag::useItemById(Bag::getItemByItemTId(drawing)->itemId);
    game.run(0.5);
    EXPECT_TRUE(game.isOpen("EquipUI"));
    // Using the drawing only leads to the window and doesn't spend it.
    EXPECT_EQ(Bag::getCntByItemTId(drawing), 1);
}

TEST(Bag, ANewPieceIsPresentedOnceDespiteAReconnect) {
    constexpr int oldSword = 9011001, newSword = 9011002, drawing = 7280001;
    auto isPresented = [] { return uiManager().isUIOpened("FunctionNoticeFinishUI"); };
    ItemGame game;
    game.logIn();
    server::setUnit(game.player, BagType::EQUIP, {.itemTId = oldSword, .pos = 1, .cnt = 1});
    server::giveItem(game.player, drawing, 1, BagSource::OTHER);
    // Waits up to 5 seconds and goes on as soon as the window is there.
    ASSERT_TRUE(game.until(isPresented, 5));
    game.reconnect();
    ASSERT_TRUE(game.until([&] { return !isPresented(); }, 15));
    // The reconnect delivers the containers again. The piece in them must not be taken for a new
    // one.
    EXPECT_FALSE(game.until(isPresented, 5));
    EXPECT_EQ(Bag::getItemByPos(BagType::EQUIP, 1)->itemTId, newSword);
}

TEST(Bag, ANewPieceIsNotPresentedIfThePlayerHasMadeItHimselfMeanwhile) {
    constexpr int oldSword = 9011001, newSword = 9011002, drawing = 7280001;
    // With two drawings one is left over after the player has used the first, and that one mustn't
    // bring up the window either.
    for (int drawings : {1, 2}) {
        ItemGame game;
        bool isPeace = false;
        // Replaces the check for a fight, so that the test decides when the held-back windows may
        // appear.
        popUps().fight = [&isPeace] { return isPeace ? Fight::none : Fight::battle; };
        server::setUnit(game.player, BagType::EQUIP, {.itemTId = oldSword, .pos = 1, .cnt = 1});
        server::giveItem(game.player, drawing, drawings, BagSource::OTHER);
        game.run(1);
        Bag::useItemById(Bag::getItemByItemTId(drawing)->itemId);
        game.run(1);
        ASSERT_EQ(Bag::getItemByPos(BagType::EQUIP, 1)->itemTId, newSword);
        // From here on a waiting window could open, so its absence now means something.
        isPeace = true;
        EXPECT_FALSE(game.until([] { return uiManager().isUIOpened("FunctionNoticeFinishUI"); }, 3)) << drawings;
    }
}

TEST(Bag, ABlueprintThatFitsNoLongerDoesNotKeepBackTheNext) {
    constexpr int oldSword = 9011001, newSword = 9011002, drawing = 7280001;
    constexpr int otherPiece = 9022001, otherDrawing = 7290002;
    auto isPresented = [] { return uiManager().isUIOpened("FunctionNoticeFinishUI"); };
    ItemGame game;
    bool isPeace = false;
    popUps().fight = [&isPeace] { return isPeace ? Fight::none : Fight::battle; };
    server::setUnit(game.player, BagType::EQUIP, {.itemTId = oldSword, .pos = 1, .cnt = 1});
    server::giveItem(game.player, drawing, 1, BagSource::OTHER);
    game.run(1);
    // Puts the new sword on directly, so the drawing still in the bag has no piece to fit.
    server::setUnit(game.player, BagType::EQUIP, {.itemTId = newSword, .pos = 1, .cnt = 1});
    game.run(1);
    isPeace = true;
    // Peace has come, but the waiting drawing is outdated and nothing is shown for it.
    ASSERT_FALSE(game.until(isPresented, 3));
    server::setUnit(game.player, BagType::EQUIP, {.itemTId = otherPiece, .pos = 2, .cnt = 1});
    server::giveItem(game.player, otherDrawing, 1, BagSource::OTHER);
    // The second drawing gets its turn, so the outdated one hasn't blocked the queue.
    EXPECT_TRUE(game.until(isPresented, 5));
}

TEST(Bag, StaysTheSameAfterAReconnect) {
    ItemGame game;
    game.logIn();
    server::giveItems(game.player, {{rune}, {potion, 3, 0, 0, game.server.now() + 9000}}, BagSource::OTHER);
    game.run(0.1);
    // A copy for comparison: ids, positions, counts and expiry times must all come back unchanged.
    auto before = Bag::getBagByType(BagType::BAG);
    Bag::openBagUI();
    // Asks first. The question is still open during the reconnect, and its answer must work
    // afterwards.
    Bag::discardItemById(Bag::getItemByItemTId(rune)->itemId);
    game.reconnect();
    game.run(2);
    EXPECT_EQ(Bag::getBagByType(BagType::BAG), before);
    game.hand.run("tap TipsUI/ui/yes; wait 0.5");  // the player has had time to read the question
    EXPECT_FALSE(Bag::getItemByItemTId(rune));
}

TEST(Bag, AnItemUsedBeforeAReconnectIsNotOfferedAgain) {
    ItemGame game;
    game.logIn();
    server::giveItem(game.player, expPill, 2, BagSource::OTHER);
    game.run(0.1);
    Bag::useItemById(Bag::getItemByItemTId(expPill)->itemId);
    ASSERT_TRUE(game.isOpen("BagUseUI"));
    Event::BagRefresh changes;
    Scope hearing;
    eventBus().listen<Event::BagRefresh>(hearing, [&](const Event::BagRefresh& refresh) { changes = refresh; });
    game.server.dropAll();
    ASSERT_TRUE(game.until([&] { return game.player.session == nullptr; }));
    // The pills go while there is no session, so the client can learn of it only from the
    // containers sent on its return.
    server::takeItem(game.player, expPill, 2);
    ASSERT_TRUE(game.until([&] { return game.player.session != nullptr; }));
    game.run(2);
    // The window was for an item that no longer exists, so it must have closed by itself.
    EXPECT_FALSE(game.isOpen("BagUseUI"));
    // The refresh names what differs from before and not the whole bag.
    EXPECT_TRUE(changes.concerns(expPill));
    EXPECT_FALSE(changes.concerns(rune));  // listeners for other items aren't notified
}

TEST(Bag, AsksAgainIfAPileHasGrownBeforeItIsDiscarded) {
    ItemGame game;
    game.logIn();
    Bag::openBagUI();
    Bag::discardItemById(Bag::getItemByItemTId(potion)->itemId);
    // The pile grows while the question with the old number is still open.
    server::giveItem(game.player, potion, 2, BagSource::OTHER);
    game.run(0.1);
    game.hand.run("tap TipsUI/ui/yes; wait 2");
    // The yes was given for fewer potions than there are now, so it doesn't discard anything.
    EXPECT_TRUE(Bag::getItemByItemTId(potion));
    game.hand.run("tap TipsUI/ui/yes; wait 0.5");  // the question comes again, with the new number
    EXPECT_FALSE(Bag::getItemByItemTId(potion));
}

TEST(Bag, TheSinglePanelStaysSortedAndWaitsAMomentAfterADiscard) {
    ItemGame game;
    game.emptyBag();
    game.give({{sword}, {potion, 2}, {stone, 3}});
    uiManager().openUI(Screen::BagUI1);
    game.run(0.3);
    game.tapItem("BagUI1/baglist", stone);
    EXPECT_THAT(game.textsIn("BagUI1/left/item"), HasSubstr("价格"));
    // The second discard comes right after the first, too soon, and is answered with a message.
    game.hand.run("tap BagUI1/left/discard; tap TipsUI/ui/yes; tap BagUI1/left/discard");
    EXPECT_TRUE(game.hasSaid(100085));
    game.run(1);
    // Unlike the window with pages, this panel closes the gap at once.
    EXPECT_EQ(game.itemsIn("BagUI1/baglist"), list(sword, potion));
    // the last cell is selected, as the bag has fewer items now
    EXPECT_THAT(game.textsIn("BagUI1/left/item"), HasSubstr("回春露"));
    game.hand.tap("BagUI1/bagtab/1");
    EXPECT_EQ(game.itemsIn("BagUI1/baglist"), list(sword));
}

/*
 * Gives items to a simulated player and checks which windows show them, offer to use them, or use
 * them at once. A test starts a game, hands out items with a source, lets simulated time pass so
 * that the client hears of them, and then compares windows, bag and server data with what it
 * expects. Windows and bag are reached through global functions, so a loop that keeps one game
 * must close what a round opened before the next round starts. Tests about closing and countdowns
 * depend on the exact sum of the times they let pass.
 */
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/base/UserAction.h"
#include "core/ui/Messages.h"
#include "core/ui/PopUps.h"
#include "modules/bag/BagFixture.h"
#include "modules/bag/BagWindow.h"
#include "modules/bag/FastUse.h"
#include "modules/chat/MailBatch.h"
#include "modules/chat/MailServer.h"
#include "modules/dress/DressServer.h"
#include "modules/item/AwardPopups.h"
#include "modules/item/Tips.h"
#include "modules/master/ClosedEntry.h"
#include "modules/mount/MountLogic.h"
#include "modules/mount/MountServer.h"
#include "modules/task/Task.h"
#include "protocol/SystemProtocol.h"
#include "qkgame/SceneEvents.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "tests/TempFolder.h"

using namespace sample;
using testing::HasSubstr;

// Path of the panel inside the offer window. Tests append "use" or "close" to it to reach a
// button, whichever item is on offer at that moment.
static const std::string offer = "ItemFastUseUI/ui/";

TEST(ItemGains, TheSourceDecidesWhatIsShown) {
    using enum BagSource;
    ItemGame game;
    Scope scope;
    // Drops open none of the windows checked below, so the event sets this flag in their place.
    bool dropped = false;
    eventBus().listen<Event::AddSceneDrops>(scope, [&](const Event::AddSceneDrops&) { dropped = true; });
    // A row lists everything that may appear for its source. The parameters can decide too: VIP
    // and SUBMIT_TASK show nothing without one, DROP shows nothing when the second is 0, and
    // SIEGE_WAR nothing when the first is 0.
    const struct {
        BagSource source;
        std::vector<std::int64_t> paramList;
        std::string shows;
    } cases[] = {
        {GIFT, {}, "ShowAwardUI"},
        {MAIL, {}, "ShowAwardUI"},
        {VIP, {1}, "ShowAwardUI"},
        {VIP, {}, ""},
        {SUBMIT_TASK, {7}, "ShowAwardUI"},
        {SUBMIT_TASK, {}, ""},
        {WORLD_BOSS, {}, "ItemAwardUI2"},
        {SHOP_BUY, {}, "ItemFastUseUI"},
        {DROP, {101, 1500, 900}, "drops"},
        {DROP, {101, 0, 900}, ""},
        {DROP, {}, ""},
        {SIEGE_WAR, {1, 1500, 900}, "drops"},
        {SIEGE_WAR, {0, 1500, 900}, ""},
        {SOURCE_JG_DROP, {1}, ""},
        {DIG_TREASURE, {}, ""},
        {BagSource(99), {}, ""},
    };
    for (const auto& one : cases) {
        game.give({{expPill}}, one.source, one.paramList);
        // Reads the flag and clears it in one step, so a drop of this row can't count for the next
        // one.
        std::string shown = std::exchange(dropped, false) ? "drops" : "";
        // The names of all open windows are joined, so a row fails for a surplus window as well as
        // for a missing one. Closing them here lets the next row start with none of the three
        // open.
        for (const char* screen : {"ShowAwardUI", "ItemAwardUI2", "ItemFastUseUI"}) {
            if (game.isOpen(screen)) shown += screen;
            uiManager().closeUI(screen);
        }
        // The loop variable is a reference into the array, so the difference of the addresses is
        // the row's index. With a copy it would mean nothing.
        EXPECT_EQ(shown, one.shows) << &one - cases;
    }
}

TEST(ItemGains, ABosssAwardShowsTheStepOfARune) {
    constexpr int runeWithStep = 32521001;
    ItemGame game;
    // The award goes through the server, so the window can open only once the client has had time
    // to receive it.
    server::grant(game.player, {{runeWithStep}}, BagSource::WORLD_BOSS);
    game.run(0.5);
    EXPECT_EQ(game.cellOf("ItemAwardUI2", runeWithStep).find<Label>("step")->getString(), "1阶");
}

TEST(ItemGains, ItemsOfSeveralMailsAreShownTogether) {
    ItemGame game;
    // Announces three mails. After two of them the award window must still be closed; the third
    // completes the batch and opens it for the items of all of them.
    kept<MailBatch>().begin(3);
    game.give({{stone, 2}}, BagSource::MAIL);
    server::grant(game.player, {{GOLD_TID, 30}}, BagSource::MAIL);
    game.run(0.1);
    EXPECT_FALSE(game.isOpen("ShowAwardUI"));
    game.give({{21010003}}, BagSource::MAIL);
    game.run(0.5);
    EXPECT_EQ(game.itemsIn("ShowAwardUI"), list(stone, GOLD_TID));
    // The costume of the third mail is offered for use instead of being listed with the stone and
    // the gold.
    EXPECT_EQ(game.itemsIn("ItemFastUseUI"), list(21010003));
}

TEST(ItemGains, ACostumeFromAGiftIsOfferedUnlessThePlayerOwnsIt) {
    constexpr int giftBox = 19511001, costume = 21010003;
    ItemGame game;
    // The order matters: the costume given in the second round stays with the player, so the round
    // without it has to come first.
    for (bool hasIt : {false, true}) {
        if (hasIt) server::giveDressQuietly(game.player, costume);
        game.give({{giftBox}}, BagSource::OTHER);
        // Uses the box by a direct request, so no offer has to be tapped and a window that opens
        // afterwards comes from the contents of the box.
        network().sendMsg(CS_USE_BY_TID{giftBox, 1});
        game.run(0.5);
        EXPECT_EQ(game.isOpen("ItemFastUseUI"), !hasIt);
        EXPECT_EQ(game.isOpen("ItemReceiveUI"), hasIt);
        uiManager().closeUI("ItemReceiveUI");
        // The same costume by mail follows the same rule: a player without it gets no award
        // window, an owner does.
        game.give({{costume}}, BagSource::MAIL);
        game.run(0.5);
        EXPECT_EQ(game.isOpen("ShowAwardUI"), hasIt);
        // The offer of the first round is still open here. Left open, it would make the second
        // round fail, which expects none.
        uiManager().closeUI("ItemFastUseUI");
    }
}

TEST(ItemGains, AutomaticItemsAreUsedAtTheNextLogin) {
    ItemGame game(60);
    std::int64_t gold = game.player.data.gold;
    game.returnToTitle();
    // The client is at the title now, so it can learn of the cards only from the login that
    // follows. Three cards at 100 gold each make the 300 expected below.
    server::giveItem(game.player, goldCard, 3, BagSource::OTHER);
    game.logIn();
    game.run(0.5);
    EXPECT_EQ(game.player.data.gold, gold + 300);
    EXPECT_EQ(server::countItem(game.player, goldCard), 0);
}

TEST(ItemGains, AutomaticItemsAreUsedAtTheNextStart) {
    // Declared before the games so that the folder outlives both; the second game reads the player
    // that the first one left in the same database.
    TempFolder folder;
    std::int64_t gold = 0;
    {
        TestGame game(folder / "players.db", 60);
        gold = game.player.data.gold;
        server::giveItem(game.player, goldCard, 3, BagSource::OTHER);  // the client ends before it hears of them
    }
    // The block above has ended the first game, so its file can be opened again. The gold is
    // compared with the amount kept outside that block, because the first game's player is gone.
    TestGame game(folder / "players.db", 60);
    game.run(0.5);
    EXPECT_EQ(game.player.data.gold, gold + 300);
}

TEST(ItemGains, PrizesWonWhileThePlayerIsAwayAreShownWhenHeIsBack) {
    ItemGame game(60);
    game.logIn();
    // Two ways to be away: the connection drops and the client comes back by itself, or the player
    // goes to the title and has to log in again.
    for (bool byTitle : {false, true}) {
        if (byTitle) game.returnToTitle();
        else game.server.dropAll();
        // The session must have ended before the prizes are granted. Otherwise they would reach a
        // connected client and be shown in the usual way.
        ASSERT_TRUE(game.until([&] { return !game.player.session; }));
        server::grant(game.player, {{stone, 2}, {EXP_ITEM_TID, 50}}, BagSource::WORLD_BOSS);
        server::grant(game.player, {{potion}}, BagSource::ROLL);
        if (byTitle) game.logIn();
        EXPECT_TRUE(game.until([&] { return game.isOpen("ShowAwardUI"); })) << byTitle;
        game.run(0.5);
        // Both grants are gathered in the general award window, although WORLD_BOSS opens
        // ItemAwardUI2 for a player who is connected.
        EXPECT_EQ(game.itemsIn("ShowAwardUI"), list(stone, EXP_ITEM_TID, potion)) << byTitle;
        uiManager().closeUI("ShowAwardUI");
    }
}

TEST(ItemGains, TwoPrizesThatWereLostWithTheConnectionAreBothShown) {
    ItemGame game(60);
    game.logIn();
    game.server.switches.blackout = 8;
    game.run(0.5);
    // Granted while the blackout is on, and without waiting for the session to end, unlike in the
    // test above. The prizes therefore have to turn up in ItemAwardUI2, the window for connected
    // players, and the second must not replace the first.
    for (int prize : {stone, potion}) server::grant(game.player, {{prize}}, BagSource::WORLD_BOSS);
    EXPECT_TRUE(game.until([&] { return game.isOpen("ItemAwardUI2"); }, 20));
    game.run(0.5);
    EXPECT_EQ(game.itemsIn("ItemAwardUI2"), list(potion, stone));
}

TEST(ItemGains, AutomaticItemsAreUsedAfterAReconnect) {
    ItemGame game(60);
    game.logIn();
    std::int64_t gold = game.player.data.gold;
    // The connection breaks before the client gets the card, or before the server gets the request to use it.
    for (int frames = 0; frames <= 3; ++frames) {
        server::giveItem(game.player, goldCard, 1, BagSource::GM);
        for (int frame = 0; frame < frames; ++frame) game.run(1.0 / 30);
        game.reconnect();
        // The wait has two purposes: it looks for the message of a second use, and it gives the
        // client two seconds to come back and use the card before the gold is compared.
        EXPECT_FALSE(game.until([&] { return game.hasSaid(50137001); }, 2)) << frames << ": it was used twice";
        // The expected amount grows within the comparison, so each round demands exactly one more
        // card: 100 after the first round, 400 after the fourth.
        EXPECT_EQ(game.player.data.gold, gold += 100) << frames;
    }
}

TEST(ItemGains, AnAutomaticItemThatComesDuringTheLoginIsUsedOnce) {
    ItemGame game(60);
    game.logIn();
    std::int64_t gold = game.player.data.gold;
    // Registered after the first login, so the card is given only while the reconnect brings the
    // player back in. The client could then hear of it both as a new item and as part of its bag.
    game.server.onEnter([](server::Player& player) { server::giveItem(player, goldCard, 1, BagSource::OTHER); });
    game.reconnect();
    EXPECT_FALSE(game.until([&] { return game.hasSaid(50137001); }, 2)) << "it was used twice";
    EXPECT_EQ(game.player.data.gold, gold + 100);
}

TEST(ItemGains, AGiftShowsItsContentsAndOffersItsPill) {
    ItemGame game;
    std::int64_t gold = game.player.data.gold;
    game.give({{weekGift}}, BagSource::SHOP_BUY);
    game.hand.run("tap " + offer + "use; wait 1");
    EXPECT_EQ(game.itemsIn("ItemReceiveUI"), list(goldCard, expPill, 5040001, stone, 7122001, 8010002, saddle));
    // The gold card is listed among the contents, yet it is used at once: its 100 gold has arrived
    // and none is left in the bag.
    EXPECT_EQ(game.player.data.gold, gold + 100);
    EXPECT_EQ(Bag::getCntByItemTId(goldCard), 0);

    // With the second waited after the tap this makes 5.8 seconds, and the text says that the
    // window closes in 1 second. At 6.3 seconds it has to be closed.
    game.run(4.8);
    EXPECT_EQ(game.text("ItemReceiveUI/root/foot/txtcountdown"), "1 秒后自动关闭");
    game.run(0.5);
    EXPECT_FALSE(game.isOpen("ItemReceiveUI"));
    constexpr int handfulOfGold = 7;  // the gold card's gold flies as several coins
    // Fourteen icons in all: seven, as many as the items listed above, and the seven coins.
    EXPECT_EQ(game.countFlyingIcons(), 7 + handfulOfGold);

    EXPECT_EQ(game.cellOf("ItemFastUseUI", expPill).shown().cnt, 5);
    game.hand.run("tap " + offer + "use; wait 0.2");
    EXPECT_EQ(Bag::getCntByItemTId(expPill), 0);
    // The pills are used up, so the same button now belongs to the next offer. Tapping it gives
    // the buff and a message about the double experience that is left.
    game.hand.run("tap " + offer + "use; wait 0.2");
    EXPECT_TRUE(game.player.hasBuff(1110301));
    EXPECT_THAT(game.said(), testing::Contains(HasSubstr("双倍经验还剩")));
}

TEST(ItemGains, AWorsePieceIsNoLongerOfferedAfterWearingABetterOne) {
    constexpr int worn = 9011001, lesser = 9010101, better = 9011002;
    ItemGame game;
    server::setUnit(game.player, BagType::EQUIP, {.itemTId = worn, .pos = 1, .cnt = 1});
    // The lesser piece comes first, so its offer is already waiting when the better one arrives
    // and goes in front of it.
    game.give({{lesser}}, BagSource::GM);
    game.give({{better}}, BagSource::GM);
    EXPECT_EQ(game.itemsIn("ItemFastUseUI"), list(better));
    game.hand.run("tap " + offer + "use; wait 0.5");
    EXPECT_EQ(Bag::getItemByPos(BagType::EQUIP, 1)->itemTId, better);
    // Closing an offer normally brings up the one behind it. The window can be closed here only
    // because the lesser piece lost its offer when the better one was put on.
    EXPECT_FALSE(game.isOpen("ItemFastUseUI"));
}

TEST(ItemGains, AnOfferCountsOlderItemsToo) {
    ItemGame game;
    game.emptyBag();
    for (int held : {3, 6}) {
        game.give({{expPill, 3}}, BagSource::GM);
        EXPECT_EQ(game.cellOf("ItemFastUseUI", expPill).shown().cnt, held);
        // Closing the offer leaves the three pills in the bag, so the next three are offered as
        // six. The second offer stays open because the tap after the loop has to use all six.
        if (held == 3) game.hand.run("tap " + offer + "close; wait 0.6");
    }
    game.hand.run("tap " + offer + "use; wait 0.2");
    EXPECT_EQ(Bag::getCntByItemTId(expPill), 0);
}

TEST(ItemGains, OffersQueueOncePerItemAndEndWithIt) {
    ItemGame game;
    game.server.command("line TYPE_ZQ 14");
    // The window about the new step needs this time to open; closed any earlier, it would appear
    // afterwards and cover the offers.
    game.run(0.5);
    uiManager().closeUI("MountStepUpResultUI");  // it would cover the offers
    game.give({{saddle, 1, 1}, {expPill, 2}}, BagSource::GM);
    // More pills join the offer that is already waiting, which becomes 2 + 3 = 5, but don't move
    // it forward: item 19010001 is in front of it.
    game.give({{expPill, 3}, {19010001}}, BagSource::GM);
    // the last two aren't offered: one needs a higher level, the other is material for the forge
    game.give({{saddle, 1, 2}, {1511001}, {stone}}, BagSource::GM);
    game.run(3);  // until the messages are read
    // The saddle of step 2 is the newest offer and is shown first. The one of step 1 doesn't come
    // up again later, since an item has only one place in the queue.
    EXPECT_EQ(game.cellOf("ItemFastUseUI", saddle).shown().step, 2);
    EXPECT_THAT(game.textsIn("ItemFastUseUI"), HasSubstr("可穿戴"));

    game.hand.tap(offer + "close");
    EXPECT_EQ(game.itemsIn("ItemFastUseUI"), list(19010001));
    // Taking the item away on the server must end its offer without a tap and bring up the pills
    // behind it.
    server::takeItem(game.player, 19010001, 1);
    game.run(0.1);
    EXPECT_EQ(game.cellOf("ItemFastUseUI", expPill).shown().cnt, 5);
    game.hand.tap(offer + "close");
    EXPECT_FALSE(game.isOpen("ItemFastUseUI"));
}

TEST(ItemGains, OnlyABetterPieceIsOffered) {
    constexpr int violetSword = 9011002;
    for (int level : {13, 60}) {
        ItemGame game(level);
        game.give({{violetSword}}, BagSource::FIRST_PAY);
        // An assertion, because the taps below make sense only with an open offer. At level 60
        // there is none, so that round ends here.
        ASSERT_EQ(game.isOpen("ItemFastUseUI"), level == 13);
        if (level == 60) continue;
        game.hand.tap(offer + "use");
        game.run(0.5);
        EXPECT_EQ(Bag::getItemByPos(BagType::EQUIP, 1)->itemTId, violetSword);
    }
}

TEST(ItemGains, AScrollIsOfferedOnlyIfItTeachesSomethingNew) {
    constexpr int title = 25518001, art = 1010003;
    for (int level : {35, 60}) {  // at the higher level the player has the title and the art already
        ItemGame game(level);
        for (int scroll : {title, art}) {
            game.give({{scroll}}, BagSource::GM);
            EXPECT_EQ(game.isOpen("ItemFastUseUI"), level == 35) << scroll;
            // At level 35 the title's offer would otherwise still be open and make the check for
            // the art pass whether or not the art was offered.
            uiManager().closeUI("ItemFastUseUI");
        }
    }
}

TEST(ItemGains, AHurriedTapUsesOnlyTheOfferedItem) {
    ItemGame game;
    game.give({{expPill, 2}, {21010003}}, BagSource::GM);
    ASSERT_EQ(game.itemsIn("ItemFastUseUI"), list(expPill));
    // The place is looked up once, before the taps. A hurried finger keeps hitting the same spot
    // while one offer goes and the next one comes.
    Vec2 at = game.hand.place(offer + "use");
    // The first tap uses both pills, and the others follow every tenth of a second. None of them
    // may use the costume that moves up, so it must still be on offer at the end.
    for (int tap = 1; tap <= 5; ++tap) {
        game.hand.rush(std::to_string(at.x) + "," + std::to_string(at.y));
        game.run(0.1);
    }
    EXPECT_EQ(Bag::getCntByItemTId(expPill), 0);
    EXPECT_EQ(game.itemsIn("ItemFastUseUI"), list(21010003));
}

TEST(ItemGains, AnIgnoredOfferClosesAndTheItemStays) {
    ItemGame game;
    game.give({{expPill, 2}}, BagSource::GM);
    game.run(15);
    game.give({{19010001}}, BagSource::GM);  // another offer restarts the countdown
    game.run(15);
    EXPECT_EQ(game.itemsIn("ItemFastUseUI"), list(19010001));
    uiManager().openUI(Screen::MountUI, "");  // while it covers the offer, the countdown doesn't run
    game.run(22);
    uiManager().closeUI(Screen::MountUI);
    game.run(9);
    uiManager().openUI(Screen::SongUI, 1);
    game.run(8);
    uiManager().closeUI(Screen::SongUI);
    game.run(9);
    // The 22 and 8 seconds beneath the other windows don't count, so 15 + 9 + 9 = 33 seconds have
    // passed for this offer. It is still open now and closed at 36.
    EXPECT_TRUE(game.isOpen("ItemFastUseUI"));
    game.run(3);
    EXPECT_FALSE(game.isOpen("ItemFastUseUI"));
    // When time runs out the whole queue ends: the older offer of the pills doesn't come up, and
    // neither item is used.
    EXPECT_EQ(Bag::getCntByItemTId(expPill), 2);
    EXPECT_TRUE(Bag::getCntByItemTId(19010001));
}

TEST(ItemGains, AWarningCountsDownAndClosesWithTheItem) {
    ItemGame game;
    game.emptyBag();
    game.give({{potion, 3, 0, 0, game.server.now() + 3600}});
    game.run(1.2);
    // An hour less 1.2 seconds is shown as 59 minutes, as the text rounds down. After 600 more
    // seconds 49 full minutes remain.
    EXPECT_EQ(game.text("LimitItemFastUseUI/ui/restTime"), "59 分钟后过期");
    game.server.skip(600);
    game.run(1.2);
    EXPECT_EQ(game.text("LimitItemFastUseUI/ui/restTime"), "49 分钟后过期");
    server::takeUnit(game.player, Bag::getItemByItemTId(potion)->itemId, 3);
    game.run(0.5);
    EXPECT_FALSE(game.isOpen("LimitItemFastUseUI"));
}

TEST(ItemGains, ADelayedWarningIsDroppedIfTheItemWasUsed) {
    ItemGame game;
    game.emptyBag();
    bool isPeace = false;
    // While this reports a battle the warning is held back. The potions are taken during that
    // time, and only then does peace let a waiting window open.
    popUps().fight = [&isPeace] { return isPeace ? Fight::none : Fight::battle; };
    game.give({{potion, 3, 0, 0, game.server.now() + 3600}});
    game.run(1.2);
    server::takeUnit(game.player, Bag::getItemByItemTId(potion)->itemId, 3);
    game.run(0.5);
    isPeace = true;
    game.run(1);
    EXPECT_FALSE(game.isOpen("LimitItemFastUseUI"));
}

TEST(ItemGains, EachItemWithACommonEffectCanBeUsed) {
    ItemGame game(60);
    game.player.set(UPDATE_ATTRIB_UNION, 1);
    game.player.set(UPDATE_GUILID_ID, 0);  // a guild's members can't change their faction
    for (const ItemRow& item : conf::item_data().rows()) {
        using server::ItemEffect;
        // Leaves out items without an effect, those with effects from linePill on, and those that
        // are used automatically.
        if (item.effect == 0 || ItemEffect(item.effect) >= ItemEffect::linePill || item.is_autouse) continue;
        if (ItemEffect(item.effect) == ItemEffect::drawing) {
            // A drawing needs a worn piece at its place, which is the last digit of its id. An id
            // ending in 2 gives place 2 and piece 9000001 + 22000 = 9022001.
            int place = item.id % 10;
            server::setUnit(game.player, BagType::EQUIP, {.itemTId = 9000001 + 11000 * place, .pos = place, .cnt = 1});
        }
        // Set anew for each item, since the one before may have changed them. Low life and some
        // evil leave the item something to heal or remove.
        game.player.set(UPDATE_HP, 1);
        game.player.set(UPDATE_EVIL, 5);
        server::emptyBag(game.player);
        server::setUnit(game.player, BagType::BAG, {.itemTId = item.id, .pos = 1, .cnt = 1});
        game.player.ask(CS_USE_BY_TID{item.id});
        EXPECT_EQ(server::tally(game.player, server::Did::use, item.id).ever, 1) << item.name;
    }
    game.run(0.1);
}

TEST(ItemGains, AStepPillWorksAfterItExpiresAndOnlyBlessesAHighLine) {
    constexpr int belowFifthStep = 1100502, fifthStep = MountDefine::getStepByBigStep(5);
    ItemGame game;
    server::setLineStep(game.player, TYPE_ZQ, fifthStep - 4);
    game.give({{belowFifthStep, 2, 0, 0, game.server.now() - 5}});
    // The first pill lifts the line the missing four steps and gives no blessing. The second finds
    // it at the fifth big step already, so the step stays and the blessing becomes 10.
    for (int blessing : {0, 10}) {
        Bag::useItemById(Bag::getItemByItemTId(belowFifthStep)->itemId);
        game.run(0.6);
        EXPECT_THAT(game.textsIn("TipsUI"), testing::HasSubstr("不到 5 阶的坐骑"));
        game.hand.run("tap TipsUI/ui/yes; wait 0.6");
        const server::GrowthLine& mount = server::lineOf(game.player, TYPE_ZQ);
        EXPECT_EQ(std::pair(mount.step, mount.lucky), std::pair(fifthStep, blessing));
    }
}

TEST(ItemGains, ABattleFlagCostsItsPriceAndGivesItsContents) {
    ItemGame game;
    uiManager().openUI(Screen::BagUI, "");
    // One gold less than the price. The purchase ends in a question, and answering no must leave
    // the flag's window open with its contents.
    game.player.set(UPDATE_GOLD, 137);
    game.hand.run("wait 0.6; tap BagUI/page:bag/use; tap BattleFlagUI/btnbuy; wait 0.3; tap TipsUI/ui/no");
    EXPECT_EQ(game.itemsIn("BattleFlagUI"), list(stone, 7171002));
    game.player.set(UPDATE_GOLD, 138);
    game.hand.run("wait 0.6; tap BattleFlagUI/btnbuy; wait 0.2");
    // The price is 138, so the exact amount is enough and nothing is left. The flag is used up
    // with it.
    EXPECT_EQ(game.player.data.gold, 0);
    EXPECT_EQ(Bag::getCntByItemTId(stone), 30);
    EXPECT_EQ(Bag::getCntByItemTId(ITEM_DATA_BATTFLAGID_TYPP_1), 0);
}

TEST(ItemPopups, HowAnAwardClosesDecidesWhetherItFlies) {
    int closed = 0;  // outlives the game, which closes open windows when it ends
    ItemGame game;
    const std::string root = "ItemAwardUI/root/", beside = "100,600", ok = root + "foot/btn1",
                      cancel = root + "foot/btn2";
    const AwardButton button;
    // With no button, a tap on the head or beside the window closes it. With one, a tap beside
    // closes it but nothing flies; with two, only the buttons close it. A tap on an item's cell
    // never does.
    const struct {
        ItemAward award;
        std::string tap;
        bool closes, flies;
    } cases[] = {
        {{}, root + "head", true, true},
        {{}, beside, true, true},
        {{.notOnlyOkFly = false}, root + "head", true, false},
        {{.okBtn = button}, beside, true, false},
        {{.okBtn = button, .notOnlyOkFly = false}, ok, true, true},
        {{.okBtn = button, .cancelBtn = button}, cancel, true, false},
        {{.okBtn = button, .cancelBtn = button}, beside, false, false},
        {{.okBtn = button, .cancelBtn = button}, root + "head", false, false},
        {{}, root + "reward/inner/award1/grid", false, false},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(&one - cases);
        closed = 0;
        ItemAward award = one.award;
        // The stone comes in two parts to check that they share one cell, 2 + 3 = 5, and later fly
        // as one icon.
        award.units = {{stone, 2}, {card}, {stone, 3}};
        award.flyToBag = true;
        award.closeCallback = [&] { ++closed; };
        {
            UserAction::ByItself byItself;
            uiManager().openUI(Screen::ItemAwardUI, award);
        }
        EXPECT_EQ(game.cellOf("ItemAwardUI", stone).shown().cnt, 5);
        game.hand.tap(one.tap);
        // Compares a count with a bool, so the callback must run exactly once when the window
        // closes and not at all when it stays.
        EXPECT_EQ(closed, one.closes);
        EXPECT_EQ(game.countFlyingIcons(), one.flies);  // a monster card doesn't go to the bag
        uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
        // Icons still in flight would be counted in the next row, so they get time to land.
        game.run(1.2);
    }
}

TEST(ItemPopups, ALinkInAnAwardsTipOpensItsPageInFront) {
    ItemGame game;
    const Awards awards{{stone}};
    const Call<void()> shows[] = {
        [&] { showAwards({.awards = awards}); },
        [&] { uiManager().openUI(Screen::ItemAwardUI, {.units = awards}); },
        [&] { uiManager().openUI(Screen::ItemReceiveUI, awards, ""); },
        [&] { uiManager().openUI(Screen::ItemViewTipsUI, {"", awards}); },
    };
    // Opens the award, then the tip of an item above it, unfolds the ways to gain that item and
    // taps the first link.
    auto followLink = [&](const Call<void()>& show, int itemTId = stone) {
        show();
        game.run(0.3);
        Item::showItemTipUI(itemTId);
        const std::string ways = "ItemTipUI/GainWayUI/ui/";
        game.hand.run("wait 0.2; tap " + ways + "btnOpen; wait 1.1; tap " + ways + "linkContainer/btnLink1");
    };
    for (const Call<void()>& show : shows) {
        SCOPED_TRACE(&show - shows);
        followLink(show);
        EXPECT_TRUE(uiManager().isUIOnTopByName("ShopUI"));
        uiManager().closeWindows();
        game.run(0.5);
    }
    constexpr int hareCard = 26532001;
    followLink(shows[2], hareCard);
    EXPECT_FALSE(game.isOpen("ItemReceiveUI")) << "the hero sets out, and a message says so";
    game.receive(SC_CLOSED_ENTRY{"{\"block_id\": [" + std::to_string(ENTRY_SHOP) + "]}"});
    followLink(shows[0]);
    EXPECT_TRUE(game.isOpen("ShowAwardUI")) << "the link leads nowhere";
    // Comes last because nothing sets it back: from here on, every link is followed without a
    // connection.
    network().isEnterGame = false;
    constexpr int gold = 1001, fameOfQuiz = 10003, escortsTitle = 25525001;
    for (int itemTId : {gold, fameOfQuiz, escortsTitle}) {
        followLink(shows[0], itemTId);
        EXPECT_TRUE(game.isOpen("ShowAwardUI")) << "without a connection, the link leads nowhere: " << itemTId;
    }
}

TEST(ItemPopups, OnlyItemsThatCameIntoTheBagFlyThere) {
    ItemGame game;
    // Leaves exactly one free cell. The first sword of the loop goes there and flies, with none
    // mailed; the second finds no room, is mailed and must not fly.
    game.give({{sword, Bag::getRemainCapacity() - 1}});
    for (int flies : {1, 0}) {  // the first sword fills the last cell, the second comes by mail
        game.run(60);
        server::grant(game.player, {{sword}}, BagSource::OTHER);
        game.run(0.5);
        uiManager().openUI(Screen::ItemAwardUI, {.units = {{sword}}, .flyToBag = true});
        game.hand.tap("ItemAwardUI/root/head");
        EXPECT_EQ(game.countFlyingIcons(), flies);
        EXPECT_EQ(server::countMailed(game.player, sword), 1 - flies);
    }
}

TEST(ItemPopups, AReplacedAwardIsStillClaimed) {
    ItemGame game;
    std::vector<int> claimed;
    for (int floor : {1, 2}) {
        Awards five(5, Award{sword});
        // Opening the window again replaces the first award, whose callback must still run. The
        // floor is captured by value because the callback runs after its round of the loop is
        // over.
        uiManager().openUI(Screen::ItemAwardUI2,
                           {.units = five, .countdown = 1, .closeCallback = [&, floor] { claimed.push_back(floor); }});
    }
    // Dragging the list must not count as a tap that closes the window, so the second award is
    // claimed only after its countdown of one second.
    game.hand.drag("ItemAwardUI2/root/reward/inner/award3", "ItemAwardUI2/root/reward/inner/award1");
    EXPECT_EQ(claimed, list(1));
    game.run(2);
    EXPECT_EQ(claimed, list(1, 2));
}

TEST(ItemPopups, APresentationCoversTheTopLineWhichStays) {
    ItemGame game;
    Panel* line = uiManager().openUI(Screen::ItemAwardUI2, {.units = {{stone}}, .countdown = 2});
    // Three seconds are longer than the line's countdown of two. It is still there after the
    // presentation closes, so its time didn't run while it was covered.
    game.hand.run("open MountUpResultUI; wait 3");
    EXPECT_TRUE(uiManager().isCovered(*line));
    game.hand.run("key back; wait 0.5");
    EXPECT_TRUE(game.isOpen("ItemAwardUI2"));
}

TEST(ItemPopups, NoMessageCoversTheContentsOfAGift) {
    ItemGame game;
    // A node's box is given in the coordinates of its parent. The message and the gift have to be
    // brought into world coordinates before they can be compared.
    auto boxOf = [](const DisplayObject& node) { return node.parentNode()->toWorld().box(node.getBoundingBox()); };
    commonUI().showCenterMsg("背包已满");
    Panel* gift = uiManager().openUI(Screen::ItemReceiveUI, {{stone}}, "");
    EXPECT_GE(boxOf(*centerLines().shown.back().get()).y, boxOf(*gift->find("root")).maxY());
}

TEST(ItemPopups, TheStripShowsAllItemsAndCloses) {
    ItemGame game;
    showGainItems(Awards(5, Award{stone}));
    // Four cells have to do for five stones, and the fifth waits. An item that leaves makes room,
    // so the potion added later joins the same strip.
    EXPECT_EQ(game.itemsIn("ItemGainShowUI").size(), 4u);
    game.run(0.2);
    EXPECT_EQ(game.countFlyingIcons(), 1);
    showGainItems({{potion}});
    game.run(1.4);
    EXPECT_EQ(game.itemsIn("ItemGainShowUI"), list(stone, potion));
    game.run(1.2);
    EXPECT_FALSE(game.isOpen("ItemGainShowUI"));
}

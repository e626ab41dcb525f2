/*
 * Checks that a lost connection leaves no trace for the player: the main screen doesn't flicker,
 * the chosen corner stays, read mails stay quiet and an interrupted purchase is still reported.
 * Each test logs in to a test world, sets up a state, cuts the connection and compares what is
 * there afterwards with what was there before.
 */
#include "config/ItemDefine.h"
#include "core/ui/EffectAnimation.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/chat/ChatServer.h"
#include "modules/market/MarketInfo.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "protocol/CampProtocol.h"
#include "tests/GainLines.h"
#include "tests/TestWorld.h"

#include <set>

using Shown = std::set<std::string>;

// Collects the paths of visible labels, pictures and effects. Plain containers only contribute
// their name to the path, and a hidden node leaves out all that is below it. Siblings of the same
// name share one entry.
static void gatherShown(DisplayObject& node, const std::string& path, Shown& all) {
    if (!node.isVisible()) return;
    std::string own = path + "/" + node.getName();
    bool isSeen =
        dynamic_cast<Label*>(&node) || dynamic_cast<PictureBase*>(&node) || dynamic_cast<EffectAnimation*>(&node);
    if (isSeen) all.insert(own);
    auto* parent = dynamic_cast<Control*>(&node);
    if (parent) parent->eachChild([&](DisplayObject& child) { gatherShown(child, own, all); });
}

static Shown mainScreen() {
    Shown all;
    gatherShown(*uiManager().getOpenedUI(Screen::BattleUI), "", all);
    return all;
}

TEST(MainScreenAfterReconnect, NothingFlickersOnTheMainScreen) {
    for (int level : {12, 20}) {  // at 20 the main screen has more buttons
        TestWorld game(level);
        game.logIn();
        game.run(6);
        // This is the reference: whatever differs from it in a single later sample counts as
        // flicker.
        const Shown before = mainScreen();
        game.server.switches.slow = 1;
        game.server.dropAll();
        std::set<std::string> blinked;
        // Looks at the screen every 0.1 seconds for 8 seconds, about 80 times. The set only grows,
        // so a node that is gone for one sample and then returns is still reported.
        for (double end = timers().now() + 8; timers().now() < end; game.run(0.1)) {
            Shown now = mainScreen();
            // Finds nodes that have vanished as well as nodes that have newly appeared. The
            // algorithm needs sorted ranges, which std::set provides.
            std::ranges::set_symmetric_difference(before, now, std::inserter(blinked, blinked.end()));
        }
        // Without a session at the end, the comparison would have covered the lost connection but
        // not the return.
        ASSERT_TRUE(game.player.session);
        EXPECT_EQ(std::vector(blinked.begin(), blinked.end()), std::vector<std::string>()) << "at level " << level;
    }
}

TEST(MainScreenAfterReconnect, TheFunctionButtonsStayOpen) {
    TestWorld game(14);  // still in the first chapters, where a new map always switches to the skills
    game.logIn();
    game.run(2);
    // Without motion the switch needs no time, so the reconnection can follow at once.
    BattleUIInterface::switchButton(HudCorner::functions, Motion::none);
    game.reconnect();
    game.run(2);
    EXPECT_FALSE(BattleUIInterface::isSwitchSkill());
}

TEST(MainScreenAfterReconnect, TheFunctionButtonsStayOpenInADungeonAndABattle) {
    for (bool isBattle : {false, true}) {
        TestWorld game(60);
        game.logIn();
        // The battle needs two steps: the command for the activity, then the player's own request
        // to join.
        game.server.command(isBattle ? "activity 300" : "dup 3001");
        game.run(1);
        if (isBattle) network().sendMsg(CS_TRI_JOIN{});
        // The player must have left the village first, or this would repeat the village case of
        // the test above.
        ASSERT_TRUE(game.until([] { return master().getCurMapId() != TestWorld::village; }, 5));
        game.run(3);
        BattleUIInterface::switchButton(HudCorner::functions, Motion::none);
        game.reconnect();
        game.run(3);
        EXPECT_FALSE(BattleUIInterface::isSwitchSkill()) << isBattle;
    }
}

TEST(MainScreenAfterReconnect, KnownMailsAreNotAnnouncedAgain) {
    TestWorld game(20);
    game.logIn();
    server::sendMail(game.player, "甲", "乙");
    ASSERT_TRUE(game.until([] { return hud().shownMessages.contains(MessageIcon::newmail); }));
    // With the icon cleared, finding it again after the reconnection can only mean a new
    // announcement.
    hud().showMessageIcon(MessageIcon::newmail, false);  // the player has read it
    game.reconnect();
    game.run(2);
    EXPECT_FALSE(hud().shownMessages.contains(MessageIcon::newmail));
    // A new mail must still be announced; otherwise a client that ignored all mails after a
    // reconnection would pass.
    server::sendMail(game.player, "丙", "丁");
    EXPECT_TRUE(game.until([] { return hud().shownMessages.contains(MessageIcon::newmail); }));
}

TEST(MainScreenAfterReconnect, APurchaseWithALostAnswerIsReported) {
    constexpr int jade = 8020002;
    TestWorld game(60);
    game.logIn();
    game.player.set(UPDATE_GOLD, 5000);
    server::Player& seller = *game.server.bots().front();
    ASSERT_TRUE(server::giveUnit(seller, {.itemTId = jade, .cnt = 1, .isBind = ITEM_NO_BING_KEY}, BagSource::OTHER));
    // The seller's bag is searched for the item just given, because the sale needs its itemId and
    // not only its itemTId.
    for (const BagUnit& unit : server::unitsOf(seller, BagType::BAG)) {
        if (unit.itemTId == jade && unit.isBind == ITEM_NO_BING_KEY) seller.ask(CS_SALE_ADDNEW{unit.itemId, 1, 10});
    }
    // The page request fills saleItemList, where the test finds the saleId it needs to buy.
    network().sendMsg(CS_SALE_PAGE{.bigTag = 3, .subTag = 2});
    game.run(0.5);
    auto* offer = findIn(kept<MarketInfo>().saleItemList, jade, &SaleItem::itemTId);
    ASSERT_TRUE(offer);
    // The count before the purchase; the wait after the reconnection looks for a higher one.
    std::int64_t had = Bag::getCntByItemTId(jade);
    network().sendMsg(CS_SALE_BUY{offer->saleId});
    // The silence begins after the request has been sent and ends before the reconnection, so the
    // answer is lost but the request isn't.
    game.server.switches.silent = true;
    game.run(0.3);
    game.server.switches.silent = false;
    game.reconnect();
    ASSERT_TRUE(game.until([&] { return Bag::getCntByItemTId(jade) > had; }));
    // It isn't enough that the jade is in the bag: a line with "获得" (gained) must tell the player.
    auto isTold = [] {
        return std::ranges::any_of(gainLines(), [](const std::string& line) { return line.find("获得") != line.npos; });
    };
    EXPECT_TRUE(game.until(isTold, 3));
}

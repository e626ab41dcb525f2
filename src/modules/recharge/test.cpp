/*
 * Plays purchases from the tap in the recharge window to the gold in the purse, and checks the
 * list of goods, the window and the daily sum by themselves. Client and game server run in one
 * process, so a test can act on one side and look at the other. Messages and web requests take
 * time, so the tests let the game run or wait for a condition before they check. Where only the
 * client matters, the server's messages are handed to it directly.
 */
#include "core/net/WindowRequests.h"
#include "core/ui/Label.h"
#include "core/ui/TableView.h"
#include "core/utils/Lang.h"
#include "modules/battleScene/TestHud.h"
#include "modules/master/ClosedEntry.h"
#include "modules/master/Master.h"
#include "modules/recharge/PayingGame.h"
#include "modules/recharge/RechargeServer.h"
#include "modules/sdk/SdkInfo.h"
#include "modules/sdk/WebLogic.h"
#include "modules/vip/Vip.h"
#include "platform/base/Json.h"
#include "platform/engine/Background.h"
#include "protocol/DupProtocol.h"
#include "protocol/RechargeProtocol.h"
#include "protocol/SystemProtocol.h"
#include "qkgame/model/util/MapTypeUtil.h"

#include <gmock/gmock.h>

namespace {

struct RechargingGame : PayingGame {
    // The file holds the server's players: a second game with the same file finds what the first
    // one saved, while ":memory:" leaves nothing behind.
    explicit RechargingGame(const std::string& file) : PayingGame(file) {
        master().openRechargeUI();
        waitFor([] { return uiManager().isUIOpened(Screen::RechargeUI); });
        hand.wait(0.5);
    }
    void buy(const std::string& cell, int faults = 0) {
        hand.tap("RechargeUI/list/inner/" + cell);
        waitFor([] { return uiManager().isUIOpened(Screen::CashierUI); });
        // Set only now, when the order has been answered and the cashier is open, so that the
        // faults hit the receipt and not the order.
        web.switches.failNext = faults;
        pay();
    }
    std::string price(const std::string& cell) const {
        return dynamic_cast<Label&>(hand.find("RechargeUI/list/inner/" + cell + "/price/priceTxt")).getString();
    }
    bool shows(const std::string& part) const { return hand.find("RechargeUI/list/inner/" + part).isVisible(); }
};

}

TEST(Recharge, ThePaidGoldArrivesAndTheFirstBonusComesOnce) {
    TempFolder folder;
    {
        // Ends with the block, so the second game below has to read the purchases from the file.
        RechargingGame game(folder.path + "/players.db");
        std::int64_t before = game.player.data.gold;
        // 60 gold and the first bonus of 60, shown as one total.
        EXPECT_EQ(game.price("item1/goods1"), "¥6 得 120 元宝");
        EXPECT_TRUE(game.shows("item1/goods1/tagImg"));
        game.buy("item1/goods1");
        game.waitFor([&] { return purse().amount("gold") == before + 120 && !game.shows("item1/goods1/tagImg"); });
        EXPECT_EQ(game.price("item1/goods1"), "¥6 得 60 元宝");
        EXPECT_EQ(vipInfo().getVipLv(), 1);
        // The bonus doesn't count: 120 gold arrived, but 60 were paid for.
        EXPECT_EQ(game.player.data.allCharge, 60);

        game.buy("item1/goods1", 3);  // the service fails just after the payment
        constexpr int textGoldFollows = 50165004;
        game.waitFor([&] { return game.hasSaid(textGoldFollows); });  // the client has heard of the third failure
        game.run(0.5);
        // Paid, but the receipt hasn't been accepted, so the balance is still that of the first
        // purchase.
        EXPECT_EQ(purse().amount("gold"), before + 120);
        game.hand.tap("RechargeUI/list/inner/item1/goods1");  // the player tries again, but mustn't pay twice
        EXPECT_EQ(game.said().back(), lang(50165005));
        // Entering the game sends a kept receipt. Two events in a row must still deliver once: 60
        // gold without a first bonus, so 120 becomes 180.
        eventBus().dispatch(Event::EnterGameEnd{true});
        eventBus().dispatch(Event::EnterGameEnd{true});  // the client sends the same receipt again
        game.waitFor([&] { return purse().amount("gold") == before + 180; });
        EXPECT_FALSE(uiManager().isUIOpened(Screen::CashierUI));
        // The receipt has been accepted, so entering once more must send no request to the web
        // service.
        std::size_t asked = game.web.asked.size();
        game.run(0.5);
        eventBus().dispatch(Event::EnterGameEnd{true});
        game.run(0.5);
        EXPECT_EQ(game.web.asked.size(), asked);
        EXPECT_EQ(game.player.data.gold, before + 180);
    }
    RechargingGame game(folder.path + "/players.db");
    // The used first bonus was saved, and for these goods only.
    EXPECT_FALSE(game.shows("item1/goods1/tagImg"));
    EXPECT_TRUE(game.shows("item1/goods2/tagImg"));
    // Two purchases of 60 gold each, without the bonus.
    EXPECT_EQ(vipInfo().getVipExp(), 120);
}

TEST(Recharge, TheWindowStaysClosedIfTheConnectionIsLostBeforeItOpens) {
    TestHud game(60);
    game.logIn();
    game.server.switches.blackout = 1;
    master().openRechargeUI();
    game.run(10);
    ASSERT_TRUE(network().isEnterGame);
    // The list that arrives now must not open the window that was asked for before the connection
    // was lost.
    server::rechargeGold(game.player, 60);  // the client asks for the list of goods again
    game.run(2);
    // Shows that the list did arrive; without it the next check would prove nothing.
    EXPECT_FALSE(rechargeInfo().goodsDirty);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::RechargeUI));
}

TEST(Recharge, ClosingTheWindowOrOrderingAgainCancelsAnOrder) {
    RechargingGame game(":memory:");
    int orders = 0;
    // Takes the place of the payment, so no cashier opens and only orders that get as far as
    // paying are counted.
    webLogic().hooks.pay = [&orders](const PayOrder&) { ++orders; };
    auto areAllAnswered = [] { return !background().busy(); };
    // No time passes between the taps, so the second order is made while the first is still
    // unanswered.
    for (int tap = 0; tap < 2; ++tap) game.hand.tap("RechargeUI/list/inner/item1/goods1");
    game.waitFor(areAllAnswered);
    EXPECT_EQ(orders, 1) << "the second order replaces the first";
    game.hand.tap("RechargeUI/list/inner/item1/goods1");
    // Closed before the answer comes, which must then be ignored: the count stays at 1.
    game.hand.tap("RechargeUI/closeBtn");
    game.waitFor(areAllAnswered);
    EXPECT_EQ(orders, 1) << "nobody waits for the last one";
}

TEST(Recharge, GoodsAreListedForThisPlatform) {
    TestClient game;
    auto goods = [](const char* id, const char* more) {
        return std::string(R"({"item_id": ")") + id + R"(", "item_name": "n", "item_title": "t", "attr1": "",
            "attr2": "", "item_icon": "", "money_type": "CNY", "amount": "650", )" +
               more + "}";
    };
    // One entry for each rule: no tag, a tag of one platform, hidden goods with both marks, a VIP
    // level as a text within nested JSON, and the gold of any amount.
    std::string list = "[" + goods("plain", R"("is_display": "1", "tag": "0")") + "," +
                       goods("tagged", R"("is_display": "1", "tag": "5")") + "," +
                       goods("hidden", R"("is_display": "0", "tag": "cash", "item_type": "3")") + "," +
                       goods("noble", R"("is_display": "1", "display_condition": "{\"vip\": \"3\"}")") + "," +
                       goods("gold", R"("is_display": "1", "item_tab": "0", "gold": "100")") + "]";
    auto listed = [] {
        std::string ids;
        for (const auto& [id, goods] : rechargeInfo().goodsList) ids += id + " ";
        return ids;
    };
    game.receive(SC_RECHARGE_GOODS_LIST{list, {}});
    const RechargeInfo& info = rechargeInfo();
    // In the order of the ids, not of the server's list. "tagged" is missing because this platform
    // has no tag.
    EXPECT_EQ(listed(), "gold noble plain ");
    EXPECT_EQ(info.goodsList.at("gold").ratio, 10);
    EXPECT_EQ(info.goodsList.at("plain").price, 6.5);
    // The level is only stored; the window compares it with the player's.
    EXPECT_EQ(info.goodsList.at("noble").vip, 3);
    EXPECT_TRUE(info.cashList.contains("hidden") && info.monthCardList.contains("hidden"));

    // Now "0" and a missing tag no longer fit, and the gold of any amount isn't sold here.
    sdkInfo().setUserSdkInfo(parseJson(R"({"payTag": "5", "isPayGold": false})"));
    game.receive(SC_RECHARGE_GOODS_LIST{list, {}});
    EXPECT_EQ(listed(), "tagged ");
    testing::internal::CaptureStderr();
    // Readable JSON, but an object instead of a list, so setGoodsList() must refuse it.
    game.receive(SC_RECHARGE_GOODS_LIST{"{}", {}});
    testing::internal::GetCapturedStderr();
    EXPECT_EQ(listed(), "tagged ");  // an invalid list changes nothing
}

TEST(Recharge, TheScreenListsGoodsByVipLevelAndSurvivesAReconnect) {
    TestGame game;
    uiManager().openUI(Screen::RechargeUI);
    game.run(0.5);
    auto lines = [&] { return dynamic_cast<TableView&>(game.hand.find("RechargeUI/list")).getDataCount(); };
    EXPECT_EQ(lines(), 3);  // nine goods; the tenth needs VIP level 3
    // Only the client hears of this level, which is enough, as the window itself leaves out goods
    // above it.
    game.receive(SC_VIP_LEVEL{200000, 10});
    game.receive(SC_RECHARGE_GOODS_DIRTY{});
    game.run(0.5);
    // Ten goods at three to a line: the last line holds a single one.
    EXPECT_EQ(lines(), 4);
    auto& inner = dynamic_cast<TableView&>(game.hand.find("RechargeUI/list")).inner();
    game.hand.drag("640,500", "640,250");
    game.run(1);
    // The list is scrolled away from its top, so a refresh that jumped back would be noticed.
    float place = inner.getPositionY();
    game.receive(SC_RECHARGE_GOODS_DIRTY{});  // as after each payment
    game.run(0.5);
    EXPECT_EQ(inner.getPositionY(), place);
    EXPECT_TRUE(game.hand.find("RechargeUI/progressBar/fullLvTip").isVisible());
    EXPECT_FALSE(game.hand.find("RechargeUI/progressBar/tips1Txt").isVisible());

    kept().connected();
    eventBus().dispatch(Event::ConnectionIsBack{});
    game.run(0.5);
    EXPECT_FALSE(rechargeInfo().goodsList.empty());  // otherwise taps couldn't order anything
    game.hand.tap("RechargeUI/vipBtn");
    EXPECT_FALSE(uiManager().isUIOpened(Screen::RechargeUI));
}

TEST(Recharge, WhenItIsClosedThePlayerIsTold) {
    TestClient game;
    game.receive(SC_CLOSED_ENTRY{"{\"block_id\": [" + std::to_string(ENTRY_RECHARGE) + "]}"});
    master().openRechargeUI();
    // Exactly one text and no request: the entry is checked before the server is asked.
    EXPECT_EQ(game.said(), list(lang(69561)));
    EXPECT_TRUE(game.sent<CS_RECHARGE_GOODS_LIST>().empty());
}

TEST(Recharge, TheDaysSumIsResetAtMidnight) {
    TestGame game;
    game.server.command("recharge 60");
    game.run(0.1);
    EXPECT_EQ(master().attributes().dayCharge, 60);
    EXPECT_EQ(vipInfo().getVipLv(), 1);
    // A whole day passes a midnight whatever time the test starts at.
    game.server.skip(24 * 3600);
    game.run(0.1);
    EXPECT_EQ(master().attributes().dayCharge, 0);
    // The reset touches only the day's sum.
    EXPECT_EQ(master().attributes().allCharge, 60);
}

TEST(Recharge, TheWindowStaysOpenWhenTheDungeonBehindItEnds) {
    TestHud game(60);
    game.server.command("dup 3001");
    ASSERT_TRUE(game.until(MapTypeUtil::isInDup));
    game.run(1);
    // Opened inside the dungeon, so the change of map on leaving happens behind the open window.
    uiManager().openUI(Screen::RechargeUI);
    game.player.ask(CS_DUP_EXIT{});
    ASSERT_TRUE(game.until(MapTypeUtil::isInOpenWorld));
    game.run(1);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::RechargeUI));
}

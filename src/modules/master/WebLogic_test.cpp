#include "core/Config.h"
#include "modules/master/Master.h"
#include "modules/master/WebLogic.h"
#include "modules/sdk/SdkInfo.h"
#include "server/StandIn.h"
#include "tests/TestClient.h"

#include <chrono>
#include <thread>

namespace {

// The client's web calls against the stand-in, over real connections on this machine.
struct WebTest : testing::Test {
    TestClient game;
    server::StandIn standIn{"", [] { return gameClock().time(); }};
    std::string told;                                   // what the player and the login heard
    Call<void()> again;

    WebTest() {
        standIn.announce(config());
        WebHooks& hooks = webLogic().hooks;
        hooks.showTopTipsOnlyConfirm = [this](const std::string& text, Call<void()> button) {
            // Keeps the text from the bracket on, so a message ending in (WS1) becomes ask(WS1).
            // Without a bracket the plain word is left.
            told += "ask" + text.substr(std::min(text.find('('), text.size())) + " ";
            again = button;
        };
        hooks.showCenterMsg = [this](const std::string& text) {
            told += "say" + text.substr(std::min(text.find('('), text.size())) + " ";
        };
        hooks.onRequestLogin = [this] { told += "in "; };
        hooks.startLogin = [this] { told += "login "; };
        // Eight characters are just orderId=, which keeps the value after it out of the
        // comparison.
        hooks.pay = [this](const PayOrder& order) { told += "pay " + order.ext.substr(0, 8); };
        hooks.dirtyRechargeGoods = [this] { told += "dirty "; };
    }

    // Until something is told, or for so many seconds.
    void wait(double seconds = 20) {
        auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
        // A call that tells nothing on success uses up the whole time, so tests of such calls pass
        // a short one.
        for (std::string before = told; told == before && std::chrono::steady_clock::now() < end;) {
            standIn.pass(0.001);
            game.client.frame(0.001);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
};

}

TEST_F(WebTest, TheWayFromTheUpdateToTheServerList) {
    webLogic().requestUpdate([this](bool sameProgram) { told += sameProgram ? "same " : "new "; });
    wait();
    EXPECT_EQ(config().UpdateURL, standIn.web.address() + "/update");

    sdkInfo().userId = "剑客 1 & 2=?";                   // survives being encoded twice
    webLogic().requestLogin();
    wait();
    EXPECT_EQ(master().login().account, "剑客 1 & 2=?");
    EXPECT_TRUE(master().login().token);

    standIn.malformedServer = true;
    webLogic().requestServerList([this] { told += "list "; });
    wait();
    EXPECT_EQ(told, "same in list ");
    std::map<int, std::pair<ServerState, bool>> states;
    for (auto& [id, server] : master().servers().serverList) states[id] = {server.state, server.isOpen};
    EXPECT_EQ(states, (std::map<int, std::pair<ServerState, bool>>{{1, {STATUS_CLOSE, true}},
        {2, {STATUS_MAINTAIN, true}}, {3, {STATUS_FULL, true}}, {4, {STATUS_HOT, true}}, {5, {STATUS_SMOOTH, false}}, {8, {STATUS_SMOOTH, true}}}));
    EXPECT_EQ(master().servers().serverList[8].port, standIn.gamePort());
}

TEST_F(WebTest, ThreeAttemptsThenTheQuestionAndOneForEachYes) {
    // Three failures use up the attempts, the fourth meets the first yes, and the fifth request
    // succeeds.
    standIn.web.switches.failNext = 4;
    webLogic().requestServerList([this] { told += "list "; });
    wait();
    EXPECT_EQ(standIn.web.asked.size(), 3u);
    again();
    wait();
    EXPECT_EQ(standIn.web.asked.size(), 4u);
    again();
    wait();
    EXPECT_EQ(told, "ask(WS1) ask(WS1) list ");
}

TEST_F(WebTest, RefusalsLeadWhereTheyShould) {
    webLogic().requestLogin();                          // without an account: the platform's login has run out
    wait();
    // The button of this refusal starts the platform's login instead of repeating the call.
    again();
    EXPECT_EQ(told, "ask(1012) login ");

    config().WebKey = std::string("wrong");
    webLogic().requestServerList([this] { told += "list "; });
    wait();
    EXPECT_EQ(told, "ask(1012) login ask(SIGN) ");
}

TEST_F(WebTest, PaymentIsOrderedAndAFailureOnlyTold) {
    Value goods, platform;
    platform.set("isPayGoods", true);
    sdkInfo().setUserSdkInfo(platform);
    goods.set("item_id", "gold6");
    goods.set("price", 6);
    webLogic().requestPayGoods(goods);
    wait();
    // All three attempts fail, so the player hears WG1 and dirty is not yet told.
    standIn.web.switches.failNext = 3;
    webLogic().requestPayGoods(goods);
    wait();
    // A status other than 1 is a refusal. It calls dirtyRechargeGoods before the message is shown,
    // and a second attempt would add another dirty.
    standIn.web.on("/Pay/order/", [](const server::WebRequest&) {
        return server::WebReply{.body = R"({"status": 40, "errorcode": "E"})"};
    });
    webLogic().requestPayGoods(goods);
    wait();
    // Gives a repeat that shouldn't come the time to show up in told.
    wait(0.1);
    EXPECT_EQ(told, "pay orderId=say(WG1) dirty say(E) ");
}

// What was paid for is not forgotten because the service was away.
TEST_F(WebTest, PurchasesAreVerifiedUntilItWorked) {
    Value platform;
    platform.set("isPayGoods", true);
    sdkInfo().setUserSdkInfo(platform);
    standIn.web.on("/Pay/verify/", [](const server::WebRequest&) { return server::WebReply{.body = "success"}; });
    // These failures use up the three attempts and end in WP1, but the purchase stays remembered.
    standIn.command("web fail 3");
    webLogic().googlePayCallback("{\"token\": \"a b\"}");
    wait();
    EXPECT_EQ(told, "say(WP1) ");
    webLogic().verifyPurchases();
    // The fourth request succeeds and tells nothing. The next verifyPurchases then has nothing
    // left to send, so the count stays at four.
    wait(0.3);
    webLogic().verifyPurchases();
    wait(0.1);
    EXPECT_EQ(std::ranges::count(standIn.web.asked, "/Pay/verify/g/2/pf/1"), 4);
}

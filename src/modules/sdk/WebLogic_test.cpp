/*
 * Drives webLogic() against the local test servers and checks which hooks and callbacks run, and
 * in what order. The fixture's hooks and most of the tests' callbacks append short words to one
 * string, told, so one comparison covers both the calls and their sequence. wait() runs the game
 * until that string changes, so a step of a test ends with its next audible effect. The tests bend
 * the service by giving a path a fixed answer or by letting a number of requests fail.
 */
#include "core/Config.h"
#include "modules/master/Master.h"
#include "modules/sdk/SdkInfo.h"
#include "modules/sdk/WebLogic.h"
#include "tests/TestServers.h"

namespace {

struct WebTest : testing::Test {
    TestServers game;
    server::StandIn& standIn = game.standIn;
    std::string told;  // the calls of hooks and callbacks, in order
    Call<void()> again;

    WebTest() {
        WebHooks& hooks = webLogic().hooks;
        hooks.showTopTipsOnlyConfirm = [this](const std::string& text, Call<void()> button) {
            // Keeps only the part from the first parenthesis, such as "(WU2)", so the wording may
            // change freely. Without a parenthesis find() gives npos, on which substr() would
            // throw; min() turns it into the length, and the result is empty.
            told += "ask" + text.substr(std::min(text.find('('), text.size())) + " ";
            again = button;
        };
        hooks.showCenterMsg = [this](const std::string& text) {
            told += "say" + text.substr(std::min(text.find('('), text.size())) + " ";
        };
        hooks.onRequestLogin = [this] { told += "in "; };
        hooks.startLogin = [this] { told += "login "; };
        // Eight characters are exactly "orderId=", which leaves out the order's number, as it
        // isn't known beforehand.
        hooks.pay = [this](const PayOrder& order) { told += "pay " + order.ext.substr(0, 8); };
        hooks.dirtyRechargeGoods = [this] { told += "dirty "; };
    }

    // `before` is a copy made when the wait begins. The outcome of until() is dropped, so a step
    // without effect shows only in the comparisons that follow.
    void wait(double seconds = 20) {
        game.until([this, before = told] { return told != before; }, seconds);
    }

    void answerWith(const char* path, std::string body) {
        standIn.web.on(path, [body](const server::WebRequest&) { return server::WebReply{.body = body}; });
    }
};

}

TEST_F(WebTest, UpdateAddressLoginAndServerListSucceed) {
    webLogic().requestUpdate([this](bool sameProgram) { told += sameProgram ? "same " : "new "; });
    wait();
    EXPECT_EQ(config().UpdateURL, standIn.web.address() + "/update");

    sdkInfo().userId = "剑客 1 & 2=?";  // the id must survive double encoding
    webLogic().requestLogin();
    wait();
    EXPECT_EQ(master().login().account, "剑客 1 & 2=?");
    EXPECT_TRUE(master().login().token);

    // The list must arrive even with this switch on. The states below expect servers 1 to 5, 7 and
    // 8, but no 6.
    standIn.malformedServer = true;
    webLogic().requestServerList([this] { told += "list "; });
    wait();
    EXPECT_EQ(told, "same in list ");
    std::map<int, std::pair<ServerState, bool>> states;
    for (auto& [id, server] : master().servers().serverList) states[id] = {server.state, server.isOpen};
    EXPECT_EQ(states, (std::map<int, std::pair<ServerState, bool>>{{1, {STATUS_CLOSE, true}},
                                                                   {2, {STATUS_MAINTAIN, true}},
                                                                   {3, {STATUS_FULL, true}},
                                                                   {4, {STATUS_HOT, true}},
                                                                   {5, {STATUS_SMOOTH, false}},
                                                                   {7, {STATUS_SMOOTH, true}},
                                                                   {8, {STATUS_SMOOTH, true}}}));
    EXPECT_EQ(master().servers().serverList[8].port, standIn.gamePort());
    EXPECT_EQ(master().servers().serverList[7].updateurl, standIn.web.address() + "/ahead");
}

TEST_F(WebTest, EachKindOfBadReplyHasItsCode) {
    // `fields` continues the inner object, so it starts with a comma or is empty: data("") gives
    // {"status": 1, "data": {"hot_update_url": "u"}}.
    auto data = [](std::string fields) { return R"({"status": 1, "data": {"hot_update_url": "u")" + fields + "}}"; };
    // Content that can't be used leads to a question after a single request, while the answer with
    // an error code is requested three times first. That code must reach the dialog with its
    // markup escaped.
    const struct {
        std::string reply;
        const char* told;
        std::size_t attempts;
    } cases[] = {
        {data(R"(, "client_version": "10101")"), "same ", 1},
        {data(R"(, "client_version": "10101.5")"), "new ", 1},
        {"<html>", "ask(WU2) ", 1},
        {data(""), "ask(WU3) ", 1},
        {data(R"(, "client_version": "one")"), "ask(WU4) ", 1},
        {R"({"status": "1", "errorcode": "<br/>"})", "ask(&lt;br/&gt;) ", 3},
    };
    for (const auto& c : cases) {
        told.clear();
        // The cases share one fixture, so without this the requests of earlier cases would count
        // as attempts of this one.
        standIn.web.asked.clear();
        answerWith("/ApiServer/getHotUpdateInfo/", c.reply);
        webLogic().requestUpdate([this](bool sameProgram) { told += sameProgram ? "same " : "new "; });
        wait();
        EXPECT_EQ(told, c.told) << c.reply;
        EXPECT_EQ(standIn.web.asked.size(), c.attempts) << c.reply;
    }
}

TEST_F(WebTest, AnErrorInTheCallersCodeIsNoFailedCall) {
    bool answered = false;
    // The assignment inside the condition sets the flag and, being negated, fails the requirement
    // in the same expression. The test wants one recorded error and no question to the player.
    webLogic().requestServerList([&] { require(!(answered = true), "the screen's fault"); });
    game.until([&] { return answered; });
    EXPECT_EQ(game.takeErrors().size(), 1u);
    EXPECT_EQ(told, "");
}

TEST_F(WebTest, OnlyAPhoneReportsErrorsAndOnlyItsFirst) {
    standIn.web.onSigned("/Api/ClientServer/clientBugLogs/", [this](const auto& fields) {
        told += fields.at("content").substr(0, fields.at("content").find('\n'));
        return server::successJson({});
    });
    guarded("timer", [] { fail("on a desktop"); });
    sdkInfo().isWin32 = false;
    for (const char* error : {"first", "second"}) guarded("timer", [&] { fail(error); });
    wait();
    // Gives a second report time to arrive, which would lengthen `told` and fail the comparison.
    wait(0.1);
    EXPECT_EQ(told, "CLIENT ERROR: timer: first");
    game.takeErrors();
}

TEST_F(WebTest, AfterThreeAttemptsThePlayerIsAskedBeforeEachRetry) {
    // Three failures use up the first round, and the fourth meets the single request after
    // again(), which leads straight to the next question. The fifth request succeeds.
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

TEST_F(WebTest, ARefusalStartsALoginOrAQuestion) {
    // For this code the button starts the platform's login instead of repeating the web call.
    webLogic().requestLogin();  // without an account: the platform's login has expired
    wait();
    again();
    wait();
    EXPECT_EQ(told, "ask(1012) login ");

    config().WebKey = std::string("wrong");
    webLogic().requestServerList([this] { told += "list "; });
    wait();
    EXPECT_EQ(told, "ask(1012) login ask(SIGN) ");
}

TEST_F(WebTest, PaymentsAreOrderedAndFailuresAreReported) {
    Value goods, platform;
    platform.set("isPayGoods", true);
    sdkInfo().setUserSdkInfo(platform);
    goods.set("item_id", "gold6");
    goods.set("price", 6);
    webLogic().requestPayGoods(goods);
    wait();
    // Uses up the three attempts of the next order. Payments then end in a message, not in a
    // question with a retry.
    standIn.web.switches.failNext = 3;
    webLogic().requestPayGoods(goods);
    wait();
    answerWith("/Pay/order/", R"({"status": 40, "errorcode": "E"})");
    webLogic().requestPayGoods(goods);
    wait();
    wait(0.1);
    EXPECT_EQ(told, "pay orderId=say(WG1) dirty say(E) ");
}

TEST_F(WebTest, PurchasesAreVerifiedUntilItSucceeds) {
    Value platform;
    platform.set("isPayGoods", true);
    sdkInfo().setUserSdkInfo(platform);
    answerWith("/Pay/verify/", "success");
    standIn.command("web fail 3");
    bool isKeptWaiting = false;
    // |= remembers that the waiting sign was on at some time, even if it was off again by the end.
    webLogic().hooks.showWaiting = [&](bool on) { isKeptWaiting |= on; };
    webLogic().googlePayCallback("{\"token\": \"a b\"}");
    wait();
    EXPECT_EQ(told, "say ");
    auto asked = [&] { return std::ranges::count(standIn.web.asked, "/Pay/verify/g/2/pf/1"); };
    EXPECT_EQ(asked(), 3);
    // 21 seconds exceed firstPause, 20, so the next attempt is due. It is the fourth request and
    // succeeds; verifyPurchases() must then find nothing left to send, and the count stays at 4.
    game.client.frame(21);
    wait(0.3);
    webLogic().verifyPurchases();
    wait(0.1);
    EXPECT_EQ(asked(), 4);
    EXPECT_FALSE(isKeptWaiting);
}

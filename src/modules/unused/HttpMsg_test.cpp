/*
 * Checks the signature against a text written out by hand, and sends real requests to a web server
 * within the test. The loop drives server and client by turns until the callback has added to
 * `told`, so the three results come in a fixed order.
 */
#include "core/scene/MainScene.h"
#include "modules/unused/HttpMsg.h"
#include "platform/base/Json.h"
#include "platform/zr/Digest.h"
#include "server/Web.h"
#include "tests/RealTime.h"
#include "tests/TestClient.h"

TEST(HttpMsg, SignsLowerCaseValuesInTheOrderOfTheirNames) {
    HttpMsg::Params params{{"a", 2}, {"b", "ABC"}, {"time", 1500000000}, {"token", "Tk"}};
    EXPECT_EQ(HttpMsg::signature(HttpAPI::userLogin, params, HttpMsg::Method::post, std::string("key")),
              zr::MD5("post&/api/user/login&2abc1500000000tkkey"));
    EXPECT_EQ(params["b"].text(), "abc");
    // The last code of the upper range, then the gap between the two ranges.
    EXPECT_EQ(httpCodeText(639), 100061);
    EXPECT_EQ(httpCodeText(634), 0);
}

TEST(HttpMsg, SendsRequestsAndReportsFailures) {
    TestClient game;
    stage().replaceScene(make<MainScene>());
    server::Web web(std::string("unused"));
    std::string asked, told;
    web.on("/api/user/info", [&](const server::WebRequest& request) {
        // The value as the server decodes it: the separators & and = must survive the way, and the
        // A arrives in lower case.
        asked = request.query.at("b");
        return server::WebReply{.body = R"({"level": 7})"};
    });
    // Answers with success but without JSON, which has to be reported as a failure with code 200.
    // gmAsk has no handler and gives 404.
    web.on("/api/mail/get", [](const server::WebRequest&) { return server::WebReply{.body = "<p>Please log in</p>"}; });
    HttpMsg& http = HttpMsg::getInstance();
    http.setHost(web.address().substr(7));
    auto done = [&](bool ok, const Value& reply) {
        told += ok ? "level " + toJson(reply["level"]) : " code " + toJson(reply["code"]);
    };
    for (HttpAPI api : {HttpAPI::userInfo, HttpAPI::gmAsk, HttpAPI::mailGet}) {
        std::string before = told;
        http.get(api, {{"b", "A&=剑"}}, done);
        auto pass = [&] {
            web.pass(0.001);
            game.client.frame(0.001);
        };
        EXPECT_TRUE(untilReally(pass, [&] { return told != before; }));
    }
    EXPECT_EQ(asked, "a&=剑");
    EXPECT_EQ(told, "level 7 code 404 code 200");
}

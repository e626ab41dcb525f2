/*
 * Checks the traffic between the game and the phone's platform in both directions. TestPhone
 * records the calls that the game makes and returns prepared answers, while tell() brings news
 * from the phone. use() hands such a phone to Sdk::init() and so comes first in each PhoneTest.
 * News may wait for the game to run, so the tests let it run between telling and checking. The
 * last test does without TestPhone and reads the log that the desktop's phone writes.
 */
#include "modules/master/Master.h"
#include "modules/sdk/Sdk.h"
#include "modules/sdk/SdkInfo.h"
#include "modules/sdk/SdkUser.h"
#include "modules/sdk/SdkUtil.h"
#include "modules/sdk/SdkXunfei.h"
#include "modules/sdk/WebLogic.h"
#include "platform/base/Json.h"
#include "platform/engine/Files.h"
#include "platform/phone/Phone.h"
#include "protocol/PlayerProtocol.h"
#include "tests/TestServers.h"

#include <thread>

namespace {

struct TestPhone final : Phone {
    System kind = Android;
    std::map<std::string, Value> answers;
    std::vector<std::pair<std::string, Value>> calls;

    System system() const override { return kind; }
    Value call(const PhoneClass&, const char* method, const Value& fields) override {
        calls.emplace_back(method, fields);
        // For a method without a prepared answer, operator[] inserts a default Value and returns
        // that.
        return answers[method];
    }
    Value last(const std::string& method) const {
        // Searches from the end, so that the latest of several calls counts. If there was none,
        // the empty result makes the caller's comparison fail.
        for (auto call = calls.rbegin(); call != calls.rend(); ++call)
            if (call->first == method) return call->second;
        return {};
    }
    int count(const std::string& method) const {
        return int(std::ranges::count_if(calls, [&](const auto& call) { return call.first == method; }));
    }
};

struct PhoneTest : testing::Test {
    TestServers game;
    TestPhone* phone = nullptr;

    void use(const std::string& platform, Phone::System system = Phone::Android) {
        // Sdk::init() takes over the ownership. The plain pointer is fetched before the move,
        // after which `made` is null, and lets the test go on reading the recorded calls.
        auto made = std::make_unique<TestPhone>();
        phone = made.get();
        phone->kind = system;
        phone->answers = {{"getInfo", parseJson(platform)},
                          {"getDeviceInfo", parseJson(R"({"versionCode": 7, "part_id": 5})")}};
        Sdk::init(std::move(made));
    }
};

}

TEST_F(PhoneTest, TheChannelDecidesThePlatformsId) {
    // Channel 1 is its own id, channel 4 gives way to subChannel, 7, and channel 59 to
    // subChannel2, 12. The channel id is subChannel in these three cases. Numbers and texts are
    // both accepted, and the results are texts.
    struct {
        const char* platform;
        const char* pfid;
        const char* channelId;
    } cases[] = {
        {R"({"channel": "1", "subChannel": "7"})", "1", "7"},
        {R"({"channel": "4", "subChannel": "7"})", "7", "7"},
        {R"({"channel": 59, "subChannel": "7", "subChannel2": 12})", "12", "7"},
    };
    for (const auto& c : cases) {
        use(c.platform);
        EXPECT_EQ(sdkInfo().getSdkPfid(), c.pfid) << c.platform;
        EXPECT_EQ(sdkInfo().getSdkChannelId(), c.channelId) << c.platform;
    }
    // use() made the phone answer 5, yet the game must see 1.
    EXPECT_EQ(sdkInfo().getDeviceInfo().part_id, 1);
    EXPECT_EQ(statistics().limit, 1200);

    // With an empty subChannel the channel itself is the id.
    SdkInfo firstPackage;
    firstPackage.setUserSdkInfo(parseJson(R"({"channel": 3, "subChannel": ""})"));
    EXPECT_EQ(firstPackage.getSdkPfid(), "3");
}

TEST_F(PhoneTest, LoginAndPaymentUseTheWebService) {
    use(R"({"channel": "1", "isPayGoods": true})");
    int returnsToTitle = 0;
    webLogic().hooks.backLogin = [&] { ++returnsToTitle; };
    auto waitFor = [&](auto reached) { EXPECT_TRUE(game.until(reached)); };

    std::thread([&] {  // phones call from their own threads
        phone->tell(PhoneNews::login, parseJson(R"({"status": 0, "userId": "u1", "token": "t",
                                                    "loginType": "5", "ext": {"loginType": "9"}})"));
    })
        .join();
    // The phone's thread has ended, but no frame has run since, so the news must not have touched
    // the game's state yet.
    EXPECT_EQ(sdkInfo().userId, "");
    waitFor([&] { return phone->count("loginRsp") == 1; });
    EXPECT_EQ(returnsToTitle, 1);
    // The loginType inside ext, 9, wins over the outer one, 5.
    EXPECT_EQ(sdkInfo().getSdkChannelId(), "9");
    EXPECT_EQ(phone->last("loginRsp")["loginInfo"]["uid"], Value("u1"));
    // The phone gets the access token from the web login, not the "t" that it sent itself.
    EXPECT_EQ(phone->last("loginRsp")["loginInfo"]["token"], Value(master().login().access_token.reveal()));

    // A missing status must not be read as 0, and a switch with status 1 must not log u2 in.
    // Together the two may cause one more return to the title, and userId stays u1.
    phone->tell(PhoneNews::login, parseJson(R"({"msg": "no status is no success"})"));
    phone->tell(PhoneNews::switchAccount, parseJson(R"({"status": 1, "userId": "u2"})"));
    game.run(0.1);
    EXPECT_EQ(returnsToTitle, 2);
    EXPECT_EQ(sdkInfo().userId, "u1");

    // The part up to the dot must be gone from the name that the phone receives.
    master().attributes().playerName = "S3.剑客";
    webLogic().requestPayGoods(parseJson(R"({"item_id": "gold6", "price": 6, "name": "宝剑"})"));
    waitFor([&] { return phone->count("payGoods") == 1; });
    Value paid = phone->last("payGoods");
    EXPECT_EQ(paid["playerName"], Value("剑客"));
    EXPECT_EQ(paid["goodsId"], Value("gold6"));
    EXPECT_EQ(paid["price"], Value(6));
    // Position 0 is required: ext has to begin with the order's id, not merely contain it.
    EXPECT_EQ(paid["ext"].text().find("orderId=" + paid["orderId"].text()), 0u);

    auto verified = [&] { return std::ranges::count(game.standIn.web.asked, "/Pay/verify/g/2/pf/1"); };
    // Only news with isCallServer on leads to a verification. The other is told first, so that a
    // request for it would raise the count above 1.
    phone->tell(PhoneNews::pay, parseJson(R"({"isCallServer": false, "ext": "{}"})"));
    phone->tell(PhoneNews::pay, parseJson(R"({"isCallServer": true, "ext": "{\"receipt\": \"r\"}"})"));
    waitFor([&] { return verified() > 0; });
    EXPECT_EQ(verified(), 1);
}

TEST_F(PhoneTest, MilestonesAreReportedOncePerAccount) {
    use("{}");
    // Each round climbs from 45 to 46 and 55, and the second 55 changes nothing. That gives two
    // level changes in each of three rounds, 6 in all. The other milestones are limited to once
    // per account, so account 1's second round adds none and they stay at 2.
    for (int account : {1, 2, 1}) {
        master().login().accountId = AccountId(account);
        // Back to 45, or the later rounds would start at 55 and see different changes.
        master().attributes().level = 45;
        for (int level : {46, 55, 55}) {
            game.receive(SC_PLAYER_UPDATE_ATTR{{{UPDATE_LEVEL, level}}});
            game.run(0.6);
        }
        SdkUser::notifyNewHandFinished();
        SdkUser::notifyVipLevelFinished(5);
    }
    EXPECT_EQ(phone->count("notifyLevelChange"), 6);
    EXPECT_EQ(phone->last("notifyLevelChange")["playerLevel"], Value(55));
    EXPECT_EQ(phone->count("notifyNewHandLevel"), 2);
    EXPECT_EQ(phone->count("notifyNewHandFinished"), 2);
    EXPECT_EQ(phone->count("notifyVipLevelFinished"), 2);
}

TEST_F(PhoneTest, AChangeOfNetworkIsReported) {
    use("{}");
    int heard = 0;
    Scope scope;
    // Appends each type as a digit, so the number also shows the order: 4 and then 1 give 41. If
    // -1 were passed on, the result would be 391.
    eventBus().listen<Event::NetWorkTypeChange>(
        scope, [&](const Event::NetWorkTypeChange& change) { heard = heard * 10 + change.networkType; });
    for (int type : {0, 4, -1, 1}) phone->tell(PhoneNews::netWorkChange, Value::Object{{"networkType", type}});
    game.run(0.1);
    EXPECT_EQ(heard, 41);
}

TEST_F(PhoneTest, ARecordingBecomesAVoiceClip) {
    use("{}");
    TempFolder folder;
    engine::writeFile(folder / "1001.pcm", std::string(32000, '\0'));
    std::string told;
    Scope scope;
    eventBus().listen<Event::SpeechRecorded>(scope, [&](const Event::SpeechRecorded& clip) {
        told = clip.text + "|" + clip.voiceId + "|" + std::to_string(clip.seconds);
        EXPECT_EQ(engine::readFile(clip.ogg).substr(0, 4), "OggS");
    });
    phone->tell(PhoneNews::speechBegin);
    // The clip's 3 seconds are this time between begin and end.
    game.run(3);
    phone->tell(PhoneNews::speechEnd);
    // The spoken text may contain the separator itself, so the fields have to be split off from
    // the end: the id 1001, the path, "x", and what remains is the text.
    phone->tell(PhoneNews::speechFile, "你 & 我&x&" + folder / "1001.pcm&1001");
    // Lacks the fields, so it must give the one recorded error and leave the clip before it as it
    // was.
    phone->tell(PhoneNews::speechFile, "broken");
    game.run(0.1);
    EXPECT_EQ(told, "你 & 我|1001|3");
    EXPECT_EQ(game.takeErrors().size(), 1u);
}

TEST(DesktopPhone, LogsItsCallsWithoutTheirContents) {
    TestClient game;
    testing::internal::CaptureStdout();
    SdkUser::loginRsp("user", std::string("token"));
    SdkUser::login();
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "");  // nothing on a player's terminal
    std::string log = engine::readFile(files().writablePath() + "velkaro.log");
    // The line break right after the name proves that neither the user nor the token follows it.
    EXPECT_NE(log.find("UserSdk loginRsp\n"), log.npos) << log;
    EXPECT_TRUE(log.ends_with("UserSdk login\n")) << log;
    EXPECT_TRUE(sdkInfo().getUserSdkInfo().isPayGoods);
    EXPECT_TRUE(SdkUtil::getNetWorkState());
    EXPECT_EQ(SdkUtil::getNetWorkType(), NETWORK_CLASS_WIFI);
}

#include "modules/loginNotice/LoginNotice.h"
#include "server/StandIn.h"
#include "tests/RealTime.h"
#include "tests/TestClient.h"

TEST(LoginNotice, ANewOneOpensByItselfOnceUnlessThePlayerHasStarted) {
    TestClient game;
    server::StandIn standIn{"", [] { return gameClock().time(); }};
    standIn.announce(config());
    auto opens = [&] {
        // The count that is reached once this call's own request has arrived.
        std::size_t asked = standIn.web.asked.size() + 1;
        eventBus().dispatch(Event::LoginNotice{});
        int after = 0;
        auto pass = [&] {
            standIn.pass(0.001);
            game.client.frame(0.001);
            // A window that doesn't open can't be waited for, so 200 more passes after the request
            // give the reply time to take effect.
            if (standIn.web.asked.size() >= asked) ++after;
        };
        EXPECT_TRUE(untilReally(pass, [&] { return after >= 200; }));
        bool open = uiManager().isUIOpened(Screen::LoginNoticeUI);
        uiManager().closeSilently(Screen::LoginNoticeUI);
        return open;
    };
    LoginNotice::setIsEnterGame(true);
    EXPECT_FALSE(opens());
    LoginNotice::setIsEnterGame(false);
    // Opens although the same notice came before: while the player had started, its version wasn't
    // stored.
    EXPECT_TRUE(opens());
    EXPECT_FALSE(opens());
    LoginNotice::openLoginNoticeUI();  // as the title's button does
    EXPECT_TRUE(uiManager().isUIOpened(Screen::LoginNoticeUI));
}

TEST(LoginNotice, TheButtonFetchesOneThatFailedToLoad) {
    TestClient game;
    server::StandIn standIn{"", [] { return gameClock().time(); }};
    standIn.announce(config());
    standIn.command("web fail 3");
    auto untilIt = [&](auto isSo) { return untilReally([&] { standIn.pass(0.001), game.client.frame(0.001); }, isSo); };
    eventBus().dispatch(Event::LoginNotice{});
    // One event leads to three requests, as failed ones are repeated.
    EXPECT_TRUE(untilIt([&] { return standIn.web.asked.size() >= 3; }));
    EXPECT_FALSE(uiManager().isUIOpened(Screen::LoginNoticeUI));
    LoginNotice::openLoginNoticeUI();
    EXPECT_TRUE(untilIt([] { return uiManager().isUIOpened(Screen::LoginNoticeUI); }));
}

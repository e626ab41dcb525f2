#include "modules/loginNotice/LoginNotice.h"
#include "server/StandIn.h"
#include "tests/RealTime.h"
#include "tests/TestClient.h"

TEST(LoginNotice, ANewOneOpensByItselfOnceUnlessThePlayerHasStarted) {
    TestClient game;
    server::StandIn standIn{"", [] { return gameClock().time(); }};
    standIn.announce(config());
    auto opens = [&] {
        std::size_t asked = standIn.web.asked.size() + 1;
        eventBus().dispatch(Event::LoginNotice{});
        int after = 0;
        auto pass = [&] {
            standIn.pass(0.001);
            game.client.frame(0.001);
            if (standIn.web.asked.size() >= asked) ++after;
        };
        EXPECT_TRUE(untilReally(pass, [&] { return after >= 200; }));
        bool open = uiManager().isUIOpened(Screen::LoginNoticeUI);
        uiManager().closeUI(Screen::LoginNoticeUI, true);
        return open;
    };
    LoginNotice::openLoginNoticeUI();
    EXPECT_FALSE(uiManager().isUIOpened(Screen::LoginNoticeUI));  // there is none yet
    LoginNotice::setIsEnterGame(true);
    EXPECT_FALSE(opens());
    LoginNotice::setIsEnterGame(false);
    EXPECT_TRUE(opens());
    EXPECT_FALSE(opens());
    LoginNotice::openLoginNoticeUI();  // the button of the title
    EXPECT_TRUE(uiManager().isUIOpened(Screen::LoginNoticeUI));
}

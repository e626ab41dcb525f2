#include "modules/loginNotice/LoginNotice.h"
#include "server/StandIn.h"
#include "tests/TestClient.h"

#include <chrono>
#include <thread>

TEST(LoginNotice, ANewOneOpensByItselfOnceUnlessThePlayerHasStarted) {
    TestClient game;
    server::StandIn standIn{"", [] { return gameClock().time(); }};
    standIn.announce(config());
    auto opens = [&] {
        std::size_t asked = standIn.web.asked.size() + 1;
        eventBus().dispatch(Event::LoginNotice{});
        for (int rounds = 0, after = 0; rounds < 20000 && after < 200; ++rounds) {
            standIn.pass(0.001);
            game.client.frame(0.001);
            if (standIn.web.asked.size() >= asked) ++after;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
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

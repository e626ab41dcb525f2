#pragma once
// A player who can pay: a web service on this machine answers over real connections.
//     PayingGame game;
//     Recharge::buyGoods(...);                         // or a tap on goods
//     game.pay();

#include "core/Config.h"
#include "modules/recharge/Recharge.h"
#include "platform/engine/Background.h"
#include "server/Web.h"
#include "tests/RealTime.h"
#include "tests/TestGame.h"

struct PayingGame : TestGame {
    server::Web web{server::randomText()};
    explicit PayingGame(const std::string& file = ":memory:") : TestGame(file) {
        server.answerWeb(web);
        config().StandIn = true;
        config().SdkWebUrl = web.address();
        config().WebKey = web.key();
    }
    // Also waits for the web's last answer: paid goods may arrive before it, and until then no other order is accepted.
    // The game's clock nearly stands still, so that the result doesn't depend on the machine's speed.
    template <class Reached> void waitFor(Reached reached) {
        auto pass = [this] {
            web.pass(0.001);
            run(0.0001);
        };
        ASSERT_TRUE(untilReally(pass, [&] { return reached() && !background().busy(); }));
    }
    void pay() {  // the cashier opens after an order
        waitFor([] { return uiManager().isUIOpened(Screen::CashierUI); });
        hand.wait(0.5);
        hand.tap("CashierUI/btnPay");
    }
};

#pragma once
// A player who can pay: the web service answers him over real connections on this machine.
//     PayingGame game;
//     Recharge::buyGoods(...);                         // or a tap on what is for sale
//     game.pay();

#include "core/Config.h"
#include "modules/recharge/Recharge.h"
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
    // The game's clock hardly passes meanwhile, so that its course doesn't depend on the machine.
    template <class Reached> void waitFor(Reached reached) {
        auto pass = [this] {
            web.pass(0.001);
            run(0.0001);
        };
        ASSERT_TRUE(untilReally(pass, reached));
    }
    void pay() {  // at the cashier, who comes when something was ordered
        waitFor([] { return uiManager().isUIOpened(Screen::CashierUI); });
        hand.wait(0.5);
        hand.tap("CashierUI/btnPay");
    }
};

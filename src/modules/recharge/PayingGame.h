#pragma once
// A player who can pay: the web service answers him over real connections on this machine.
//     PayingGame game;
//     Recharge::buyGoods(...);                         // or a tap on what is for sale
//     game.pay();

#include "core/Config.h"
#include "modules/recharge/Recharge.h"
#include "server/Web.h"
#include "tests/TestGame.h"

#include <chrono>
#include <thread>

struct PayingGame : TestGame {
    server::Web web{server::randomText()};
    explicit PayingGame(const std::string& file = ":memory:") : TestGame(file) {
        server.answerWeb(web);
        config().StandIn = true;
        config().SdkWebUrl = web.address();
        config().WebKey = web.key();
    }
    template <class Reached> void waitFor(Reached reached) {
        auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!reached() && std::chrono::steady_clock::now() < end) {
            web.pass(0.001);
            run(0.01);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        ASSERT_TRUE(reached());
    }
    void pay() {  // at the cashier, who comes when something was ordered
        waitFor([] { return uiManager().isUIOpened(Screen::CashierUI); });
        hand.wait(0.5);
        hand.tap("CashierUI/btnPay");
    }
};

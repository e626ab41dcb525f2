/*
 * Drives the login screens with the hand, and waits for a visible state before it taps on. Each
 * wait fails after its own timeout, so a login that hangs ends with the name of the step it didn't
 * reach.
 */
#include "app/LogIn.h"

#include "core/Client.h"
#include "core/Hand.h"
#include "modules/login/Screens.h"
#include "modules/loginNotice/LoginNotice.h"
#include "modules/master/Master.h"
#include "modules/sdk/Servers.h"

#include <chrono>

static constexpr double timeout = 60, step = 0.05;
static constexpr const char* account = "云游客";

// Looks before it waits, so a state that is already reached costs no time. `what` completes the
// error message, as in "the login timed out before the world".
static void waitUntil(Hand& hand, const char* what, const std::function<bool()>& reached) {
    double end = timers().now() + timeout;
    for (; !reached(); hand.wait(step)) {
        require(timers().now() < end, std::string("the login timed out before ") + what);
    }
}

void logIn(Hand& hand) {
    waitUntil(hand, "the title", [] { return client().hasReached("title") && !master().servers().serverList.empty(); });
    LoginNotice::setIsEnterGame(true);  // hides the notice, which nobody would close
    uiManager().closeSilently(Screen::LoginNoticeUI);
    if (uiManager().isUIOpened(Screen::AccountLoginUI)) {
        // With a remembered account nothing is typed.
        if (Servers::loadHistoryAccount().empty()) {
            hand.tap("AccountLoginUI/panel/account");
            hand.type(account);
        }
        hand.tap("AccountLoginUI/panel/login");
        waitUntil(hand, "the server list", [] { return Servers::chosen(); });
    }
    hand.tap("LoginUI/startbtn");
    auto started = std::chrono::steady_clock::now();
    waitUntil(hand, "the character",
              [] { return uiManager().isUIOpened(Screen::CreatePlayerUI) || client().hasReached("world"); });
    // The wait above ends in either state; a player who has a character is in the world without
    // this screen.
    if (!client().hasReached("world")) hand.tap("CreatePlayerUI/right/btnStart");
    waitUntil(hand, "the world", [] { return client().hasReached("world"); });
    std::chrono::duration<double> took = std::chrono::steady_clock::now() - started;
    std::printf("from the start button to the world: %.2f s\n", took.count());
}

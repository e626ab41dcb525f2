#include "tests/TestGame.h"

#include "core/utils/Lang.h"
#include "modules/chat/mail/MailInfo.h"
#include "modules/login/Login.h"
#include "modules/lowpower/LowPower.h"

namespace {

// Given to the client while `reachable` is false, so that its attempt fails at once.
class RefusedConnection : public zr::Transport {
    State state() override { return State::Refused; }
    void send(std::string_view) override {}
    bool receive(std::string&) override { return false; }
};

}

// The server reads the client's clock, so both sides share one time.
TestGame::TestGame(const std::string& file, int level)
    : server(file, [this] { return client.clock.time(); }),
      guest_(std::make_unique<server::Guest>(server, "test", "测试", level)), player(guest_->player) {
    // One seed sets the dice of both server and client, so that a run can be repeated. Text that
    // isn't a number counts as 0.
    if (const char* text = std::getenv("VELKARO_SEED")) {
        auto seed = std::uint64_t(std::atoi(text));
        server.dice.seed(seed);
        dice().seed(seed);
    }
    config().IsWebServer = config().IsSdkLogin = false;
    // Records a copy, then hands the packet to the function that was set until now. Heartbeats are
    // passed on unrecorded.
    client.network.connection.sendInstead = [this, send = client.network.connection.sendInstead](std::string packet) {
        if (packet != client.network.connection.heartBeat) sent_.push_back(packet);
        send(std::move(packet));
    };
    client.network.connection.open = [this](const std::string&, int) -> std::unique_ptr<zr::Transport> {
        if (!reachable) return std::make_unique<RefusedConnection>();
        auto [mine, theirs] = zr::memoryTransport();
        session = &server.accept(std::move(theirs));
        // The move must be written out: `mine` is a structured binding, which a return doesn't
        // move by itself.
        return std::move(mine);
    };
    run(0.1);
}

void TestGame::returnToTitle() {
    guest_ = nullptr;
    client.network.connection.sendInstead = nullptr;
    client.config.IsUpdate = false;  // there is no web service
    LowPower::onTouch();             // ends power-saving mode
    Login::backLogin();
}

// With 0 seconds the server stays reachable and the client may reconnect at once; otherwise its
// attempts are refused until the time is over.
void TestGame::reconnect(double secondsAway) {
    auto waitUntil = [this](auto isDone, const char* problem) {
        for (double end = timers().now() + 60; !isDone(); run(1.0 / 30)) require(timers().now() < end, problem);
    };
    reachable = secondsAway == 0;
    server.dropAll();
    // Without this wait, the second one could still find the old login complete and end too early.
    waitUntil([] { return !network().isEnterGame; }, "the client doesn't notice that the connection is lost");
    run(secondsAway);
    reachable = true;
    waitUntil([] { return network().isLoginDataComplete(); }, "the client doesn't reconnect");
}

void TestGame::run(double seconds) {
    for (constexpr double frame = 1.0 / 30; seconds > 0; seconds -= frame) {
        client.frame(std::min(frame, seconds));
        // The server follows the client, so it can handle a frame's packets within the same step.
        server.pass(std::min(frame, seconds));
        if (guest_) guest_->pass();
    }
}

std::vector<Awards> TestGame::mailed(int title) {
    network().sendMsg(CS_MAIL_LIST{});
    run(0.2);
    std::vector<Awards> found;
    for (const MailVo& mail : kept<MailInfo>().getMailList()) {
        if (mail.title == lang(title)) found.push_back(mail.awardList);
    }
    return found;
}

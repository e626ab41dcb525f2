#include "tests/TestGame.h"

#include "core/scene/MainScene.h"
#include "modules/master/Login.h"

static server::Player& newPlayer(server::Game& server) {
    AccountId account = server.store.account("test");
    std::vector<PlayerId> players = server.store.players(account);
    return players.empty() ? *server.create(account, "测试", SEX_MAN) : *server.find(players.front());
}

namespace {

class Refused : public zr::Transport {
    State state() override { return State::Refused; }
    void send(std::string_view) override {}
    bool receive(std::string&) override { return false; }
};

}

TestGame::TestGame(const std::string& file)
    : server(file, [this] { return client.clock.time(); }), player(newPlayer(server)) {
    config().IsWebServer = config().IsSdkLogin = false;
    stage().replaceScene(make<MainScene>());
    auto [mine, theirs] = zr::memoryTransport();
    entered_ = std::move(mine);
    client.network.transport = [this](std::string packet) {
        entered_->send(packet);
        sent_.push_back(std::move(packet));
    };
    client.network.connection.open = [this](const std::string&, int) -> std::unique_ptr<zr::Transport> {
        if (!reachable) return std::make_unique<Refused>();
        auto [mine, theirs] = zr::memoryTransport();
        session = &server.accept(std::move(theirs));
        return std::move(mine);
    };
    server.enter(server.accept(std::move(theirs)), player);
    run(0.1);
}

void TestGame::atTitle() {
    entered_ = nullptr;
    client.network.transport = nullptr;
    Login::backLogin();
}

void TestGame::run(double seconds) {
    for (constexpr double frame = 1.0 / 30; seconds > 0; seconds -= frame) {
        client.frame(std::min(frame, seconds));
        server.pass(std::min(frame, seconds));
        for (std::string packet; entered_ && entered_->receive(packet);) client.network.receive(packet);
    }
}

#include "server/Guest.h"

#include "core/Platform.h"
#include "core/base/EventDispatcher.h"
#include "core/net/Network.h"
#include "platform/base/Change.h"
#include "server/Game.h"

namespace server {

static Player& playerOf(Game& game, const std::string& accountName, std::string name, int level) {
    game.followClock();  // before any record is read
    AccountId account = game.store.account(accountName);
    std::vector<PlayerId> players = game.store.players(account);
    if (!players.empty()) return *game.find(players.front());
    for (;; name += std::to_string(level)) {  // a guest of another level may have the name
        if (Player* player = game.create(account, name, SEX_MAN, level)) return *player;
    }
}

Guest::Guest(Game& game, const std::string& account, const std::string& name, int level)
    : account(account), player(playerOf(game, account, name, level)) {
    auto [mine, theirs] = zr::memoryTransport();
    // Screens that close with the client may still send packets after the guest is gone.
    std::shared_ptr<zr::Transport> line = std::move(mine);
    toServer_ = line;
    network().connection.sendInstead = [line](std::string packet) { line->send(packet); };
    network().isEnterGame = true;
    {
        Temporarily atOnce(game.switches.slow, 0.0);  // the guest must be in the game when the constructor returns
        game.enter(game.accept(std::move(theirs)), player);
    }
    game.pass(0);
    pass();
    eventBus().dispatch(Event::LoginDataComplete{});
}

void Guest::pass() {
    for (std::string packet; toServer_->receive(packet);) network().receive(packet);
}

void Guest::beat() {
    if (timers().now() - lastBeat_ < HEART_INTERVAL) return;
    lastBeat_ = timers().now();
    network().connection.sendHeartbeat();
}

}

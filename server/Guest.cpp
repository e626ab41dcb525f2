#include "server/Guest.h"

#include "core/net/Network.h"
#include "server/Game.h"

namespace server {

static Player& playerOf(Game& game, const std::string& accountName, const std::string& name) {
    AccountId account = game.store.account(accountName);
    std::vector<PlayerId> players = game.store.players(account);
    return players.empty() ? *game.create(account, name, SEX_MAN) : *game.find(players.front());
}

Guest::Guest(Game& game, const std::string& account, const std::string& name) : player(playerOf(game, account, name)) {
    auto [mine, theirs] = zr::memoryTransport();
    toServer_ = std::move(mine);
    network().transport = [this](std::string packet) { toServer_->send(packet); };
    network().isEnterGame = true;
    game.enter(game.accept(std::move(theirs)), player);
    game.pass(0);
    pass();
}

void Guest::pass() {
    for (std::string packet; toServer_->receive(packet);) network().receive(packet);
}

}

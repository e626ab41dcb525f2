#include "server/StandIn.h"

#include "platform/engine/Files.h"

namespace server {

// Every start has its own key, so no key stands in the source.
static Secret<std::string> newKey() { return randomText(); }

static std::string playersFile(const std::string& folder) {
    if (folder.empty()) return ":memory:";
    engine::makeFolder(folder);
    return folder + "/players.db";
}

StandIn::StandIn(const std::string& folder, Game::Clock clock)
    : game(playersFile(folder), std::move(clock)), web(newKey()) {
    answerWeb();
}

void StandIn::announce(Config& config) const {
    config.WebUrl = config.ServerWebUrl = config.SdkWebUrl = config.ChatVoiceServer = web.address();
    config.UpdateURL = web.address() + "/update";
    config.WebKey = web.key();
}

void StandIn::pass(double seconds) {
    while (auto connection = listener_.accept()) {
        if (!unreachable) game.accept(std::move(connection));
    }
    game.pass(seconds);
    web.pass(seconds);
}

}

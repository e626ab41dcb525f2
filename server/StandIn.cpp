/*
 * Runs the game server and the web services in steps, driven by pass(). The constructor opens the
 * database and sets up the web answers, and announce() then tells a client where to find them.
 * goAway() and pass() share the seconds for which connections are still refused.
 */
#include "server/StandIn.h"

#include "platform/engine/Files.h"
#include "server/World.h"

namespace server {

// Each start has a new key, so that the source contains none.
static Secret<std::string> newKey() { return randomText(); }

static std::string playersFile(const std::string& folder) {
    if (folder.empty()) return ":memory:";
    engine::makeFolder(folder);
    return folder + "/players.db";
}

StandIn::StandIn(const std::string& folder, Game::Clock clock)
    : game(playersFile(folder), std::move(clock)), web(newKey()) {
    // A database in memory has no journal file to move.
    if (!folder.empty()) journalMover_.emplace(playersFile(folder));
    answerWeb();
    answerUpdates(folder);
    answerVoice();
    game.answerWeb(web);
}

void StandIn::announce(Config& config) const {
    config.WebUrl = config.ServerWebUrl = config.SdkWebUrl = config.ChatVoiceServer = web.address();
    config.UpdateURL = web.address() + "/update";
    config.WebKey = web.key();
}

// Only a changed record makes commit() save: saveAll() changes this one.
struct Rests {
    int count = 0;  // times in the background
    RECORD(count)
};
void StandIn::saveAll() {
    game.commit([this] { ++game.world<Rests>().count; }, "saving before a rest");
}

void StandIn::closeWorld() { world(game).close(game); }

void StandIn::goAway(double seconds) {
    awaySeconds_ = seconds;
    listener_.setRefusing(seconds > 0);
    if (seconds > 0) game.dropAll();
}

void StandIn::pass(double seconds) {
    // The absence ends before the loop below, so pass(100) after goAway(100) already accepts
    // connections in the same call.
    if (awaySeconds_ > 0 && (awaySeconds_ -= seconds) <= 0) goAway(0);
    while (auto connection = listener_.accept()) game.accept(std::move(connection));
    game.pass(seconds);
    web.pass(seconds);
}

}

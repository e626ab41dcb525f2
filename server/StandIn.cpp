#include "server/StandIn.h"

#include "core/utils/Common.h"
#include "platform/engine/Files.h"
#include "protocol/SystemProtocol.h"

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
    game.answerWeb(web);
}

void StandIn::announce(Config& config) const {
    config.WebUrl = config.ServerWebUrl = config.SdkWebUrl = config.ChatVoiceServer = web.address();
    config.UpdateURL = web.address() + "/update";
    config.WebKey = web.key();
}

void StandIn::command(std::string_view words) {
    std::vector<std::string> word = Common::split(words, " ");
    word.resize(std::max<std::size_t>(word.size(), 3));
    auto number = [&](std::size_t place) { return std::atoi(word[place].c_str()); };
    auto eachPlayer = [&](auto run) { for (Player* player : game.online()) run(*player); };
    Switches& switches = game.switches;
    if (word[0] == "kick") eachPlayer([&](Player& player) { player.send(SC_SYS_KICK{number(1)}); });
    else if (word[0] == "drop") eachPlayer([&](Player& player) { game.drop(*player.session); });
    else if (word[0] == "away") command("drop"), awaySeconds_ = std::atof(word[1].c_str());
    else if (word[0] == "error") eachPlayer([&](Player& player) { player.sayError(number(1), {word[2]}); });
    else if (word[0] == "silent") switches.silent = true;
    else if (word[0] == "slow") switches.slow = web.switches.slow = std::atof(word[1].c_str());
    else if (word[0] == "refuse" && word[1] == "login") switches.refuseLogin = number(2);
    else if (word[0] == "refuse" && word[1] == "create") switches.refuseCreate = number(2);
    else if (word[0] == "refuse" && word[1] == "enter") switches.refuseEnter = number(2);
    else if (word[0] == "web" && word[1] == "fail") web.switches.failNext = number(2);
    else if (word[0] == "well") switches = {}, web.switches = {}, awaySeconds_ = 0;
    else fail("the server can't " + std::string(words));
}

void StandIn::pass(double seconds) {
    awaySeconds_ = std::max(0.0, awaySeconds_ - seconds);
    while (auto connection = listener_.accept()) {
        if (awaySeconds_ == 0) game.accept(std::move(connection));
    }
    game.pass(seconds);
    web.pass(seconds);
}

}

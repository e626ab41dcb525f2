#pragma once
// The servers that the client plays against: the game server on a free port, and all web services. They run between the
// client's frames.
//     StandIn standIn(userFolder + "server/");
//     standIn.announce(config);                        // before each new client: addresses and keys
//     standIn.pass(seconds);                           // once a frame

#include "core/Config.h"
#include "server/Game.h"
#include "server/JournalMover.h"
#include "server/Web.h"

namespace server {

class StandIn {
public:
    // Players are saved in the folder; "" saves nothing.
    explicit StandIn(const std::string& folder, Game::Clock clock = {});
    void announce(Config&) const;
    void pass(double seconds);
    void command(std::string_view words);  // for scripts and tests, such as "kick 1": see docs/commands.md
    void goAway(double seconds);           // drops all connections, and refuses new ones for this long
    void saveAll();                        // also what is usually saved later, such as positions
    void closeWorld();  // call it before a client ends, because places and plays refer to its data tables
    int gamePort() const { return listener_.port(); }

    Game game;
    Web web;
    bool malformedServer = false;  // the server list contains a nonsensical entry

private:
    void answerWeb();
    void answerUpdates(const std::string& folder);
    void answerVoice();
    Value serverList();

    zr::TcpListener listener_;
    double awaySeconds_ = 0;
    std::optional<JournalMover> journalMover_;  // destroyed before the game, which closes the database
};

}

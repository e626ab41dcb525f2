#pragma once
// The real client against the stand-in server, in memory and on one clock that the test turns.
//     TestGame game;                                   // the plain player, who has entered: all is open to him
//     TestGame game(35);                               // a newcomer grown to that level; 1 is a new character
//     game.player.set(UPDATE_GOLD, 500);               // the server's side
//     game.run(0.1);                                   // packets go to and fro

#include "protocol/Award.h"
#include "server/Game.h"
#include "server/Guest.h"
#include "tests/TestClient.h"

class TestGame : public TestClient {
public:
    explicit TestGame(const std::string& file = ":memory:", int level = server::Game::plainPlayer);
    explicit TestGame(int level) : TestGame(":memory:", level) {}
    void run(double seconds) override;
    std::vector<Awards> mailed(int title);  // what hangs on his mails of that title, the newest first

    // From here on the client connects by itself, through its own connection: for what is about login and loss.
    void atTitle();
    server::Session* session = nullptr;   // of its latest connection, as long as that lasts
    bool comesBackAfter(double seconds);  // without any connection

    server::Game server;

private:
    std::unique_ptr<server::Guest> guest_;

public:
    server::Player& player;
    bool reachable = true;  // false: connections are refused
};

#pragma once
// The real client against the stand-in server, in memory and on one clock that the test controls. The player has
// entered the game.
// `level`: 1 for a new character. At the default level, all functions are open.

#include "protocol/Award.h"
#include "server/Game.h"
#include "server/Guest.h"
#include "tests/TestClient.h"

class TestGame : public TestClient {
public:
    explicit TestGame(const std::string& file = ":memory:", int level = server::Game::testPlayerLevel);
    explicit TestGame(int level) : TestGame(":memory:", level) {}
    void run(double seconds) override;
    std::vector<Awards> mailed(int title);  // attachments of mails with this title, in the mail list's order

    // After this call, the client uses its own connection: for tests of login and connection loss.
    void returnToTitle();
    server::Session* session = nullptr;  // the client's latest connection, only valid until it ends; null: none yet
    void begin(int activity) { server.command("activity " + std::to_string(activity)); }  // an ACTIVITY_ID
    // Cuts the connection, and waits until the client has logged in again by itself and has all data.
    void reconnect(double secondsAway = 0);

    server::Game server;

private:
    std::unique_ptr<server::Guest> guest_;

public:
    server::Player& player;
    bool reachable = true;  // false: connections are refused
};

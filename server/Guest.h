#pragma once
// A player who is in the game at once, without the way through the login: for looking at a screen, and for tests.
//     server::Guest guest(standIn.game, "guest", "云游客", 35);
//     guest.pass();                                    // once a frame, after the server's: packets reach the client
// It takes the place of the client's connection, for as long as that client lives.

#include "platform/zr/Transport.h"
#include "server/Player.h"

namespace server {

class Guest {
public:
    // The account's player, or a new one: a newcomer grown to that level, or with Game::plainPlayer the plain one.
    Guest(Game& game, const std::string& account, const std::string& name, int level);
    void pass();
    void beat();  // once a frame too, for the heartbeat of a connection: without it a quiet server seems to be gone
    bool isDropped() const { return toServer_->state() != zr::Transport::State::Open; }  // by the server

    const std::string account;  // with which he logs in after he was dropped
    Player& player;

private:
    std::shared_ptr<zr::Transport> toServer_;
    double lastBeat_ = 0;
};

}

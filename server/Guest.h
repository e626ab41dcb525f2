#pragma once
// A player who is in the game without a login: for tests, and for looking at a screen.
//     server::Guest guest(standIn.game, "guest", "云游客", 35);
//     guest.pass();                                    // once a frame, after standIn.pass(): packets reach the client
// The guest replaces the client's connection until that client ends.

#include "platform/zr/Transport.h"
#include "server/Player.h"

namespace server {

class Guest {
public:
    // The account's player, or a new one at that level.
    Guest(Game& game, const std::string& account, const std::string& name, int level);
    void pass();
    // Sends heartbeats. Call it once a frame, too: without them, the client reconnects.
    void beat();
    bool isDropped() const { return toServer_->state() != zr::Transport::State::Open; }  // by the server

    const std::string account;  // for logging in after the server has dropped the guest
    Player& player;

private:
    std::shared_ptr<zr::Transport> toServer_;
    double lastBeat_ = 0;
};

}

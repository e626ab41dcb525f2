#pragma once
// The client's request that is being handled: game.unsaved<Request>().

#include "server/Player.h"

namespace server {

struct Request {
    const Player* player = nullptr;  // the sender
    PacketType type;

    // A packet that gives something must be ONCE, so that a second tap doesn't repeat it. One that costs something must
    // be one that SPENDS, so that the client never sends it by itself. Otherwise the client's developer gets an error.
    void mustBeOnce(const Player& doer) const {
        if (player != &doer || type.kind & (ONCE | FREQUENT | BEFORE_ENTER)) return;
        guarded(type.name, [] { fail("this packet brings something, and so has to be ONCE"); });
    }
    void mustSpend(const Player& doer) const {
        if (player != &doer || type.spends() || type.kind & (FREQUENT | BEFORE_ENTER)) return;
        guarded(type.name, [] { fail("this packet costs something, and so has to be one that SPENDS"); });
    }
};

}

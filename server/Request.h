#pragma once
// The client's request that is being handled: game.unsaved<Request>().

#include "server/Player.h"

namespace server {

struct Request {
    const Player* player = nullptr;
    PacketType type;

    // Log an error for the client's developer if the packet has a wrong kind. One that gives something must be ONCE:
    // a second tap doesn't repeat it. One that costs something must be SPENDS: the client never sends it by itself.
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

#pragma once
// What a player's client asks for at this moment: game.unsaved<Request>().

#include "server/Player.h"

namespace server {

struct Request {
    const Player* player = nullptr;  // who asks
    PacketType type;

    // What brings something must not do it again at a second tap, and what costs must be asked for. The client's
    // developer hears it if the packet doesn't say so.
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

#pragma once
// What a player's client asks for at this moment: game.unsaved<Request>().

#include "server/Player.h"

namespace server {

struct Request {
    const Player* player = nullptr;  // who asks
    PacketType type;

    // A second tap must not do it again, so its packet has to be ONCE. The client's developer hears it if it isn't.
    void mustBeOnce(const Player& doer) const {
        if (player != &doer || type.kind & (ONCE | FREQUENT | BEFORE_ENTER)) return;
        guarded(type.name, [] { fail("this packet costs or brings something, and so has to be ONCE"); });
    }
};

}

// What a client is told on its way in about things that this server has none of yet: nothing is closed.
// A feature that brings such a thing takes its answer from here into its server.cpp.

#include "protocol/NoticeProtocol.h"
#include "protocol/SystemProtocol.h"
#include "server/Game.h"

namespace server {

static void tellFirst(Player& player) { player.send(SC_CLOSED_ENTRY{R"({"block_id":[]})"}); }

static const Feature plainWorld("plainWorld", [](Game& game) { game.onEnter(tellFirst); });

}

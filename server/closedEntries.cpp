// A server may close parts of the game for everybody. This one closes none, and tells each client so.

#include "protocol/SystemProtocol.h"
#include "server/Game.h"

namespace server {

static void tellClosedEntries(Player& player) { player.send(SC_CLOSED_ENTRY{R"({"block_id":[]})"}); }

static const Feature closedEntries("closedEntries", [](Game& game) { game.onEnter(tellClosedEntries); });

}

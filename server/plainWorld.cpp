// What a client is told on its way in about things that this server has none of yet: nothing is closed, and there
// are no quests. A feature that brings such a thing takes its answer from here into its server.cpp.

#include "protocol/FuncOpenProtocol.h"
#include "protocol/NoticeProtocol.h"
#include "protocol/SystemProtocol.h"
#include "protocol/TaskProtocol.h"
#include "server/Game.h"

namespace server {

static void tellFirst(Player& player) { player.send(SC_CLOSED_ENTRY{R"({"block_id":[]})"}); }

static void onCSFunctionNotice(Player& player, const CS_FUNCTION_NOTICE&) { player.send(SC_FUNCTION_NOTICE{}); }
static void onCSTaskInfo(Player& player, const CS_TASK_INFO&) { player.send(SC_TASK_INFO{}); }

static const Feature plainWorld("plainWorld", [](Game& game) {
    game.onEnter(tellFirst);
    game.on(onCSFunctionNotice);
    game.on(onCSTaskInfo);
});

}

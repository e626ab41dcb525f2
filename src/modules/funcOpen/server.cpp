// Opens functions to newcomers, by the table function_open.

#include "config/FunctionOpenRow.h"
#include "core/utils/Tables.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "protocol/FuncOpenProtocol.h"
#include "server/Game.h"

namespace server {

constexpr int clientsOwnRow = 199;  // no server knows it

struct OpenFunctions {
    bool gated = false;     // false: all are open
    std::vector<int> open;  // in the order in which they came
    RECORD(gated, open)
};

bool isOpen(Player& player, SYSFUNCDEFINE function) {
    const OpenFunctions& record = player.get<OpenFunctions>();
    return !record.gated || std::ranges::count(record.open, int(function));
}

void openFunction(Player& player, SYSFUNCDEFINE function) {
    if (isOpen(player, function) || int(function) == clientsOwnRow) return;
    player.get<OpenFunctions>().open.push_back(function);
    player.send(SC_OPEN_FUNCTION{function});
}

void openFunctionsOfTask(Player& player, int taskId) {
    for (const FunctionOpenRow& row : conf::function_open().rows()) {
        if (row.open_task == taskId) openFunction(player, SYSFUNCDEFINE(row.id));
    }
}

static void sendOpenList(Player& player) {
    SC_FUNCTION_OPEN_LIST list;
    if (Tables::exists()) {
        for (const FunctionOpenRow& row : conf::function_open().rows()) {
            if (row.id != clientsOwnRow && isOpen(player, SYSFUNCDEFINE(row.id))) list.functionList.push_back(row.id);
        }
    }
    player.send(list);
}

static void onCSFunctionOpenlist(Player& player, const CS_FUNCTION_OPENLIST&) { sendOpenList(player); }

static const Feature funcOpen("funcOpen", [](Game& game) {
    game.onEnter(sendOpenList);  // after a reconnect, features ask what is open before an answer could arrive
    game.on(onCSFunctionOpenlist);
});

}

// Opens functions when their main quests begin, by the table function_open.

#include "config/FunctionOpenRow.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "protocol/FuncOpenProtocol.h"
#include "server/Deeds.h"

namespace server {

constexpr int clientsOwnRow = 199;  // also shows the download's button, and would keep it after the download

struct OpenFunctions {
    std::vector<int> open;  // in the order of their opening
    RECORD(open)

    void begin(Player& player) {
        for (const FunctionOpenRow& row : conf::function_open().rows()) {
            if (row.open_level <= player.data.level) open.push_back(row.id);
        }
    }
};

bool isOpen(Player& player, SYSFUNCDEFINE function) {
    return player.isTestPlayer() || contains(player.get<OpenFunctions>().open, int(function));
}

void openFunction(Player& player, SYSFUNCDEFINE function) {
    if (isOpen(player, function)) return;
    player.get<OpenFunctions>().open.push_back(function);
    player.send(SC_OPEN_FUNCTION{function});
    did(player, {Did::open, function});
}

void openFunctionsOfTask(Player& player, int taskId) {
    // Functions with a pop-up come last: the next function's button would show theirs before the pop-up.
    for (bool hasPopUp : {false, true}) {
        for (const FunctionOpenRow& row : conf::function_open().rows()) {
            if (row.open_task == taskId && (row.type == Announcement::popUp) == hasPopUp)
                openFunction(player, SYSFUNCDEFINE(row.id));
        }
    }
}

void sendOpenList(Player& player) {
    SC_FUNCTION_OPEN_LIST list;
    for (const FunctionOpenRow& row : conf::function_open().rows()) {
        if (row.id != clientsOwnRow && isOpen(player, SYSFUNCDEFINE(row.id))) list.functionList.push_back(row.id);
    }
    player.send(list);
}

void closeFunction(Player& player, SYSFUNCDEFINE function) {
    if (player.isTestPlayer() || !std::erase(player.get<OpenFunctions>().open, int(function))) return;
    sendOpenList(player);
}

static void onCSFunctionOpenlist(Player& player, const CS_FUNCTION_OPENLIST&) { sendOpenList(player); }

static const Feature funcOpen("funcOpen", [](Game& game) {
    // sent without a request: after a reconnect, an answer would come too late for the features
    game.onEnter(sendOpenList);
    game.onStartAtLevel([](Player& player, int) { player.get<OpenFunctions>(); });
    game.on(onCSFunctionOpenlist);
});

}

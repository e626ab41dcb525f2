// Tells a new player which of the previewed functions opens next.

#include "config/FunctionNoticeRow.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "protocol/FuncOpenProtocol.h"
#include "server/Deeds.h"

namespace server {

static void sendNextFunction(Player& player) {
    // The order of the rows is the order of the previews. With rows 4, 7 and 9, of which 4 and 9
    // are open, the player gets 7.
    for (const FunctionNoticeRow& row : conf::function_notice().rows()) {
        if (!isOpen(player, SYSFUNCDEFINE(row.id))) return player.send(SC_FUNCTION_NOTICE{row.id});
    }
    player.send(SC_FUNCTION_NOTICE{0});
}

static void onCSFunctionNotice(Player& player, const CS_FUNCTION_NOTICE&) { sendNextFunction(player); }

static void previewNextFunction(Player& player, const Deed& deed) {
    // Opening a function that has no row in the table can't change which one is next, so nothing
    // is sent.
    if (deed.what == Did::open && conf::function_notice().find(deed.target)) sendNextFunction(player);
}

static const Feature funcNotice("funcNotice", [](Game& game) {
    game.on(onCSFunctionNotice);
    game.onDeed(previewNextFunction);
});

}

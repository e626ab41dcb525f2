/*
 * Connects FuncOpenInfo to the network. Entering the game requests the list of open functions; the
 * server's packets update the info first and raise events afterwards, so that listeners already
 * read the new state. The UI manager also gets its check for open functions here.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/FuncOpenInfo.h"
#include "modules/master/Master.h"
#include "protocol/FuncOpenProtocol.h"

static void onEnterGameStart(const Event::EnterGameStart&) { network().sendMsg(CS_FUNCTION_OPENLIST{}); }

static void onSCFunctionOpenList(const SC_FUNCTION_OPEN_LIST& packet) {
    kept<FuncOpenInfo>().synOpenFuncList(packet.functionList);
    eventBus().dispatch(Event::NotifyNewFuncOpen{.changeType = FuncChange::add, .functionList = packet.functionList});
}

static void onSCOpenFunction(const SC_OPEN_FUNCTION& packet) {
    // newFuncOpen() raises the function's own events, so only the missed awards are left to
    // refresh.
    kept<FuncOpenInfo>().newFuncOpen(SYSFUNCDEFINE(packet.functionId));
    eventBus().dispatch(Event::ResFindBackNetworkDataRefresh{});
}

static const Feature funcOpen("funcOpen", [](Client& client) {
    client.hear(onEnterGameStart);
    client.on(onSCFunctionOpenList);
    client.on(onSCOpenFunction);
    client.uiManager.checkSysFuncOpen = [](int function) {
        return FuncOpen::checkSysFuncOpen(SYSFUNCDEFINE(function));
    };
});

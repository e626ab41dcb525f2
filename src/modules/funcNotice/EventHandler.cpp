/*
 * Connects the preview of the next function to the client: the piece on the main screen, the two
 * windows and the messages. The client asks for the next function on entering the game, and the
 * answer goes into the kept FuncNoticeInfo. If the id has changed, that raises the event on which
 * the main screen redraws its preview.
 */
#include "config/FuncOpenDefine.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/PopUps.h"
#include "modules/battleScene/Hud.h"
#include "modules/funcNotice/ui/FuncNoticUIManager.h"
#include "modules/funcNotice/ui/FunctionNoticeFinishUI.h"
#include "modules/funcNotice/ui/FunctionNoticeTipUI.h"
#include "modules/master/Master.h"
#include "protocol/FuncOpenProtocol.h"

static void onEnterGameStart(const Event::EnterGameStart&) { network().sendMsg(CS_FUNCTION_NOTICE{}); }

// This message also comes unasked, when a previewed function has opened. An id equal to the kept
// one raises no event.
static void onSCFunctionNotice(const SC_FUNCTION_NOTICE& next) {
    kept<FuncNoticeInfo>().updateFuncNotice(next.functionId);
}

static const Feature funcNotice("funcNotice", [](Client& client) {
    hud().addPiece<FuncNoticUIManager>();
    client.uiManager.add<FunctionNoticeFinishUI>(Screen::FunctionNoticeFinishUI,
                                                 {.foreground = Foreground::presentation,
                                                  .layout = "funcnotice/FuncNoticeFinishSkin",
                                                  .isFullScreen = true,
                                                  .isAnchored = true},
                                                 {.showId = MOUNT_HORSE});
    popUps().add(Screen::FunctionNoticeFinishUI, {.turn = Turn::announcement, .max = Foreground::window});
    client.uiManager.add<FunctionNoticeTipUI>(Screen::FunctionNoticeTipUI, {.layout = "funcnotice/FuncNoticeTipSkin"},
                                              0, MOUNT_HORSE);
    client.hear(onEnterGameStart);
    client.on(onSCFunctionNotice);
});

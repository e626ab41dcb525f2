/*
 * Turns a newly opened function into an entry of the pop-up queue and, when its turn comes, into
 * what the type in its config row asks for. onFuncOpenNotify only queues; execFuncOpen runs later
 * and looks the row up again by its id.
 */
#include "config/FunctionOpenRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/scene/MainScene.h"
#include "core/ui/PopUps.h"
#include "modules/battleScene/Hud.h"
#include "modules/funcNotice/FuncNotice.h"
#include "modules/funcNotice/ui/FuncOpenUI.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/guide/GuideInterface.h"
#include "modules/master/Master.h"
#include "modules/power/Power.h"

// Announces new functions. Meanwhile the main quest waits. Each announcement starts a guide, or lets the quest
// continue.

static constexpr float powerDelay = 0.1f;

static void announceByPopUp(const FunctionOpenRow& row) {
    bool isMainBtn = row.btn_id != 0;
    // The look comes from the button id if the function has a main button, otherwise from the
    // function's own id.
    const BtnInfo* look = isMainBtn ? FuncOpenDefine::btnInfo(FUNCBTNDEFINE(row.btn_id))
                                    : FuncOpenDefine::otherBtnInfo(SYSFUNCDEFINE(row.id));
    bool isButtonMissing = isMainBtn && !hud().buttons.contains(FUNCBTNDEFINE(row.btn_id));
    // Without a look there is nothing to show, and without the button the icon has no place to fly
    // to. The quest must be released here, as no pop-up will do it on closing.
    if (!look || isButtonMissing) return GuideInterface::continueRunTask();
    // Runs when the pop-up closes. It holds the row by reference, so the row must be one of the
    // config table and not a local copy.
    auto flyToButton = [&row, look, isMainBtn] {
        eventBus().dispatch(Event::OpenFuncNotify{*look, row.guide_id, isMainBtn});
        if (!isMainBtn) GuideInterface::continueRunTask();  // guides start at main buttons only
    };
    uiManager().openUI(Screen::FuncOpenUI, {look, isMainBtn, flyToButton, row.use});
}

static void announceByPresentation(const FunctionOpenRow& row) {
    auto startGuide = [&row] {
        bool isPowerChangeKept = !Power::checkPowerUIAutoOpen();
        // The guide starts at once; the power change appears 0.1 s later, beside it.
        if (isPowerChangeKept) mainScene().delayCall([] { Power::showFightUpdate(); }, powerDelay);
        GuideInterface::doGuide(nullptr, row.guide_id);
    };
    FuncNotice::openFunctionNoticeFinishUI({.showId = row.show_id, .callback = startGuide});
}

static void execFuncOpen(SYSFUNCDEFINE function) {
    const FunctionOpenRow* row = conf::function_open().find(function);
    // An id without a row counts as none and ends in the default branch, so the other branches can
    // use row freely.
    switch (row ? row->type : Announcement::none) {
    case Announcement::guide: return GuideInterface::doGuide(nullptr, row->guide_id);
    case Announcement::popUp: return announceByPopUp(*row);
    case Announcement::show: return announceByPresentation(*row);
    default: return GuideInterface::continueRunTask();
    }
}

void FuncNotice::onFuncOpenNotify(SYSFUNCDEFINE function) {
    const FunctionOpenRow* row = conf::function_open().find(function);
    // The turn has to be known now, while the announcement itself waits. An id without a row
    // queues as an announcement and then merely lets the quest go on.
    popUps().add({.turn = row && row->type == Announcement::guide ? Turn::guide : Turn::announcement,
                  .show = [function] { execFuncOpen(function); }});
}

static const Feature announcements("announcements", [](Client& client) {
    client.uiManager.add<FuncOpenUI>(
        Screen::FuncOpenUI,
        {.foreground = Foreground::presentation,
         .layout = "funcopen/FuncOpenSkin",
         .isFullScreen = true,
         .isAnchored = true},
        {.btnInfoCnf = FuncOpenDefine::btnInfo(FUNCBTNDEFINE::FORGE), .use = "装备越敲越硬"});
    popUps().add(Screen::FuncOpenUI, Turn::announcement);
});

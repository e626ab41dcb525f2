#include "core/Client.h"
#include "core/Feature.h"
#include "modules/battleScene/Hud.h"
#include "modules/festivalActivity/FestivalTabs.h"
#include "modules/festivalActivity/ui/FestivalUI.h"
#include "modules/funcOpen/FuncOpen.h"

static const Feature festivalActivity("festivalActivity", [](Client& client) {
    client.uiManager.add<FestivalUI>(Screen::FestivalUI, {.layout = "festivalActivity/FestivalActivityUISkin"}, "");
    for (FUNCBTNDEFINE button : {FUNCBTNDEFINE::FESTIVALACTIVITY, FUNCBTNDEFINE::FESTIVALACTIVITY2}) {
        hud().addButton(button, {.open = [] { FestivalActivity::openFestivalUI(); }});
        hud().addBadge(button, FestivalTabs::badge);
    }
    funcConditions().showWhile(FUNCBTNDEFINE::FESTIVALACTIVITY2, [] { return festivals().checkHaveRunningActivity(); });
});

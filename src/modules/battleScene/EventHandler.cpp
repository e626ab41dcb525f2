#include "core/Client.h"
#include "core/Feature.h"
#include "modules/battleScene/ui/BattleUI.h"

static const Feature battleScene("battleScene", [](Client& client) {
    client.uiManager.add<BattleUI>(
        Screen::BattleUI, {.isAnchored = true, .isPlayAudio = false, .zOrder = -1, .canNotCloseByKeyEsc = true});
});

#include "core/Client.h"
#include "core/Feature.h"
#include "modules/dup/ui/DupCDUI.h"

static const Feature dungeons("dup", [](Client& client) {
    client.uiManager.add<DupCDUI>(Screen::DupCDUI, {.isPlayAudio = false}, {.langId = 71031, .seconds = 10});
});

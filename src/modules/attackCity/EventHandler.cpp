#include "core/Client.h"
#include "core/Feature.h"
#include "modules/attackCity/ExitCountdown.h"
#include "modules/attackCity/ui/AttackCityCDUI.h"

static const Feature attackCity("attackCity", [](Client& client) {
    client.uiManager.add<AttackCityCDUI>(Screen::AttackCityCDUI, {.isPlayAudio = false, .canNotCloseByKeyEsc = true});
});

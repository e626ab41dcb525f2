#include "core/Client.h"
#include "core/Feature.h"
#include "modules/gm/Gm.h"
#include "modules/gm/ui/GMUI.h"
#include "protocol/GmProtocol.h"

struct GmInfo {
    int gm = 0;
};

bool isGmOpen() { return moduleInfo<GmInfo>().gm == 1; }

static void onSCGmRight(const SC_GM_RIGHT& right) {
    moduleInfo<GmInfo>().gm = right.gm;
    eventBus().dispatch(Event::GmRightUpdate{});
}

static const Feature gm("gm", [](Client& client) {
    client.on(onSCGmRight);
    client.uiManager.add<GMUI>(Screen::GMUI, {.layout = "master/GMUISkin"});
});

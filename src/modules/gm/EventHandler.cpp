/*
 * Shows a button for the command panel while the player has the right to use it. The server's
 * SC_GM_RIGHT is stored in GmInfo, then an event makes the button read it again through
 * isGmOpen(). The feature at the end registers the button, the packet handler and the panel's
 * screen.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Button.h"
#include "modules/battleScene/Hud.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "modules/gm/Gm.h"
#include "modules/gm/ui/GMUI.h"
#include "protocol/GmProtocol.h"

struct GmInfo : NewAtLogin {
    int gm = 0;
};

bool isGmOpen() { return kept<GmInfo>().gm == 1; }

// Stores the right before dispatching: listeners such as GmButton::refresh read it back at once
// and would otherwise see the old value.
static void onSCGmRight(const SC_GM_RIGHT& right) {
    kept<GmInfo>().gm = right.gm;
    eventBus().dispatch(Event::GmRightUpdate{});
}

namespace {

class GmButton : public HudPiece {
public:
    void build() override {
        makeHudButton(*gmbtn, [] { uiManager().openUI(Screen::GMUI); });
        listen<Event::GmRightUpdate>(&GmButton::refresh);
    }
    void refresh() override { gmbtn->setVisible(isGmOpen()); }

private:
    Child<Button> gmbtn{this, "bottomleft/gmbtn"};
};

}

static const Feature gm("gm", [](Client& client) {
    hud().addPiece<GmButton>();
    client.on(onSCGmRight);
    client.uiManager.add<GMUI>(Screen::GMUI, {.layout = "master/GMUISkin"});
});

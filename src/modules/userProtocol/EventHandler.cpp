/*
 * Stores on the device whether the player has agreed to the terms, and registers the screen that
 * asks. That screen can't be dismissed with Esc, so the key offers no way round the question.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "modules/userProtocol/UserProtocol.h"
#include "modules/userProtocol/ui/UserProtocolUI.h"
#include "platform/engine/Store.h"

static constexpr const char* consentKey = "already_show_koreaprotocol";

bool UserProtocol::needsConsent() { return config().ShowSdkProtocol && !store().getBool(consentKey); }
void UserProtocol::openUI(Call<void()> finishCallback) { uiManager().openUI(Screen::UserProtocolUI, finishCallback); }

void UserProtocol::agreeProtocol() {
    store().setBool(consentKey, true);
    // Written out at once, so that the answer isn't lost if the client ends soon afterwards.
    store().flush();
}

static const Feature userProtocol("userProtocol", [](Client& client) {
    client.uiManager.add<UserProtocolUI>(
        Screen::UserProtocolUI,
        {.foreground = Foreground::presentation, .isFullScreen = true, .canNotCloseByKeyEsc = true}, {});
});

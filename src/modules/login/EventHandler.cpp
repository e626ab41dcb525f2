// The screens before the world. The web services open them, and show messages, through WebHooks.

#include "core/Client.h"
#include "core/Feature.h"
#include "core/dialogs/TipsUI.h"
#include "core/scene/MainScene.h"
#include "core/ui/PopUps.h"
#include "core/utils/ColorText.h"
#include "modules/login/Login.h"
#include "modules/login/Screens.h"
#include "modules/login/ui/AccountLoginUI.h"
#include "modules/login/ui/CreatePlayerUI.h"
#include "modules/login/ui/LoadingUI.h"
#include "modules/login/ui/LoginUI.h"
#include "modules/login/ui/ServerUI.h"
#include "modules/login/ui/UpdateUI.h"
#include "modules/master/Master.h"
#include "modules/sdk/WebLogic.h"
#include "modules/settings/Settings.h"

// The return to the login comes first. The request to switch waits 0.01 seconds on the main scene,
// so it runs after this handler has returned.
static void onSwitchAccount(const Event::SwitchAccount&) {
    constexpr float nextMoment = 0.01f;
    Login::backLogin();
    performWithDelay(mainScene(), Login::requestSwitch, nextMoment);
}

static const Feature screens("login", [](Client& client) {
    client.hear(onSwitchAccount);
    constexpr ScreenEntry whole{.foreground = Foreground::presentation,
                                .isFullScreen = true,
                                .isPlayAudio = false,
                                .canNotCloseByKeyEsc = true};
    client.uiManager.add<LoginUI>(Screen::LoginUI, whole, TitleVisit::again);
    client.uiManager.add<AccountLoginUI>(Screen::AccountLoginUI,
                                         {.foreground = Foreground::presentation, .canNotCloseByKeyEsc = true});
    client.uiManager.add<ServerUI>(Screen::ServerUI, {});
    client.uiManager.add<CreatePlayerUI>(Screen::CreatePlayerUI,
                                         {.isFullScreen = true, .isPlayAudio = false, .canNotCloseByKeyEsc = true});
    // A copy, so the z-order set here leaves the entry of the login screen as it was.
    ScreenEntry loading = whole;
    loading.zOrder = 800;
    client.uiManager.add<LoadingUI>(Screen::LoadingUI, loading, Loading{});
    popUps().addToFights(Screen::LoadingUI);
    // Set after LoadingUI has been added, so only UpdateUI is registered with this layout name.
    loading.layout = "login/LoadingUISkin";
    client.uiManager.add<UpdateUI>(Screen::UpdateUI, loading, {.isSample = true});

    WebHooks& hooks = webLogic().hooks;
    hooks.showTopTipsOnlyConfirm = [](const std::string& text, Call<void()> again) {
        showTopTipsOnlyConfirm(uiManager().scope(), text, again);
    };
    // The text comes from a web service and is escaped, so characters in it that look like markup
    // are shown as they are.
    hooks.showCenterMsg = [](const std::string& text) { commonUI().showCenterMsg(escapeMarkup(text)); };
    hooks.showWaiting = [](bool on) {
        // Adding and removing must use the same key, or the waiting sign for a request would stay.
        if (on) waitting().add("http", {.delay = LOGIN_WAIT_SHIW_TIME, .timeout = 0});
        else waitting().remove("http");
    };
    hooks.startLogin = Login::requestLogin;
    hooks.backLogin = [] {
        // Several failed requests may ask for this. With the login screen already open there is
        // nothing to go back from.
        if (!uiManager().isUIOpened(Screen::LoginUI)) Login::backLogin();
    };
    hooks.onRequestLogin = Login::onRequestLogin;
});

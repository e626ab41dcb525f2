/*
 * Connects the settings to the client. A static Feature holds the function that registers the
 * packet handlers, the listener for a restored connection and the screens. Server switches and
 * reconnects are passed straight on to SettingsLogic, while the answer to a player's feedback is
 * dealt with here.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/net/WindowRequests.h"
#include "modules/settings/Settings.h"
#include "modules/settings/SettingsLogic.h"
#include "modules/settings/ui/AvatarSettingsUI.h"
#include "modules/settings/ui/FeedBackUI.h"
#include "modules/settings/ui/HookSettingsUI.h"
#include "modules/settings/ui/PkmodeSettingsUI.h"
#include "modules/settings/ui/PushSettingsUI.h"
#include "modules/settings/ui/SettingsUI.h"
#include "protocol/NoticeProtocol.h"

static void onSCPlayerSetting(const SC_PLAYER_SETTING& packet) { SettingsLogic::takeServerSettings(packet); }

static void onConnectionIsBack(const Event::ConnectionIsBack&) { SettingsLogic::repeatChoices(); }

static void onSCAdviceFeedback(const SC_ADVICE_FEEDBACK& answer) {
    constexpr int textThanks = 80003;
    // After a refusal the window stays open, and no thanks are given.
    if (answer.result != Refused::no) return;
    // The player may have closed the window before the answer came; the thanks are given either
    // way.
    if (uiManager().isUIOpened(Screen::FeedBackUI)) uiManager().closeUI(Screen::FeedBackUI);
    say(textThanks);
}

static const Feature settings("settings", [](Client& client) {
    client.on(onSCPlayerSetting);
    client.on(onSCAdviceFeedback);
    client.hear(onConnectionIsBack);
    client.uiManager.add<SettingsUI>(Screen::SettingsUI, {}, "settings");
    client.uiManager.add<HookSettingsUI>(Screen::HookSettingsUI,
                                         {.layout = "settings/HookSettingsWindowSkin", .isUnused = true});
    client.uiManager.add<AvatarSettingsUI>(Screen::AvatarSettingsUI, {});
    client.uiManager.add<PkmodeSettingsUI>(Screen::PkmodeSettingsUI, {.foreground = Foreground::presentation});
    client.uiManager.add<PushSettingsUI>(Screen::PushSettingsUI, {.isUnused = true});
    client.uiManager.add<FeedBackUI>(Screen::FeedBackUI, {.needCache = true});
});

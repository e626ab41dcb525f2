#include "core/Client.h"
#include "core/Feature.h"
#include "modules/settings/Settings.h"
#include "modules/settings/ui/AvatarSettingsUI.h"
#include "modules/settings/ui/FeedBackUI.h"
#include "modules/settings/ui/HookSettingsUI.h"
#include "modules/settings/ui/PkmodeSettingsUI.h"
#include "modules/settings/ui/PushSettingsUI.h"
#include "modules/settings/ui/SettingsUI.h"
#include "protocol/NoticeProtocol.h"

static void onSCPlayerSetting(const SC_PLAYER_SETTING& packet) {
    for (const SettingValue& setting : packet.list) {
        if (setting.key < 1 || setting.key > std::ssize(SynServerSettingData)) continue;
        kept<SettingsInfo>().setSysServerSettings(SynServerSettingData[setting.key - 1], setting.value > 0);
    }
}

static void onSCAdviceFeedback(const SC_ADVICE_FEEDBACK& answer) {
    constexpr int textThanks = 80003;
    if (answer.result != 0) return;
    if (uiManager().isUIOpened(Screen::FeedBackUI)) uiManager().closeUI(Screen::FeedBackUI);
    say(textThanks);
}

static const Feature settings("settings", [](Client& client) {
    client.on(onSCPlayerSetting);
    client.on(onSCAdviceFeedback);
    client.uiManager.add<SettingsUI>(Screen::SettingsUI, {}, "settings");
    client.uiManager.add<HookSettingsUI>(Screen::HookSettingsUI,
                                         {.layout = "settings/HookSettingsWindowSkin", .isUnused = true});
    client.uiManager.add<AvatarSettingsUI>(Screen::AvatarSettingsUI, {});
    client.uiManager.add<PkmodeSettingsUI>(Screen::PkmodeSettingsUI, {.foreground = Foreground::show});
    client.uiManager.add<PushSettingsUI>(Screen::PushSettingsUI, {.isUnused = true});
    client.uiManager.add<FeedBackUI>(Screen::FeedBackUI, {.needCache = true});
});

#include "core/Client.h"
#include "core/Feature.h"
#include "modules/battleScene/Hud.h"
#include "modules/settings/Settings.h"
#include "modules/settings/ui/AvatarSettingsUI.h"
#include "modules/settings/ui/FeedBackUI.h"
#include "modules/settings/ui/HookSettingsUI.h"
#include "modules/settings/ui/PkmodeSettingsUI.h"
#include "modules/settings/ui/PushSettingsUI.h"
#include "modules/settings/ui/SettingsUI.h"
#include "qkgame/WorldNeeds.h"

static HookSettings hookSettings() {
    HookSettings chosen{.useXpSkill = Settings::isOn(SETTINGS_ID_HOOK_XINFA),
                        .reliveAtHome = Settings::isOn(SETTINGS_ID_HOOK_HOME)};
    std::ranges::transform(SETTINGS_ID_HOOK_SKILL, chosen.skills.begin(), Settings::isOn);
    return chosen;
}

static const Feature settings("settings", [](Client& client) {
    client.uiManager.add<SettingsUI>(Screen::SettingsUI, {}, "settings");
    client.uiManager.add<HookSettingsUI>(Screen::HookSettingsUI, {.layout = "settings/HookSettingsWindowSkin"});
    client.uiManager.add<AvatarSettingsUI>(Screen::AvatarSettingsUI, {});
    client.uiManager.add<PkmodeSettingsUI>(Screen::PkmodeSettingsUI, {.foreground = Foreground::show});
    client.uiManager.add<PushSettingsUI>(Screen::PushSettingsUI, {});
    client.uiManager.add<FeedBackUI>(Screen::FeedBackUI, {.needCache = true});
    worldNeeds().hookSettings = hookSettings;
    hud().addButton(FUNCBTNDEFINE::FEEDBACK, {.open = Settings::openFeedBackUI});
});

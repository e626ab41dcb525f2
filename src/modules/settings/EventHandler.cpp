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

static const Feature settings("settings", [](Client& client) {
    client.uiManager.add<SettingsUI>(Screen::SettingsUI, {}, "settings");
    client.uiManager.add<HookSettingsUI>(Screen::HookSettingsUI, {.layout = "settings/HookSettingsWindowSkin"});
    client.uiManager.add<AvatarSettingsUI>(Screen::AvatarSettingsUI, {});
    client.uiManager.add<PkmodeSettingsUI>(Screen::PkmodeSettingsUI, {});
    client.uiManager.add<PushSettingsUI>(Screen::PushSettingsUI, {});
    client.uiManager.add<FeedBackUI>(Screen::FeedBackUI, {.needCache = true});
    hud().addButton(FUNCBTNDEFINE::FEEDBACK, {.open = Settings::openFeedBackUI});
});

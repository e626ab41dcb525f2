// What the world asks of the player's record and his settings, which lie below it.

#include "core/Client.h"
#include "core/Feature.h"
#include "modules/master/Master.h"
#include "modules/settings/Settings.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/WorldNeeds.h"
#include "qkgame/view/render/Viewer.h"

static HookSettings hookSettings() {
    HookSettings chosen{.useXpSkill = Settings::isOn(SETTINGS_ID_HOOK_XINFA),
                        .reliveAtHome = Settings::isOn(SETTINGS_ID_HOOK_HOME)};
    // The flags keep the order of the ids: skills[0] belongs to the first id in
    // SETTINGS_ID_HOOK_SKILL. The array needs room for each id, as transform doesn't check.
    std::ranges::transform(SETTINGS_ID_HOOK_SKILL, chosen.skills.begin(), Settings::isOn);
    return chosen;
}

static void onSettingsUpdate(const Event::SettingsUpdate& change) {
    // A setting for auto-fight needs an id with this prefix, or its change isn't passed on.
    if (change.settingsId.starts_with("hook")) eventBus().dispatch(Event::OnHookSettingChange{});
}

static const Feature playersSide("playersSide", [](Client& client) {
    client.hear(onSettingsUpdate);
    // These functions read the record at each call, so a change of map or guild shows without an
    // update here.
    viewer().mapId = [] { return int(master().attributes().mapId); };
    viewer().sex = [] { return int(master().attributes().sex); };
    viewer().hasGuild = [] { return master().attributes().guildId != GuildId::None; };
    viewer().masksEffects = [] { return Settings::isOn(SETTINGS_ID_MASK_EFFECT); };
    worldNeeds().hookSettings = hookSettings;
});

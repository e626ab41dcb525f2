// The world is drawn from the player's side: his camp, his faction and his settings.

#include "core/Feature.h"
#include "modules/master/Master.h"
#include "modules/settings/Settings.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/view/render/Viewer.h"

static const Feature asViewer("viewer", [](Client&) {
    viewer().mapId = [] { return int(master().attributes().mapId); };
    viewer().sex = [] { return int(master().attributes().sex); };
    viewer().hasGuild = [] { return master().attributes().guildId != GuildId::None; };
    viewer().masksEffects = [] { return moduleInfo<SettingsInfo>().getSettingsInfo(SETTINGS_ID_MASK_EFFECT); };
});

// The world is drawn from the player's side: his map, his camp and his faction.

#include "core/Feature.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/view/render/Viewer.h"

static const Feature asViewer("viewer", [](Client&) {
    viewer().mapId = [] { return int(master().attributes().mapId); };
    viewer().sex = [] { return int(master().attributes().sex); };
    viewer().hasGuild = [] { return master().attributes().guildId != GuildId::None; };
});

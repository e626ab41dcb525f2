#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Helpers.h"
#include "modules/funcOpen/FuncOpenDefine.h"
#include "modules/guild/Guild.h"

// Least answer: there is no window yet, and the buttons that ask for it say so.
static void onGuildPanelOpen(const Event::GuildPanelOpen&) { say(LANG_FUNC_NOT_OPEN); }

static const Feature guild("guild", [](Client& client) { client.hear(onGuildPanelOpen); });

#pragma once
// Told at most twice a second, with all that has changed of the main player's record since the last time:
//     if (update.changed(&PlayerData::level)) ... update.before.level

#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

#include <map>
#include <variant>

using AttrValue = std::variant<std::int64_t, std::string>;
using AttrValues = std::map<AttrKey, AttrValue>;

namespace Event {
struct PlayerDataUpdate {  // an empty one makes everybody look again
    AttrValues data;       // the last value of each key that came, changed or not, with a field or not
    AttrValues preData;    // of each field that changed, even there and back, the value before
    ::PlayerData before;   // the record with those values

    bool changed(auto field) const { return preData.contains(keyOf(field)); }
};

// The whole record has come.
struct PlayerData {
    const ::PlayerData& data;
};
// Experience without a bonus.
struct RefreshPlayerExp {
    std::int64_t gain;
    int source;
};
// The main screen is to say "经验 +120", and to run its bar on, through so many new levels.
struct ShowAddExpText {
    std::string text;
};
struct UpdateExpAction {
    int levels;
};

struct PlayerVipExpUpdate {};    // he has recharged
struct MainPlayerDeadNotice {};  // told by the world: he has no life left
struct PlayerDead {};
struct HeroRelive {};
}

// A value that came in a packet of a feature's own: it counts, and is told, like those of the record.
void updatePlayerData(AttrKey key, const AttrValue& value);
void pushDataCache();  // tells it now

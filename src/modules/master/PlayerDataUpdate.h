#pragma once
// Sent each half second, or at once by pushDataCache(), with all changes of the main player's record since the last:
//     if (update.changed(&PlayerData::level)) ... update.before.level

#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

#include <map>
#include <variant>

using AttrValue = std::variant<std::int64_t, std::string>;
using AttrValues = std::map<AttrKey, AttrValue>;

namespace Event {
struct PlayerDataUpdate {  // empty: the power pop-up may show the gain that it holds back
    AttrValues data;       // the last value of each key, even if it hasn't changed or belongs to no field
    AttrValues preData;    // the previous value of each changed field, even if it has changed back
    ::PlayerData before;   // the record with the previous values

    bool changed(auto field) const { return preData.contains(keyOf(field)); }
};

// The whole record has arrived.
struct PlayerData {
    const ::PlayerData& data;
};
// The player has gained experience. Not sent for gains with a bonus.
struct RefreshPlayerExp {
    std::int64_t gain;
    int source;
};
struct ShowAddExpText {  // on the main screen
    std::string text;    // "经验 +120"
};
struct UpdateExpAction {  // moves the experience bar
    int levels;           // gained
};

struct PlayerVipExpUpdate {};    // the player has recharged
struct MainPlayerDeadNotice {};  // from the world: the player has no life left
struct PlayerDead {};            // may come twice
struct HeroRelive {};
}

// Sets a value from a feature's own packet. Listeners are notified as for values of the server's record.
void updatePlayerData(AttrKey key, const AttrValue& value);
void pushDataCache();  // notifies the listeners now

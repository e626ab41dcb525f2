#pragma once
// The siege on the stand-in.

#include "modules/guild/GuildServer.h"
#include "protocol/AttackCityProtocol.h"

namespace server {

struct SiegePost {
    PlayerId id{};  // None: the post is free
    std::int64_t appointTime = 0;
    RECORD(id, appointTime)
};
struct SiegeCall {  // one guild asks another for help
    std::int64_t id = 0;
    GuildId from{}, to{};
    AttackCityDefine::InviteType type{};
    RECORD(id, from, to, type)
};

struct City {
    GuildId holder{}, helper{}, attacker{};
    std::vector<GuildId> allies;  // they help the attacker; `helper` helps the holder
    SiegePost castellan, general, adviser;
    std::vector<SiegeCall> calls;
    std::int64_t lastCall = 0;  // the id of the latest call
    int carLevel = 1, towerLevel = 1;
    void begin(Game&);
    RECORD(holder, helper, attacker, allies, castellan, general, adviser, calls, lastCall, carLevel, towerLevel)

    AttackCityDefine::Side sideOf(GuildId) const;
};

City& cityOf(Game&);  // guilds that no longer exist are removed first
AttackCityDefine::Side sideOf(const Player&);
bool isSiegeDue(Game&);  // the siege's hours have begun, a guild attacks, and nothing is decided yet
void openSiege(Game&);   // if no guild has applied, a guild led by a bot attacks
void decideSiege(Game&, bool isTaken);
void tellSides(Game&);
SC_ATTACK_CITY_INFO sidesFor(Player&);
bool isSiegeMaster(const Player&, AttackCityDefine::Side);  // the master of the guild that leads this side
constexpr int textTakesNoPart = 50106005;
void refuseSiege(Player&, int text);

void addSiegeBattle(Game&);
std::int64_t siegeEnd(Game&);  // when the current battle ends; 0: there is none

}

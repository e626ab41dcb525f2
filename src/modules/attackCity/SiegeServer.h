#pragma once
// Who holds the city on the stand-in, who wants it, and the battle between them. For the siege's own server files.

#include "modules/guild/GuildServer.h"
#include "protocol/AttackCityProtocol.h"

namespace server {

struct SiegePost {
    PlayerId id{};  // None: nobody has it
    std::int64_t appointTime = 0;
    RECORD(id, appointTime)
};
struct SiegeCall {  // a guild asks another one for help
    std::int64_t id = 0;
    GuildId from{}, to{};
    AttackCityDefine::InviteType type{};
    RECORD(id, from, to, type)
};

struct City {
    GuildId holder{}, helper{}, attacker{};
    std::vector<GuildId> allies;  // who help the attacker
    SiegePost castellan, general, adviser;
    std::vector<SiegeCall> calls;
    std::int64_t lastCall = 0;
    int carLevel = 1, towerLevel = 1;
    void begin(Game&);
    RECORD(holder, helper, attacker, allies, castellan, general, adviser, calls, lastCall, carLevel, towerLevel)

    AttackCityDefine::Side sideOf(GuildId) const;
};

City& cityOf(Game&);  // with no guild in it that has given up
AttackCityDefine::Side sideOf(const Player&);
bool isSiegeDue(Game&);  // it is open, somebody attacks, and nobody has fought for it yet
void openSiege(Game&);   // if nobody has applied, a guild of bots attacks
void decideSiege(Game&, bool isTaken);
void tellSides(Game&);  // to all who are online
SC_ATTACK_CITY_INFO sidesFor(Player&);
bool isSiegeMaster(const Player&, AttackCityDefine::Side);  // of the guild that this side is about
constexpr int textTakesNoPart = 50106005;
void refuseSiege(Player&, int text);

void addSiegeBattle(Game&);
std::int64_t siegeEnd(Game&);  // of a battle that has begun; 0: there is none

}

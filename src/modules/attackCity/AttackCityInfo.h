#pragma once
// What the client knows of the siege: moduleInfo<AttackCityInfo>(). Only the handlers of its packets write it.

#include "core/Kept.h"
#include "core/utils/Clock.h"
#include "modules/attackCity/AttackCityDefine.h"
#include "modules/guild/GuildInfo.h"

#include <map>
#include <optional>

class AttackCityInfo {
public:
    using Side = AttackCityDefine::Side;
    using Job = AttackCityDefine::Job;

    void reset();  // a new connection: what is kept of a battle stays

    // ---- the sides, in the server's order
    std::map<Side, std::vector<SiegeGuild>> guildList;  // only those that have a guild
    std::map<Job, SiegeDefender> defenderList;
    std::int64_t holdTime = 0, attTime = 0;
    int dailyAwardGeted = 0;
    void setSides(const std::vector<SiegeGuild>& guilds, const std::vector<SiegeDefender>& defenders);

    Side getMyCamp() const;  // of the player's guild
    const SiegeGuild* first(Side side) const;
    bool checkHaveAttacker() const { return first(Side::ATTACK); }
    std::string getHoldGuildName() const;  // empty: nobody holds the city
    const SiegeDefender* getDefender(Job job) const;
    bool checkInAttackTime() const;
    ServerTime getEndTime() const;
    std::vector<GuildId> getAttackCityRelateGuildList() const;  // empty unless the siege is announced or open

    // ---- what the player may do
    bool checkCanDefendLeague() const;
    bool checkCanAttackLeague() const;
    bool checkCanAppoint(Job job) const;
    bool checkHaveDailyAward() const;
    GuildInfo::Members getCanAppointMemberList() const;

    // ---- guilds that want the player's to help
    std::vector<SiegeInvitation> inviteList;
    void addInvite(const SiegeInvitation& invitation);
    void delInvite(std::int64_t id);
    const SiegeInvitation* getApply(AttackCityDefine::InviteType type) const;  // the first; nullptr: there is none

    // ---- the battle
    bool boShiftShape = false;                   // he drives a chariot
    std::optional<SiegeTrace> traceMyInfoCache;  // until he enters the next one
    std::optional<SC_ATTACK_CITY_TRACE_MONSTER_INFO> traceMonsterInfoCache;
    bool boDirty = false;                         // the panel hasn't shown that target yet
    Side enterCityWarCamp{};                      // his side when he came; the result's window ends it
    std::optional<SC_ATTACK_CITY_RESULT> result;  // shown once he has left
    void clearTraceInfo();

    // Of the whole run.
    bool wasTold = false;       // the server has told of the siege
    bool isFirstTarget = true;  // of the battle: it shows at once, and the others with the panel's second
};

inline AttackCityInfo& attackCityInfo() { return moduleInfo<AttackCityInfo>(); }

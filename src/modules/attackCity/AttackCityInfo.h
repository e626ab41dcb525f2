#pragma once

#include "core/Kept.h"
#include "core/utils/Clock.h"
#include "modules/attackCity/AttackCityDefine.h"
#include "modules/guild/GuildInfo.h"

#include <map>
#include <optional>

class AttackCityInfo : public NewAtLogin {
public:
    using Side = AttackCityDefine::Side;
    using Job = AttackCityDefine::Job;

    void reset();  // called for a new connection; keeps the battle's target, score and result

    // ---- the sides, and their guilds in the server's order
    std::map<Side, std::vector<SiegeGuild>> guildList;  // only sides with a guild
    std::map<Job, SiegeDefender> defenderList;
    std::int64_t holdTime = 0, attTime = 0;  // when the city may be lost; when the battle begins
    int dailyAwardGeted = 0;
    void setSides(const std::vector<SiegeGuild>& guilds, const std::vector<SiegeDefender>& defenders);

    Side getMyCamp() const;  // the side of the player's guild
    const SiegeGuild* firstGuild(Side side) const;
    bool checkHaveAttacker() const { return firstGuild(Side::ATTACK); }
    std::string getHoldGuildName() const;  // empty: none
    const SiegeDefender* getDefender(Job job) const;
    bool checkInAttackTime() const;
    ServerTime getEndTime() const;
    std::vector<GuildId> getAttackCityRelateGuildList() const;  // empty unless the siege is announced or running

    // ---- what the player may do
    bool checkCanDefendLeague() const;  // invite a guild to help
    bool checkCanAttackLeague() const;  // the same, for the attackers
    bool checkCanAppoint(Job job) const;
    bool checkHaveDailyAward() const;
    GuildInfo::Members getCanAppointMemberList() const;

    // ---- invitations from other guilds
    std::vector<SiegeInvitation> inviteList;
    void addInvite(const SiegeInvitation& invitation);
    void delInvite(std::int64_t id);
    const SiegeInvitation* getApply(AttackCityDefine::InviteType type) const;  // the first of the type

    // ---- the battle
    bool boShiftShape = false;                   // the player is in a chariot
    std::optional<SiegeTrace> traceMyInfoCache;  // kept until the player enters the next battle
    std::optional<SC_ATTACK_CITY_TRACE_MONSTER_INFO> traceMonsterInfoCache;
    bool boDirty = false;     // the panel hasn't shown traceMonsterInfoCache yet
    Side enterCityWarCamp{};  // the player's side in the current battle; reset when the result window closes
    std::optional<SC_ATTACK_CITY_RESULT> result;  // shown after the player has left the battle
    void clearTraceInfo();

    bool hasSiegeData = false;  // received since the player left the title screen
    bool isFirstTarget = true;  // the battle's first target is shown at once, later ones with the panel's next update
};

inline AttackCityInfo& attackCityInfo() { return kept<AttackCityInfo>(); }

/*
 * Holds what the server last sent about the siege and answers questions from it: which side the
 * player's guild is on, whether the battle is running and what the player may do. The side is
 * never stored by these queries: getMyCamp searches guildList on each call, and the permission
 * checks build on it, so a new setSides takes effect at once.
 */
#include "modules/attackCity/AttackCityInfo.h"

#include "modules/attackCity/AttackCity.h"
#include "modules/master/Master.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/playHall/PlayHallInfo.h"
#include "protocol/PlayerProtocol.h"

using namespace AttackCityDefine;

static bool isMaster() { return master().attributes().guildPosition == GUILD_POSITION_MAST; }

// hasSiegeData is left alone, so the sides received after a reconnection do not announce the siege
// a second time.
void AttackCityInfo::reset() {
    guildList.clear();
    defenderList.clear();
    holdTime = attTime = 0;
    dailyAwardGeted = 0;
    inviteList.clear();
    boShiftShape = false;
}

// ---- the sides

void AttackCityInfo::setSides(const std::vector<SiegeGuild>& guilds, const std::vector<SiegeDefender>& defenders) {
    guildList.clear();
    defenderList.clear();
    // A side gets its entry together with its first guild, so no list made here is empty;
    // firstGuild relies on that when it calls front().
    for (const SiegeGuild& guild : guilds) guildList[guild.camp].push_back(guild);
    for (const SiegeDefender& defender : defenders) defenderList[defender.job] = defender;
}

Side AttackCityInfo::getMyCamp() const {
    GuildId own = master().attributes().guildId;
    if (own == GuildId::None) return NO_SIDE;
    for (Side side : {HOLD, ASSIST_HOLD, ATTACK, ASSIST_ATTACK}) {
        auto* found = findIn(guildList, side);
        if (found && contains(*found, own, &SiegeGuild::id)) return side;
    }
    return NO_SIDE;
}

const SiegeGuild* AttackCityInfo::firstGuild(Side side) const {
    auto* found = findIn(guildList, side);
    return found ? &found->front() : nullptr;
}

std::string AttackCityInfo::getHoldGuildName() const { return firstGuild(HOLD) ? firstGuild(HOLD)->name : ""; }

const SiegeDefender* AttackCityInfo::getDefender(Job job) const { return findIn(defenderList, job); }

ServerTime AttackCityInfo::getEndTime() const { return ServerTime{attTime + AttackCity::BATTLE_CONTINUE_TIME}; }

bool AttackCityInfo::checkInAttackTime() const {
    ServerTime now = gameClock().getServerTime();
    // The beginning belongs to the battle and the end does not: at exactly getEndTime() the battle
    // is over.
    return now >= ServerTime{attTime} && now < getEndTime();
}

std::vector<GuildId> AttackCityInfo::getAttackCityRelateGuildList() const {
    std::vector<GuildId> ids;
    if (!playHallInfo().checkActicityOpen(ACTIVITY_ID::ATTACK_CITY)) return ids;
    for (const auto& [side, guilds] : guildList) {
        for (const SiegeGuild& guild : guilds) ids.push_back(guild.id);
    }
    return ids;
}

// ---- what the player may do

bool AttackCityInfo::checkCanDefendLeague() const {
    // The holder may have a single helper, and may ask for one only outside the battle and once
    // somebody attacks.
    return !checkInAttackTime() && getMyCamp() == HOLD && isMaster() && checkHaveAttacker() && !firstGuild(ASSIST_HOLD);
}

bool AttackCityInfo::checkCanAttackLeague() const {
    auto* helpers = findIn(guildList, ASSIST_ATTACK);
    std::size_t count = helpers ? helpers->size() : 0;
    // The attackers have no such time limit: with one ally they may still ask, with two they may
    // not.
    return getMyCamp() == ATTACK && isMaster() && count < MAX_ATTACKING_ALLIES;
}

bool AttackCityInfo::checkCanAppoint(Job job) const {
    if (!isMaster() || getMyCamp() != HOLD) return false;
    const SiegeDefender* holder = getDefender(job);
    // A free post can be filled at once; one filled at time t can be given away from t +
    // APPOINT_WAIT on.
    return !holder || gameClock().getServerTime() - ServerTime{holder->appointTime} >= APPOINT_WAIT;
}

bool AttackCityInfo::checkHaveDailyAward() const { return getMyCamp() == HOLD && dailyAwardGeted == 0; }

GuildInfo::Members AttackCityInfo::getCanAppointMemberList() const {
    GuildInfo::Members members = guildInfo().getMemberList();
    std::erase_if(members, [this](const GuildMemberVo& member) {
        auto holds = [&](Job job) { return getDefender(job) && getDefender(job)->id == member.id; };
        return member.id == master().attributes().playerId || holds(GENERAL) || holds(ARMYADVISER);
    });
    return members;
}

// ---- invitations

void AttackCityInfo::addInvite(const SiegeInvitation& invitation) {
    // An invitation whose id is already listed is dropped, and the first copy stays.
    if (!contains(inviteList, invitation.id, &SiegeInvitation::id)) inviteList.push_back(invitation);
}

void AttackCityInfo::delInvite(std::int64_t id) {
    std::erase_if(inviteList, [id](auto& one) { return one.id == id; });
}

const SiegeInvitation* AttackCityInfo::getApply(InviteType type) const {
    return findIn(inviteList, type, &SiegeInvitation::type);
}

// ---- the battle

void AttackCityInfo::clearTraceInfo() {
    traceMyInfoCache.reset();
    traceMonsterInfoCache.reset();
}

#pragma once
// The siege of the capital: one guild holds it, another attacks, and each may invite other guilds.

#include "core/net/Packet.h"
#include "protocol/Answers.h"
#include "protocol/Ids.h"

namespace AttackCityDefine {

// The side of a guild. IN_APPLY: was asked for help, and hasn't answered; IDLE_APPLY: can be asked.
enum Side : int { NO_SIDE, HOLD, ASSIST_HOLD, ATTACK, ASSIST_ATTACK, IN_APPLY, IDLE_APPLY };
enum Job : int { CASTELLAN = 1, GENERAL, ARMYADVISER };  // posts of the guild that holds the city
enum InviteType : int { INVITE_DEFEND = 1, INVITE_ATTACK };
enum Answer : int { AGREE = 1, REFUSE };
// PAY_GOLD: bound gold first; PAY_RESOURCE: resources won in the battle
enum Payment : int { PAY_GOLD = 1, PAY_RESOURCE };

// seconds until a killed player can respawn in the battle
constexpr double RELIVE_HERE_WAIT = 5, RELIVE_HOME_WAIT = 10;

}

// ---- the city's holder and attackers

struct SiegeGuild {
    GuildId id{};
    std::string name;
    AttackCityDefine::Side camp{};
    RECORD(id, name, camp)
};
struct SiegeDefender {
    AttackCityDefine::Job job{};
    PlayerId id{};
    std::string name;
    int dressId = 0, weaponId = 0, wingId = 0;
    std::int64_t appointTime = 0;
    RECORD(job, id, name, dressId, weaponId, wingId, appointTime)
};
struct CS_ATTACK_CITY_INFO {
    RECORD()
};
struct SC_ATTACK_CITY_INFO {
    std::vector<SiegeGuild> guildList;
    std::vector<SiegeDefender> defenderList;
    std::int64_t holdTime = 0, attTime = 0;  // holdTime: when the city may be lost; attTime: when the battle begins
    int dailyAwardGeted = 0;                 // 1: the player has claimed today's award
    RECORD(guildList, defenderList, holdTime, attTime, dailyAwardGeted)
};
struct SC_ATTACK_CITY_RELATE_GUILD_LIST {  // sent to all players after a change
    std::vector<SiegeGuild> guildList;
    std::vector<SiegeDefender> defenderList;
    std::int64_t holdTime = 0, attTime = 0;
    RECORD(guildList, defenderList, holdTime, attTime)
};

struct CS_ATTACK_CITY_DAILY_AWARD_STATE {
    RECORD()
};
struct SC_ATTACK_CITY_DAILY_AWARD_STATE {
    int state = 0;  // 1: claimed
    RECORD(state)
};
struct CS_ATTACK_CITY_GET_DAILY_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SC_ATTACK_CITY_GET_DAILY_AWARD {
    Granted ret{};
    RECORD(ret)
};

struct CS_ATTACK_CITY_APPLY {  // the player's guild wants to attack
    static constexpr PacketKind packetKind = SPENDS | KEPT;
    RECORD()
};
struct SC_ATTACK_CITY_APPLY {
    Granted ret{};
    RECORD(ret)
};
struct CS_ATTACK_CITY_APPOINT {
    static constexpr PacketKind packetKind = KEPT;
    PlayerId id{};
    AttackCityDefine::Job job{};
    RECORD(id, job)
};
struct SC_ATTACK_CITY_APPOINT {
    Granted ret{};
    RECORD(ret)
};

// ---- asking other guilds for help

struct SiegeHelper {
    GuildId id{};
    AttackCityDefine::Side state{};
    RECORD(id, state)
};
struct CS_ATTACK_CITY_ASSIST_LIST {
    AttackCityDefine::InviteType type{};
    RECORD(type)
};
struct SC_ATTACK_CITY_ASSIST_LIST {  // guilds that aren't listed can be asked
    std::vector<SiegeHelper> list;
    RECORD(list)
};
struct CS_ATTACK_CITY_ASSIST {
    static constexpr PacketKind packetKind = ONCE;
    GuildId id{};
    AttackCityDefine::InviteType type{};
    RECORD(id, type)
};
struct SC_ATTACK_CITY_ASSIST {
    Granted ret{};
    GuildId id{};
    AttackCityDefine::InviteType type{};
    RECORD(ret, id, type)
};
struct SC_ATTACK_CITY_ASSIST_UPDATE {  // a guild has answered the request for help
    GuildId id{};
    std::string name;
    AttackCityDefine::InviteType type{};
    AttackCityDefine::Answer answer{};
    RECORD(id, name, type, answer)
};
struct CS_ATTACK_CITY_CANCEL_ASSIST {
    GuildId id{};
    AttackCityDefine::InviteType type{};
    RECORD(id, type)
};
struct SC_ATTACK_CITY_CANCEL_ASSIST {
    Granted ret{};
    GuildId id{};
    AttackCityDefine::InviteType type{};
    RECORD(ret, id, type)
};

struct SiegeInvitation {
    std::int64_t id = 0;
    std::string name;  // of the guild that asks for help
    AttackCityDefine::InviteType type{};
    RECORD(id, name, type)
};
struct CS_ATTACK_CITY_INVITE_LIST {
    RECORD()
};
struct SC_ATTACK_CITY_INVITE_LIST {
    std::vector<SiegeInvitation> list;
    RECORD(list)
};
struct SC_ATTACK_CITY_ADD_INVITE {
    SiegeInvitation invitation;
    RECORD(invitation)
};
struct SC_ATTACK_CITY_DEL_INVITE {
    std::int64_t id = 0;
    RECORD(id)
};
struct CS_ATTACK_CITY_OPERATE_INVITE {
    static constexpr PacketKind packetKind = ONCE;
    std::int64_t id = 0;
    AttackCityDefine::Answer answer{};
    RECORD(id, answer)
};
struct SC_ATTACK_CITY_OPERATE_INVITE {
    Granted ret{};
    std::int64_t id = 0;
    AttackCityDefine::Answer answer{};
    RECORD(ret, id, answer)
};

// ---- the battle

struct CS_ATTACK_CITY_ENTER {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SC_ATTACK_CITY_ENTER {
    Granted ret{};
    RECORD(ret)
};
struct CS_ATTACK_CITY_EXIT {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SiegeTrace {
    std::int64_t endTime = 0, score = 0;
    int getScoreGrade = 0;       // how many awards the score has earned
    std::int64_t sourceVal = 0;  // the player's resources, to spend at merchants
    RECORD(endTime, score, getScoreGrade, sourceVal)
};
struct SC_ATTACK_CITY_TRACE_MY_INFO {
    SiegeTrace trace;
    RECORD(trace)
};
struct SC_ATTACK_CITY_TRACE_MONSTER_INFO {  // the tower to destroy or to guard
    int targetId = 0;                       // its row in the table monster; 0: none
    double targetHp = 0;                    // percent
    int posX = 0, posY = 0;
    RECORD(targetId, targetHp, posX, posY)
    bool operator==(const SC_ATTACK_CITY_TRACE_MONSTER_INFO&) const = default;
};
enum class SiegeResult : int { lost, won };
struct SC_ATTACK_CITY_RESULT {
    SiegeResult result{};
    int scoreGrade = 0;
    RECORD(result, scoreGrade)
};

struct SiegeTower {
    int posX = 0, posY = 0;
    int state = 0;  // 0: intact
    RECORD(posX, posY, state)
};
struct CS_ATTACK_CITY_ARROW_STATE {  // "arrow": the defenders' towers
    RECORD()
};
struct SC_ATTACK_CITY_ARROW_STATE {
    std::vector<SiegeTower> list;
    RECORD(list)
};

// ---- for attackers: the chariot

struct CS_ATTACK_CITY_STONE_CAR_LV {
    RECORD()
};
struct SC_ATTACK_CITY_STONE_CAR_LV {
    int worldLevel = 0, level = 0;
    RECORD(worldLevel, level)
};
struct CS_ATTACK_CITY_STONE_CAR_LV_UP {
    static constexpr PacketKind packetKind = SPENDS;
    RECORD()
};
struct SC_ATTACK_CITY_STONE_CAR_LV_UP {
    Granted ret{};
    int level = 0;
    RECORD(ret, level)
};
struct CS_ATTACK_CITY_EXCHANGE {  // buys a chariot
    static constexpr PacketKind packetKind = SPENDS;
    AttackCityDefine::Payment payment{};
    RECORD(payment)
};
struct SC_ATTACK_CITY_EXCHANGE {
    Granted ret{};
    RECORD(ret)
};

// ---- for defenders: the towers

struct SiegeTowerValues {
    std::int64_t atk = 0, maxHp = 0;
    RECORD(atk, maxHp)
};
struct CS_ATTACK_CITY_ARROW_INFO {
    RECORD()
};
struct SC_ATTACK_CITY_ARROW_INFO {
    int worldLevel = 0, level = 0;
    int goldTimes = 0;  // how often the player has healed a tower for gold
    SiegeTowerValues now, next;
    RECORD(worldLevel, level, goldTimes, now, next)
};
struct CS_ATTACK_CITY_ARROW_LV_UP {
    static constexpr PacketKind packetKind = SPENDS;
    RECORD()
};
struct SC_ATTACK_CITY_ARROW_LV_UP {
    Granted ret{};
    RECORD(ret)
};
struct CS_ATTACK_CITY_ARROW_EXCHANGE {  // pays to heal a tower
    static constexpr PacketKind packetKind = SPENDS;
    AttackCityDefine::Payment payment{};
    RECORD(payment)
};
struct SC_ATTACK_CITY_ARROW_EXCHANGE {
    Granted ret{};
    RECORD(ret)
};

struct SC_ATTACK_CITY_ERROR {  // the answer to any request that is refused
    static constexpr PacketKind packetKind = REFUSES;
    int code = 0;  // a text
    std::vector<std::string> values;
    RECORD(code, values)
};

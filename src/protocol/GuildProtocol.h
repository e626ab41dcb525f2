#pragma once
// Guilds: the player's own with its members, the list of all, joining and founding, and the guild's beast.

#include "core/net/Packet.h"
#include "protocol/Ids.h"

// A lower number is a higher rank, and the first three are officers. 0: he is in no guild.
enum GuildPosition : int {
    GUILD_POSITION_NONE,
    GUILD_POSITION_MAST,
    GUILD_POSITION_DEPUTYMAST,
    GUILD_POSITION_ELDERS,
    GUILD_POSITION_ELITE,
    GUILD_POSITION_NORMAL
};

// ---- the player's own guild

struct OwnGuild {
    GuildId id{};  // None: he has no guild
    GuildPosition position{};
    std::string name;
    int lv = 0;
    int isGetedWelfare = 0;                              // above 0: he has taken today's
    std::int64_t exitGuildTime = 0, enterGuildTime = 0;  // when he last left one, and joined this one; 0: never
    std::int64_t nextInviteTime = 0;
    RECORD(id, position, name, lv, isGetedWelfare, exitGuildTime, enterGuildTime, nextInviteTime)
};
struct SC_PLAYER_GUILD {
    OwnGuild data;
    RECORD(data)
};
struct SC_GUILD_DISBAND {  // he has no guild any more
    GuildId id{};
    RECORD(id)
};

constexpr int GUILD_DAY_KICKS = 2, GUILD_PROPERTY_REPUTATION = 1;
struct GuildNumber {
    int key = 0;
    std::int64_t value = 0;
    RECORD(key, value)
};
struct GuildDetails {
    GuildId id{};
    std::string name;
    int lv = 0, num = 0, maxNum = 0;
    std::int64_t contribute = 0, fighting = 0;  // its funds, and the power of all members
    int rank = 0;
    PlayerId mastId{};
    std::string mastName;
    int flagLv = 0, flagExp = 0;
    std::int64_t guildFame = 0;         // its reputation
    std::vector<GuildNumber> dayLimit;  // GUILD_DAY_KICKS: how many were sent away today
    RECORD(id, name, lv, num, maxNum, contribute, fighting, rank, mastId, mastName, flagLv, flagExp, guildFame,
           dayLimit)
};
struct CS_GUILD_INFO {  // also brings the members and the bulletin
    GuildId id{};
    RECORD(id)
};
struct SC_GUILD_INFO {
    GuildDetails info;
    RECORD(info)
};
struct SC_GUILD_PROPERTY {  // of the details, what has changed by itself
    std::vector<GuildNumber> list;
    RECORD(list)
};

constexpr int GUILD_OPTION_AUTO_ACCEPT = 1, GUILD_OPTION_OFF = 1, GUILD_OPTION_ON = 2;
struct CS_GUILD_OPTION_LIST {
    RECORD()
};
struct SC_GUILD_OPTION_LIST {
    std::vector<GuildNumber> list;
    RECORD(list)
};
struct CS_GUILD_OPTION {
    static constexpr PacketKind packetKind = KEPT;
    int key = 0, value = 0;
    RECORD(key, value)
};

constexpr int levelForBulletin = 3;  // of the guild whose master may write one
struct CS_GUILD_BULLETIN {
    static constexpr PacketKind packetKind = KEPT;
    std::string text;
    RECORD(text)
};
struct CS_GUILD_BULLETIN_OTHER {
    using Answer = struct SC_GUILD_BULLETIN;
    GuildId id{};
    RECORD(id)
};
struct SC_GUILD_BULLETIN {
    GuildId guildId{};
    std::string text;
    RECORD(guildId, text)
};

struct CS_GUILD_AWARD {  // takes today's welfare
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SC_GUILD_AWARD {
    int state = 0;  // above 0: it was taken
    RECORD(state)
};

// ---- its members

struct GuildMemberEntry {
    PlayerId id{};
    std::string name;
    int sex = 0, career = 0, lv = 0, vipLv = 0;
    std::int64_t fighting = 0, contribute = 0;  // his power, and all that he has ever given
    GuildPosition position{};
    int isOnline = 0;  // above 0: he is
    std::int64_t lastOnlineTime = 0;
    int headId = 0, platformLvl = 0;
    RECORD(id, name, sex, career, lv, vipLv, fighting, contribute, position, isOnline, lastOnlineTime, headId,
           platformLvl)
};
struct SC_GUILD_MEMBER_LIST {
    GuildId guildId{};
    std::vector<GuildMemberEntry> list;
    RECORD(guildId, list)
};
struct SC_MEMBER_UPDATE {  // a new one, or news of an old one
    GuildMemberEntry member;
    RECORD(member)
};
struct CS_MEMBER_DELETE {  // sends them away
    static constexpr PacketKind packetKind = KEPT;
    std::vector<PlayerId> ids;
    RECORD(ids)
};
struct SC_MEMBER_DELETE {
    std::vector<PlayerId> ids;
    RECORD(ids)
};
struct CS_GUILD_QUIT {
    static constexpr PacketKind packetKind = SPENDS | KEPT;
    RECORD()
};
struct CS_GUILD_MANAGER {  // gives him that position
    static constexpr PacketKind packetKind = KEPT;
    PlayerId id{};
    GuildPosition position{};
    RECORD(id, position)
};
struct CS_MASTER_DEMISE {  // hands the guild over to him
    static constexpr PacketKind packetKind = KEPT;
    PlayerId id{};
    RECORD(id)
};
struct SC_MASTER_DEMISE {
    int result = 0;  // 0: the guild has changed hands
    RECORD(result)
};

// ---- impeaching a master who stays away

struct GuildImpeachment {
    PlayerId senderId{};  // who began it; None: there is none
    std::int64_t endTime = 0;
    int needPlayerNum = 0;
    std::vector<PlayerId> list;  // who seconded it
    RECORD(senderId, endTime, needPlayerNum, list)
};
struct CS_GUILD_IMPEACH_INFO {
    RECORD()
};
struct SC_GUILD_IMPEACH_INFO {
    GuildImpeachment info;
    RECORD(info)
};
struct CS_GUILD_IMPEACH {  // begins one
    static constexpr PacketKind packetKind = SPENDS | KEPT;
    RECORD()
};
struct CS_GUILD_IMPEACH_RES {  // seconds the one that runs
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SC_GUILD_IMPEACH {
    enum Code : int { begun = 1, seconded, succeeded, failed } code{};
    RECORD(code)
};

// ---- giving, and what it buys

struct CS_PLAYER_DONATE {
    static constexpr PacketKind packetKind = SPENDS | KEPT;
    enum Kind : int { gold, tokens } kind{};
    std::int64_t amount = 0;
    RECORD(kind, amount)
};
struct CS_DEVOTE_LOG {
    RECORD()
};
struct GuildDonation {
    PlayerId id{};
    std::int64_t num = 0;  // today
    RECORD(id, num)
};
struct SC_DEVOTE_LOG {  // an empty one begins a new day
    std::vector<GuildDonation> list;
    RECORD(list)
};
struct CS_PLAYER_GUILD_SKILL_UP {
    static constexpr PacketKind packetKind = SPENDS;
    int skillId = 0;
    RECORD(skillId)
};

// ---- the list of all guilds, the strongest first

struct GuildEntry {
    GuildId id{};
    std::string name;
    int lv = 0, memberNum = 0, maxNum = 0;
    std::int64_t fighting = 0;
    std::string masterName;
    int masterVipLv = 0;
    PlayerId mastId{};
    int platformLvl = 0;
    int campId = 0;  // its faction; 0: none
    RECORD(id, name, lv, memberNum, maxNum, fighting, masterName, masterVipLv, mastId, platformLvl, campId)
};
struct CS_GUILD_LIST {
    int page = 1;
    int flag = 0;  // 1: asked by a member
    RECORD(page, flag)
};
struct SC_GUILD_LIST {
    int page = 1, maxPage = 1;
    std::vector<GuildEntry> list;
    RECORD(page, maxPage, list)
};

// ---- joining and founding

struct CS_CREATE_GUILD {
    static constexpr PacketKind packetKind = SPENDS;
    std::string name;
    enum CostType : int { YB = 1, BIND_YB } costType{};  // gold, bound gold
    RECORD(name, costType)
};
struct CS_QUICK_JOIN {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct CS_PLAYER_APPLY {
    static constexpr PacketKind packetKind = ONCE;
    GuildId id{};
    RECORD(id)
};
struct GuildSelfApply {
    GuildId id{};
    std::int64_t time = 0;
    RECORD(id, time)
};
struct SC_PLAYER_APPLY_LIST {  // the guilds that he has applied to
    std::vector<GuildSelfApply> list;
    RECORD(list)
};
struct SC_PLAYER_APPLY_UPDATE {
    GuildSelfApply apply;
    RECORD(apply)
};

struct GuildApplicant {
    PlayerId id{};
    std::string name;
    int lv = 0;
    std::int64_t time = 0, fighting = 0;
    RECORD(id, name, lv, time, fighting)
};
struct CS_GUILD_APPLY {  // asks who has applied to his own
    RECORD()
};
struct SC_GUILD_APPLY {
    std::vector<GuildApplicant> list;
    RECORD(list)
};
struct SC_GUILD_APPLY_UPDATE {
    GuildApplicant applicant;
    RECORD(applicant)
};
struct CS_AGREE_GUILD_APPLY {
    static constexpr PacketKind packetKind = KEPT;
    std::vector<PlayerId> ids;
    RECORD(ids)
};
struct CS_REFUSE_GUILD_APPLY {
    static constexpr PacketKind packetKind = KEPT;
    std::vector<PlayerId> ids;
    RECORD(ids)
};
struct SC_REFUSE_GUILD_APPLY {  // they have been answered
    std::vector<PlayerId> ids;
    RECORD(ids)
};

struct GuildInvitation {
    GuildId id{};
    std::string name;
    int rank = 0;
    std::int64_t totalFighting = 0;
    RECORD(id, name, rank, totalFighting)
};
struct CS_GUILD_INVITE {
    static constexpr PacketKind packetKind = ONCE | KEPT;
    PlayerId id{};
    RECORD(id)
};
struct SC_GUILD_INVITE {
    GuildInvitation invitation;
    RECORD(invitation)
};
struct CS_GUILD_AGREE_INVITE {
    static constexpr PacketKind packetKind = ONCE;
    GuildId id{};
    RECORD(id)
};
struct CS_REFUSE_INVITE_GUILD {
    GuildId id{};
    RECORD(id)
};

// ---- the guild's home, and its beast

struct CS_GUILD_ENTERMAP {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct CS_GUILD_LEAVEMAP {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};

struct GuildBossPanel {
    int bossNotEmpty = 0;  // 0: no beast is at home
    std::int64_t curExp = 0, maxExp = 0;
    int itemTid = 0;  // what it is fed with
    std::int64_t itemNum = 0;
    int curBossTid = 0, curBossState = 0;    // the plain one; 1: it was summoned
    int nextBossTid = 0, nextBossState = 0;  // the super one
    std::string preCallName;                 // who has summoned that one
    RECORD(bossNotEmpty, curExp, maxExp, itemTid, itemNum, curBossTid, curBossState, nextBossTid, nextBossState,
           preCallName)
};
struct CS_GUILD_BOSSPANEL {
    RECORD()
};
struct SC_GUILD_BOSSPANEL {
    GuildBossPanel panel;
    RECORD(panel)
};
struct SC_GUILD_BOSS_STATE {  // the panel has changed, and is to be asked for
    int state = 0;
    RECORD(state)
};
struct CS_GUILD_BOSSFEED {
    static constexpr PacketKind packetKind = SPENDS;
    RECORD()
};

enum class GuildBossKind : int { normal, super };
struct CS_GUILD_BOSS_CALL_INFO {
    GuildBossKind kind{};
    RECORD(kind)
};
struct SC_GUILD_BOSS_CALL_INFO {
    int state = 0;  // 0: he may summon it; else the text that says why not
    GuildBossKind kind{};
    RECORD(state, kind)
};
struct CS_GUILD_BOSSSUMMON {
    static constexpr PacketKind packetKind = SPENDS | KEPT;
    GuildBossKind kind{};
    RECORD(kind)
};
struct CS_GUILD_CALL_BOSS {  // asks the master to
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};

struct GuildBossDamage {
    int rankIndex = 0;
    PlayerId playerId{};
    std::string playername;
    std::int64_t damageNum = 0;
    int damagePercent = 0;  // in hundredths
    RECORD(rankIndex, playerId, playername, damageNum, damagePercent)
};
struct SC_GUILD_BOSSRANK {
    int bossId = 0;
    std::vector<GuildBossDamage> list;
    RECORD(bossId, list)
};
struct SC_GUILD_BOSS_FLAG_EXP {
    std::int64_t exp = 0, maxExp = 0;
    RECORD(exp, maxExp)
};
struct SC_GUILD_SHIELDHP {
    int bossId = 0;
    std::int64_t maxHp = 0, curHp = 0;
    RECORD(bossId, maxHp, curHp)
};

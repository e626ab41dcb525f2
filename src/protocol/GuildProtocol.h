#pragma once

#include "core/net/Packet.h"
#include "protocol/Answers.h"
#include "protocol/Ids.h"

// A lower number is a higher rank, and the first three are officers. 0: in no guild.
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
    GuildId id{};  // None: no guild
    GuildPosition position{};
    std::string name;
    int lv = 0;
    int isGetedWelfare = 0;                              // above 0: today's welfare was claimed
    std::int64_t exitGuildTime = 0, enterGuildTime = 0;  // 0: never
    std::int64_t nextInviteTime = 0;
    RECORD(id, position, name, lv, isGetedWelfare, exitGuildTime, enterGuildTime, nextInviteTime)
};
struct SC_PLAYER_GUILD {
    OwnGuild data;
    RECORD(data)
};
struct SC_GUILD_DISBAND {  // the player is in no guild any more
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
    std::int64_t contribute = 0, fighting = 0;  // the guild's funds, and the power of all members
    int rank = 0;
    PlayerId mastId{};
    std::string mastName;
    int flagLv = 0, flagExp = 0;
    std::int64_t guildFame = 0;
    std::vector<GuildNumber> dayLimit;  // GUILD_DAY_KICKS: members expelled today
    RECORD(id, name, lv, num, maxNum, contribute, fighting, rank, mastId, mastName, flagLv, flagExp, guildFame,
           dayLimit)
};
struct CS_GUILD_INFO {  // requests the guild's details, its members and its bulletin
    GuildId id{};
    RECORD(id)
};
struct SC_GUILD_INFO {
    GuildDetails info;
    RECORD(info)
};
struct SC_GUILD_PROPERTY {  // only the changed details
    std::vector<GuildNumber> list;
    RECORD(list)
};

constexpr int GUILD_OPTION_AUTO_ACCEPT = 1, GUILD_OPTION_OFF = 1, GUILD_OPTION_ON = 2;
struct CS_GUILD_OPTION_LIST {
    using Answer = struct SC_GUILD_OPTION_LIST;
    RECORD()
};
struct SC_GUILD_OPTION_LIST {
    std::vector<GuildNumber> list;
    RECORD(list)
};
struct CS_GUILD_OPTION {
    using Answer = struct SC_GUILD_OPTION_LIST;
    static constexpr PacketKind packetKind = KEPT;
    int key = 0, value = 0;
    RECORD(key, value)
};

constexpr int levelForBulletin = 3;  // minimum level of the guild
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

struct CS_GUILD_AWARD {  // claims today's welfare
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SC_GUILD_AWARD {
    int state = 0;  // above 0: claimed
    RECORD(state)
};

// ---- the guild's members

struct GuildMemberEntry {
    PlayerId id{};
    std::string name;
    int sex = 0, career = 0, lv = 0, vipLv = 0;
    std::int64_t fighting = 0, contribute = 0;  // power, and total contribution
    GuildPosition position{};
    int isOnline = 0;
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
struct SC_MEMBER_UPDATE {  // a new member, or changes of an old one
    GuildMemberEntry member;
    RECORD(member)
};
struct CS_MEMBER_DELETE {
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
struct CS_GUILD_MANAGER {  // gives a member a position
    static constexpr PacketKind packetKind = KEPT;
    PlayerId id{};
    GuildPosition position{};
    RECORD(id, position)
};
struct CS_MASTER_DEMISE {  // makes a member the new master
    static constexpr PacketKind packetKind = KEPT;
    PlayerId id{};
    RECORD(id)
};
struct SC_MASTER_DEMISE {
    Refused result{};
    RECORD(result)
};

// ---- impeaching an absent master

struct GuildImpeachment {
    PlayerId senderId{};  // the member who started it; None: no impeachment
    std::int64_t endTime = 0;
    int needPlayerNum = 0;
    std::vector<PlayerId> list;  // supporters
    RECORD(senderId, endTime, needPlayerNum, list)
};
struct CS_GUILD_IMPEACH_INFO {
    RECORD()
};
struct SC_GUILD_IMPEACH_INFO {
    GuildImpeachment info;
    RECORD(info)
};
struct CS_GUILD_IMPEACH {
    static constexpr PacketKind packetKind = SPENDS | KEPT;
    RECORD()
};
struct CS_GUILD_IMPEACH_RES {  // supports the current impeachment
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SC_GUILD_IMPEACH {
    enum Code : int { begun = 1, supported, succeeded, failed } code{};
    RECORD(code)
};

// ---- donations, and what they buy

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
    std::int64_t num = 0;  // donated today
    RECORD(id, num)
};
struct SC_DEVOTE_LOG {  // today's donations; an empty list starts a new day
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
    int campId = 0;  // the guild's faction; 0: none
    RECORD(id, name, lv, memberNum, maxNum, fighting, masterName, masterVipLv, mastId, platformLvl, campId)
};
struct CS_GUILD_LIST {
    int page = 1;
    int flag = 0;  // 1: the player is in a guild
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
struct SC_PLAYER_APPLY_LIST {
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
struct CS_GUILD_APPLY {  // asks for the applicants to the player's guild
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
struct SC_REFUSE_GUILD_APPLY {  // these players no longer apply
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

// ---- the guild's map, and its beast

struct CS_GUILD_ENTERMAP {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct CS_GUILD_LEAVEMAP {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};

struct GuildBossPanel {
    int bossNotEmpty = 0;  // 0: no beast on the guild's map
    std::int64_t curExp = 0, maxExp = 0;
    int itemTid = 0;  // the item that feeds the beast
    std::int64_t itemNum = 0;
    int curBossTid = 0, curBossState = 0;    // the normal beast; state 1: it was summoned
    int nextBossTid = 0, nextBossState = 0;  // the same for the super beast
    std::string preCallName;                 // the member who summoned the super beast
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
struct SC_GUILD_BOSS_STATE {  // the panel has changed: the client must request it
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
    int state = 0;  // 0: the player may summon the beast; otherwise the text that says why not
    GuildBossKind kind{};
    RECORD(state, kind)
};
struct CS_GUILD_BOSSSUMMON {
    static constexpr PacketKind packetKind = SPENDS | KEPT;
    GuildBossKind kind{};
    RECORD(kind)
};
struct CS_GUILD_CALL_BOSS {  // asks the guild's leaders to summon the beast
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};

struct GuildBossDamage {
    int rankIndex = 0;
    PlayerId playerId{};
    std::string playername;
    std::int64_t damageNum = 0;
    int damagePercent = 0;  // in hundredths of a percent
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

/*
 * Finds guilds, changes their members, funds and reputation, and tells the clients about it.
 * Membership is recorded twice, in the guild's member list and in the player's data, and guildOf
 * accepts a player only if both agree. A lookup through findGuild also starts the guild's new day
 * if it is due. Records are changed before the packets go out, because the packets are built from
 * the records. The feature at the end ties all this to logins, departures, new days, attributes
 * and deeds.
 */
#include "config/GuildRow.h"
#include "modules/friend/FriendServer.h"
#include "modules/guild/GuildRecords.h"
#include "platform/base/Change.h"
#include "server/Bots.h"
#include "server/Deeds.h"
#include "server/Fight.h"
#include "server/Returning.h"

namespace server {

void Guild::newDay() {
    kicksToday = 0;
    pot = {};
    for (GuildMember& member : members) member.today = 0;
}

GuildMember* Guild::member(PlayerId player) { return findIn(members, player, &GuildMember::id); }

// The lowest position value leads. The list must not be empty, as the result is dereferenced;
// leaveGuild keeps to this by removing a guild together with its last member.
GuildMember& Guild::master() { return *std::ranges::min_element(members, {}, &GuildMember::position); }

int Guild::maxMembers() const { return conf::guild_config().at(level).member_num; }

// ---- finding guilds

Guild* findGuild(Game& game, GuildId id) {
    if (id == GuildId::None) return nullptr;
    for (Guild& guild : game.world<Guilds>().list) {
        if (guild.id != id) continue;
        // The day changes at the first lookup, so code that walks the list directly may still see
        // yesterday's counters. newDay has to come first: it clears the pot and the donations of
        // the day, and would wipe out what the bots have just given.
        if (changeTo(guild.day, game.today())) {
            guild.newDay();
            addBotDonations(game, guild);
        }
        return &guild;
    }
    return nullptr;
}

// A result other than null guarantees that guild->member(player.id) exists, which is why callers
// dereference it without a check.
Guild* guildOf(const Player& player) {
    Guild* guild = findGuild(player.game, player.data.guildId);
    return guild && guild->member(player.id) ? guild : nullptr;
}

// Entries whose player the game doesn't find are skipped, so the result can be shorter than
// guild.members.
std::vector<Player*> membersOf(Game& game, const Guild& guild) {
    std::vector<Player*> all;
    for (const GuildMember& member : guild.members) {
        if (Player* player = game.find(member.id)) all.push_back(player);
    }
    return all;
}

bool isAwayBot(const Player& player) {
    Guild* guild = guildOf(player);
    return isAsleep(player) || (guild && guild->member(player.id)->awaySince != 0);
}

// A recorded absence takes precedence, for bots and people alike; 0 means that none is recorded.
std::int64_t lastOnline(Player& player) {
    Guild* guild = guildOf(player);
    std::int64_t away = guild ? guild->member(player.id)->awaySince : 0;
    if (away != 0) return away;
    return player.isBot() ? lastBedtime(player) : lastSeen(player);
}

std::int64_t fightPowerOf(Game& game, const Guild& guild) {
    std::int64_t sum = 0;
    for (Player* member : membersOf(game, guild)) sum += member->data.fight;
    return sum;
}

std::vector<Guild*> guildsByRank(Game& game) {
    // Ranking creates the bots' guilds first, so they take part even if nothing has asked for them
    // before.
    createBotGuilds(game);
    std::vector<std::pair<std::int64_t, Guild*>> all;
    for (Guild& guild : game.world<Guilds>().list)
        all.emplace_back(fightPowerOf(game, guild), findGuild(game, guild.id));
    // Each sum is computed once, before sorting. Guilds of equal power keep their order in the
    // list, so ranks don't jump between calls.
    std::ranges::stable_sort(all, std::greater(), [](const auto& one) { return one.first; });
    std::vector<Guild*> guilds;
    for (auto& [fight, guild] : all) guilds.push_back(guild);
    return guilds;
}

// ---- what members are told

// Must come before the player's attributes: by this packet the client notices that he has joined or left.
void tellOwnGuild(Player& player) {
    GuildLife& life = player.get<GuildLife>();
    Guild* guild = guildOf(player);
    if (!guild) return player.send(SC_PLAYER_GUILD{{.exitGuildTime = life.leftAt}});
    const GuildMember& member = *guild->member(player.id);
    player.send(SC_PLAYER_GUILD{
        {guild->id, member.position, guild->name, guild->level, life.hasWelfare, life.leftAt, member.joinedAt}});
}

// Without a guild the position is sent as 0 instead of being read from the player's data, because
// leaveGuild doesn't reset it there itself. enterGuild must have stored the new position before
// calling this.
static void setGuildAttributes(Player& player, const Guild* guild) {
    player.set(UPDATE_GUILID_ID, guild ? std::int64_t(guild->id) : 0);
    player.set(UPDATE_GUILD_NAME, guild ? guild->name : "");
    player.set(UPDATE_GUILD_POSITION, guild ? int(player.data.guildPosition) : 0);
    tellFriendsAbout(player);
}

GuildMemberEntry memberEntryOf(Player& player, const GuildMember& member) {
    const PlayerData& data = player.data;
    return {.id = player.id,
            .name = data.playerName,
            .sex = int(data.sex),
            .career = int(data.profession),
            .lv = int(data.level),
            .vipLv = int(data.vip),
            .fighting = data.fight,
            .contribute = member.contribution,
            .position = member.position,
            .isOnline = isOnline(player),
            .lastOnlineTime = lastOnline(player),
            .headId = int(data.avatar)};
}

void tellOfMember(Player& player) {
    Guild* guild = guildOf(player);
    if (guild) tellGuild(player.game, *guild, SC_MEMBER_UPDATE{memberEntryOf(player, *guild->member(player.id))});
}

// Compares addresses, so the guild must be the one in the world's list and not a copy. The first
// place gives 0 + 1 = 1.
static int rankOf(Game& game, const Guild& guild) {
    std::vector<Guild*> all = guildsByRank(game);
    return int(std::ranges::find(all, &guild) - all.begin()) + 1;
}

GuildInvitation invitationTo(Game& game, const Guild& guild) {
    return {guild.id, guild.name, rankOf(game, guild), fightPowerOf(game, guild)};
}

// Needs a guild with at least one member, whose master the game can find.
static SC_GUILD_INFO detailsOf(Game& game, Guild& guild) {
    Player& leader = *game.find(guild.master().id);
    return {{.id = guild.id,
             .name = guild.name,
             .lv = guild.level,
             .num = int(guild.members.size()),
             .maxNum = guild.maxMembers(),
             .contribute = guild.funds,
             .fighting = fightPowerOf(game, guild),
             .rank = rankOf(game, guild),
             .mastId = leader.id,
             .mastName = leader.data.playerName,
             .guildFame = guild.reputation,
             .dayLimit = {{GUILD_DAY_KICKS, guild.kicksToday}}}};
}

void tellDetails(Game& game, Guild& guild) { tellGuild(game, guild, detailsOf(game, guild)); }

static void onCSGuildInfo(Player& player, const CS_GUILD_INFO& request) {
    Guild* guild = guildOf(player);
    // Requests about other guilds get no answer.
    if (!guild || guild->id != request.id) return;
    SC_GUILD_MEMBER_LIST members{guild->id, {}};
    for (const GuildMember& member : guild->members) {
        if (Player* one = player.game.find(member.id)) members.list.push_back(memberEntryOf(*one, member));
    }
    player.send(detailsOf(player.game, *guild));
    player.send(members);
    player.send(SC_GUILD_BULLETIN{guild->id, guild->bulletin});
}

SC_DEVOTE_LOG devoteLogOf(const Guild& guild) {
    SC_DEVOTE_LOG log;
    for (const GuildMember& member : guild.members) {
        if (member.today > 0) log.list.push_back({member.id, member.today});
    }
    return log;
}

// ---- what a guild owns

void addFunds(Game& game, Guild& guild, std::int64_t more) {
    guild.funds += more;
    int before = guild.level;
    // Each level is paid for out of the funds, and one large gift may buy several. If the next two
    // cost 100 and 200, funds of 350 buy both and leave 50. At the highest level find returns null
    // and the funds just grow.
    while (const GuildLevelRow* next = conf::guild_config().find(guild.level + 1)) {
        if (guild.funds < next->donate) break;
        guild.funds -= next->donate;
        ++guild.level;
    }
    // The level is part of the members' attributes through addLevelShare, so these are computed
    // again, after the guild packet that has to precede them.
    if (guild.level != before) {
        for (Player* member : membersOf(game, guild)) {
            tellOwnGuild(*member);
            refreshAttributes(*member);
        }
    }
    tellDetails(game, guild);
}

void addReputation(Game& game, Guild& guild, std::int64_t more) {
    guild.reputation += more;
    tellGuild(game, guild, SC_GUILD_PROPERTY{{{GUILD_PROPERTY_REPUTATION, guild.reputation}}});
}

bool payReputation(Game& game, Guild& guild, std::int64_t price) {
    // A negative price would raise the reputation, since it is subtracted.
    if (price < 0 || guild.reputation < price) return false;
    addReputation(game, guild, -price);
    return true;
}

void contribute(Player& player, std::int64_t amount) {
    constexpr int contributionPerReputation = 10;
    // The player's own total grows even without a guild; the rest, including the deed, needs one.
    player.add(UPDATE_GUILD_DONATE, amount);
    Guild* guild = guildOf(player);
    if (!guild) return;
    GuildMember& member = *guild->member(player.id);
    member.contribution += amount;
    member.today += amount;
    tellGuild(player.game, *guild, SC_DEVOTE_LOG{{{player.id, member.today}}});
    tellOfMember(player);
    // Rounded up, so that small gifts count too: 1 gives (1 + 9) / 10 = 1, 10 gives 1 and 11 gives
    // 2.
    addReputation(player.game, *guild, (amount + contributionPerReputation - 1) / contributionPerReputation);
    addFunds(player.game, *guild, amount);
    did(player, {Did::donate, 0, amount});
}

// ---- joining and leaving

void enterGuild(Player& player, Guild& guild, GuildPosition position) {
    Game& game = player.game;
    // Open invitations and applications end here, so that no other guild can act on them later.
    // Officers are told only where an application was really removed.
    player.get<GuildLife>().invitations.clear();
    for (Guild& other : game.world<Guilds>().list) {
        auto isHis = [&](const GuildApplication& one) { return one.id == player.id; };
        if (std::erase_if(other.applications, isHis)) tellOfficers(game, other, SC_REFUSE_GUILD_APPLY{{player.id}});
    }
    // The member entry and the player's data must both be set before anything is told, or guildOf
    // would return null and tellOwnGuild would report that he has no guild.
    guild.members.push_back({.id = player.id, .position = position, .joinedAt = game.now()});
    player.data.guildId = guild.id;
    player.data.guildPosition = position;
    tellOwnGuild(player);
    setGuildAttributes(player, &guild);
    tellOfMember(player);
    tellDetails(game, guild);
    refreshAttributes(player);
    did(player, {Did::joinGuild});
}

void leaveGuild(Player& player) {
    Game& game = player.game;
    Guild* guild = guildOf(player);
    if (!guild) return;
    std::erase_if(guild->members, [&](const GuildMember& one) { return one.id == player.id; });
    player.get<GuildLife>().leftAt = game.now();
    // From here on guildOf returns null for him, which makes tellOwnGuild send the packet for
    // players without a guild. The pointer taken above still serves to tell the others.
    player.data.guildId = GuildId::None;
    tellOwnGuild(player);
    setGuildAttributes(player, nullptr);
    refreshAttributes(player);
    did(player, {Did::leaveGuild});
    if (guild->members.empty()) {
        // The id is copied because the guild behind the pointer is changed or destroyed during the
        // erasing. For the same reason nothing below may use the pointer, hence the return.
        std::erase_if(game.world<Guilds>().list, [id = guild->id](const Guild& one) { return one.id == id; });
        return;
    }
    tellGuild(game, *guild, SC_MEMBER_DELETE{{player.id}});
    // An impeachment ends when the member who started it leaves.
    if (guild->impeachment.senderId == player.id) {
        guild->impeachment = {};
        tellGuild(game, *guild, SC_GUILD_IMPEACH_INFO{});
    }
    tellDetails(game, *guild);
}

void setGuildPosition(Player& player, GuildPosition position) {
    Guild* guild = guildOf(player);
    if (!guild) return;
    // The entry is changed first, as tellOwnGuild reads the position from it.
    guild->member(player.id)->position = position;
    tellOwnGuild(player);
    player.set(UPDATE_GUILD_POSITION, position);
    tellOfMember(player);
}

// ---- logins and new days

static void greet(Player& player) {
    tellOwnGuild(player);
    tellOfMember(player);
}

static void sayGoodbye(Player& player) {
    Guild* guild = guildOf(player);
    if (!guild) return;
    GuildMemberEntry entry = memberEntryOf(player, *guild->member(player.id));
    // Set by hand, so that it is right even if the player still counts as online at this moment.
    entry.isOnline = 0;
    tellGuild(player.game, *guild, SC_MEMBER_UPDATE{entry});
}

static void tellNewDay(Player& player) {
    // This lookup has already begun the guild's new day, so the log sent below holds today's
    // donations.
    Guild* guild = guildOf(player);
    if (!guild) return;
    player.send(SC_GUILD_AWARD{player.get<GuildLife>().hasWelfare});
    player.send(SC_DEVOTE_LOG{});  // removes yesterday's donations
    player.send(devoteLogOf(*guild));
    player.send(detailsOf(player.game, *guild));
}

static void addLevelShare(Player& player, Attributes& sum) {
    Guild* guild = guildOf(player);
    if (!guild) return;
    // The row exists for levels reached through addFunds, which rises only to levels it has found
    // in the table.
    const GuildLevelRow& level = conf::guild_config().at(guild->level);
    sum[UPDATE_ATTACK] += level.att;
    sum[UPDATE_DEFENSE] += level.def;
    sum[UPDATE_MAX_HP] += level.hp;
}

static const Feature guild("guild", [](Game& game) {
    game.on(onCSGuildInfo);
    game.onEnter(greet);
    game.onLeave(sayGoodbye);
    game.onNewDay(tellNewDay);
    game.onAttributes(addLevelShare);
    game.onDeed([](Player& player, const Deed& deed) {
        // this deed is also sent at a new level, which raises the power
        if (deed.what == Did::power && isOnline(player)) tellOfMember(player);
    });
});

}

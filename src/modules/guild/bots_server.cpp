// The three guilds of the bots, and what bots do for a player's guild.

#include "modules/friend/FriendServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/guild/GuildRecords.h"
#include "server/Returning.h"

namespace server {

// A row ties a guild to its bots by name: settleBot looks up a bot's playerName in members, and
// the index found there decides its position. A bot whose name changes must change here too, or it
// gets no guild.
struct BotGuild {
    const char* name;
    int level;
    std::int64_t funds, reputation;
    bool acceptsAll;
    bool isMasterAway;
    const char* bulletin;
    std::array<const char*, 6> members;  // the master, the deputy, an elder, and the others
};
// The first row is also the guild that settleGuild gives to players who start at a high level, so
// the order of the rows matters.
static constexpr BotGuild botGuilds[] = {
    {"流云山庄",
     3,
     2600,
     900,
     true,
     false,
     "来者是客，住下是家。每晚山门前烤鱼，自带碗筷。",
     {"沈听澜", "白芷", "江上客", "林疏影", "唐小棠", "秦无衣"}},
    {"听雨楼",
     3,
     5200,
     1500,
     false,
     false,
     "楼上听雨，楼下练剑。入楼先答一问：伞带了没有？",
     {"洛青鸾", "顾长风", "温如玉", "铁算盘", "夏采薇", "桃夭夭"}},
    {"天机阁",
     2,
     1800,
     600,
     false,
     true,
     "阁主夜观天象，说三日后回来。今天是第四日。",
     {"叶知秋", "云想衣", "燕归南", "楚天阔", "南宫燕", "半盏茶"}},
};

static Guild* guildNamed(Game& game, const std::string& name) {
    return findIn(game.world<Guilds>().list, name, &Guild::name);
}

// The first bot to arrive creates the guild with the values of its row. For later ones it is found
// by name, and its level, funds and bulletin are left as they are.
static Guild& guildOfBots(Game& game, const BotGuild& kind) {
    if (Guild* known = guildNamed(game, kind.name)) return *known;
    Guild& guild = newGuild(game, kind.name);
    guild.level = kind.level;
    guild.funds = kind.funds;
    guild.reputation = kind.reputation;
    guild.acceptsAll = kind.acceptsAll;
    guild.bulletin = kind.bulletin;
    return guild;
}

// A higher number means a lower rank. Place 0 is the master, place 1 gets the next number, and
// from GUILD_POSITION_NORMAL on the number no longer rises.
static GuildPosition positionAt(std::ptrdiff_t place) {
    return GuildPosition(std::min<std::ptrdiff_t>(place + GUILD_POSITION_MAST, GUILD_POSITION_NORMAL));
}

// A bot named in no row stays without a guild, so guildless can still find it as an applicant for
// a player's guild.
static void settleBot(Player& bot) {
    if (guildOf(bot)) return;
    for (const BotGuild& kind : botGuilds) {
        auto place = std::ranges::find(kind.members, bot.data.playerName);
        if (place == kind.members.end()) continue;
        Guild& guild = guildOfBots(bot.game, kind);
        // Has to come before guild.member(bot.id), whose result is dereferenced unchecked.
        enterGuild(bot, guild, positionAt(place - kind.members.begin()));
        GuildMember& member = *guild.member(bot.id);
        member.joinedAt -= 30 * secondsOfDay;
        member.contribution = bot.data.level * 25;
        if (kind.isMasterAway && place == kind.members.begin()) member.awaySince = bot.game.now() - 4 * secondsOfDay;
    }
}

// Each bot that isn't away gives an amount that follows from its id and the guild's day, a
// multiple of 10 from 0 to 60. Id 5 on day 100 gives 10 * ((15 + 100) % 7) = 30.
void addBotDonations(Game& game, Guild& guild) {
    constexpr std::int64_t step = 10, amounts = 7;
    std::int64_t given = 0;
    for (GuildMember& member : guild.members) {
        if (member.awaySince || !game.find(member.id)->isBot()) continue;
        std::int64_t gift = step * ((std::int64_t(member.id) * 3 + guild.day) % amounts);
        // Adds only what is missing from today's gift: with a gift of 30 and 10 already given, 20.
        // So a second call on the same day adds nothing.
        std::int64_t more = std::max<std::int64_t>(0, gift - member.today);
        member.today += more;
        member.contribution += more;
        guild.pot.donated += int(more);
        given += more;
    }
    if (given > 0) addFunds(game, guild, given);
}

// All bots get their guilds at the first call, also in a saved game that is older than the guilds.
void createBotGuilds(Game& game) {
    if (game.world<Guilds>().hasResidentGuilds) return;
    game.world<Guilds>().hasResidentGuilds = true;
    for (Player* bot : game.bots()) settleBot(*bot);
    for (Guild& guild : game.world<Guilds>().list) addBotDonations(game, guild);
}

// A character that starts at a high level, beyond the guild quest, has been a member for two days.
static void settleGuild(Player& player) {
    constexpr int levelOfMembers = 31, levelOfDeputies = 60;
    // Must run before guildNamed, or a new game would have no guild to find. Bots need this call
    // too, so they are turned away only after it.
    createBotGuilds(player.game);
    if (player.isBot() || player.data.level < levelOfMembers) return;
    Guild* guild = guildNamed(player.game, botGuilds[0].name);
    if (!guild || guild->isFull()) return;
    enterGuild(player, *guild, player.data.level < levelOfDeputies ? GUILD_POSITION_NORMAL : GUILD_POSITION_DEPUTYMAST);
    guild->member(player.id)->joinedAt -= 2 * secondsOfDay;
}

// ---- what bots do for players

static std::vector<Player*> guildless(Game& game) {
    // Without this call, the bots that belong to the three guilds would still count as guildless
    // here.
    createBotGuilds(game);
    std::vector<Player*> all = onlineBots(game);
    std::erase_if(all, [](Player* one) { return guildOf(*one) || !isOpen(*one, GUILD); });
    return all;
}

// Sends one application per call, from the first bot that has none at this guild yet. With an
// unknown id nothing happens.
static void letBotApply(Game& game, GuildId id) {
    for (Player* bot : guildless(game)) {
        Guild* guild = findGuild(game, id);
        auto hasApplied = [&](const GuildApplication& one) { return one.id == bot->id; };
        if (!guild || std::ranges::any_of(guild->applications, hasApplied)) continue;
        return bot->ask(CS_PLAYER_APPLY{id});
    }
}

// Keep these rising: renewApplications takes the last one as the time by which all bots have
// applied.
constexpr std::array secondsToApply{8.0, 21.0, 45.0};  // after the founding

// Three different players apply. A refused one doesn't return.
void letBotsApply(Player& founder, const Guild& guild) {
    if (!founder.game.lively) return;
    std::vector<Player*> applicants = guildless(founder.game);
    // Leaves out bots on the founder's blacklist and those that onCSRefuseGuildApply has noted as
    // refused by this guild.
    std::erase_if(applicants, [&](Player* one) {
        return hasBlackListed(founder, *one) || contains(one->get<GuildLife>().refusedBy, guild.id);
    });
    for (std::size_t i = 0; i < std::min(secondsToApply.size(), applicants.size()); ++i) {
        // Holds the guild's id instead of the reference, because the guild may be gone when the
        // timer fires; onCSPlayerApply looks it up again. With only two applicants, the times used
        // are 8 and 21 seconds.
        auto apply = [bot = applicants[i], id = guild.id] { bot->ask(CS_PLAYER_APPLY{id}); };
        founder.game.timers.addTimer(apply, secondsToApply[i], 1);
    }
}

// If the program ended before all bots had applied, they apply after the next login.
static void renewApplications(Player& player) {
    Guild* guild = guildOf(player);
    if (!guild || guild->master().id != player.id || isReconnecting(player)) return;
    // The master's joinedAt stands for the founding. If he was last seen 30 seconds after it, the
    // bots are scheduled again; after 50 seconds they aren't. A bot that had already applied only
    // replaces its application.
    if (double(lastSeen(player) - guild->master().joinedAt) < secondsToApply.back()) letBotsApply(player, *guild);
}

// Takes the first fitting bot in the order of the member list, not the highest in rank. The result
// is nullptr if no master or deputy is a bot that is present.
Player* leadingBot(Game& game, const Guild& guild) {
    for (const GuildMember& member : guild.members) {
        Player* one = game.find(member.id);
        bool leads = member.position <= GUILD_POSITION_DEPUTYMAST;
        if (leads && one && one->isBot() && !isAwayBot(*one)) return one;
    }
    return nullptr;
}

static void letMasterInvite(Player& player) {
    for (Guild* guild : guildsByRank(player.game)) {
        Player* leader = player.game.find(guild->master().id);
        if (leader->isBot()) return leader->ask(CS_GUILD_INVITE{player.id});
    }
}

// Makes a bot master seem absent for days, and a bot impeaches it.
static void letMateImpeach(Player& player) {
    Guild* guild = guildOf(player);
    if (!guild || !player.game.find(guild->master().id)->isBot()) return;
    guild->master().awaySince = player.game.now() - 4 * secondsOfDay;
    for (Player* mate : membersOf(player.game, *guild)) {
        bool isPlainMate = mate->isBot() && mate->data.guildPosition != GUILD_POSITION_MAST;
        // One bot is enough to begin. The others hear of the impeachment and join in through
        // supportImpeachment.
        if (isPlainMate) return mate->ask(CS_GUILD_IMPEACH{});
    }
}

static void acceptInvitation(Player& bot, const SC_GUILD_INVITE& packet) {
    bot.ask(CS_GUILD_AGREE_INVITE{packet.invitation.id});
}

// Bots who are officers accept every applicant.
static void acceptApplicant(Player& bot, const SC_GUILD_APPLY_UPDATE& packet) {
    Guild* guild = guildOf(bot);
    if (!guild) return;
    auto isHis = [&](const GuildApplication& one) { return one.id == packet.applicant.id; };
    // Several officers hear of the same applicant, so another may have answered already. Then the
    // application is gone and there is nothing to accept.
    if (std::ranges::any_of(guild->applications, isHis)) bot.ask(CS_AGREE_GUILD_APPLY{{packet.applicant.id}});
}

// For those who applied while all officers were asleep.
static void acceptEarlierApplicants(Game& game) {
    if (!game.lively) return;
    for (Player* bot : onlineBots(game)) {
        Guild* guild = isGuildOfficer(*bot) ? guildOf(*bot) : nullptr;
        // The ids are collected first because accepting removes entries from guild->applications.
        std::vector<PlayerId> applicants;
        for (const GuildApplication& one : guild ? guild->applications : std::vector<GuildApplication>())
            applicants.push_back(one.id);
        if (!applicants.empty()) bot->ask(CS_AGREE_GUILD_APPLY{applicants});
    }
}

static const Feature bots("guildResidents", [](Game& game) {
    game.onSettle(settleGuild);
    game.onEnter(renewApplications);
    game.botsHear(acceptInvitation);
    game.botsHear(acceptApplicant);
    game.onClock(60, acceptEarlierApplicants);
    game.addCommand("guild join", [](Player& player, const CommandArgs&) { player.ask(CS_QUICK_JOIN{}); });
    game.addCommand("guild invite", [](Player& player, const CommandArgs&) { letMasterInvite(player); });
    game.addCommand("guild impeach", [](Player& player, const CommandArgs&) { letMateImpeach(player); });
    game.addCommand("guild apply",
                    [](Player& player, const CommandArgs&) { letBotApply(player.game, player.data.guildId); });
});

}

/*
 * Handles what members do inside their guild: options and bulletin, positions, dismissals, the
 * change of master, donations, guild skills and the daily red packet. Actions on another member
 * first pass through subordinate, which compares the two ranks. The master changes only in
 * handOver, which is reached by his own choice or by an impeachment, whose state lies in the
 * guild. For the red packet, countForPot adds up deeds in guild.pot, potOf turns them into money
 * and sendPot hands it out. Bots take part by sending the same requests as players.
 */
#include "config/GuildRow.h"
#include "config/ItemDefine.h"
#include "core/utils/SharedTexts.h"
#include "modules/bag/BagServer.h"
#include "modules/chat/ChatServer.h"
#include "modules/friend/FriendServer.h"
#include "modules/guild/GuildDefine.h"
#include "modules/guild/GuildRecords.h"
#include "modules/master/SkillServer.h"
#include "modules/mount/MountServer.h"
#include "modules/public/SensitiveFilter.h"
#include "platform/base/Utf8.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "server/Fight.h"
#include "server/Returning.h"

namespace server {

constexpr int textMayNot = 50132020, textIsFull = 100239, textNoKickLeft = 50132021, textSentAway = 50132022,
              textLeft = 50132015, textLeadsOthers = 18114, textBadWord = 18062, textNoReason = 18110,
              textHasWelfare = 50132023, textLevelTooLow = 18104;

// The member with this id. nullptr: the player has no right to act on him, and was told so.
static GuildMember* subordinate(Player& player, PlayerId id, GuildPosition minRank) {
    // Lower numbers are higher ranks. The player needs minRank or better, and the member must
    // stand strictly below him, so nobody can act on himself or an equal. With
    // GUILD_POSITION_ELDERS as minRank, a deputy may act on an elder but not on another deputy.
    Guild* guild = guildOf(player);
    GuildMember* member = guild ? guild->member(id) : nullptr;
    bool may = member && player.data.guildPosition <= minRank && member->position > player.data.guildPosition;
    if (!may) player.sayError(textMayNot);
    return may ? member : nullptr;
}

// ---- options and bulletin, which only the master changes

static void tellOptions(Player& player) {
    const Guild* guild = guildOf(player);
    if (!guild) return;
    player.send(
        SC_GUILD_OPTION_LIST{{{GUILD_OPTION_AUTO_ACCEPT, guild->acceptsAll ? GUILD_OPTION_ON : GUILD_OPTION_OFF}}});
}

static void onCSGuildOptionList(Player& player, const CS_GUILD_OPTION_LIST&) { tellOptions(player); }

// A client that is told a new value sends it back, as if its player had chosen it. So only the master's packet counts.
static void onCSGuildOption(Player& player, const CS_GUILD_OPTION& request) {
    Guild* guild = guildOf(player);
    bool isMaster = guild && player.data.guildPosition == GUILD_POSITION_MAST;
    // For this option, any value other than GUILD_OPTION_ON switches it off. Other keys change
    // nothing.
    if (isMaster && request.key == GUILD_OPTION_AUTO_ACCEPT) guild->acceptsAll = request.value == GUILD_OPTION_ON;
    // Everyone in a guild gets the real value back, even when his own packet was ignored.
    tellOptions(player);
}

static void onCSGuildBulletin(Player& player, const CS_GUILD_BULLETIN& request) {
    Guild* guild = guildOf(player);
    if (!guild || player.data.guildPosition != GUILD_POSITION_MAST) return player.sayError(textMayNot);
    if (guild->level < levelForBulletin) return player.sayError(textLevelTooLow);
    // Checks the whole text, including what the next step cuts off.
    if (sensitiveFilter().hasSensitiveWord(request.text)) return player.sayError(textBadWord);
    guild->bulletin = utf8::repaired(utf8::left(request.text, GuildDefine::MAX_LETTERS_OF_BULLETIN));
    tellGuild(player.game, *guild, SC_GUILD_BULLETIN{guild->id, guild->bulletin});
}

// ---- positions

static void onCSGuildManager(Player& player, const CS_GUILD_MANAGER& request) {
    GuildMember* member = subordinate(player, request.id, GUILD_POSITION_ELDERS);
    if (!member) return;
    // The new position must be below the player's own, so this way can't make a second master;
    // that takes onCSMasterDemise.
    if (request.position <= player.data.guildPosition || request.position > GUILD_POSITION_NORMAL) {
        return player.sayError(textMayNot);
    }
    // Counts who holds the wanted position now. With 2 holders and a maximum of 2 the change is
    // refused; ordinary members have no such limit.
    std::ptrdiff_t taken = std::ranges::count(guildOf(player)->members, request.position, &GuildMember::position);
    bool isFull =
        request.position != GUILD_POSITION_NORMAL && taken >= GuildDefine::getPositionMaxNum(request.position);
    if (isFull) player.sayError(textIsFull);
    else setGuildPosition(*player.game.find(request.id), request.position);
}

static void onCSMemberDelete(Player& player, const CS_MEMBER_DELETE& request) {
    for (PlayerId id : request.ids) {
        // The right is checked anew for each id. The first one that fails ends the request, and
        // those dismissed before it stay out.
        if (!subordinate(player, id, GUILD_POSITION_DEPUTYMAST)) return;
        Guild& guild = *guildOf(player);
        // The count belongs to the guild, so the master and his deputies share it. If the row for
        // its level allows 3, the fourth dismissal of the day is refused.
        if (guild.kicksToday >= conf::guild_config().at(guild.level).kick_num) return player.sayError(textNoKickLeft);
        ++guild.kicksToday;
        Player& member = *player.game.find(id);
        inform(member, textSentAway, guild.name);
        leaveGuild(member);
    }
}

static void onCSGuildQuit(Player& player, const CS_GUILD_QUIT&) {
    Guild* guild = guildOf(player);
    if (!guild) return;
    // A master can quit only as the last member. Otherwise he has to hand over first.
    if (player.data.guildPosition == GUILD_POSITION_MAST && guild->members.size() > 1) {
        return player.sayError(textLeadsOthers);
    }
    // Told before leaving, so that the guild's name is read while he is still a member.
    player.tell(textLeft, {guild->name});
    leaveGuild(player);
}

static void handOver(Game& game, Guild& guild, Player& heir) {
    // The old master is looked up before any position changes. He steps down before the heir
    // rises, so the guild doesn't have two masters at once.
    Player& old = *game.find(guild.master().id);
    setGuildPosition(old, GUILD_POSITION_NORMAL);
    setGuildPosition(heir, GUILD_POSITION_MAST);
    tellDetails(game, guild);
}

static void endImpeachment(Game& game, Guild& guild, SC_GUILD_IMPEACH::Code code) {
    // The emptied record is what the other handlers read as "no impeachment". The second packet
    // shows the same to the members' clients, and supportImpeachment ignores it.
    guild.impeachment = {};
    tellGuild(game, guild, SC_GUILD_IMPEACH{code});
    tellGuild(game, guild, SC_GUILD_IMPEACH_INFO{});
}

static void onCSMasterDemise(Player& player, const CS_MASTER_DEMISE& request) {
    // With this minRank only the master himself passes, and the heir can be any other member.
    if (!subordinate(player, request.id, GUILD_POSITION_MAST)) return;
    Guild& guild = *guildOf(player);
    handOver(player.game, guild, *player.game.find(request.id));
    player.send(SC_MASTER_DEMISE{});
    // The impeachment was against the old master.
    if (guild.impeachment.senderId != PlayerId::None) endImpeachment(player.game, guild, SC_GUILD_IMPEACH::failed);
}

// ---- impeaching a master who is absent

static bool isLongAway(Game& game, const GuildMember& member) {
    Player& player = *game.find(member.id);
    // Both must hold: a master who is online now doesn't count as absent, however long he was away
    // before.
    return !isOnline(player) && game.now() - lastOnline(player) >= GuildDefine::ABSENCE_TO_IMPEACH;
}

static void onCSGuildImpeachInfo(Player& player, const CS_GUILD_IMPEACH_INFO&) {
    Guild* guild = guildOf(player);
    if (!guild) return;
    // No timer ends an impeachment that ran out of time. It is closed as failed when a member asks
    // about it after endTime.
    bool isOver = guild->impeachment.senderId != PlayerId::None && player.game.now() >= guild->impeachment.endTime;
    // The asker hears of the end along with the whole guild, so he needs no answer of his own.
    if (isOver) endImpeachment(player.game, *guild, SC_GUILD_IMPEACH::failed);
    else player.send(SC_GUILD_IMPEACH_INFO{guild->impeachment});
}

static void onCSGuildImpeach(Player& player, const CS_GUILD_IMPEACH&) {
    constexpr int maxSupporters = 3;
    Guild* guild = guildOf(player);
    if (!guild || player.data.guildPosition == GUILD_POSITION_MAST) return;
    bool mayBegin = guild->impeachment.senderId == PlayerId::None && isLongAway(player.game, guild->master());
    // Checked before paying, so a request without grounds costs nothing.
    if (!mayBegin) return player.sayError(textNoReason);
    if (!player.payBoundGoldFirst(GuildDefine::GUILD_IMPEACH_COST)) return player.sayError(texts::tooLittleGold);
    // Everyone except the master and the sender can support. In a guild of 4 that makes 2 needed
    // supporters; in a guild of 10 there are 8, and the limit of 3 applies.
    int others = int(guild->members.size()) - 2;
    guild->impeachment = {player.id, player.game.now() + secondsOfDay, std::min(others, maxSupporters), {}};
    player.send(SC_GUILD_IMPEACH{SC_GUILD_IMPEACH::begun});
    // Bots answer this packet with their support, so the impeachment must already be stored.
    if (others > 0) return tellGuild(player.game, *guild, SC_GUILD_IMPEACH_INFO{guild->impeachment});
    // With only the master and the sender there is nobody to ask, so it succeeds at once.
    handOver(player.game, *guild, player);
    endImpeachment(player.game, *guild, SC_GUILD_IMPEACH::succeeded);
}

static void onCSGuildImpeachRes(Player& player, const CS_GUILD_IMPEACH_RES&) {
    Game& game = player.game;
    Guild* guild = guildOf(player);
    if (!guild || player.data.guildPosition == GUILD_POSITION_MAST) return;
    GuildImpeachment& running = guild->impeachment;
    // The sender doesn't count as a supporter, and nobody counts twice.
    bool hasSupported = running.senderId == player.id || contains(running.list, player.id);
    if (running.senderId == PlayerId::None || hasSupported || game.now() >= running.endTime) return;
    running.list.push_back(player.id);
    player.send(SC_GUILD_IMPEACH{SC_GUILD_IMPEACH::supported});
    // With 2 supporters needed, the first one only updates the display and the second one decides.
    if (std::ssize(running.list) < running.needPlayerNum) {
        return tellGuild(game, *guild, SC_GUILD_IMPEACH_INFO{running});
    }
    // The sender may have left the guild since he began, and then nobody takes over. His id is
    // read here because endImpeachment clears the record.
    if (guild->member(running.senderId)) handOver(game, *guild, *game.find(running.senderId));
    endImpeachment(game, *guild, SC_GUILD_IMPEACH::succeeded);
}

static void supportImpeachment(Player& bot, const SC_GUILD_IMPEACH_INFO& packet) {
    // An empty sender means that the impeachment has ended. A bot hears this packet again after
    // each new supporter, but onCSGuildImpeachRes ignores its second request.
    if (packet.info.senderId != PlayerId::None) bot.ask(CS_GUILD_IMPEACH_RES{});
}

// ---- donations

static void onCSDevoteLog(Player& player, const CS_DEVOTE_LOG&) {
    const Guild* guild = guildOf(player);
    player.send(guild ? devoteLogOf(*guild) : SC_DEVOTE_LOG{});
}

static void onCSPlayerDonate(Player& player, const CS_PLAYER_DONATE& gift) {
    constexpr std::int64_t perToken = 10, perGold = 1;
    // Amounts of 0 or less stop here, before they can reach takeItem or pay.
    if (!guildOf(player) || gift.amount <= 0) return;
    if (gift.kind == CS_PLAYER_DONATE::tokens) {
        // Contributes only if the tokens could be taken: 3 tokens give 30, while 25 gold give 25.
        if (takeItem(player, GuildDefine::GUILD_TOKEN_ID, gift.amount)) contribute(player, gift.amount * perToken);
    } else if (gift.kind == CS_PLAYER_DONATE::gold) {
        if (player.pay(UPDATE_GOLD, gift.amount)) contribute(player, gift.amount * perGold);
    }
}

static void onCSGuildAward(Player& player, const CS_GUILD_AWARD&) {
    Guild* guild = guildOf(player);
    if (!guild) return;
    if (player.get<GuildLife>().hasWelfare) return player.sayError(textHasWelfare);
    // Kept with the player and not with the guild, so changing guilds doesn't by itself bring a
    // second welfare.
    player.get<GuildLife>().hasWelfare = true;
    grant(player, awardsOf(player.game, conf::guild_config().at(guild->level).award_id), BagSource::OTHER);
    player.send(SC_GUILD_AWARD{1});
}

// ---- skills

static void onCSPlayerGuildSkillUp(Player& player, const CS_PLAYER_GUILD_SKILL_UP& request) {
    constexpr int textGuildTooLow = 18102, textTooLittle = 37001;
    Guild* guild = guildOf(player);
    // Looks for the row one level above his present one. If there is none, the request ends
    // without an answer.
    const GuildSkillUpRow* next =
        GuildUtil::getGuildSkillUpgrade(request.skillId, skillLevel(player, request.skillId) + 1);
    if (!guild || !next) return;
    if (guild->level < next->guild_level) return player.sayError(textGuildTooLow);
    if (!player.pay(UPDATE_GUILD_DONATE, next->guild_donate)) return player.sayError(textTooLittle);
    raiseSkill(player, next->id);
    // Has to follow raiseSkill, because addSkillShare works from the skill levels.
    refreshAttributes(player);
    did(player, {Did::skill, next->id, next->level});
}

static void addSkillShare(Player& player, Attributes& sum) {
    for (const SkillAttribRow& gift : conf::guild_skill_gift().rows()) {
        int level = skillLevel(player, gift.id);
        // The share grows evenly with the level: a value of 12 at level 3 adds 36, and a skill at
        // level 0 adds nothing.
        for (auto [key, value] : toAttributes(gift.attrib)) sum[key] += value * level;
    }
}

// A character that starts at a higher level has some guild skills, and contribution for the next ones.
static void prepareSkills(Player& player, int level) {
    constexpr int firstLevel = 31, bestSkill = 5;
    if (level < firstLevel) return;
    player.data.guildDonate = 6 * level;
    for (const SkillAttribRow& gift : conf::guild_skill_gift().rows()) {
        // One skill level for every 7 levels above 28: level 31 gives 0, level 35 gives 1, level
        // 63 gives 5, and beyond that it stays at 5. The loop below relies on raiseSkill lifting
        // the level each time.
        int wanted = std::min((level - 28) / 7, bestSkill);
        while (skillLevel(player, gift.id) < wanted) raiseSkill(player, gift.id);
    }
}

// ---- the red packet

// If the guild has bots, they do a task `times` times between 00:00 and 16:00. Returns how often they have done it.
static int doneByBots(Game& game, const Guild& guild, int times) {
    constexpr std::int64_t done = 16 * 3600;
    auto isBot = [&](const GuildMember& member) { return game.find(member.id)->isBot(); };
    if (std::ranges::none_of(guild.members, isBot)) return 0;
    // Multiplies before dividing, since the fraction of the day alone would round to 0. With 8
    // times, 06:00 gives 8 * 21600 / 57600 = 3, and from 16:00 on it is 8.
    return int(times * std::min(game.secondOfDay(), done) / done);
}

static SC_REDBAG_GUILD potOf(Game& game, const Guild& guild) {
    SC_REDBAG_GUILD pot{.isSend = guild.pot.isSent};
    int* shown[] = {&pot.task1, &pot.task2, &pot.task3};
    for (int i = 0; i < 3; ++i) {
        const GuildPotRow& task = conf::guild_redbag().at(i + 1);
        int others = doneByBots(game, guild, task.times);
        // Donations get no share from doneByBots, because addBotDonations already adds the bots'
        // gifts to pot.donated. The order must match the task rows 1 to 3.
        const int done[] = {guild.pot.donated, guild.pot.quests + others, guild.pot.feedings + others};
        *shown[i] = std::min(done[i], task.times);
        // A task pays all or nothing: at 9 of 10 it adds no money.
        if (*shown[i] == task.times) pot.money += task.money;
    }
    return pot;
}

static void onCSRedbagGuild(Player& player, const CS_REDBAG_GUILD&) {
    const Guild* guild = guildOf(player);
    player.send(guild ? potOf(player.game, *guild) : SC_REDBAG_GUILD{});
}

static void sendPot(Player& player) {
    constexpr int textNotHis = 120015, textIsSent = 120016, textPotHours = 120018, textIsEmpty = 50132027;
    Guild* guild = guildOf(player);
    if (!guild || player.data.guildPosition > GUILD_POSITION_DEPUTYMAST) return player.sayError(textNotHis);
    if (guild->pot.isSent) return player.sayError(textIsSent);
    if (!GuildUtil::isRedPacketHour(player.game.secondOfDay())) return player.sayError(textPotHours);
    std::int64_t money = potOf(player.game, *guild).money;
    if (money == 0) return player.sayError(textIsEmpty);
    // Marked before the money goes out, so that the pot can't be sent a second time.
    guild->pot.isSent = true;
    handOutRedPacket(player.game,
                     {RedPacketType::guildPot, player.data.playerName, money, int(guild->members.size()), guild->id},
                     &player);
    player.send(potOf(player.game, *guild));
}

// Only the master and his deputies can send the red packet. For the other members a leading bot sends it when it is full,
// or shortly before its hours end.
static void letLeadersSend(Game& game) {
    constexpr std::int64_t late = 21 * 3600 + 1800;
    if (!game.lively) return;
    std::int64_t time = game.secondOfDay(), whole = 0;
    // The sum of all tasks is the money of a full pot.
    for (const GuildPotRow& task : conf::guild_redbag().rows()) whole += task.money;
    for (Player* player : game.online()) {
        Guild* guild = GuildUtil::isRedPacketHour(time) ? guildOf(*player) : nullptr;
        if (!guild || guild->pot.isSent || player->data.guildPosition <= GUILD_POSITION_DEPUTYMAST) continue;
        // Before 21:30 only a full pot is sent. After that a single finished task is enough, but
        // an empty pot still isn't sent.
        bool isTime = potOf(game, *guild).money >= (time < late ? whole : 1);
        Player* leader = isTime ? leadingBot(game, *guild) : nullptr;
        // The zeros don't matter for the amount, as sendPot works out the money itself.
        if (leader) leader->ask(CS_REDBAG_SEND{RedPacketType::guildPot, 0, 0});
    }
}

static void countForPot(Player& player, const Deed& deed) {
    constexpr int guildQuest = 3;
    Guild* guild = guildOf(player);
    if (!guild) return;
    // Donations count by amount, guild quests by one for each deed.
    if (deed.what == Did::donate) guild->pot.donated += int(deed.amount);
    if (deed.what == Did::taskOfType && deed.target == guildQuest) ++guild->pot.quests;
}

static const Feature life("guildLife", [](Game& game) {
    game.on(onCSGuildOptionList);
    game.on(onCSGuildOption);
    game.on(onCSGuildBulletin);
    game.on(onCSGuildManager);
    game.on(onCSMemberDelete);
    game.on(onCSGuildQuit);
    game.on(onCSMasterDemise);
    game.on(onCSGuildImpeachInfo);
    game.on(onCSGuildImpeach);
    game.on(onCSGuildImpeachRes);
    game.on(onCSDevoteLog);
    game.on(onCSPlayerDonate);
    game.on(onCSGuildAward);
    game.on(onCSPlayerGuildSkillUp);
    game.on(onCSRedbagGuild);
    game.botsHear(supportImpeachment);
    game.onAttributes(addSkillShare);
    game.onStartAtLevel(prepareSkills);
    game.onDeed(countForPot);
    onGuildPotSend(game, sendPot);
    game.onClock(60, letLeadersSend);
    // Contribution that comes as an award takes the same way as a donation, through contribute.
    onAward(game, GUILD_DONATE_TID, contribute);
});

}

/*
 * Brings players into guilds, by founding one, applying, joining quickly or accepting an
 * invitation; each way ends in enterGuild once its checks have passed. An application is kept in
 * the guild, at most one per player, until an officer answers it or it grows too old. Invitations
 * are kept with the invited player, in GuildLife, and so are the guilds that refused him. No timer
 * removes old applications: they are dropped when someone asks for a list or when a new
 * application is counted.
 */
#include "config/GuildRow.h"
#include "config/SystemParamRow.h"
#include "core/utils/SharedTexts.h"
#include "modules/chat/ChatServer.h"
#include "modules/friend/FriendServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/guild/GuildDefine.h"
#include "modules/guild/GuildRecords.h"
#include "modules/public/SensitiveFilter.h"
#include "modules/settings/SettingsServer.h"
#include "platform/base/Utf8.h"
#include "protocol/Names.h"

namespace server {

// None of these may be 0, because whyNoGuild and whyNotInvite return 0 for "no objection".
constexpr int textHasGuild = 50132001, textNameIsTaken = 50132002, textNotThisName = 50132003, textGuildIsFull = 18027,
              textNoGuildTakesHim = 50132004, textAppliedTooOften = 50132005, textNotOpenToHim = 50132006,
              textHeHasGuild = 50132007, textNotOpenToGuest = 50132008, textHeRefuses = 50132009,
              textInvited = 50132010, textGuildIsGone = 50132011, textNoOfficer = 50132012, textTooOld = 18053,
              textRefused = 50132013, textNoGold = 18096, textNoBoundGold = 69912, textApplied = 50132014;

// ---- founding

static bool isValidGuildName(const std::string& name) {
    // Bytes from 0x80 up belong to longer UTF-8 letters and aren't counted. The parameter is
    // unsigned because std::isalnum is undefined for negative values.
    auto isAscii = [](unsigned char letter) { return letter < 0x80 && std::isalnum(letter); };
    // Two limits apply, one to all letters and one to ASCII letters and digits. "Ab三1" has 4
    // letters, 3 of them ASCII.
    return isValidName(name) && utf8::count(name) <= std::size_t(GuildDefine::MAX_LETTERS_OF_NAME) &&
           std::ranges::count_if(name, isAscii) <= GuildDefine::MAX_ASCII_OF_NAME &&
           !sensitiveFilter().hasSensitiveWord(name);
}

static bool isTaken(Game& game, const std::string& name) { return contains(guildsByRank(game), name, &Guild::name); }

// False: the player was told why he can't pay.
static bool payForGuild(Player& player, CS_CREATE_GUILD::CostType with) {
    // Any cost type other than YB is taken as bound gold, and onCSCreateGuild gives such a guild
    // level 1 instead of 2. The bound way also asks for a minimum level, which is checked before
    // anything is paid.
    if (with == CS_CREATE_GUILD::YB) {
        if (player.pay(UPDATE_GOLD, GuildDefine::CREATE_GUILD_GOLD_COST)) return true;
        player.sayError(textNoGold);
    } else if (player.data.level < conf::systemParam(GuildDefine::PARAM_BOUND_FOUNDER_LEVEL)) {
        player.sayError(texts::levelTooLow);
    } else if (player.pay(UPDATE_BIND_GOLD, GuildDefine::CREATE_GUILD_BINDGOLD_COST)) {
        return true;
    } else {
        player.sayError(textNoBoundGold);
    }
    return false;
}

// Makes a guild without members. The caller has to enter a master next, because code such as
// entryOf relies on guild.master(). Ids count up from lastId, so after 7 comes 8.
Guild& newGuild(Game& game, const std::string& name) {
    Guilds& all = game.world<Guilds>();
    return all.list.emplace_back(Guild{.id = GuildId(++all.lastId), .name = name, .day = game.today()});
}

static void onCSCreateGuild(Player& player, const CS_CREATE_GUILD& request) {
    if (!isOpen(player, GUILD)) return player.sayError(textNotOpenToHim);
    if (guildOf(player)) return player.sayError(textHasGuild);
    if (!isValidGuildName(request.name)) return player.sayError(textNotThisName);
    if (isTaken(player.game, request.name)) return player.sayError(textNameIsTaken);
    // Paying is the last condition, so a player who fails an earlier check loses nothing.
    if (!payForGuild(player, request.costType)) return;
    Guild& guild = newGuild(player.game, request.name);
    guild.level = request.costType == CS_CREATE_GUILD::YB ? 2 : 1;
    enterGuild(player, guild, GUILD_POSITION_MAST);
    letBotsApply(player, guild);
}

// ---- the list of guilds

static GuildEntry entryOf(Game& game, Guild& guild) {
    // Needs a guild with a master whom the game can find; neither is checked here.
    Player& leader = *game.find(guild.master().id);
    return {.id = guild.id,
            .name = guild.name,
            .lv = guild.level,
            .memberNum = int(guild.members.size()),
            .maxNum = guild.maxMembers(),
            .fighting = fightPowerOf(game, guild),
            .masterName = leader.data.playerName,
            .masterVipLv = int(leader.data.vip),
            .mastId = leader.id,
            .campId = int(leader.data.unionId)};
}

static void onCSGuildList(Player& player, const CS_GUILD_LIST& request) {
    constexpr int rows = GuildDefine::GUILD_LIST_PAGENUM;
    std::vector<Guild*> all = guildsByRank(player.game);
    // Rounds up: with 10 rows to a page, 21 guilds make (21 + 9) / 10 = 3 pages. Without guilds it
    // is still 1, which keeps the lower bound of the clamp below from exceeding the upper one.
    int pages = std::max(1, (int(all.size()) + rows - 1) / rows);
    SC_GUILD_LIST packet{std::clamp(request.page, 1, pages), pages, {}};
    // The second condition ends a last page that isn't full. In the same example, page 3 starts at
    // index 20 and has one row.
    for (int i = (packet.page - 1) * rows; i < packet.page * rows && i < int(all.size()); ++i) {
        packet.list.push_back(entryOf(player.game, *all[std::size_t(i)]));
    }
    player.send(packet);
}

static void onCSGuildBulletinOther(Player& player, const CS_GUILD_BULLETIN_OTHER& request) {
    if (Guild* guild = findGuild(player.game, request.id)) player.send(SC_GUILD_BULLETIN{guild->id, guild->bulletin});
}

// ---- applying

static void dropOldApplications(Game& game) {
    for (Guild& guild : game.world<Guilds>().list) {
        SC_REFUSE_GUILD_APPLY packet;
        for (const GuildApplication& one : guild.applications) {
            // An application exactly as old as the lifetime still counts, the same as in
            // onCSAgreeGuildApply.
            if (game.now() - one.time > GuildDefine::APPLICATION_LIFETIME) packet.ids.push_back(one.id);
        }
        if (packet.ids.empty()) continue;
        std::erase_if(guild.applications, [&](auto& one) { return contains(packet.ids, one.id); });
        // Officers get the same packet as after a refusal, which names the applications that are
        // gone. Unlike a refusal, this leaves no entry in refusedBy.
        tellOfficers(game, guild, packet);
    }
}

static void sendOwnApplications(Player& player) {
    dropOldApplications(player.game);
    SC_PLAYER_APPLY_LIST packet;
    for (const Guild& guild : player.game.world<Guilds>().list) {
        for (const GuildApplication& one : guild.applications) {
            if (one.id == player.id) packet.list.push_back({guild.id, one.time});
        }
    }
    player.send(packet);
}

static int countApplications(Player& player) {
    // Old applications go first, so that they don't use up the player's limit.
    dropOldApplications(player.game);
    auto isHis = [&](const GuildApplication& one) { return one.id == player.id; };
    return int(std::ranges::count_if(player.game.world<Guilds>().list, [&](const Guild& guild) {
        return std::ranges::any_of(guild.applications, isHis);
    }));
}

static GuildApplicant applicantOf(const Player& player, std::int64_t time) {
    return {player.id, player.data.playerName, int(player.data.level), time, player.data.fight};
}

// The text that says why the player can't join any guild; 0: he can.
static int whyNoGuild(Player& player) {
    if (!isOpen(player, GUILD)) return textNotOpenToHim;
    return guildOf(player) ? textHasGuild : 0;
}

static void onCSPlayerApply(Player& player, const CS_PLAYER_APPLY& request) {
    Game& game = player.game;
    Guild* guild = findGuild(game, request.id);
    if (int why = whyNoGuild(player)) return player.sayError(why);
    if (!guild) return player.sayError(textGuildIsGone);
    if (guild->isFull()) return player.sayError(textGuildIsFull);
    // An open guild takes him at once, without an application and whatever the number of his other
    // ones.
    if (guild->acceptsAll) return enterGuild(player, *guild);
    if (countApplications(player) >= GuildDefine::SELF_APPLY_MAX_NUM) return player.sayError(textAppliedTooOften);

    // A repeated application replaces the earlier one and starts its lifetime anew, so a player
    // has at most one per guild.
    std::erase_if(guild->applications, [&](const GuildApplication& one) { return one.id == player.id; });
    guild->applications.push_back({player.id, game.now()});
    player.send(SC_PLAYER_APPLY_UPDATE{{guild->id, game.now()}});
    player.tell(textApplied, {guild->name});
    // Bot officers react to this packet by accepting, so the applicant's own messages are sent
    // before it.
    tellOfficers(game, *guild, SC_GUILD_APPLY_UPDATE{applicantOf(player, game.now())});
}

// The first open guild with a free place wins, in the order of guildsByRank.
static void onCSQuickJoin(Player& player, const CS_QUICK_JOIN&) {
    if (int why = whyNoGuild(player)) return player.sayError(why);
    for (Guild* guild : guildsByRank(player.game)) {
        if (guild->acceptsAll && !guild->isFull()) return enterGuild(player, *guild);
    }
    player.sayError(textNoGuildTakesHim);
}

// ---- answering applications

static void onCSGuildApply(Player& player, const CS_GUILD_APPLY&) {
    Guild* guild = guildOf(player);
    if (!guild || !isGuildOfficer(player)) return;
    dropOldApplications(player.game);
    SC_GUILD_APPLY packet;
    for (const GuildApplication& one : guild->applications) {
        // An applicant the game can't find is left out of the list, but his application stays
        // until it is answered or too old.
        if (Player* applicant = player.game.find(one.id)) packet.list.push_back(applicantOf(*applicant, one.time));
    }
    player.send(packet);
}

// False: there was no application.
static bool closeApplication(Game& game, Guild& guild, PlayerId id) {
    auto isHis = [id](const GuildApplication& one) { return one.id == id; };
    if (!std::erase_if(guild.applications, isHis)) return false;
    // Sent for accepted applicants as well as refused ones, so that all officers learn that this
    // application is closed.
    tellOfficers(game, guild, SC_REFUSE_GUILD_APPLY{{id}});
    return true;
}

static void onCSAgreeGuildApply(Player& player, const CS_AGREE_GUILD_APPLY& request) {
    Game& game = player.game;
    Guild* guild = guildOf(player);
    if (!guild || !isGuildOfficer(player)) return player.sayError(textNoOfficer);
    for (PlayerId id : request.ids) {
        auto* application = findIn(guild->applications, id, &GuildApplication::id);
        // Another officer may have answered already, so a missing application is passed over
        // without an error.
        if (!application) continue;
        // Ends the whole request: those already accepted stay in the guild, and the remaining
        // applications stay open.
        if (guild->isFull()) return player.sayError(textGuildIsFull);
        // Has to be worked out before closeApplication, which erases the entry that application
        // points to.
        bool isTooOld = game.now() - application->time > GuildDefine::APPLICATION_LIFETIME;
        closeApplication(game, *guild, id);
        Player* applicant = game.find(id);
        if (isTooOld || !applicant) player.sayError(textTooOld);
        else if (guildOf(*applicant)) player.sayError(textHeHasGuild, {applicant->data.playerName});
        else enterGuild(*applicant, *guild);
    }
}

static void onCSRefuseGuildApply(Player& player, const CS_REFUSE_GUILD_APPLY& request) {
    Guild* guild = guildOf(player);
    if (!guild || !isGuildOfficer(player)) return player.sayError(textNoOfficer);
    for (PlayerId id : request.ids) {
        Player* applicant = closeApplication(player.game, *guild, id) ? player.game.find(id) : nullptr;
        if (!applicant) continue;
        // Keeps letBotsApply from sending a refused bot to this guild again.
        applicant->get<GuildLife>().refusedBy.push_back(guild->id);
        inform(*applicant, textRefused, guild->name);
        sendOwnApplications(*applicant);
    }
}

// ---- invitations

static int whyNotInvite(Player& player, const Guild& guild, Player& guest) {
    if (guildOf(guest)) return textHeHasGuild;
    if (!isOpen(guest, GUILD)) return textNotOpenToGuest;
    // The inviter gets the same text for both cases, so he can't tell a setting from a blacklist.
    if (refuses(guest, SETTINGS_ID_MASK_GUILD) || hasBlackListed(guest, player)) return textHeRefuses;
    return guild.isFull() ? textGuildIsFull : 0;
}

// Any member may invite, not just officers. A request for himself or for an unknown player gets no
// answer.
static void onCSGuildInvite(Player& player, const CS_GUILD_INVITE& request) {
    Guild* guild = guildOf(player);
    Player* guest = request.id == player.id ? nullptr : player.game.find(request.id);
    if (!guild || !guest) return;
    if (int why = whyNotInvite(player, *guild, *guest)) return player.sayError(why, {guest->data.playerName});
    std::vector<GuildId>& waiting = guest->get<GuildLife>().invitations;
    // A repeated invitation is stored once, though the guest is sent the packet each time. It
    // waits here until he answers, and is sent again when he enters the game.
    if (!contains(waiting, guild->id)) waiting.push_back(guild->id);
    guest->send(SC_GUILD_INVITE{invitationTo(player.game, *guild)});
    player.tell(textInvited, {guest->data.playerName});
}

static void onCSGuildAgreeInvite(Player& player, const CS_GUILD_AGREE_INVITE& answer) {
    // Erasing is also the check that he was invited: an id that isn't in his list ends here. The
    // invitation is used up even if one of the following checks fails.
    if (!std::erase(player.get<GuildLife>().invitations, answer.id)) return;
    Guild* guild = findGuild(player.game, answer.id);
    if (int why = whyNoGuild(player)) return player.sayError(why);
    if (!guild) return player.sayError(textGuildIsGone);
    if (guild->isFull()) return player.sayError(textGuildIsFull);
    enterGuild(player, *guild);
}

static void onCSRefuseInviteGuild(Player& player, const CS_REFUSE_INVITE_GUILD& answer) {
    std::erase(player.get<GuildLife>().invitations, answer.id);
}

static void sendApplicationsAndInvitations(Player& player) {
    if (guildOf(player)) return;
    sendOwnApplications(player);
    for (GuildId id : player.get<GuildLife>().invitations) {
        // Invitations of guilds that no longer exist are skipped.
        if (Guild* guild = findGuild(player.game, id)) player.send(SC_GUILD_INVITE{invitationTo(player.game, *guild)});
    }
}

static const Feature joining("guildJoining", [](Game& game) {
    game.on(onCSCreateGuild);
    game.on(onCSGuildList);
    game.on(onCSGuildBulletinOther);
    game.on(onCSPlayerApply);
    game.on(onCSQuickJoin);
    game.on(onCSGuildApply);
    game.on(onCSAgreeGuildApply);
    game.on(onCSRefuseGuildApply);
    game.on(onCSGuildInvite);
    game.on(onCSGuildAgreeInvite);
    game.on(onCSRefuseInviteGuild);
    game.onEnter(sendApplicationsAndInvitations);
});

}

// The city's holder, its attackers, and the helpers of both. The battle is in battle_server.cpp.

#include "config/ActivityRow.h"
#include "core/utils/TimeWindows.h"
#include "modules/attackCity/AttackCity.h"
#include "modules/attackCity/AttackCityDefine.h"
#include "modules/attackCity/SiegeServer.h"
#include "modules/chat/ChatServer.h"
#include "modules/friend/FriendServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/title/TitleServer.h"
#include "server/Activities.h"
#include "server/Awards.h"

namespace server {

using namespace AttackCityDefine;

constexpr const char* firstHolder = "天机阁";
constexpr int textIsAttacked = 50106006, textHasSide = 50106007, textNotNow = 50106008;
constexpr int textNoAppointment = 50106009, textNotTheirs = 50106010;
constexpr int textDeclared = 50106014, textTaken = 50106015, textHeld = 50106016;
// Gives the call time to be withdrawn before letBotAnswer accepts it on a bot leader's behalf.
constexpr double secondsToAnswer = 3;

struct DayOfHolding {  // a player's daily award
    int day = 0;
    bool isPaid = false;
    bool isDue = false;   // the player's guild held the city when he was online that day
    bool isOwed = false;  // an award of an earlier day wasn't taken
    // Carries an untaken award over before the day's flags are cleared; clearing first would lose
    // it. With isDue true and isPaid false, isOwed becomes true. It is a flag and not a count, so
    // two missed days in a row still leave one owed award.
    void newDay() {
        isOwed = isOwed || (isDue && !isPaid);
        isPaid = isDue = false;
    }
    RECORD(day, isPaid, isDue, isOwed)
};

void refuseSiege(Player& player, int text) { player.send(SC_ATTACK_CITY_ERROR{text}); }

// ---- sides

static std::int64_t nextOpening(Game& game) {
    const ActivityRow& row = conf::activity_all().at(ACTIVITY_ID::ATTACK_CITY);
    return nextStart(parseWindows(row.open_week), ServerTime{game.now()}).seconds;
}

// Dereferences both lookups, so the guild must exist and its master must be a known player. Ids
// read from the city meet the first condition after cityOf has dropped the guilds that are gone.
static Player& leaderOf(Game& game, GuildId id) { return *game.find(findGuild(game, id)->master().id); }

// Moves a post and its title from the former holder to the chosen player; PlayerId::None just
// empties the post. If the post doesn't change hands, nothing happens, so cityOf can call this on
// each access without renewing appointTime or the titles.
static void givePost(Game& game, SiegePost& post, PlayerId chosen, Job job) {
    if (post.id == chosen) return;
    // The title must be taken back before the post is overwritten, because post.id is what tells
    // who had it.
    if (Player* former = game.find(post.id)) takeTitle(*former, titleOf(job));
    post = {chosen, game.now()};
    if (Player* holder = game.find(chosen)) giveTitle(*holder, titleOf(job));
}

// A bot as master appoints the deputy and an elder. A player appoints whom he wants.
static void giveCityTo(Game& game, City& city, GuildId holder) {
    // The castellan isn't set here: the next cityOf call derives him from the new holder's master.
    city.holder = holder;
    // Both posts are emptied first, so the former appointees lose their titles even if the new
    // master is a player and appoints nobody.
    givePost(game, city.general, PlayerId::None, GENERAL);
    givePost(game, city.adviser, PlayerId::None, ARMYADVISER);
    if (!leaderOf(game, holder).isBot()) return;
    // If several members share a position, each one replaces the one before him, so the last in
    // the member list keeps the post.
    for (const GuildMember& member : findGuild(game, holder)->members) {
        if (member.position == GUILD_POSITION_DEPUTYMAST) givePost(game, city.general, member.id, GENERAL);
        if (member.position == GUILD_POSITION_ELDERS) givePost(game, city.adviser, member.id, ARMYADVISER);
    }
}

void City::begin(Game& game) {
    for (Guild* guild : guildsByRank(game)) {
        if (guild->name == firstHolder) giveCityTo(game, *this, guild->id);
    }
}

Side City::sideOf(GuildId guild) const {
    // An unset helper or attacker is also GuildId::None, so without this check a player with no
    // guild would be counted on one of the sides.
    if (guild == GuildId::None) return NO_SIDE;
    if (guild == holder) return HOLD;
    if (guild == helper) return ASSIST_HOLD;
    if (guild == attacker) return ATTACK;
    return contains(allies, guild) ? ASSIST_ATTACK : NO_SIDE;
}

// Gives access to the city and repairs it on the way: guilds that no longer exist lose their role
// and their calls, and the posts are brought in line with the holding guild. Reading the city can
// therefore change titles. Functions here rely on this repair when they dereference the guilds of
// a call.
City& cityOf(Game& game) {
    City& city = game.world<City>();
    auto isGone = [&game](GuildId id) { return !findGuild(game, id); };
    if (isGone(city.helper)) city.helper = GuildId::None;
    if (isGone(city.attacker)) city.attacker = GuildId::None;
    // Allies are there to support an attacker, so they go when he does.
    if (city.attacker == GuildId::None) city.allies.clear();
    std::erase_if(city.allies, isGone);
    std::erase_if(city.calls, [&](const SiegeCall& call) { return isGone(call.from) || isGone(call.to); });
    Guild* holder = findGuild(game, city.holder);
    if (!holder) city.holder = GuildId::None;
    // The castellan is always the holding guild's master. A change of master thus moves the title
    // here, without an appointment.
    givePost(game, city.castellan, holder ? holder->master().id : PlayerId::None, CASTELLAN);
    for (auto [post, job] : {std::pair{&city.general, GENERAL}, {&city.adviser, ARMYADVISER}}) {
        // A general or adviser must belong to the holding guild and can't be its master as well.
        // This has to follow the castellan's update: an adviser who has just become master gives
        // up his old post here.
        bool isServing = holder && holder->member(post->id) && post->id != city.castellan.id;
        if (post->id != PlayerId::None && !isServing) givePost(game, *post, PlayerId::None, job);
    }
    return city;
}

// The holding guild's new master becomes castellan, even if no player asks about the city.
static void updatePosts(Game& game) {
    if (game.lively) cityOf(game);
}

Side sideOf(const Player& player) { return cityOf(player.game).sideOf(player.data.guildId); }

bool isSiegeMaster(const Player& player, Side side) {
    // The side must match exactly, so the master of a helping guild (ASSIST_HOLD or ASSIST_ATTACK)
    // doesn't count as master of the side he helps.
    return player.data.guildPosition == GUILD_POSITION_MAST && sideOf(player) == side;
}

// ---- what clients are told

// Clients add BATTLE_CONTINUE_TIME to this start to show when the siege ends. A running battle may end at another time,
// so the start is computed from its real end.
static std::int64_t shownStart(Game& game) {
    std::int64_t end = siegeEnd(game);
    // siegeEnd is 0 until a real player has entered the battle. Until then the end of the
    // activity's hours stands in for it.
    if (end == 0 && isSiegeDue(game)) end = activityEnd(game, ACTIVITY_ID::ATTACK_CITY);
    return end == 0 ? nextOpening(game) : end - AttackCity::BATTLE_CONTINUE_TIME;
}

// During a siege the city is held until the siege ends, otherwise until the next one begins.
static std::int64_t holdsUntil(Game& game) {
    // While besieged, the constant added here cancels the one that shownStart subtracts, which
    // leaves the real end. Otherwise shownStart is already the next opening and nothing is added.
    bool isBesieged = siegeEnd(game) || isSiegeDue(game);
    return shownStart(game) + (isBesieged ? AttackCity::BATTLE_CONTINUE_TIME : 0);
}

static SiegeDefender defenderEntry(Game& game, const SiegePost& post, Job job) {
    // The post must be held by a player who can be found; sidesFor checks that before it calls
    // this.
    const PlayerData& data = game.find(post.id)->data;
    return {
        job, post.id, data.playerName, int(data.dressId), int(data.armsFigure), int(data.wingFigure), post.appointTime};
}

static void noteDailyAward(Player& player) {
    // The flag is only ever raised here, so a player whose guild loses the city later the same day
    // still has his award due.
    player.get<DayOfHolding>().isDue |= sideOf(player) == HOLD && isOpen(player, ATTACK_CITY);
}

SC_ATTACK_CITY_INFO sidesFor(Player& player) {
    Game& game = player.game;
    const City& city = cityOf(game);
    // Asking for the sides also records the claim to the award. As decideSiege ends with
    // tellSides, online members of a guild that has just taken the city get theirs at once.
    noteDailyAward(player);
    SC_ATTACK_CITY_INFO info{.holdTime = holdsUntil(game),
                             .attTime = shownStart(game),
                             .dailyAwardGeted = player.get<DayOfHolding>().isPaid};
    std::vector<GuildId> all{city.holder, city.helper, city.attacker};
    all.insert(all.end(), city.allies.begin(), city.allies.end());
    for (GuildId id : all) {
        // Roles that nobody fills hold GuildId::None, for which no guild is found, so they are
        // left out of the list.
        if (const Guild* guild = findGuild(game, id)) info.guildList.push_back({id, guild->name, city.sideOf(id)});
    }
    for (auto [post, job] :
         {std::pair{city.castellan, CASTELLAN}, {city.general, GENERAL}, {city.adviser, ARMYADVISER}}) {
        if (game.find(post.id)) info.defenderList.push_back(defenderEntry(game, post, job));
    }
    return info;
}

void tellSides(Game& game) {
    for (Player* player : game.online()) {
        // The info is built anew for each player because sidesFor also notes that player's daily
        // award.
        SC_ATTACK_CITY_INFO info = sidesFor(*player);
        player->send(SC_ATTACK_CITY_RELATE_GUILD_LIST{.guildList = info.guildList,
                                                      .defenderList = info.defenderList,
                                                      .holdTime = info.holdTime,
                                                      .attTime = info.attTime});
    }
}

static void onCSAttackCityInfo(Player& player, const CS_ATTACK_CITY_INFO&) { player.send(sidesFor(player)); }

// ---- the daily award

static void tellWhetherPaid(Player& player) {
    player.send(SC_ATTACK_CITY_DAILY_AWARD_STATE{player.get<DayOfHolding>().isPaid});
}

static void onCSAttackCityDailyAwardState(Player& player, const CS_ATTACK_CITY_DAILY_AWARD_STATE&) {
    tellWhetherPaid(player);
}

static void onCSAttackCityGetDailyAward(Player& player, const CS_ATTACK_CITY_GET_DAILY_AWARD&) {
    // What counts here is the side at this moment. If the guild has lost the city since, an award
    // that was due stays unpaid, newDay turns it into an owed one, and mailOwedAward sends it.
    if (sideOf(player) != HOLD) return refuseSiege(player, textNotTheirs);
    if (player.get<DayOfHolding>().isPaid) return;
    player.get<DayOfHolding>().isPaid = true;
    grant(player, awardsOf(player.game, warRow().day_award), BagSource::SIEGE_WAR);
    player.send(SC_ATTACK_CITY_GET_DAILY_AWARD{Granted::yes});
}

static void mailOwedAward(Player& player) {
    constexpr int textMail = 50106012, textMailBody = 50106013;
    // The flag is cleared as it is read, so an owed award is mailed once although this runs both
    // when a player enters and on a new day.
    if (std::exchange(player.get<DayOfHolding>().isOwed, false))
        mailWhatIsLeft(player, textMail, textMailBody, awardsOf(player.game, warRow().day_award));
    // Also counts the player as present on the new day, which matters if he stays online through
    // the change of day and doesn't enter again.
    noteDailyAward(player);
}

// ---- declaring a siege

static void letGuildInvite(Player& player, const CommandArgs&);
static void withdraw(Game& game, std::int64_t call);

// Makes the guild the attacker without charging it. onCSAttackCityApply takes the reputation
// beforehand, while a guild chosen by openSiege pays nothing.
static void declare(Game& game, const Guild& guild) {
    cityOf(game).attacker = guild.id;
    // Requests for this guild's help lapse now that it has a side of its own. The loop runs over a
    // copy because withdraw erases from city.calls.
    for (const SiegeCall& call : std::vector(cityOf(game).calls)) {
        if (call.to == guild.id) withdraw(game, call.id);
    }
    announce(game, {textDeclared, {param::guild(guild.name)}});
    tellSides(game);
}

static void onCSAttackCityApply(Player& player, const CS_ATTACK_CITY_APPLY&) {
    Guild* guild = guildOf(player);
    if (!guild) return refuseSiege(player, STR_NOT_HAS_GUILD);
    if (player.data.guildPosition != GUILD_POSITION_MAST) return refuseSiege(player, STR_ONLY_GUILD_MAST);
    if (guild->level < monRow().level) return refuseSiege(player, STR_GUILD_LV_LESS);
    if (sideOf(player) != NO_SIDE) return refuseSiege(player, textHasSide);
    if (cityOf(player.game).attacker != GuildId::None) return refuseSiege(player, textIsAttacked);
    // Payment comes after the other checks, so a guild refused for one of those reasons keeps its
    // reputation.
    if (!payReputation(player.game, *guild, monRow().expend)) return refuseSiege(player, STR_REPUTATION_NOT_ENOUGH);
    player.send(SC_ATTACK_CITY_APPLY{Granted::yes});
    declare(player.game, *guild);
}

bool isSiegeDue(Game& game) {
    constexpr int siege = ACTIVITY_ID::ATTACK_CITY;
    // The early end matters because a siege can be decided before its hours are over; without that
    // check, a new attacker could start a second one in the same hours.
    return isActivityTime(game, siege) && !hasEndedEarly(game, siege) && cityOf(game).attacker != GuildId::None;
}

// The attacker is a guild led by a bot who isn't away, preferably one with a member who is online.
void openSiege(Game& game) {
    const City& city = cityOf(game);
    // A guild that has already declared the siege stays the attacker; the search below fills a
    // vacancy.
    if (city.attacker != GuildId::None || hasEndedEarly(game, ACTIVITY_ID::ATTACK_CITY)) return;
    std::vector<Guild*> willing = guildsByRank(game);
    std::erase_if(willing, [&](Guild* guild) {
        const Player& leader = leaderOf(game, guild->id);
        return city.sideOf(guild->id) != NO_SIDE || !leader.isBot() || !isOnline(leader);
    });
    // The partition is stable, so the order by rank survives within both groups. If the guilds are
    // ranked A, B, C and only C has a member online, the order becomes C, A, B and C attacks.
    std::ranges::stable_partition(willing, [&](Guild* guild) {
        return std::ranges::any_of(game.online(), [&](Player* one) { return one->data.guildId == guild->id; });
    });
    if (willing.empty()) return;
    declare(game, *willing.front());
    for (Player* player : game.online()) {
        // The attacker is set by now, so letGuildInvite sends these masters a request to join the
        // attack. More guilds may be asked than there is room for; answerCall checks the room
        // again when they agree.
        bool isFreeMaster = player->data.guildPosition == GUILD_POSITION_MAST && sideOf(*player) == NO_SIDE;
        if (isFreeMaster && isOpen(*player, ATTACK_CITY)) letGuildInvite(*player, {});
    }
}

// Closes the siege: announces the winner, hands over the city if it was taken, then clears the
// sides, the open calls and the upgrades. Callers that decide within the siege's hours must call
// endEarly as well, or the siege could open again.
void decideSiege(Game& game, bool isTaken) {
    City& city = cityOf(game);
    // Both guilds are looked up before the roles are changed below. If the winning guild no longer
    // exists, there is no announcement.
    const Guild *holder = findGuild(game, city.holder), *attacker = findGuild(game, city.attacker);
    if (const Guild* winner = isTaken ? attacker : holder)
        announce(game, {isTaken ? textTaken : textHeld, {param::guild(winner->name)}});
    if (isTaken && attacker) giveCityTo(game, city, attacker->id);
    // The roles are emptied before the calls are withdrawn, because withdraw sends the asking
    // leader a fresh list, which should no longer show the old sides.
    city.helper = city.attacker = GuildId::None;
    city.allies.clear();
    for (const SiegeCall& call : std::vector(city.calls)) withdraw(game, call.id);
    // Levels bought with reputation last for one siege.
    city.carLevel = city.towerLevel = 1;
    tellSides(game);
}

// ---- posts

static void onCSAttackCityAppoint(Player& player, const CS_ATTACK_CITY_APPOINT& request) {
    City& city = cityOf(player.game);
    Guild* guild = guildOf(player);
    bool isPost = request.job == GENERAL || request.job == ARMYADVISER;
    if (!isSiegeMaster(player, HOLD) || !isPost) return refuseSiege(player, textNoAppointment);
    SiegePost& post = request.job == GENERAL ? city.general : city.adviser;
    // The waiting time protects a sitting appointee from being replaced. A post that cityOf has
    // emptied can be filled at once, whatever its appointTime says.
    bool isFree = post.id == PlayerId::None || player.game.now() - post.appointTime >= APPOINT_WAIT;
    // Nobody may hold two posts. The player himself is ruled out because, as the holding guild's
    // master, he is the castellan.
    bool servesAlready = request.id == player.id || request.id == city.general.id || request.id == city.adviser.id;
    if (!isFree || servesAlready || !guild->member(request.id)) return refuseSiege(player, textNoAppointment);
    givePost(player.game, post, request.id, request.job);
    player.send(SC_ATTACK_CITY_APPOINT{Granted::yes});
    tellSides(player.game);
}

// ---- guilds asked for help

static bool hasRoom(const City& city, InviteType type) {
    // The defenders have a single helper, the attackers up to MAX_ATTACKING_ALLIES. Whatever isn't
    // INVITE_DEFEND is treated as a call to attack, so a type sent by a client has to be checked
    // beforehand.
    return type == INVITE_DEFEND ? city.helper == GuildId::None : city.allies.size() < MAX_ATTACKING_ALLIES;
}

static SiegeInvitation invitationOf(Game& game, const SiegeCall& call) {
    return {call.id, findGuild(game, call.from)->name, call.type};
}

static void onCSAttackCityAssistList(Player& player, const CS_ATTACK_CITY_ASSIST_LIST& request) {
    const City& city = cityOf(player.game);
    SC_ATTACK_CITY_ASSIST_LIST list;
    for (Guild* guild : guildsByRank(player.game)) {
        if (Side side = city.sideOf(guild->id); side != NO_SIDE) list.list.push_back({guild->id, side});
    }
    // Guilds that were asked and haven't answered are listed as IN_APPLY, but just those asked by
    // the player's own guild for this kind of help.
    for (const SiegeCall& call : city.calls) {
        if (call.from == player.data.guildId && call.type == request.type) list.list.push_back({call.to, IN_APPLY});
    }
    player.send(list);
}

// Removes an open call, takes the invitation off the asked leader's list and refreshes the asking
// leader's. An unknown id is ignored, so callers can go through a copy of the calls even if some
// have vanished meanwhile.
static void withdraw(Game& game, std::int64_t id) {
    City& city = cityOf(game);
    auto found = std::ranges::find(city.calls, id, &SiegeCall::id);
    if (found == city.calls.end()) return;
    // Copied because erasing invalidates the iterator, and both guilds are still needed for the
    // messages.
    SiegeCall call = *found;
    city.calls.erase(found);
    leaderOf(game, call.to).send(SC_ATTACK_CITY_DEL_INVITE{id});
    onCSAttackCityAssistList(leaderOf(game, call.from), {call.type});
}

static void answerCall(Player& leader, std::int64_t id, Answer answer) {
    Game& game = leader.game;
    City& city = cityOf(game);
    auto found = std::ranges::find(city.calls, id, &SiegeCall::id);
    // A leader can answer only calls made to his own guild, whatever id his client sends.
    if (found == city.calls.end() || found->to != leader.data.guildId) return refuseSiege(leader, textNotNow);
    SiegeCall call = *found;
    // Conditions may have changed since the call was made: the place may be filled, the guild may
    // have taken a side, or the battle may have begun. Refusing is still possible then, and after
    // a failed agreement the call stays open.
    if (answer == AGREE && (!hasRoom(city, call.type) || city.sideOf(call.to) != NO_SIDE || siegeEnd(game)))
        return refuseSiege(leader, textNotNow);
    city.calls.erase(found);
    leader.send(SC_ATTACK_CITY_OPERATE_INVITE{Granted::yes, id, answer});
    leaderOf(game, call.from)
        .send(SC_ATTACK_CITY_ASSIST_UPDATE{
            .id = call.to, .name = findGuild(game, call.to)->name, .type = call.type, .answer = answer});
    if (answer != AGREE) return;
    if (call.type == INVITE_DEFEND) city.helper = call.to;
    else city.allies.push_back(call.to);
    // The guild is now taken, so its other invitations lapse. Calls of the same kind to other
    // guilds lapse only once the places are full: for the defenders that is after the first
    // helper, for the attackers after the last permitted ally.
    for (const SiegeCall& other : std::vector(city.calls)) {
        if (other.to == call.to || (other.type == call.type && !hasRoom(city, call.type))) withdraw(game, other.id);
    }
    tellSides(game);
}

static void letBotAnswer(Game& game, std::int64_t id, Player& leader) {
    // The call of a bot who is away stays open; letBotsAnswer tries again when a member of the
    // asking guild enters.
    if (!isOnline(leader)) return;
    game.timers.addTimer([&game, id, &leader] {
        // The call may have been withdrawn during the delay, so the timer keeps its id and looks
        // it up again. This also makes a second timer for an accepted call harmless.
        if (contains(cityOf(game).calls, id, &SiegeCall::id)) answerCall(leader, id, AGREE);
    }, secondsToAnswer, 1);
}

// Answers the requests that were open when the server stopped.
static void letBotsAnswer(Player& player) {
    for (const SiegeCall& call : cityOf(player.game).calls) {
        Player& leader = leaderOf(player.game, call.to);
        if (call.from == player.data.guildId && leader.isBot()) letBotAnswer(player.game, call.id, leader);
    }
}

static void callForHelp(Game& game, GuildId from, GuildId to, InviteType type) {
    City& city = cityOf(game);
    // The counter is kept with the city and only goes up, so an id isn't given to a later call and
    // a late answer can't hit the wrong one.
    SiegeCall call{++city.lastCall, from, to, type};
    city.calls.push_back(call);
    Player& leader = leaderOf(game, to);
    // A player gets the invitation and replies through onCSAttackCityOperateInvite; a bot's reply
    // comes from a timer. Both end in answerCall.
    if (!leader.isBot()) return leader.send(SC_ATTACK_CITY_ADD_INVITE{invitationOf(game, call)});
    letBotAnswer(game, call.id, leader);
}

static void onCSAttackCityAssist(Player& player, const CS_ATTACK_CITY_ASSIST& request) {
    City& city = cityOf(player.game);
    bool isKind = request.type == INVITE_DEFEND || request.type == INVITE_ATTACK;
    // The kind of help must fit the asker's side: the holding guild's master asks for defenders,
    // the attacking guild's for attackers.
    if (!isKind || !isSiegeMaster(player, request.type == INVITE_DEFEND ? HOLD : ATTACK))
        return refuseSiege(player, textNotNow);
    // Help can be asked for from the declaration until the first real player enters the battle,
    // when siegeEnd stops being 0.
    bool mayAsk = hasRoom(city, request.type) && city.attacker != GuildId::None && !siegeEnd(player.game);
    auto isAsked = [&](const SiegeCall& call) { return call.from == player.data.guildId && call.to == request.id; };
    if (!mayAsk || !findGuild(player.game, request.id) || std::ranges::any_of(city.calls, isAsked))
        return refuseSiege(player, textNotNow);
    if (city.sideOf(request.id) != NO_SIDE) return refuseSiege(player, textHasSide);
    player.send(SC_ATTACK_CITY_ASSIST{Granted::yes, request.id, request.type});
    callForHelp(player.game, player.data.guildId, request.id, request.type);
}

static void onCSAttackCityCancelAssist(Player& player, const CS_ATTACK_CITY_CANCEL_ASSIST& request) {
    const std::vector<SiegeCall>& calls = cityOf(player.game).calls;
    auto* call = findIf(calls, [&](const SiegeCall& one) {
        return one.from == player.data.guildId && one.to == request.id && one.type == request.type;
    });
    if (player.data.guildPosition != GUILD_POSITION_MAST || !call) return refuseSiege(player, textNotNow);
    // Erasing the call invalidates the pointer, so the reply below is built from the request
    // instead.
    withdraw(player.game, call->id);
    player.send(SC_ATTACK_CITY_CANCEL_ASSIST{Granted::yes, request.id, request.type});
}

static void onCSAttackCityInviteList(Player& player, const CS_ATTACK_CITY_INVITE_LIST&) {
    SC_ATTACK_CITY_INVITE_LIST list;
    for (const SiegeCall& call : cityOf(player.game).calls) {
        // Invitations are for the master to answer; other members get an empty list.
        bool isHis = call.to == player.data.guildId && player.data.guildPosition == GUILD_POSITION_MAST;
        if (isHis) list.list.push_back(invitationOf(player.game, call));
    }
    player.send(list);
}

static void onCSAttackCityOperateInvite(Player& player, const CS_ATTACK_CITY_OPERATE_INVITE& request) {
    // answerCall takes everything but AGREE as a refusal and removes the call, so other values
    // must be stopped here.
    bool isAnswer = request.answer == AGREE || request.answer == REFUSE;
    if (player.data.guildPosition != GUILD_POSITION_MAST || !isAnswer) return refuseSiege(player, textNotNow);
    answerCall(player, request.id, request.answer);
}

// ---- commands

// Command "siege invite": the attacking guild, or else the one that holds the city, asks the player's guild for help.
static void letGuildInvite(Player& player, const CommandArgs&) {
    City& city = cityOf(player.game);
    if (!guildOf(player) || sideOf(player) != NO_SIDE) return;
    bool isAttacked = city.attacker != GuildId::None;
    if (!isAttacked && city.holder == GuildId::None) return;
    callForHelp(player.game, isAttacked ? city.attacker : city.holder, player.data.guildId,
                isAttacked ? INVITE_ATTACK : INVITE_DEFEND);
}

// Command "siege hold": the player's guild has taken the city.
static void letHisGuildHold(Player& player, const CommandArgs&) {
    City& city = cityOf(player.game);
    if (!guildOf(player)) return;
    // decideSiege hands the city to the attacker, so the guild is first put in that role, in place
    // of a guild that may have declared. Ending the activity early keeps openSiege from starting
    // another siege in the same hours.
    city.attacker = player.data.guildId;
    endEarly(player.game, ACTIVITY_ID::ATTACK_CITY);
    constexpr bool isTaken = true;
    decideSiege(player.game, isTaken);
}

static const Feature attackCity("attackCity", [](Game& game) {
    game.on(onCSAttackCityInfo);
    game.on(onCSAttackCityDailyAwardState);
    game.on(onCSAttackCityGetDailyAward);
    game.on(onCSAttackCityApply);
    game.on(onCSAttackCityAppoint);
    game.on(onCSAttackCityAssist);
    game.on(onCSAttackCityCancelAssist);
    game.on(onCSAttackCityAssistList);
    game.on(onCSAttackCityInviteList);
    game.on(onCSAttackCityOperateInvite);
    game.onClock(60, updatePosts);
    game.onEnter(mailOwedAward);
    game.onEnter(letBotsAnswer);
    // On a new day the owed award is mailed and the new day's claim noted, then the client learns
    // whether today's award has been taken.
    game.onNewDay(mailOwedAward);
    game.onNewDay(tellWhetherPaid);
    game.addCommand("siege invite", letGuildInvite);
    game.addCommand("siege hold", letHisGuildHold);
    addSiegeBattle(game);
});

}

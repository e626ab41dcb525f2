// The escort: a player brings a lady on foot from the town to the ferry. If he dies, he loses her. Guild mates may
// guard her.

#include "config/CompanionRow.h"
#include "config/ConvoyRow.h"
#include "config/ItemDefine.h"
#include "config/VipRow.h"
#include "core/utils/Lang.h"
#include "modules/bag/BagServer.h"
#include "modules/chat/ChatServer.h"
#include "modules/convoy/ConvoyDefine.h"
#include "modules/friend/FriendServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/guild/GuildServer.h"
#include "modules/operateActivity/OperateActivityServer.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/title/TitleServer.h"
#include "protocol/ConvoyProtocol.h"
#include "server/Activities.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "server/Play.h"

namespace server {

// Runs escorts on the server, for players and for bots. Client messages refresh the offered lady,
// start an escort, call or join a guard and report the arrival; deaths come in as deeds, and
// checkEscorts() handles on the clock whatever depends on time or on bots. Lasting state is in
// each player's Escorting record, while EscortNotes holds bots, robbers and fresh logins only
// until the server stops. An escort that ends with pay passes through endEscort(), which settles
// the guard before the owner. Owner and guard refer to each other by id, and one side may be
// cleared earlier than the other.
constexpr int escortsPerDay = ConvoyDefine::MaxConvoyTimes, guardAwardsPerDay = ConvoyDefine::MaxProtectTimes;
constexpr int robberiesPerDay = 3;
// In seconds, like game.now(), to which it is added.
constexpr std::int64_t escortLasts = ConvoyDefine::ConvoyTimeMin * 60;
constexpr int startPoint = ConvoyDefine::PointTypeStart, ferryPoint = ConvoyDefine::PointTypeEnd;
// Shares of the full worth of an escort. A guard gets the whole 30 if the lady arrives and half of
// it, 15, if she is lost.
constexpr int percentOnArrival = 100, percentOnLoss = 70, percentForGuard = 30, percentForRobber = 30;
constexpr int textCallForHelp = 50116003, textNotHere = 50116004, textOnlyAtTheFerry = 50116005;
constexpr int textMail = 50116006, textMailBody = 50116008, textOfRobber = 50116007, textGuardsMailBody = 50116009;
constexpr int secondsBetweenBots = 240, percentWithRobber = 50;  // on a lively server

// A player's own escort, his guarding and his counts of the day. A nonzero `colour` and a set
// `guards` exclude each other: whoever starts an escort or joins one is checked for both first.
struct Escorting {
    int day = 0, done = 0, robbed = 0, guarded = 0;  // today
    int offered = 1;                                 // the colour of the lady offered next
    int noblest = 0;                                 // ladies of any colour brought to the ferry, towards the title
    // The current escort; colour 0: none.
    int colour = 0;
    // Keeps its old value after the escort, so it means something only while `colour` isn't 0.
    std::int64_t endsAt = 0;
    bool beganInHours = false;  // the escort is paid double, even if the hours of double experience end on the way
    // The other end of the guard's `guards`. It can be out of date, so endGuard() compares both
    // before it pays.
    PlayerId guard{};
    // Limits the healing and the buff to once per escort.
    bool isBlessed = false;
    // Stays set when the robber is merely called off, and is cleared when it dies. That is how
    // renewAmbush() knows whether to send another.
    bool isAmbushed = false;
    PlayerId guards{};  // the owner of the lady whom this player guards
    // The offered colour, the count towards the title and an escort under way pass into the next
    // day unchanged.
    void newDay() { done = robbed = guarded = 0; }
    RECORD(day, done, robbed, guarded, offered, noblest, colour, endsAt, beganInHours, guard, isBlessed, isAmbushed,
           guards)
};

static Escorting& escortOf(Player& player) { return player.get<Escorting>(); }

// The title lasts a day. Then it must be earned again.
static int& towardsTitle(Player& player) {
    int& arrived = escortOf(player).noblest;
    // A full count without the title means that the title has run out, so counting starts from 0
    // again. While the title is held, the count may climb past escortsToTitle.
    if (arrived >= ConvoyDefine::escortsToTitle && !ownsTitle(player, ConvoyDefine::ConvoyTitle)) arrived = 0;
    return arrived;
}

// ---- places

static Vec2 escortPoint(int which) {
    const ConvoyPointRow& row = conf::special_fly_point().at(which);
    return {float(row.Xpos), float(row.Ypos)};
}

// The map is compared too, because the same coordinates exist on other maps. A distance of exactly
// 300 is already too far.
static bool isAtPoint(const Player& player, int which) {
    constexpr float near = 300;
    Vec2 at{float(player.data.x), float(player.data.y)};
    return player.data.mapId == conf::special_fly_point().at(which).mapid && (at - escortPoint(which)).length() < near;
}

static Spot escortSpot(Game& game, int which) {
    return commonSpot(game, conf::special_fly_point().at(which).mapid, escortPoint(which));
}

struct Ambush {
    PlayerId owner{};  // the player whom the robber waits for
    // Lets the robber speak only at the first sight of an owner, although attackEscorts() runs
    // again and again.
    bool hasSeenAny = false;
};

// Empty after a restart. Then resumeEscort(), recallBots() and renewAmbush() fill it again from
// the Escorting records.
struct EscortNotes {
    std::set<PlayerId> untold;           // players who logged in during an escort, and aren't on a map yet
    // checkEscorts() goes through these in addition to the players online. A bot stays in the set
    // until it neither escorts nor guards.
    std::set<PlayerId> bots;             // escorting or guarding
    std::map<PlayerId, Ambush> robbers;  // bots
    // At 0 the first check within the escort hours may start one at once.
    std::int64_t nextBot = 0;            // when the next bot starts an escort
    bool hasRecalledBots = false;
};

// ---- what clients are told

static void tellToday(Player& player) {
    const Escorting& escort = escortOf(player);
    player.send(SC_CONVOY_STATE{escort.done, escort.robbed, escort.guarded});
}

// Asking for the count towards the title can also reset it, so the panel shows 0 once an earned
// title has expired.
static void tellOffer(Player& player) {
    const Escorting& escort = escortOf(player);
    player.send(SC_CONVOY_PANEL{.leftTimes = escortsPerDay - escort.done,
                                .curConvoyLevel = escort.offered,
                                .convoyBestTimes = towardsTitle(player)});
}

static void onCSConvoyPanel(Player& player, const CS_CONVOY_PANEL&) { tellOffer(player); }

// `player` is the one who is told, and `owner` the one whose escort is described. A guard gets the
// owner's data this way, and after a login the unchanged end time lets the countdown go on.
static void tellStart(Player& player, Player& owner) {
    const Escorting& escort = escortOf(owner);
    player.send(
        SC_CONVOY_START{.id = owner.id, .level = escort.colour, .guardId = escort.guard, .endTime = escort.endsAt});
}

// ---- before the escort

static void onCSConvoyRefresh(Player& player, const CS_CONVOY_REFRESH&) {
    Escorting& escort = escortOf(player);
    // The price in tokens is in the row of the colour offered now, not of the colour it leads to.
    const BeautyRow& lady = conf::convoy_rand_award().at(escort.offered);
    if (escort.colour || escort.offered >= CONVOY_BEST_COLOUR) return;
    // The last check, since it takes the tokens: a refusal above must cost nothing.
    if (!takeItem(player, ConvoyDefine::TokenItemID, lady.num)) return;
    ++escort.offered;
    player.send(SC_CONVOY_REFRESH{Refused::no, escort.offered});
}

static bool isEscortHour(Game& game) {
    return isActivityTime(game, ACTIVITY_ID::CONVOY1) || isActivityTime(game, ACTIVITY_ID::CONVOY2);
}

// Sets whatever belongs to a single escort. The end of an escort leaves the blessing and the
// ambush marks as they were, so without the reset here they would carry over to the next lady.
// Callers make sure that the player is free.
static void beginEscort(Player& player, int colour) {
    Escorting& escort = escortOf(player);
    escort.colour = colour;
    // Noted now, because the hours may be over when the escort is paid.
    escort.beganInHours = isEscortHour(player.game);
    escort.endsAt = player.game.now() + escortLasts;
    escort.guard = {};
    escort.isBlessed = escort.isAmbushed = false;
    player.set(UPDATE_CONVOY_LEVEL, colour);
    tellStart(player, player);
    if (player.isBot()) player.game.unsaved<EscortNotes>().bots.insert(player.id);
}

// A bot has one task at a time. Robbers need the extra look into EscortNotes, since nothing in
// their Escorting record shows that they wait for somebody.
static bool isIdle(Player& bot) {
    const Escorting& his = escortOf(bot);
    bool isBusy =
        his.colour != 0 || his.guards != PlayerId::None || bot.game.unsaved<EscortNotes>().robbers.contains(bot.id);
    return !isBusy && !bot.isDead() && !isAwayBot(bot);
}

// A bot waits in the marsh as a robber until the escort has ended.
static void sendRobber(Player& player) {
    constexpr float beforeTheFerry = 700;
    // Set before a bot is found. If none is suitable now, renewAmbush() tries again at later
    // checks.
    escortOf(player).isAmbushed = true;
    Spot ambush = escortSpot(player.game, ferryPoint);
    // Outside the 300 units that count as the ferry. With a sight of 450, the robber notices an
    // owner who comes along this line from 1150 down to 250 units before the ferry point, so he
    // can't arrive unseen.
    ambush.at.x -= beforeTheFerry;
    for (Player* robber : freeBots(player)) {
        // Guild mates and friends of the player don't rob him.
        bool isKnown = robber->data.guildId == player.data.guildId || areFriends(player, *robber);
        if (isKnown || !isIdle(*robber)) continue;
        robber->sendTo(ambush);
        robber->set(UPDATE_PK_MODE, PK_MODE_ALL);  // last, as sendTo() may reset it
        player.game.unsaved<EscortNotes>().robbers[robber->id] = {player.id};
        return;
    }
}

static void onCSConvoyStart(Player& player, const CS_CONVOY_START&) {
    Escorting& escort = escortOf(player);
    // A guard, a dead player and one in a dungeon or an arena can't start. These refusals are
    // silent; only the wrong place is explained to the player.
    bool isFree = escort.colour == 0 && escort.guards == PlayerId::None && !player.currentPlay() && !player.isDead();
    if (!isFree || escort.done >= escortsPerDay || !isOpen(player, CONVOY)) return;
    if (!isAtPoint(player, startPoint)) return player.sayError(textNotHere);
    // Counted at the start, so a lady who is lost uses up one of the day's escorts as well.
    ++escort.done;
    // The offer falls back to colour 1 here: tokens spent on a nobler lady are good for one
    // escort.
    beginEscort(player, std::exchange(escort.offered, 1));
    tellToday(player);
    if (player.game.lively && player.game.dice.chance(percentWithRobber)) sendRobber(player);
}

// ---- rewards

struct EscortPay {
    // `extra` is the part that comes from the VIP level. It is granted together with `exp`, but
    // the result window gets it separately.
    std::int64_t exp = 0, extra = 0, gold = 0;
};

// Either moment is enough: an escort that begins before the hours and ends within them is doubled
// too. Guards and robbers share the owner's rate, wherever they were when he began.
static bool isPaidDouble(Player& owner) { return escortOf(owner).beganInHours || isEscortHour(owner.game); }

// `player` is the one to be paid, and his level and VIP row count; the owner only decides about
// the double hours. Suppose a row gives 1000 and both doublings apply: at 70 percent that is 1000
// * 2 * 2 * 70 / 100 = 2800, and a cover_add of 500 adds 2800 * 500 / 10000 = 140. Multiplying
// before dividing keeps the rounding loss small.
static EscortPay worthOf(Player& player, Player& owner, int colour, int percent) {
    const ConvoyAwardRow* row = conf::convoy_award().find(int(player.data.level));
    const VipRow* vip = conf::vip_data().find(int(player.data.vip));
    int event = isDoubled(player.game, AreaDefine::CONVOY) ? 2 : 1, hour = isPaidDouble(owner) ? 2 : 1;
    EscortPay worth;
    // A level without a row earns no experience, but the gold below is still paid.
    worth.exp = row ? row->expOf(colour) * event * hour * percent / 100 : 0;
    worth.extra = vip ? worth.exp * vip->cover_add / 10000 : 0;
    // Gold depends on the colour alone, not on the level, and the escort hours don't double it.
    worth.gold = conf::convoy_rand_award().at(colour).yb * event * percent / 100;
    return worth;
}

// Leaves out amounts of 0, so the list can be empty. The extra experience is a share of `exp` and
// can't occur without it.
static Awards awardsFor(const EscortPay& worth) {
    Awards awards;
    if (worth.exp > 0) awards.push_back({EXP_ITEM_TID, worth.exp + worth.extra});
    if (worth.gold > 0) awards.push_back({BINDGOLD_CARD_TID, worth.gold});
    return awards;
}

// Has the same signature as mailEscortPay(), so that endEscort() can be given either as its way to
// pay.
static void payEscort(Player& player, const EscortPay& worth) { grant(player, awardsFor(worth), BagSource::CONVOY); }
static void mailEscortPay(Player& player, const EscortPay& worth) {
    sendMail(player, lang(textMail), lang(textMailBody), awardsFor(worth));
}
// The guard may be offline when the escort ends. Then his share waits in the mail.
static void payGuard(Player& guard, const EscortPay& worth) {
    if (guard.session) payEscort(guard, worth);
    else sendMail(guard, lang(textMail), lang(textGuardsMailBody), awardsFor(worth));
}

// ---- the end

static void endGuard(Player& owner, ConvoyEnding ending, int colour, const std::string& robber) {
    // Clearing the owner's link in the same step keeps a guard from being settled twice.
    Player* guard = owner.game.find(std::exchange(escortOf(owner).guard, {}));
    // checkEscort() may have freed the guard already without touching the owner's side. By now he
    // could even guard somebody else, and that must go on.
    if (!guard || escortOf(*guard).guards != owner.id) return;
    Escorting& his = escortOf(*guard);
    his.guards = {};
    EscortPay worth;
    // A guard who killed the owner himself gets nothing as a guard. He is paid in rob() instead.
    bool isFaithful = guard->data.playerName != robber;
    if (isFaithful && his.guarded < guardAwardsPerDay && !guard->isBot()) {
        ++his.guarded;
        // His own level decides the amount: 30 percent on arrival, 15 on any other ending.
        worth = worthOf(*guard, owner, colour, ending == ConvoyEnding::arrived ? percentForGuard : percentForGuard / 2);
        payGuard(*guard, worth);
    }
    // Sent even if he earned nothing, with amounts of 0, because his client has to learn that the
    // guarding is over.
    guard->send(SC_CONVOY_RESULT{.times = escortsPerDay - his.done,
                                 .result = ending,
                                 .who = ConvoyRole::guard,
                                 .level = colour,
                                 .ownerName = owner.data.playerName,
                                 .robberName = robber,
                                 .exp = worth.exp,
                                 .extraExp = worth.extra,
                                 .gold = worth.gold,
                                 .activityFlag = isPaidDouble(owner)});
    tellToday(*guard);
    if (guard->isBot()) goHome(*guard);
}

static void callOffRobbers(Game& game) {
    // The map is emptied before the robbers go home, so they are no longer counted as busy. The
    // isAmbushed marks stay: if another player's escort is still ambushed, renewAmbush() sends a
    // new robber.
    for (auto [id, ambush] : std::exchange(game.unsaved<EscortNotes>().robbers, {})) {
        Player& robber = *game.find(id);
        robber.set(UPDATE_PK_MODE, PK_MODE_PEACE);
        goHome(robber);
    }
}

static void endEscort(Player& owner, ConvoyEnding ending, const std::string& robber = {},
                      void (*pay)(Player&, const EscortPay&) = payEscort) {
    Escorting& escort = escortOf(owner);
    // Clearing the colour first makes a second call for the same escort return below, so it can't
    // be paid twice. The old value is kept for the pay and the messages.
    int colour = std::exchange(escort.colour, 0);
    if (colour == 0) return;
    owner.set(UPDATE_CONVOY_LEVEL, 0);
    // Before the return for bots, since a player who guarded a bot's lady must be paid too.
    endGuard(owner, ending, colour, robber);
    // A bot gets neither pay nor a result, and robbers who wait for players are left alone.
    if (owner.isBot()) return goHome(owner);
    callOffRobbers(owner.game);
    bool isArrived = ending == ConvoyEnding::arrived;
    // The owner keeps 70 percent even if he was robbed or ran out of time.
    EscortPay worth = worthOf(owner, owner, colour, isArrived ? percentOnArrival : percentOnLoss);
    pay(owner, worth);
    owner.send(SC_CONVOY_RESULT{.times = escortsPerDay - escort.done,
                                .result = ending,
                                .who = ConvoyRole::owner,
                                .level = colour,
                                .ownerName = owner.data.playerName,
                                .robberName = robber,
                                .exp = worth.exp,
                                .extraExp = worth.extra,
                                .gold = worth.gold,
                                .activityFlag = isPaidDouble(owner)});
    // A lost lady counts neither as a deed nor towards the title.
    if (!isArrived) return;
    did(owner, {Did::escort, colour});
    // Compared for equality, so the title is given once, on reaching the number. Further escorts
    // while it is held go past it.
    if (++towardsTitle(owner) == ConvoyDefine::escortsToTitle) giveTitle(owner, ConvoyDefine::ConvoyTitle);
    tellToday(owner);
}

// The client only claims to have arrived; the position known to the server decides. Bots send no
// such message, and checkEscort() ends their escorts.
static void onCSConvoyComplete(Player& player, const CS_CONVOY_COMPLETE&) {
    if (escortOf(player).colour == 0) return;
    if (isAtPoint(player, ferryPoint)) endEscort(player, ConvoyEnding::arrived);
    else player.sayError(textOnlyAtTheFerry);
}

static void rob(Player& robber, Player& owner) {
    Escorting& his = escortOf(robber);
    // Must be read before endEscort(), which sets it to 0.
    int colour = escortOf(owner).colour;
    endEscort(owner, ConvoyEnding::robbed, robber.data.playerName);
    // The escort has ended by now in any case. Only the pay is limited: with 3 robberies done, a
    // fourth still costs the owner his lady but brings the robber nothing.
    if (robber.isBot() || his.robbed >= robberiesPerDay) return;
    ++his.robbed;
    // Whether the hours count double can still be asked after the end, because beganInHours isn't
    // cleared.
    EscortPay worth = worthOf(robber, owner, colour, percentForRobber);
    payEscort(robber, worth);
    robber.send(SC_CONVOY_ROB_INFO{.ownerName = owner.data.playerName,
                                   .timesLeft = robberiesPerDay - his.robbed,
                                   .exp = worth.exp + worth.extra,
                                   .gold = worth.gold});
    did(robber, {Did::rob});
    tellToday(robber);
}

static void hearOfDeath(Player& player, const Deed& deed) {
    if (deed.what != Did::die) return;
    const auto& robbers = player.game.unsaved<EscortNotes>().robbers;
    if (auto* his = findIn(robbers, player.id)) {
        // A killed robber isn't replaced. It stays among the robbers until they are called off, so
        // it gets no other task meanwhile.
        escortOf(*player.game.find(his->owner)).isAmbushed = false;
    }
    if (escortOf(player).colour == 0) return;
    // A death with somebody behind it is a robbery, whether by a player or a bot; any other simply
    // fails the escort.
    if (deed.other) rob(*deed.other, player);
    else endEscort(player, ConvoyEnding::failed);
}

// ---- help

static void onCSConvoyGuardSkill(Player& player, const CS_CONVOY_GUARD_SKILL&) {
    constexpr int blessing = 2512001;
    Escorting& escort = escortOf(player);
    if (escort.colour == 0) return;
    // sent even if the player is blessed already, because the client forgets that at a login
    player.send(SC_CONVOY_GUARD_SKILL{1});
    // Healing and buff come only with the first request of an escort. Otherwise a player could
    // heal himself without end.
    if (escort.isBlessed) return;
    escort.isBlessed = true;
    heal(player, player.data.maxHp);
    player.addBuff(blessing);
}

// Also used for bots that escort. What is announced is the full share for a guard, which he gets
// only if the lady arrives.
static void callGuild(Player& owner) {
    const Escorting& escort = escortOf(owner);
    Guild* guild = guildOf(owner);
    if (escort.colour == 0 || !guild) return;
    for (Player* mate : owner.game.online()) {
        if (mate->data.guildId != guild->id) continue;
        // the reward depends on the mate's level
        EscortPay worth = worthOf(*mate, owner, escort.colour, percentForGuard);
        announce(*mate, {textCallForHelp,
                         {param::player(owner), param::of(ChatParamType::huSongItem, escort.colour),
                          param::of(ChatParamType::huSongProtect, owner.id, owner.data.playerName, 1, worth.exp,
                                    worth.gold, escort.done)},
                         SHOW_IN_GUILD});
    }
}

// Sets both ends of the link. Callers have checked that the guard is free and that the lady has no
// guard yet.
static void joinAsGuard(Player& guard, Player& owner) {
    Escorting& escort = escortOf(owner);
    escort.guard = guard.id;
    escortOf(guard).guards = owner.id;
    owner.send(SC_CONVOY_ACK{guard.data.playerName});
    tellStart(guard, owner);
    if (guard.isBot()) guard.game.unsaved<EscortNotes>().bots.insert(guard.id);
}

// While the owner is in the arena, the guard waits outside.
static void stayBeside(Player& guard, Player& owner) {
    // Without a place the owner is on no map, and there is nothing to follow.
    if (owner.where().place && !owner.currentPlay()) guard.follow(owner);
}

// The bot of the owner's guild that is nearest to him in power comes to guard him.
static void sendGuard(Game& game, PlayerId ownerId) {
    // Runs some seconds after the call, so nothing is taken for granted: the owner may have left,
    // the escort may be over, or a player may have become the guard.
    Player* owner = game.find(ownerId);
    if (!owner || !owner->where().place || escortOf(*owner).colour == 0) return;
    if (escortOf(*owner).guard != PlayerId::None) return;
    for (Player* mate : freeBots(*owner)) {
        if (mate->data.guildId != owner->data.guildId || !isIdle(*mate)) continue;
        joinAsGuard(*mate, *owner);
        return stayBeside(*mate, *owner);
    }
}

static void onCSConvoyGuildGuard(Player& player, const CS_CONVOY_GUILD_GUARD&) {
    constexpr double mateComesAfter = 3;
    callGuild(player);
    // The timer keeps the id rather than the player, whom sendGuard() looks up again. If a guild
    // mate accepts within the three seconds, no bot comes.
    player.game.timers.addTimer([&game = player.game, id = player.id] { sendGuard(game, id); }, mateComesAfter, 1);
}

static void onCSConvoyAck(Player& player, const CS_CONVOY_ACK& request) {
    Player* owner = player.game.find(request.id);
    Escorting& his = escortOf(player);
    // `owner` is checked here for null, and for being the player himself, before it is used below.
    bool isFree = his.colour == 0 && his.guards == PlayerId::None && owner && owner != &player;
    if (!isFree || !isOpen(player, CONVOY)) return;
    // One lady has one guard. Whoever answers later is told so, and nothing changes for him.
    bool isUnderWay = escortOf(*owner).colour != 0 && escortOf(*owner).guard == PlayerId::None;
    if (isUnderWay) joinAsGuard(player, *owner);
    else player.sendOnce(SC_CONVOY_RESULT{0, ConvoyEnding::guardLeft, ConvoyRole::guard});
}

static void onCSConvoyFly(Player& player, const CS_CONVOY_FLY&) {
    Player* owner = player.game.find(escortOf(player).guards);
    if (!owner || !owner->where().place) return;
    Spot there = owner->where();
    // A guard on the same map has to walk. The refusal carries the owner's position, and `kind` is
    // 1 for this case and 0 if he is dead or inside a dungeon or an arena.
    bool isOnHisMap = player.where().place == there.place,
         cannotFly = isOnHisMap || player.currentPlay() || player.isDead();
    if (!cannotFly) return travel(player, there);
    player.send(SC_CONVOY_FLY_FAIL{
        .mapId = int(owner->data.mapId), .x = int(there.at.x), .y = int(there.at.y), .kind = isOnHisMap ? 1 : 0});
}

// ---- bots that escort

static void sendToFerry(Player& bot) {
    // First to the ferry's map, then on towards the ferry, so a bot's escort doesn't lead through
    // the town.
    travel(bot, commonSpot(bot.game, conf::special_fly_point().at(ferryPoint).mapid));
    bot.sendTo(escortSpot(bot.game, ferryPoint));
}

// A bot begins an escort. A guild mate asks the player for help; any other can be robbed.
static void letBotEscort(Player& player, bool isMate) {
    for (Player* one : freeBots(player)) {
        // Compares the membership with `isMate`: true selects bots of the player's guild, false
        // those of any other.
        if ((one->data.guildId == player.data.guildId) != isMate || !isIdle(*one)) continue;
        beginEscort(*one, CONVOY_BEST_COLOUR);
        sendToFerry(*one);
        return isMate ? callGuild(*one) : void();
    }
}

static void letBotsEscort(Game& game) {
    std::int64_t& next = game.unsaved<EscortNotes>().nextBot;
    if (!game.lively || !isEscortHour(game) || game.now() < next) return;
    // Set before it is clear that a bot will be found, so a vain attempt also waits the 240
    // seconds.
    next = game.now() + secondsBetweenBots;
    std::vector<Player*> online = game.online();
    // Needs at least one player online. checkEscorts() returns early if there is none.
    Player& player = *game.dice.pick(online);
    if (isOpen(player, CONVOY)) letBotEscort(player, game.dice.chance(50));
}

// The robber disappears when the server stops or the player goes offline. It comes back unless it was killed.
static void renewAmbush(Player& player) {
    const Escorting& escort = escortOf(player);
    // Only while no robber waits for anybody, so this runs at every check without adding a second
    // one.
    if (escort.colour && escort.isAmbushed && player.game.unsaved<EscortNotes>().robbers.empty()) sendRobber(player);
}

// Robbers attack the lady's owner on sight, whatever else they are doing. Then his guard attacks them.
static void attackEscorts(Game& game) {
    constexpr float sight = 450;
    for (auto& [id, ambush] : game.unsaved<EscortNotes>().robbers) {
        Player& robber = *game.find(id);
        for (Player* owner : game.online()) {
            Spot his = robber.where(), owners = owner->where();
            bool isInSight = his.place && his.place == owners.place && (his.at - owners.at).length() < sight;
            // A dead robber stays in the map, and so has to be skipped here.
            if (escortOf(*owner).colour == 0 || !isInSight || robber.isDead()) continue;
            robber.setEnemy(*owner);
            // The guard, bot or player, gets the robber as his enemy in the same check.
            if (Player* guard = game.find(escortOf(*owner).guard)) guard->setEnemy(robber);
            if (!std::exchange(ambush.hasSeenAny, true)) {
                robber.ask(CS_SEND_CHAT{ServerChannel::scene, {lang(textOfRobber)}});
            }
        }
    }
}

// ---- regular checks

static void endIfOverdue(Player& player) {
    const Escorting& escort = escortOf(player);
    bool isUntold = player.game.unsaved<EscortNotes>().untold.contains(player.id);
    // Someone who isn't on a map yet after his login is left to hearOfArrival(), which pays him by
    // mail.
    if (escort.colour && player.game.now() >= escort.endsAt && !isUntold) endEscort(player, ConvoyEnding::failed);
}

// Frees a bot from any role without pay or result. A guarded owner loses the link to it and can
// get another guard. If the bot had a guard itself, his next checkEscort() finds colour 0 and ends
// the guarding.
static void release(Player& bot) {
    Escorting& his = escortOf(bot);
    if (Player* owner = bot.game.find(std::exchange(his.guards, {}))) escortOf(*owner).guard = {};
    his.colour = 0;
    if (bot.data.convoyLevel != 0) bot.set(UPDATE_CONVOY_LEVEL, 0);
    if (bot.data.pkMode != PK_MODE_PEACE) bot.set(UPDATE_PK_MODE, PK_MODE_PEACE);
}

struct GuardAway {
    std::int64_t since = 0;  // when the guard left the owner's map; 0: he is there
};

// An owner who is a bot only walks on while a player sees him: without his guard he would never arrive.
static void dismissAbsentGuard(Player& guard, Player& owner) {
    constexpr int secondsToReturn = 30;
    std::int64_t& since = guard.unsaved<GuardAway>().since;
    bool isThere = guard.where().place == owner.where().place;
    // Returning in time, or entering a dungeon or an arena, starts the count anew. For example, a
    // guard who is missed at 1000 is dismissed by the first check from 1030 on.
    if (isThere || guard.isBot() || guard.currentPlay() || !owner.isBot()) return void(since = 0);
    if (since == 0) since = guard.game.now();
    if (guard.game.now() < since + secondsToReturn) return;
    since = 0;
    escortOf(owner).guard = {};
    escortOf(guard).guards = {};
    guard.send(SC_CONVOY_RESULT{0, ConvoyEnding::guardLeft, ConvoyRole::guard});
}

// Ends the guarding when the escort is over, even if the lady's owner is offline. Also ends bots' escorts at the ferry,
// and lets guarding bots follow the owner.
static void checkEscort(Player& player) {
    Escorting& escort = escortOf(player);
    Player* owner = player.game.find(escort.guards);
    // Reached mostly when nobody called endEscort(), as for an owner who is offline when the time
    // runs out.
    bool isOver = !owner || escortOf(*owner).colour == 0 || player.game.now() >= escortOf(*owner).endsAt;
    if (escort.guards != PlayerId::None && isOver) {
        // Only this side is cleared. The owner's `guard` may still name the player, which
        // endGuard() notices.
        escort.guards = {};
        player.send(SC_CONVOY_GUARD_TIMEOUT{});
    }
    // `owner` can't be null here: without one, the guarding was ended just above.
    if (escort.guards != PlayerId::None) dismissAbsentGuard(player, *owner);
    if (!player.isBot()) return;
    if (player.currentPlay()) return release(player);  // a bot called into a dungeon must fight there
    bool isAtFerry = escort.colour && isAtPoint(player, ferryPoint);
    if (isAtFerry) endEscort(player, ConvoyEnding::arrived);
    else if (escort.guards != PlayerId::None && owner) stayBeside(player, *owner);
}

// Whether a real player guards the bot's escort, or the bot guards his.
static bool isWithRealPlayer(Player& bot) {
    const Escorting& his = escortOf(bot);
    // The partner of an escorting bot is its guard; otherwise it is the owner whom the bot guards.
    Player* partner = bot.game.find(his.colour ? his.guard : his.guards);
    return partner && !partner->isBot();
}

// After a restart, bots may still be busy. Those on the way with a real player go on. The others are released, because
// a robber would attack everybody.
static void recallBots(Game& game) {
    for (Player* one : game.bots()) {
        if (!isWithRealPlayer(*one)) {
            release(*one);
            continue;
        }
        game.unsaved<EscortNotes>().bots.insert(one->id);
        // Only an owner needs a new order to walk. A guarding bot follows him again through
        // checkEscort().
        if (escortOf(*one).colour) sendToFerry(*one);
    }
}

static void checkEscorts(Game& game) {
    // With nobody online everything rests. Overdue escorts are found later by their stored end
    // time.
    if (game.online().empty()) return;
    EscortNotes& notes = game.unsaved<EscortNotes>();
    // Before new escorts begin, so bots left over from the last run can be chosen again. On a
    // server that isn't lively the mark stays unset, and the recall happens once it becomes
    // lively.
    if (game.lively && !std::exchange(notes.hasRecalledBots, true)) recallBots(game);
    letBotsEscort(game);
    // If the player they wait for has logged out, the robbers leave: they would attack other players.
    if (std::ranges::any_of(notes.robbers, [&](const auto& one) { return !game.find(one.second.owner)->session; }))
        callOffRobbers(game);
    for (Player* player : game.online()) renewAmbush(*player);
    attackEscorts(game);
    // All owners come before the guards' turn in checkEscort(). There a guard whose time is up is
    // dropped without pay, so endEscort() has to reach him first.
    for (Player* player : game.online()) endIfOverdue(*player);
    for (PlayerId id : std::set(notes.bots)) endIfOverdue(*game.find(id));
    for (Player* player : game.online()) checkEscort(*player);
    // Goes through a copy, because the loop erases from the set.
    for (PlayerId id : std::set(notes.bots)) {
        Player& bot = *game.find(id);
        checkEscort(bot);
        bool isFree = escortOf(bot).colour == 0 && escortOf(bot).guards == PlayerId::None;
        if (isFree) notes.bots.erase(id);
    }
}

// After a login the player's escort or guarding goes on where he stands.
static void resumeEscort(Player& player) {
    Escorting& escort = escortOf(player);
    // The shown level and the record may differ after a login; the record decides.
    if (player.data.convoyLevel != escort.colour) player.set(UPDATE_CONVOY_LEVEL, escort.colour);
    tellToday(player);
    tellOffer(player);
    // The start or the result is sent only once the player is on a map, by hearOfArrival().
    if (escort.colour || escort.guards != PlayerId::None) player.game.unsaved<EscortNotes>().untold.insert(player.id);
}

static void hearOfArrival(Player& player, const Deed& deed) {  // the first map after a login
    // erase() returns how many it removed, so what follows happens once per login and not at later
    // changes of map.
    if (deed.what != Did::enterMap || !player.game.unsaved<EscortNotes>().untold.erase(player.id)) return;
    const Escorting& escort = escortOf(player);
    // The time ran out while he was away. He sees the result now, and the pay is in his mail.
    if (escort.colour && player.game.now() >= escort.endsAt) endEscort(player, ConvoyEnding::failed, {}, mailEscortPay);
    else if (escort.colour) tellStart(player, player);
    else if (Player* owner = player.game.find(escort.guards)) tellStart(player, *owner);
}

// Connects the handlers to a game. Both listeners for deeds get each deed and pick out their own
// kind. The two commands bring about a robber or a mate's escort without waiting for chance or the
// hours.
static const Feature convoy("convoy", [](Game& game) {
    game.on(onCSConvoyPanel);
    game.on(onCSConvoyRefresh);
    game.on(onCSConvoyStart);
    game.on(onCSConvoyComplete);
    game.on(onCSConvoyGuardSkill);
    game.on(onCSConvoyGuildGuard);
    game.on(onCSConvoyAck);
    game.on(onCSConvoyFly);
    game.onEnter(resumeEscort);
    game.onNewDay(tellToday);
    game.onClock(1, checkEscorts);
    game.onDeed(hearOfDeath);
    game.onDeed(hearOfArrival);
    game.addCommand("escort rob", [](Player& player, const CommandArgs&) { sendRobber(player); });
    game.addCommand("escort call", [](Player& player, const CommandArgs&) {
        constexpr bool isMate = true;
        letBotEscort(player, isMate);
    });
});

}

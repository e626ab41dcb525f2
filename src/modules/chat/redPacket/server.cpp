// Red packets: bound gold in shares of unequal size, one per player until none is left. They last for a day.

#include "config/ChatRow.h"
#include "config/ItemDefine.h"
#include "config/SystemParamRow.h"
#include "modules/bag/BagServer.h"
#include "modules/chat/ChatDefine.h"
#include "modules/chat/ChatServer.h"
#include "modules/friend/FriendServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "server/Awards.h"
#include "server/Deeds.h"

namespace server {

constexpr int textTooLittleGold = 120017, textNeedsGuild = 120020, textNeedsLevel = 120031, textPacketsNotOpen = 120028;
constexpr int textHandedOut = 50115030;
constexpr std::int64_t packetLifetime = secondsOfDay;
constexpr std::size_t maxPacketsKept = 60, longestPacketLog = 20;

// A packet as handed out, with what has happened to it since. The offer keeps the original money
// and number of shares, while moneyLeft and takers follow the grabs. Each grab adds one entry to
// takers and one to shares, so the two stay equally long.
struct RedPacket {
    RedBagVo offer;
    std::int64_t time = 0, moneyLeft = 0;
    GuildId guild{};
    std::vector<PlayerId> only = {}, takers = {};
    std::vector<RedBagShare> shares = {};
    RECORD(offer, time, moneyLeft, guild, only, takers, shares)

    int sharesLeft() const { return offer.num - int(takers.size()); }
    // Both conditions have to hold: the guild, if one is set, must be the player's present one,
    // and a list of chosen players, if not empty, must name him.
    bool isFor(const Player& player) const {
        if (guild != GuildId::None && guild != player.data.guildId) return false;
        return only.empty() || contains(only, player.id);
    }
};

// Ids count up from 1, so 0 is never a packet's id; the client's window relies on that to tell a
// waiting packet from a logged one.
struct RedPackets {
    std::int64_t lastId = 0;
    std::vector<RedPacket> list;
    RECORD(lastId, list)
};

struct GrabbedPackets {
    int day = 0, payPacketsToday = 0;
    std::vector<RedBagLog> log;  // newest first
    // Only the count starts afresh; the log stays.
    void newDay() { payPacketsToday = 0; }
    RECORD(day, payPacketsToday, log)
};

// Callbacks through which other modules take part, and the countdown to the next packet from a
// bot.
struct RedPacketHooks {
    void (*sendGuildPot)(Player&) = nullptr;
    std::vector<void (*)(Player&, const RedPacketGrab&)> grabbed;
    double nextFromBot = 150;  // seconds
};

// There is one sender for the guild's pot: a later call replaces it. onRedPacketGrab() below
// collects its listeners instead.
void onGuildPotSend(Game& game, void (*send)(Player&)) { game.unsaved<RedPacketHooks>().sendGuildPot = send; }

void onRedPacketGrab(Game& game, void (*hear)(Player&, const RedPacketGrab&)) {
    game.unsaved<RedPacketHooks>().grabbed.push_back(hear);
}

// An expired packet counts as unknown, although it may still be in the list. The pointer leads
// into the list's vector, so it must not be used after a packet has been added or removed.
static RedPacket* findPacket(Game& game, std::int64_t id) {
    return findIf(game.world<RedPackets>().list, [&](RedPacket& packet) {
        return packet.offer.id == id && game.now() < packet.time + packetLifetime;
    });
}

// ---- handing out

// Bots take their shares with a delay, and always leave the last one for a real player.
static void letBotsGrab(Game& game, const RedPacket& packet, double shownAfter) {
    std::vector<Player*> eager = onlineBots(game);
    std::erase_if(eager, [&](Player* one) { return !packet.isFor(*one) || !isOpen(*one, MODULE_REDBAG); });
    // Counting from 1 leaves one share over: a packet of 8 gets at most 7 bots. Each bot is taken
    // out of the candidates once picked, so none is scheduled twice.
    for (int share = 1; share < packet.offer.num && !eager.empty(); ++share) {
        Player* bot = game.dice.pick(eager);
        std::erase(eager, bot);
        // Captures the id and not the packet, which is gone when the timer fires. The bot sends an
        // ordinary request, so it passes the same checks as a player's.
        auto grab = [bot, id = packet.offer.id] { bot->ask(CS_REDBAG_GRAB{id}); };
        // Later shares tend to wait longer: for the third, a fraction of 0.5 gives 3 * (0.5 + 1) =
        // 4.5 after shownAfter.
        game.timers.addTimer(grab, shownAfter + share * (0.5 + 2 * game.dice.fraction()), 1);
    }
}

// Stores the packet, offers it to the online players who may take it and returns its id. Without a
// sender, the player id is None and the avatar 0. The number of shares is cut to the money so that
// each share can be at least 1: 3 gold in 8 shares becomes 3 shares.
std::int64_t handOutRedPacket(Game& game, const RedPacketGift& gift, const Player* sender) {
    RedPackets& all = game.world<RedPackets>();
    RedBagVo offer{.id = ++all.lastId,
                   .itype = gift.type,
                   .sendplayerid = sender ? sender->id : PlayerId::None,
                   .playername = gift.from,
                   .playeravatar = sender ? int(sender->data.avatar) : 0,
                   .money = gift.money,
                   .num = int(std::min<std::int64_t>(gift.shares, gift.money))};
    RedPacket packet{offer, game.now(), gift.money, gift.guild, gift.only};
    all.list.push_back(packet);
    // The oldest packet goes even if it has shares left; a grab of it is then answered with
    // "gone". The local packet is a copy, so the code below doesn't depend on the list.
    if (all.list.size() > maxPacketsKept) all.list.erase(all.list.begin());
    for (Player* player : game.online()) {
        // Boss packets are left out here: clients learn of them through SC_BEGIN_REDENVELOPE.
        bool isTold = gift.type != RedPacketType::boss && packet.isFor(*player) && isOpen(*player, MODULE_REDBAG);
        if (isTold) player->send(SC_REDBAG_SEND{offer});
    }
    if (game.lively) letBotsGrab(game, packet, gift.shownAfter);
    return offer.id;
}

// The row's id_server is the key that the client sends, the price in gold and the money in the
// packet, all at once. Payment has to be settled before this is called.
static void handOutOwn(Player& sender, RedPacketType type, const PlayerRedbagRow& kind, int shares) {
    GuildId guild = type == RedPacketType::guild ? sender.data.guildId : GuildId::None;
    handOutRedPacket(sender.game, {type, sender.data.playerName, kind.id_server, shares, guild}, &sender);
    Announcement news{textHandedOut, {param::player(sender), param::item({kind.item})}, SHOW_IN_WORLD};
    if (guild != GuildId::None) return announceToGuild(sender.game, guild, news);
    for (Player* player : sender.game.online()) {
        if (isOpen(*player, MODULE_REDBAG)) announce(*player, news);  // other players couldn't take a share
    }
}

// Takes the packet's item, or else gold. False: the player was told why he can't pay.
static bool payForPacket(Player& player, const PlayerRedbagRow& kind) {
    // The item is tried first, so the level below matters only to those who would pay with gold.
    if (takeItem(player, kind.item, 1)) return true;
    int level = conf::systemParam(ChatDefine::paramLevelToBuyPackets);
    if (player.data.level < level) player.sayError(textNeedsLevel, {std::to_string(level)});
    else if (!player.pay(UPDATE_GOLD, kind.id_server)) player.sayError(textTooLittleGold);
    else return true;
    return false;
}

// Payment comes last, after the checks of type, guild and config row, so a request refused by them
// costs nothing.
static void onCSRedbagSend(Player& player, const CS_REDBAG_SEND& request) {
    if (!isOpen(player, MODULE_REDBAG)) return player.sayError(textPacketsNotOpen);
    auto* sendGuildPot = player.game.unsaved<RedPacketHooks>().sendGuildPot;
    // The pot has its own sender, which skips the config row and the payment below. If none is
    // registered, the type check further down refuses the request.
    if (request.type == RedPacketType::guildPot && sendGuildPot) return sendGuildPot(player);

    auto* kind = findIn(conf::player_redbag().rows(), request.id_server, &PlayerRedbagRow::id_server);
    bool toGuild = request.type == RedPacketType::guild;
    if (!kind || (!toGuild && request.type != RedPacketType::world)) return player.sayError(textPacketsNotOpen);
    if (toGuild && player.data.guildId == GuildId::None) return player.sayError(textNeedsGuild);
    // The same limits as in the client's panel, applied again because the number comes with the
    // request.
    int shares = std::min(std::max(request.num, conf::systemParam(ChatDefine::paramFewestShares)), kind->maxnumber);
    if (payForPacket(player, *kind)) handOutOwn(player, request.type, *kind, shares);
}

static void letBotHandOut(Game& game) {
    std::vector<Player*> rich = onlineBots(game);
    std::erase_if(rich, [](Player* one) { return one->data.vip < 4; });
    const PlayerRedbagRow& kind = conf::player_redbag().rows().front();
    // Goes straight to handOutOwn(), so the bot pays nothing.
    handOutOwn(*game.dice.pick(rich), RedPacketType::world, kind, kind.maxnumber);
}

static void handOutBotPackets(Game& game, double seconds) {
    if (!game.lively) return;
    double& next = game.unsaved<RedPacketHooks>().nextFromBot;
    next -= seconds;
    if (next > 0) return;
    // Set anew rather than added to, so time overshot in a long pass is not carried over.
    next = game.dice.between(400, 800);
    letBotHandOut(game);
}

// ---- grabbing

static GrabState grabStateFor(Player& player, const RedPacket* packet) {
    // The order of these checks decides which reason the player gets. The function changes
    // nothing, so it also serves to find out what to offer at login.
    if (!packet) return GrabState::gone;
    RedPacketType type = packet->offer.itype;
    if (type != RedPacketType::boss && !isOpen(player, MODULE_REDBAG)) return GrabState::notOpen;
    if (!packet->isFor(player)) return GrabState::notForHim;
    // Has to come before the check for empty: a player whose answer was lost then learns that he
    // has a share, even if the packet has run out since.
    if (contains(packet->takers, player.id)) return GrabState::gotAlready;
    if (packet->sharesLeft() <= 0) return GrabState::empty;
    bool hasHadEnough =
        player.get<GrabbedPackets>().payPacketsToday >= conf::systemParam(ChatDefine::paramPayPacketsPerDay);
    return type == RedPacketType::pay && hasHadEnough ? GrabState::enoughForToday : GrabState::got;
}

// At most twice the average, so that later players get at least 1. The last one gets the rest.
static std::int64_t drawShare(Dice& dice, const RedPacket& packet) {
    int left = packet.sharesLeft();
    // The rest goes out whole, so the shares add up to the packet's money.
    if (left == 1) return packet.moneyLeft;
    // Sets 1 aside for each open share and draws from what remains. With 100 left in 5 shares,
    // spare is 95; a fraction of 0.5 gives 1 + 19 = 20. With 2 left in 2 shares, spare is 0 and
    // the draw gives 1.
    std::int64_t spare = packet.moneyLeft - left;
    return 1 + std::int64_t(dice.fraction() * 2 * double(spare) / left);
}

static void noteGrab(Player& player, const RedBagVo& offer, std::int64_t money) {
    // Boss packets neither count towards the daily limit nor appear in the log.
    if (offer.itype == RedPacketType::boss) return;
    GrabbedPackets& grabbed = player.get<GrabbedPackets>();
    if (offer.itype == RedPacketType::pay) ++grabbed.payPacketsToday;
    grabbed.log.insert(grabbed.log.begin(), {offer.id, offer.playername, offer.itype, offer.money, money});
    if (grabbed.log.size() > longestPacketLog) grabbed.log.pop_back();
}

static std::vector<std::int64_t> emptyPackets(Game& game) {
    std::vector<std::int64_t> ids;
    for (const RedPacket& packet : game.world<RedPackets>().list) {
        if (packet.sharesLeft() <= 0) ids.push_back(packet.offer.id);
    }
    return ids;
}

// Any state but "got" is answered before the packet or the player is changed.
static void onCSRedbagGrab(Player& player, const CS_REDBAG_GRAB& request) {
    Game& game = player.game;
    RedPacket* packet = findPacket(game, request.id);
    GrabState state = grabStateFor(player, packet);
    if (state != GrabState::got) return player.send(SC_REDBAG_GRAB{.state = state, .id = request.id});

    // Drawn before the player joins the takers, because drawShare() counts the shares still open,
    // including this one.
    std::int64_t money = drawShare(game.dice, *packet);
    packet->moneyLeft -= money;
    packet->takers.push_back(player.id);
    packet->shares.push_back({player.data.playerName, money});
    noteGrab(player, packet->offer, money);
    // Copied by value for the listeners, and after the taker is added, so the numbers are those
    // left after this grab. A listener that hands out a packet could make the pointer invalid.
    RedPacketGrab grab{request.id, packet->offer.itype, money, packet->moneyLeft, packet->sharesLeft()};
    player.send(SC_REDBAG_GRAB{.state = state,
                               .money = money,
                               .id = request.id,
                               .remain = grab.sharesLeft,
                               .playername = packet->offer.playername,
                               .playerArr = packet->shares,
                               .emptyList = emptyPackets(game)});
    grant(player, {{BINDGOLD_CARD_TID, money}}, BagSource::OTHER);
    for (auto* hear : game.unsaved<RedPacketHooks>().grabbed) hear(player, grab);
}

static void onCSRedbagPanel(Player& player, const CS_REDBAG_PANEL&) {
    const GrabbedPackets& grabbed = player.get<GrabbedPackets>();
    player.send(SC_REDBAG_PANEL{grabbed.payPacketsToday, grabbed.log});
}

static void onCSRedbagLogs(Player& player, const CS_REDBAG_LOGS& request) {
    const RedPacket* packet = findPacket(player.game, request.redid);
    // Only those who took a share may see the list; for others the packet counts as gone.
    if (!packet || !contains(packet->takers, player.id)) return player.send(SC_REDBAG_LOGS{GrabState::gone});
    const RedBagVo& offer = packet->offer;
    player.send(SC_REDBAG_LOGS{GrabState::got, {offer.playername, offer.playeravatar, packet->shares, offer.itype}});
}

// ---- clients don't store red packets, so those that the player can still take are sent again at each login

static void offerWhatWaits(Player& player) {
    for (const RedPacket& packet : player.game.world<RedPackets>().list) {
        // Looks the packet up by id again, because findPacket() is what rules out expired ones.
        if (grabStateFor(player, findPacket(player.game, packet.offer.id)) == GrabState::got)
            player.send(SC_REDBAG_SEND{packet.offer});
    }
}

static const Feature redPacket("redPacket", [](Game& game) {
    game.onEnter(offerWhatWaits);
    game.onDeed([](Player& player, const Deed& deed) {
        // A new guild can make more packets available. All that he can take are sent, and the
        // client replaces those it already knows.
        if (deed.what == Did::joinGuild) offerWhatWaits(player);
    });
    game.on(onCSRedbagSend);
    game.on(onCSRedbagGrab);
    game.on(onCSRedbagPanel);
    game.on(onCSRedbagLogs);
    game.onPass(handOutBotPackets);
    // Hands out a bot's packet at once and leaves the countdown as it is.
    game.addCommand("redpacket", [](Player& player, const CommandArgs&) { letBotHandOut(player.game); });
});

}

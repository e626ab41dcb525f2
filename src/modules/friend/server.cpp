// Friendships and black lists. Bots accept every request, and sometimes send one.

#include "modules/chat/ChatServer.h"
#include "modules/friend/FriendDefine.h"
#include "modules/friend/FriendServer.h"
#include "modules/guild/GuildServer.h"
#include "modules/settings/SettingsServer.h"
#include "platform/base/Change.h"
#include "protocol/FriendProtocol.h"
#include "server/Deeds.h"

namespace server {

// {0} is the other player's name.
constexpr int textNoSuchPlayer = 50129002, textAlreadyFriends = 50129003, textListIsFull = 50129004,
              textHisListIsFull = 50129005, textTakesNoRequests = 50129006, textAsked = 50129007,
              textNowFriends = 50129008, textDeclined = 50129009, textRemoved = 50129010, textBlackListed = 50129011,
              textBlackListIsFull = 50129012, textIsYourMate = 50129013;

// One side of a friendship. Both players store an entry for each other, each with its own copy of
// the intimacy, so a change has to be made to both, as addIntimacy does.
struct Friendship {
    PlayerId id{};
    std::int64_t intimacy = 0;
    RECORD(id, intimacy)
};

// Friendships are kept in pairs by makeFriends and endFriendship. The other lists are one-sided: a
// player's black list, askers and turnedAway say nothing about the lists of the players in them.
struct Friends {
    std::vector<Friendship> friendships;
    std::vector<PlayerId> blackList;
    std::vector<PlayerId> askers;      // players whose friend requests are unanswered
    std::vector<PlayerId> turnedAway;  // refused or removed players: bots among them don't ask again
    RECORD(friendships, blackList, askers, turnedAway)

    Friendship* with(PlayerId id) { return findIn(friendships, id, &Friendship::id); }
    bool isFull() const { return std::ssize(friendships) >= FriendDefine::MAX_FRIEND_NUM; }
};

// Ids that game.find doesn't know are skipped, so the result can be shorter than the friend list.
// isFull counts the stored entries instead.
std::vector<Player*> friendsOf(Player& player) {
    std::vector<Player*> all;
    for (Friendship friendship : std::vector(player.get<Friends>().friendships)) {
        if (Player* other = player.game.find(friendship.id)) all.push_back(other);
    }
    return all;
}

bool isOnline(const Player& player) { return player.session || (player.isBot() && !isAwayBot(player)); }

std::vector<Player*> onlineBots(Game& game) {
    std::vector<Player*> bots = game.bots();
    std::erase_if(bots, [](Player* bot) { return !isOnline(*bot); });
    return bots;
}

bool areFriends(Player& player, const Player& other) { return player.get<Friends>().with(other.id); }

bool hasBlackListed(Player& player, const Player& other) { return contains(player.get<Friends>().blackList, other.id); }

// Gives 0 for a player who is no friend. entryOf depends on this, because it also describes
// black-listed players and strangers that somebody looks up.
std::int64_t intimacyOf(Player& player, const Player& other) {
    const Friendship* friendship = player.get<Friends>().with(other.id);
    return friendship ? friendship->intimacy : 0;
}

// ---- what clients are told

static FriendEntry entryOf(Player& shown, Player& viewer) {
    // The entry depends on who looks at it: the intimacy comes from the viewer's own list and the
    // rest from the shown player. It has to be built anew for each receiver.
    const PlayerData& data = shown.data;
    return {.roleId = shown.id,
            .name = data.playerName,
            .career = int(data.profession),
            .sex = int(data.sex),
            .lv = int(data.level),
            .headIcon = int(data.avatar),
            .vip = int(data.vip),
            .time = lastOnline(shown),
            .guildid = data.guildId,
            .guildname = data.guildName,
            .fight = data.fight,
            .intimate = intimacyOf(viewer, shown),
            .onLine = isOnline(shown)};
}

static void respond(Player& player, int text, const Player* about = nullptr) {
    player.send(SC_FRIEND_RESPONESE{text, about ? about->data.playerName : ""});
}

static void sendRequest(Player& asked, const Player& asker) {
    const PlayerData& data = asker.data;
    asked.send(SC_FRIEND_ADD_REQUEST{.id = asker.id,
                                     .name = data.playerName,
                                     .lv = int(data.level),
                                     .headIcon = avatarOf(asker),
                                     .guildName = data.guildName});
}

// ---- making and ending friendships

static void addFriendTo(Player& player, Player& other) {
    // Makes one half of a friendship and doesn't look for duplicates or a full list; makeFriends
    // and its callers do that. If both players have asked each other, the two calls from
    // makeFriends clear both requests, so neither comes back at the next login.
    Friends& own = player.get<Friends>();
    own.friendships.push_back({other.id});
    std::erase(own.askers, other.id);
    std::erase(own.turnedAway, other.id);
    player.send(SC_FRIEND_UPDATE{{entryOf(other, player)}});
}

void makeFriends(Player& player, Player& other) {
    // Looking at one side is enough, since friendships are made and ended in pairs. Limits and
    // black lists aren't looked at here, so callers test whyNotFriends first where these matter.
    if (areFriends(player, other)) return;
    addFriendTo(player, other);
    addFriendTo(other, player);
}

void addIntimacy(Player& player, Player& other, std::int64_t more) {
    // Runs once in each direction. Two new friends who get 260 both go from 0 to 260, and each is
    // sent the new total, not the increase. Without a friendship nothing is stored or sent.
    for (auto [one, partner] : {std::pair(&player, &other), std::pair(&other, &player)}) {
        Friendship* friendship = one->get<Friends>().with(partner->id);
        if (!friendship) continue;
        friendship->intimacy += more;
        one->send(SC_FRIEND_QINMI_UPDATE{partner->id, friendship->intimacy});
    }
}

void tellFriendsAbout(Player& player) {
    for (Player* other : friendsOf(player)) other->send(SC_FRIEND_UPDATE{{entryOf(player, *other)}});
}

struct LastSentData {  // of the player's friends: level, power, and whether they are online
    std::map<PlayerId, std::tuple<std::int64_t, std::int64_t, bool>> ofFriend;
};

// Collects a player's changed friends into one message and sends nothing if there are none.
// Changes of other fields, such as the name or guild, don't cause an update here.
static void tellOfChanges(Game& game) {
    for (Player* player : game.online()) {
        SC_FRIEND_UPDATE news;
        for (Player* other : friendsOf(*player)) {
            // The first access creates an entry with level 0, power 0 and offline, so a friend who
            // hasn't been compared before is measured against these values.
            auto& sent = player->unsaved<LastSentData>().ofFriend[other->id];
            if (changeTo(sent, std::tuple(other->data.level, other->data.fight, isOnline(*other))))
                news.list.push_back(entryOf(*other, *player));
        }
        if (!news.list.empty()) player->send(news);
    }
}

static void removeFriendOf(Player& player, PlayerId gone) {
    auto isHis = [gone](const Friendship& friendship) { return friendship.id == gone; };
    // The client is told only if an entry was really erased. So endFriendship may be called for
    // players who aren't friends, as onCSBlackAdd does.
    if (std::erase_if(player.get<Friends>().friendships, isHis) > 0) player.send(SC_FRIEND_DEL{gone});
}

static void endFriendship(Player& player, Player& other) {
    removeFriendOf(player, other.id);
    removeFriendOf(other, player.id);
}

// ---- answers

// The text that tells why they can't be friends; 0: they can.
static int whyNotFriends(Player& player, Player& other) {
    // The first reason that applies is the one the player reads, so the order counts. If the other
    // one has black-listed him, he gets the same text as for somebody who takes no requests.
    if (areFriends(player, other)) return textAlreadyFriends;
    if (hasBlackListed(player, other)) return FriendDefine::textIsOnBlackList;
    if (hasBlackListed(other, player)) return textTakesNoRequests;
    // Both lists need room, because makeFriends adds an entry to each.
    if (player.get<Friends>().isFull()) return textListIsFull;
    if (other.get<Friends>().isFull()) return textHisListIsFull;
    return 0;
}

static Player* somebodyElse(Player& player, PlayerId id) {
    // The player's own id counts as unknown, which keeps him from befriending or black-listing
    // himself. The reply is sent here, so callers just return on null.
    Player* other = id == player.id ? nullptr : player.game.find(id);
    if (!other) respond(player, textNoSuchPlayer);
    return other;
}

static void onCSFriendList(Player& player, const CS_FRIEND_LIST&) {
    SC_FRIEND_LIST all;
    for (Player* other : friendsOf(player)) all.list.push_back(entryOf(*other, player));
    player.send(all);
    // Unanswered requests are sent again after the list, so they outlast a logout. An asker who
    // can't be found is passed over but stays stored.
    for (PlayerId id : player.get<Friends>().askers) {
        if (Player* asker = player.game.find(id)) sendRequest(player, *asker);
    }
}

static void onCSFriendAddRequest(Player& player, const CS_FRIEND_ADD_REQUEST& request) {
    Player* other = somebodyElse(player, request.id);
    if (!other) return;
    if (int why = whyNotFriends(player, *other)) return respond(player, why, other);
    if (refuses(*other, SETTINGS_ID_MASK_FRIEND)) return respond(player, textTakesNoRequests, other);

    std::vector<PlayerId>& askers = other->get<Friends>().askers;
    // The asker is stored before the request is sent, since a bot may answer as soon as it hears
    // it, and onCSFriendAddReply drops an answer without a stored asker. Asking twice stores one
    // entry but sends the request again.
    if (!contains(askers, player.id)) askers.push_back(player.id);
    sendRequest(*other, player);
    respond(player, textAsked, other);
}

static void onCSFriendAddReply(Player& player, const CS_FRIEND_ADD_REPLY& reply) {
    // Erasing is also the permission check: without a stored request, an answer does nothing, so
    // nobody can force a friendship by sending a reply. The request is used up even if a later
    // check fails, for example because a list is full; then the asker has to ask again.
    if (std::erase(player.get<Friends>().askers, reply.id) == 0) return;
    Player* asker = somebodyElse(player, reply.id);
    if (!asker) return;
    if (reply.answer != FRIEND_ACCEPT) {
        player.get<Friends>().turnedAway.push_back(asker->id);
        return inform(*asker, textDeclined, player.data.playerName);
    }
    // Things may have changed since the request was made: a list may have filled up or a black
    // list may have grown.
    if (int why = whyNotFriends(player, *asker)) return respond(player, why, asker);

    makeFriends(player, *asker);
    respond(player, textNowFriends, asker);
    inform(*asker, textNowFriends, player.data.playerName);
    did(player, {Did::befriend});
    did(*asker, {Did::befriend});
}

// Married players stay friends. The client may have removed the mate already, and gets the entry again.
static void keepMate(Player& player, Player& mate) {
    respond(player, textIsYourMate, &mate);
    player.send(SC_FRIEND_UPDATE{{entryOf(mate, player)}});
}

static void onCSFriendDel(Player& player, const CS_FRIEND_DEL& request) {
    Player* other = somebodyElse(player, request.id);
    if (!other || !areFriends(player, *other)) return;
    if (other->id == player.data.mateRoleId) return keepMate(player, *other);
    endFriendship(player, *other);
    // Comes after the friendship ends and goes into this player's list only. strangersTo reads it
    // to pick bots; a request sent by a person isn't held back by it.
    player.get<Friends>().turnedAway.push_back(other->id);
    respond(player, textRemoved, other);
}

static void onCSBlackList(Player& player, const CS_BLACK_LIST&) {
    SC_BLACK_LIST all;
    for (PlayerId id : player.get<Friends>().blackList) {
        if (Player* other = player.game.find(id)) all.list.push_back(entryOf(*other, player));
    }
    player.send(all);
}

static void onCSBlackAdd(Player& player, const CS_BLACK_ADD& request) {
    Player* other = somebodyElse(player, request.id);
    if (!other || hasBlackListed(player, *other)) return;
    // The mate is ruled out before the limit is looked at, because black-listing would end the
    // friendship.
    if (other->id == player.data.mateRoleId) return keepMate(player, *other);
    Friends& own = player.get<Friends>();
    if (std::ssize(own.blackList) >= FriendDefine::MAX_BLACK_NUM) return respond(player, textBlackListIsFull);

    own.blackList.push_back(other->id);
    // An open request of the black-listed player goes too, or onCSFriendList would send it again
    // at the next login.
    std::erase(own.askers, other->id);
    endFriendship(player, *other);
    player.send(SC_BLACK_UPDATE{{entryOf(*other, player)}});
    respond(player, textBlackListed, other);
}

static void onCSBlackDel(Player& player, const CS_BLACK_DEL& request) {
    // Works on the id without looking up the player, so an entry can be removed even if game.find
    // no longer knows its player.
    if (std::erase(player.get<Friends>().blackList, request.id) > 0) player.send(SC_BLACK_DEL{request.id});
}

static void onCSQueryPlayerInfo(Player& player, const CS_QUERY_PLAYER_INFO& request) {
    if (Player* other = player.game.find(request.id)) player.send(SC_QUERY_PLAYER_INFO{entryOf(*other, player)});
}

static void tellFriendsOfComing(Player& player) {
    for (Player* other : friendsOf(player)) other->send(SC_FRIEND_ON_OFF{player.id, 1});
}

static void tellFriendsOfLeaving(Player& player) {
    for (Player* other : friendsOf(player)) other->send(SC_FRIEND_ON_OFF{player.id, 0});
}

// ---- bots

// Bots that the player doesn't know yet, those nearest to his level first.
static std::vector<Player*> strangersTo(Player& player) {
    std::vector<Player*> all = player.game.bots();
    const Friends& own = player.get<Friends>();
    // If the player's own list is full, whyNotFriends rejects every bot and the result is empty.
    // Bots with an open request are left out, so calling letStrangerAsk repeatedly brings
    // different ones.
    std::erase_if(all, [&](Player* one) {
        return whyNotFriends(player, *one) != 0 || contains(own.askers, one->id) || contains(own.turnedAway, one->id);
    });
    // For a player of level 40, bots of levels 38, 43 and 41 come out as 41, 38, 43. Bots equally
    // far away keep the order of game.bots().
    std::ranges::stable_sort(all, {}, [&](Player* one) { return std::abs(one->data.level - player.data.level); });
    return all;
}

static void letStrangerAsk(Player& player) {
    std::vector<Player*> strangers = strangersTo(player);
    // The bot asks with the same message as a client, so the checks in onCSFriendAddRequest apply
    // to it too.
    if (!strangers.empty()) strangers.front()->ask(CS_FRIEND_ADD_REQUEST{player.id});
}

static void meetStrangers(Player& player) {
    constexpr int enoughFriends = 8;
    constexpr double secondsUntilAsked = 90;
    if (!player.game.lively) return;
    // The conditions are tested when the timer fires, not when it is set: within the 90 seconds
    // the player may have left, made friends or received another request.
    player.game.timers.addTimer([&player] {
        const Friends& own = player.get<Friends>();
        if (player.session && own.askers.empty() && own.friendships.size() < enoughFriends) letStrangerAsk(player);
    }, secondsUntilAsked, 1);
}

// Gives some friends to a character that starts at a higher level.
static void settleFriends(Player& player) {
    constexpr int firstLevelWithFriends = 30;
    constexpr std::int64_t intimacies[] = {520, 260, 180, 66, 12};
    if (player.isBot() || player.data.level < firstLevelWithFriends) return;
    std::vector<Player*> strangers = strangersTo(player);
    // The bot nearest in level gets 520, the next 260, and so on. With fewer than five strangers
    // the remaining values are unused.
    for (std::size_t i = 0; i < std::size(intimacies) && i < strangers.size(); ++i) {
        makeFriends(player, *strangers[i]);
        addIntimacy(player, *strangers[i], intimacies[i]);
    }
}

static void acceptRequest(Player& bot, const SC_FRIEND_ADD_REQUEST& asker) {
    if (!bot.game.lively) bot.ask(CS_FRIEND_ADD_REPLY{asker.id, FRIEND_ACCEPT});
}

// On a lively server, a request is answered after a minute or so. A bot that is asleep answers when it wakes up.
static void acceptRequestsLater(Game& game) {
    if (!game.lively) return;
    for (Player* bot : onlineBots(game)) {
        // Loops over a copy, because each answer erases its asker from the bot's list.
        for (PlayerId asker : std::vector(bot->get<Friends>().askers)) {
            // At 15 in 100 for each round of 10 seconds, a request waits about 6.7 rounds, or 67
            // seconds, on average.
            if (game.dice.chance(15)) bot->ask(CS_FRIEND_ADD_REPLY{asker, FRIEND_ACCEPT});
        }
    }
}

static const Feature friends("friend", [](Game& game) {
    game.on(onCSFriendList);
    game.on(onCSFriendAddRequest);
    game.on(onCSFriendAddReply);
    game.on(onCSFriendDel);
    game.on(onCSBlackList);
    game.on(onCSBlackAdd);
    game.on(onCSBlackDel);
    game.on(onCSQueryPlayerInfo);
    game.onEnter(tellFriendsOfComing);
    game.onLeave(tellFriendsOfLeaving);
    game.onClock(60, tellOfChanges);

    game.onEnter(meetStrangers);
    game.onSettle(settleFriends);
    game.botsHear(acceptRequest);
    game.onClock(10, acceptRequestsLater);
    game.addCommand("befriend", [](Player& player, const CommandArgs&) { letStrangerAsk(player); });
});

}

/*
 * Takes a client from its account login to a character in the world, and back there after a lost
 * connection. The login leaves an account id in the session, and the requests to list, create and
 * select characters depend on it. Creating, selecting and reconnecting all lead to Game::enter(),
 * which ties session and player together and sends the first data. A reconnect needs no login
 * before it: it shows a key handed out by an earlier enter().
 */
#include "core/utils/Time.h"
#include "platform/base/Change.h"
#include "platform/base/Utf8.h"
#include "protocol/Names.h"
#include "protocol/SystemProtocol.h"
#include "server/Calendar.h"
#include "server/Fight.h"
#include "server/Newcomers.h"
#include "server/Returning.h"
#include "server/World.h"

namespace server {

constexpr std::size_t maxPlayers = 4;                // characters per account
constexpr int usedElsewhere = 1;                     // the reason of a kick
constexpr auto loginFailed = AccountLoginResult(1);  // the client shows the number

// With a key the client proves who it is when it reconnects. If the newest key is lost on its way, the client can use
// its last one again.
struct ReloginKeys {
    // Say the client entered with key A and reconnects with it: it is sent B, and A becomes
    // lastUsed, so both work. Once it reconnects with B it is sent C, and A is worthless.
    Secret<std::string> newest, lastUsed;
    bool isReconnect = false;  // while Game::enter() runs for a reconnect
};

bool isReconnecting(Player& player) { return player.unsaved<ReloginKeys>().isReconnect; }

struct Presence {
    std::int64_t seen = 0;
    RECORD(seen)
};

std::int64_t lastSeen(Player& player) { return player.get<Presence>().seen; }

// Runs on every pass, so for a player who has left, the time stays at the last pass that still
// found them online.
static void noteWhoIsOnline(Game& game, double) {
    for (Player* player : game.online()) player->get<Presence>().seen = game.now();
}

void Game::enter(Session& session, Player& player) {
    if (switches.refuseEnter) return send(session, SC_ENTER_GAME{Refused(switches.refuseEnter)});
    // A player has one session at most and a session one player. Both old ties must be undone
    // here, while the pointers to them still exist: the assignments further down overwrite them.
    if (player.session && player.session != &session) kick(*player.session, usedElsewhere);
    if (session.player && session.player != &player) leave(session);
    returnToWorld(player);
    player.data.createTime = std::max(player.data.createTime, openTime());  // the server may have opened anew
    refreshAttributes(player);  // the features' attributes may have changed since the player was saved
    session.player = &player;
    player.session = &session;
    ReloginKeys& keys = player.unsaved<ReloginKeys>();
    // Each entry makes a new key and empties lastUsed, which is why a reconnect stores its key
    // only after enter(). The mark for a reconnect is carried over, since the hooks below may ask
    // for it.
    keys = {.newest = randomText(), .isReconnect = keys.isReconnect};
    player.send(SC_ENTER_GAME{Refused::no, keys.newest});
    player.send(SC_KEPT_HEARD{player.unsaved<KeptReceived>().count});
    player.send(dateOf(*this));
    player.send(SC_PLAYER_DATA{player.data});
    // Each hook is guarded by itself, so one that fails doesn't keep the others, or the end mark
    // after them, from the client.
    for (auto* tell : hooks.enter) guarded("first data", [&] { tell(player); });
    player.send(SC_PLAYER_END_DATA{});
}

// One game server plays the part of all servers in the list, and an account has its own characters on each. Those of
// the server where it played first are kept under the account's plain name.
struct FirstServers {
    std::map<std::string, int> ofAccount;
    RECORD(ofAccount)
};

static std::string accountOnServer(Game& game, const CS_ACCOUNT_LOGIN& login) {
    // try_emplace() leaves an existing entry alone, so the first login decides for good. If
    // account "a" came first to server 4, it stays "a" there, and on server 8 it becomes "a", a
    // line break and "8".
    int first = game.world<FirstServers>().ofAccount.try_emplace(login.account, login.serverId).first->second;
    return login.serverId == first ? login.account : login.account + "\n" + std::to_string(login.serverId);
}

static void onCSAccountLogin(Game& game, Session& session, const CS_ACCOUNT_LOGIN& login) {
    if (game.switches.refuseLogin)
        return game.send(session, SC_ACCOUNT_LOGIN{AccountLoginResult(game.switches.refuseLogin)});
    auto* token = findIn(game.tokens, login.account);
    if (token && *token != login.token) {
        return game.send(session, SC_ACCOUNT_LOGIN{ACCOUNT_EXPIRED});
    }
    // Cleared first, so that a failure in the store leaves the session without an account instead
    // of with the one from an earlier login. The answer below tells the two outcomes apart by
    // this.
    session.account = AccountId::None;
    guarded("a new account", [&] { session.account = game.store.account(accountOnServer(game, login)); });
    game.send(session,
              SC_ACCOUNT_LOGIN{session.account == AccountId::None ? loginFailed : ACCOUNT_OK, session.account});
}

static void onCSAccountPlayerList(Game& game, Session& session, const CS_ACCOUNT_PLAYER_LIST&) {
    SC_ACCOUNT_PLAYER_LIST answer;
    for (PlayerId id : game.store.players(session.account)) {
        const PlayerData& data = game.find(id)->data;
        answer.list.push_back({id, data.playerName, int(data.profession), int(data.sex), int(data.level)});
    }
    game.send(session, answer);
}

// Finds the first reason against a new character. Whether the name is taken isn't asked here:
// Game::create() shows that by returning no player.
static CreateResult whyNotCreated(Game& game, Session& session, const std::string& name) {
    if (game.switches.refuseCreate) return CreateResult(game.switches.refuseCreate);
    if (session.account == AccountId::None) return CREATE_REFUSED;
    if (name.empty() || utf8::count(name) > longestPlayerName) return CREATE_NAME_LENGTH;
    if (!isValidName(name)) return CREATE_NAME_FORBIDDEN;
    return game.store.players(session.account).size() >= maxPlayers ? CREATE_FULL : CREATE_OK;
}

static void onCSCreatePlayer(Game& game, Session& session, const CS_CREATE_PLAYER& request) {
    CreateResult result = whyNotCreated(game, session, request.name);
    Player* player = nullptr;
    if (result == CREATE_OK) {
        result = CREATE_REFUSED;  // stays if saving the new character fails
        guarded("a new character", [&] {
            player = game.create(session.account, request.name, Sex(request.sex == SEX_MAN), 1);
            result = player ? CREATE_OK : CREATE_NAME_TAKEN;
        });
    }
    if (!player) return game.send(session, SC_CREATE_PLAYER{result});
    game.send(session, SC_CREATE_PLAYER{CREATE_OK, player->id, player->data.createTime});
    // The client gets the result of the creation first, then enters without having to select the
    // new character.
    game.enter(session, *player);
}

static void onCSAccountSelectPlayer(Game& game, Session& session, const CS_ACCOUNT_SELECT_PLAYER& choice) {
    // A session without a login holds None, which must never pass for an owner.
    bool owned = session.account != AccountId::None && game.store.accountOf(choice.playerId) == session.account;
    if (owned) game.enter(session, *game.find(choice.playerId));
    else game.send(session, SC_ENTER_GAME{Refused::yes});
}

static void onCSAccountRelogin(Game& game, Session& session, const CS_ACCOUNT_RELOGIN& login) {
    Player* player = game.find(login.playerId);
    bool owned = player && game.store.accountOf(login.playerId) == login.accountId;
    ReloginKeys* keys = owned ? &player->unsaved<ReloginKeys>() : nullptr;
    bool known = keys && login.session && (login.session == keys->newest || login.session == keys->lastUsed);
    if (!known) return game.send(session, SC_ENTER_GAME{Refused::yes});
    // The reconnected session never logged in, so it gets its account here. Later requests for the
    // list or another character need it.
    session.account = login.accountId;
    // Holds while enter() runs, so that isReconnecting() is true for the hooks called there.
    Temporarily reconnecting(keys->isReconnect, true);
    game.enter(session, *player);
    // Has to follow enter(), which resets the keys. The key just shown stays valid in case the new
    // one doesn't arrive.
    keys->lastUsed = login.session;
}

static void onCSSysPing(Game& game, Session& session, const CS_SYS_PING&) {
    game.send(session, SC_SYS_PING{game.now()});
}

static const Feature login("login", [](Game& game) {
    game.onPass(noteWhoIsOnline);
    game.on(onCSAccountLogin);
    game.on(onCSAccountPlayerList);
    game.on(onCSCreatePlayer);
    game.on(onCSAccountSelectPlayer);
    game.on(onCSAccountRelogin);
    game.on(onCSSysPing);
    game.ignore("CS_ACCOUNT_GUEST_LOGIN");
    game.ignore("CS_PLAYER_ENTER_SCENE_SUCCESS");
});

}

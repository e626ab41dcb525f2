// From the account to the world: who may come in, and what a player is told first.

#include "config/SceneRow.h"
#include "core/utils/Tables.h"
#include "core/utils/Time.h"
#include "protocol/SystemProtocol.h"
#include "server/Game.h"

namespace server {

constexpr std::size_t mostPlayers = 4;   // of one account
constexpr std::size_t longestName = 64;  // bytes
constexpr int firstMap = 101, plainMan = 21010001, plainWoman = 21010010, plainSword = 1;
constexpr int usedElsewhere = 1, tokenRunOut = 5;  // a kick, and a refusal

struct Opening {  // of this server
    std::int64_t time = 0;
    void begin(Game& game) { time = game.now(); }
    RECORD(time)
};

std::int64_t Game::dayStart() const { return Time::getZoreTime({now()}).seconds; }

int Game::openDay() {
    std::int64_t first = Time::getZoreTime({world<Opening>().time}).seconds;
    return int((dayStart() - first + 43200) / 86400) + 1;
}

// At the first map's entry: new players, and those whose map has gone.
static void placeAtStart(PlayerData& player) {
    player.mapId = firstMap;
    if (const SceneRow* map = Tables::exists() ? conf::scene().find(firstMap) : nullptr) {  // none without a client
        player.x = std::int64_t(map->safeposx);
        player.y = std::int64_t(map->safeposy);
    }
}

Player* Game::create(AccountId account, const std::string& name, Sex sex) {
    PlayerId id = store.addPlayer(account, name);
    if (id == PlayerId::None) return nullptr;
    Player& player = *find(id);
    player.data.playerId = id;
    player.data.playerName = name;
    player.data.createTime = now();
    player.data.sex = sex;
    player.data.profession = sex == SEX_MAN ? PROFESSION_MAN : PROFESSION_WOMAN;
    player.data.maxExp = expOfLevel(player.data.level);
    player.data.dressId = sex == SEX_MAN ? plainMan : plainWoman;
    player.data.armsFigure = plainSword;
    placeAtStart(player.data);
    player.data.hp = player.data.maxHp = 1200, player.data.attack = 120, player.data.defense = 60;
    player.data.hit = player.data.evade = player.data.critic = player.data.tenaci = 20;
    player.data.fight = 1680;
    player.data.gold = 2888, player.data.bindGold = 5000;  // enough to try whatever there is
    player.data.fame = player.data.honor = player.data.feats = player.data.lilian = player.data.jungong = 2000;
    save();  // its name is in the store already
    return &player;
}

void Game::enter(Session& session, Player& player) {
    if (switches.refuseEnter) return send(session, SC_ENTER_GAME{switches.refuseEnter, {}});
    if (player.session && player.session != &session) kick(*player.session, usedElsewhere);
    if (session.player && session.player != &player) leave(session);
    session.player = &player;
    player.session = &session;
    if (Tables::exists() && !conf::scene().find(player.data.mapId)) placeAtStart(player.data);
    player.reloginKey = randomText();
    player.send(SC_ENTER_GAME{0, player.reloginKey});
    player.send(SC_SYS_DATE{now(), world<Opening>().time, 0});
    player.send(SC_PLAYER_DATA{player.data});
    for (auto* tell : enter_) guarded("first data", [&] { tell(player); });
    player.send(SC_PLAYER_END_DATA{});
}

static void onCSAccountLogin(Game& game, Session& session, const CS_ACCOUNT_LOGIN& login) {
    if (game.switches.refuseLogin) return game.send(session, SC_ACCOUNT_LOGIN{game.switches.refuseLogin, {}});
    auto token = game.tokens.find(login.account);
    if (token != game.tokens.end() && token->second != login.token) {
        return game.send(session, SC_ACCOUNT_LOGIN{tokenRunOut, {}});
    }
    session.account = game.store.account(login.account);
    game.send(session, SC_ACCOUNT_LOGIN{0, session.account});
}

static void onCSAccountPlayerList(Game& game, Session& session, const CS_ACCOUNT_PLAYER_LIST&) {
    SC_ACCOUNT_PLAYER_LIST answer;
    for (PlayerId id : game.store.players(session.account)) {
        const PlayerData& data = game.find(id)->data;
        answer.list.push_back({id, data.playerName, int(data.profession), int(data.sex), int(data.level)});
    }
    game.send(session, answer);
}

static void onCSCreatePlayer(Game& game, Session& session, const CS_CREATE_PLAYER& wish) {
    int result = game.switches.refuseCreate;
    Player* player = nullptr;
    if (result != 0) {
    } else if (session.account == AccountId::None) result = CREATE_REFUSED;
    else if (wish.name.empty() || wish.name.size() > longestName) result = CREATE_NAME_LENGTH;
    else if (game.store.players(session.account).size() >= mostPlayers) result = CREATE_FULL;
    else if (!(player = game.create(session.account, wish.name, Sex(wish.sex == SEX_MAN)))) result = CREATE_NAME_TAKEN;
    if (!player) return game.send(session, SC_CREATE_PLAYER{result, {}, 0});
    game.send(session, SC_CREATE_PLAYER{CREATE_OK, player->id, player->data.createTime});
    game.enter(session, *player);
}

static void onCSAccountSelectPlayer(Game& game, Session& session, const CS_ACCOUNT_SELECT_PLAYER& choice) {
    bool owned = session.account != AccountId::None && game.store.accountOf(choice.playerId) == session.account;
    if (owned) game.enter(session, *game.find(choice.playerId));
    else game.send(session, SC_ENTER_GAME{1, {}});
}

static void onCSAccountRelogin(Game& game, Session& session, const CS_ACCOUNT_RELOGIN& login) {
    Player* player = game.find(login.playerId);
    bool known = player && game.store.accountOf(login.playerId) == login.accountId && login.session &&
                 player->reloginKey == login.session;
    if (!known) return game.send(session, SC_ENTER_GAME{1, {}});
    session.account = login.accountId;
    game.enter(session, *player);
}

static void onCSSysPing(Game& game, Session& session, const CS_SYS_PING&) {
    game.send(session, SC_SYS_PING{game.now()});
}

static const Feature login("login", [](Game& game) {
    game.on(onCSAccountLogin);
    game.on(onCSAccountPlayerList);
    game.on(onCSCreatePlayer);
    game.on(onCSAccountSelectPlayer);
    game.on(onCSAccountRelogin);
    game.on(onCSSysPing);
});

}

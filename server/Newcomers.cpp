// Creates new characters, and bots.

#include "server/Newcomers.h"

#include "config/SceneRow.h"
#include "modules/playerInfo/PlayerInfo.h"
#include "protocol/DressProtocol.h"
#include "qkgame/define/BattleDefine.h"
#include "server/Fight.h"

namespace server {

constexpr int firstMap = 101, plainSword = 1;

struct Origin {
    bool isNewcomer = false;  // false: the default player of tests
    RECORD(isNewcomer)
};

bool Player::isTestPlayer() { return !get<Origin>().isNewcomer; }

void placeAtStart(PlayerData& player) {
    const SceneRow& map = conf::scene().at(firstMap);
    player.mapId = firstMap;
    player.x = std::int64_t(map.safeposx);
    player.y = std::int64_t(map.safeposy);
}

// Also resets the dress to the plain one of that sex, so a special dress must be set afterwards.
static void setSex(PlayerData& data, Sex sex) {
    data.sex = sex;
    data.profession = sex == SEX_MAN ? PROFESSION_MAN : PROFESSION_WOMAN;
    data.dressId = sex == SEX_MAN ? plainManDress : plainWomanDress;
}

// The sex is only a default: Game::create and Game::bots call setSex again with the real one. The
// hit points are filled later, in startAtLevel.
PlayerData newCharacter(Game& game, PlayerId id) {
    PlayerData data{.playerId = id, .playerName = game.store.nameOf(id), .createTime = game.now()};
    setSex(data, SEX_MAN);
    placeAtStart(data);
    data.maxExp = expOfLevel(data.level);
    data.flash = BattleDefine::ROLE_JUMP_TIMES_MAX;
    data.gold = 2888;  // enough to try everything
    data.bindGold = 5000;
    data.fame = data.honor = data.feats = data.lilian = data.jungong = 2000;
    return data;
}

// Expects a character that has just been created, since the gold is added to what is there: 5000
// from newCharacter becomes 5000 + 100 * 86 = 13600 at level 86, before any hook runs.
static void startAtLevel(Player& player, int level) {
    PlayerData& data = player.data;
    player.get<Origin>().isNewcomer = level != Game::testPlayerLevel;
    if (level != 1) data.armsFigure = plainSword;
    if (level > 1) {
        data.level = level;
        data.maxExp = expOfLevel(level);
        data.bindGold += 100 * level;
    }
    refreshAfter(player, [&] {
        if (level <= 1) return;
        // Features register these hooks to equip a character that starts above level 1. Each runs
        // in its own guarded call.
        for (auto* give : player.game.hooks.startAtLevel) guarded("growing", [&] { give(player, level); });
    });
    // Comes after refreshAfter, so that the hit points match the maxHp that the growing leaves
    // behind.
    data.hp = data.maxHp;
}

static void settle(Player& player) {
    for (auto* tie : player.game.hooks.settle) guarded("settling", [&] { tie(player); });
}

// Creates the Player on first use and returns the same object from then on. It doesn't check that
// the id belongs to anybody; Game::find does that first. The unique_ptr keeps the address stable
// while other players are added.
Player& Game::load(PlayerId id) {
    auto known = players_.find(id);
    if (known == players_.end()) known = players_.emplace(id, std::make_unique<Player>(*this, id)).first;
    return *known->second;
}

// ---- bots

struct Bot {
    int id;  // never changes: friends, guilds and offers refer to it
    const char* name;
    Sex sex;
    int level, vip, dress;
};
static constexpr Bot botList[] = {
    {0, "东方月初", SEX_MAN, 86, 6, 21010002},  {1, "苏浅雪", SEX_WOMAN, 62, 3, 21010012},
    {2, "阿七", SEX_MAN, 12, 0, 21010001},      {3, "叶知秋", SEX_MAN, 95, 8, 21010003},
    {4, "洛青鸾", SEX_WOMAN, 92, 7, 21010011},  {5, "沈听澜", SEX_MAN, 89, 5, 21010001},
    {6, "云想衣", SEX_WOMAN, 84, 5, 21010010},  {7, "顾长风", SEX_MAN, 78, 4, 21010003},
    {8, "白芷", SEX_WOMAN, 73, 4, 21010012},    {9, "燕归南", SEX_MAN, 68, 2, 21010002},
    {10, "江上客", SEX_MAN, 60, 3, 21010001},   {11, "温如玉", SEX_WOMAN, 58, 2, 21010011},
    {12, "陆小川", SEX_MAN, 55, 1, 21010003},   {13, "花满蹊", SEX_WOMAN, 53, 3, 21010010},
    {14, "楚天阔", SEX_MAN, 51, 0, 21010002},   {15, "林疏影", SEX_WOMAN, 49, 2, 21010012},
    {16, "铁算盘", SEX_MAN, 47, 4, 21010001},   {17, "南宫燕", SEX_WOMAN, 45, 1, 21010011},
    {18, "莫问剑", SEX_MAN, 43, 0, 21010003},   {19, "唐小棠", SEX_WOMAN, 41, 2, 21010010},
    {20, "萧一舟", SEX_MAN, 39, 1, 21010002},   {21, "夏采薇", SEX_WOMAN, 37, 0, 21010012},
    {22, "半盏茶", SEX_MAN, 36, 1, 21010001},   {23, "柳含烟", SEX_WOMAN, 35, 3, 21010011},
    {24, "秦无衣", SEX_MAN, 34, 0, 21010003},   {25, "桃夭夭", SEX_WOMAN, 32, 1, 21010010},
    {26, "石三郎", SEX_MAN, 31, 0, 21010002},   {27, "慕晚晴", SEX_WOMAN, 30, 0, 21010012},
    {28, "醉清风", SEX_MAN, 27, 1, 21010001},   {29, "小满", SEX_WOMAN, 24, 0, 21010011},
    {30, "韩山月", SEX_MAN, 21, 0, 21010003},   {31, "宁青禾", SEX_WOMAN, 18, 1, 21010010},
    {32, "不吃香菜", SEX_MAN, 15, 0, 21010002}, {33, "鹿呦呦", SEX_WOMAN, 10, 0, 21010012},
    {34, "路过少侠", SEX_MAN, 8, 0, 21010001},  {35, "糖葫芦", SEX_WOMAN, 6, 0, 21010010},
};

static PlayerId idOf(const Bot& bot) { return PlayerId(std::int64_t(FIRST_BOT) + bot.id); }

static const Bot* botOf(PlayerId id) { return findIn(botList, id, idOf); }

static const Bot* botNamed(std::string_view name) { return findIn(botList, name, &Bot::name); }

bool Player::isBot() const { return botOf(id); }

// Only for a player whose isBot() is true: the row is used without a check for nullptr.
int startLevelOf(const Player& bot) { return botOf(bot.id)->level; }

// Works in passes: load all bots, name and dress the new ones, raise them to their level, then
// settle them. A settle hook can therefore rely on every bot being present, named and grown. Later
// calls find the names set and just return the list.
std::vector<Player*> Game::bots() {
    std::vector<Player*> all, grown;
    for (const Bot& bot : botList) all.push_back(&load(idOf(bot)));
    for (Player* player : all) {
        // An empty name marks a bot that hasn't been set up yet.
        if (!player->data.playerName.empty()) continue;
        const Bot& bot = *botOf(player->id);
        player->data.playerName = bot.name;
        player->data.vip = bot.vip;
        setSex(player->data, bot.sex);
        // Has to follow setSex, which puts on the plain dress.
        player->data.dressId = bot.dress;
        grown.push_back(player);
    }
    for (Player* player : grown) startAtLevel(*player, botOf(player->id)->level);
    for (Player* player : grown) settle(*player);
    return all;
}

// ---- everybody

Player* Game::create(AccountId account, const std::string& name, Sex sex, int level) {
    // Names of bots are reserved, because find by name looks among the bots first.
    if (botNamed(name)) return nullptr;
    PlayerId id = PlayerId::None;
    try {
        store.transaction([&] {
            id = store.addPlayer(account, name);
            // The store gave no id, so nothing is loaded or written; the check after the
            // transaction turns this into nullptr.
            if (id == PlayerId::None) return;
            Player& player = load(id);
            setSex(player.data, sex);
            startAtLevel(player, level);
            player.write();
        });
    } catch (...) {
        // Drops the half-made Player, or a later load would return a character whose creation
        // failed. If addPlayer itself threw, id is still None.
        players_.erase(id);
        throw;
    }
    if (id == PlayerId::None) return nullptr;
    Player& player = load(id);
    // Waits until the transaction has ended without an exception; before that, the written data
    // could still be lost.
    player.markSaved();
    if (level > 1) settle(player);
    return &player;
}

Player* Game::find(PlayerId id) {
    if (!players_.contains(id)) {
        // Sets up all bots, not just this one, so that the load below returns a bot with its name
        // and level.
        if (botOf(id)) bots();
        else if (store.accountOf(id) == AccountId::None) return nullptr;
    }
    return &load(id);
}

Player* Game::find(std::string_view name) {
    if (const Bot* bot = botNamed(name)) return find(idOf(*bot));
    // Loads stored players one after the other until a name matches, and they stay in memory. The
    // comparison is exact.
    for (PlayerId id : store.allPlayers()) {
        if (Player& player = load(id); player.data.playerName == name) return &player;
    }
    return nullptr;
}

std::vector<Player*> Game::everybody() {
    std::vector<Player*> all;
    for (PlayerId id : store.allPlayers()) all.push_back(&load(id));
    for (Player* bot : bots()) all.push_back(bot);
    return all;
}

}

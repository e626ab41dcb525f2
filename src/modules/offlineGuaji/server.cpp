#include "config/ItemDefine.h"
#include "config/SceneRow.h"
#include "config/TaskRow.h"
#include "config/VipRow.h"
#include "modules/bag/BagServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/offlineGuaji/OfflineGuaji.h"
#include "protocol/OfflineGuajiProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "server/Fight.h"
#include "server/Play.h"
#include "server/Returning.h"

namespace server {

constexpr std::int64_t minAway = 60, secondsPerKill = 300, longestBattle = 900;
constexpr std::int64_t secondsPerLevel = 20 * 3600;  // without VIP
constexpr std::int64_t secondsUntilRevival = 50;     // a dead character revives at home after this time, and fights on

struct HangUp {
    std::int64_t rest = 8 * 3600;          // seconds of offline fighting that are left
    std::int64_t leftAt = 0;               // 0: the player is online
    std::int64_t total = 0, lastTime = 0;  // lastTime, lastKills: since the rewards were last claimed
    int kills = 0, lastKills = 0, map = 0;
    std::vector<HangUpReward> rewards;
    std::int64_t awayTime = 0, exp = 0;  // awayTime: the last absence; exp: not claimed yet
    RECORD(rest, leftAt, total, lastTime, kills, lastKills, map, rewards, awayTime, exp)
};

static void addReward(HangUp& hangUp, int itemTId, std::int64_t count) {
    auto* same = findIn(hangUp.rewards, itemTId, &HangUpReward::itemId);
    if (count <= 0) return;
    if (same) same->cnt += count;
    else hangUp.rewards.push_back({itemTId, count});
}

static void sendHangUp(Player& player) {
    if (!isOpen(player, OFFLINE_GUAJI)) return;
    const HangUp& hangUp = player.get<HangUp>();
    player.send(SC_OFFLINE_MONSTER_INFO{.gotOfflineTime = hangUp.total,
                                        .killMonsterCount = hangUp.kills,
                                        .restGJTime = hangUp.rest,
                                        .GJScene = hangUp.map,
                                        .GJTime = hangUp.lastTime,
                                        .GJKill = hangUp.lastKills,
                                        .rewardList = hangUp.rewards});
    player.send(SC_OFFLINE_EXP_INFO{hangUp.awayTime, hangUp.exp});
}

// The map where the character fights: the one where he is if it has monsters, else one for his level.
static int huntingMapOf(const Player& player) {
    int here = int(player.data.mapId);
    const SceneRow* map = conf::scene().find(here);
    if (map && !map->monsterpoint.empty()) return here;
    std::vector<const MonsterGuajiRow*> places = conf::autoFightSpots(player.data.level);
    return places.empty() ? here : places.front()->mapid;
}

static void fightFor(Player& player, std::int64_t seconds) {
    HangUp& hangUp = player.get<HangUp>();
    hangUp.awayTime = seconds;
    if (hangUp.map == 0) hangUp.map = huntingMapOf(player);
    hangUp.exp += seconds / 60 * player.data.level;
    if (hangUp.rewards.empty()) hangUp.lastTime = hangUp.lastKills = 0;
    std::int64_t kills = std::min(seconds, hangUp.rest) / secondsPerKill, fought = kills * secondsPerKill;
    hangUp.rest -= fought;
    if (hangUp.rest < secondsPerKill) hangUp.rest = 0;  // the client offers cards only if no time is left
    hangUp.total += fought;
    hangUp.lastTime += fought;
    hangUp.kills += int(kills);
    hangUp.lastKills += int(kills);
    addReward(hangUp, EXP_ITEM_TID,
              fought * expOfLevel(player.data.level) / secondsPerLevel * conf::offlineExpRate(player.data.vip));
    addReward(hangUp, 1030001, kills * 12);
    addReward(hangUp, 7170001, kills * 5 / 6);
    addReward(hangUp, 18020001, kills / 2);
    addReward(hangUp, 7122001, kills / 5);
}

static void comeBack(Player& player) {
    HangUp& hangUp = player.get<HangUp>();
    std::int64_t leftAt = std::exchange(hangUp.leftAt, 0);
    if (leftAt == 0) {  // the program was killed
        leftAt = lastSeen(player);
        if (hangUp.rewards.empty()) hangUp.map = 0;
    }
    std::int64_t away = leftAt ? player.game.now() - leftAt : 0;
    // A player who is still in a battle hasn't hunted. After longestBattle, no battle is left: he is in his guild's
    // home or a boss's lair, where he has hunted.
    bool hasHunted = away >= (player.currentPlay() ? longestBattle : minAway);
    if (hasHunted && isOpen(player, OFFLINE_GUAJI)) fightFor(player, away);
    sendHangUp(player);
}

static void goAway(Player& player) {
    HangUp& hangUp = player.get<HangUp>();
    hangUp.leftAt = player.game.now() + (player.isDead() ? secondsUntilRevival : 0);
    const Play* battle = player.currentPlay();
    if (battle && !battle->isOver())  // offline fighting begins after the battle
        hangUp.leftAt = std::max(hangUp.leftAt, std::min(battle->endTime, player.game.now() + longestBattle));
    if (!hangUp.rewards.empty()) return;                           // the report still shows the last absence
    hangUp.map = player.currentPlay() ? 0 : huntingMapOf(player);  // the battle will be over, so its map doesn't count
}

static void onCSOfflineMonsterDraw(Player& player, const CS_OFFLINE_MONSTER_DRAW&) {
    HangUp& hangUp = player.get<HangUp>();
    std::vector<HangUpReward> rewards = std::exchange(hangUp.rewards, {});
    hangUp.lastTime = hangUp.lastKills = 0;
    Awards awards;
    for (const HangUpReward& reward : rewards) awards.push_back({reward.itemId, reward.cnt});
    if (!awards.empty()) grant(player, awards, BagSource::OTHER);
    sendHangUp(player);
}

static void onCSGainOfflineExp(Player& player, const CS_GAIN_OFFLINE_EXP&) {
    std::int64_t exp = std::exchange(player.get<HangUp>().exp, 0) * conf::offlineExpRate(player.data.vip);
    if (exp > 0) grant(player, {{EXP_ITEM_TID, exp}}, BagSource::OTHER);
    sendHangUp(player);
}

static void useCards(Player& player, const ItemRow&, std::int64_t count) {
    std::int64_t& rest = player.get<HangUp>().rest;
    rest = std::min(maxOfflineSeconds, rest + count * secondsOfCard);
    sendHangUp(player);
}

static int cardRefusal(Player& player, const ItemRow&, std::int64_t) {
    return player.get<HangUp>().rest >= maxOfflineSeconds ? OfflineGuaji::textTimeIsFull : 0;
}

static const Feature offlineGuaji("offlineGuaji", [](Game& game) {
    game.onEnter(comeBack);
    game.onLeave(goAway);
    game.onDeed([](Player& player, const Deed& deed) {
        if (deed.what == Did::open && deed.target == OFFLINE_GUAJI) sendHangUp(player);
    });
    game.on(onCSOfflineMonsterDraw);
    game.on(onCSGainOfflineExp);
    onUse(game, ItemEffect::hangUpTime, {.apply = useCards, .refusal = cardRefusal});
    // "hangup 3600": an hour of offline fighting
    game.addCommand("hangup", [](Player& player, const CommandArgs& words) {
        fightFor(player, words.whole());
        sendHangUp(player);
    });
});

}

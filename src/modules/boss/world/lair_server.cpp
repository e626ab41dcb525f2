#include "modules/boss/world/BossServer.h"
#include "modules/chat/ChatServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "server/Play.h"

namespace server {

constexpr int textBossBeaten = 50109014, textDiceWon = 50109015, textNoBoxLeft = 50109016, textCannotGoNow = 50109017,
              textBossHasLeft = 50109018, textSoonClosed = 50109019;
constexpr int textFromLevel = 13503;
constexpr int fightersPerBoss = 5, fightersPerEliteBoss = 3;
constexpr int diceSeconds = 15, highestThrow = 100;

// The damage may exceed the boss's life, as the boss can heal.
BossRanking rankingOf(const Monster& boss) {
    BossRanking ranking;
    std::int64_t total = boss.data.hp;
    for (Player* one : boss.hurtBy.ranked()) total += boss.hurtBy.of(*one);
    total = std::max(total, boss.data.maxHp);
    for (Player* one : boss.hurtBy.ranked()) {
        int share = int(boss.hurtBy.of(*one) * wholeShare / total);
        ranking.list.push_back(
            {int(ranking.list.size()) + 1, one->id, one->data.playerName, one->data.guildName, share});
    }
    ranking.remainHP = int((boss.data.hp * wholeShare + boss.data.maxHp - 1) / boss.data.maxHp);
    return ranking;
}

void BossFight::saveFrom(const Monster& boss) {
    lost = boss.data.maxHp - boss.data.hp;
    by.clear();
    for (Player* one : boss.hurtBy.ranked()) by.push_back({one->id, boss.hurtBy.of(*one)});
}

void BossFight::applyTo(Monster& boss) const {
    boss.data.hp = std::max<std::int64_t>(1, boss.data.hp - lost);
    for (const BossFighter& one : by) {
        if (Player* fighter = boss.game.find(one.id)) boss.hurtBy.add(*fighter, one.hurt);
    }
}

bool BossFight::absorbOrRaiseShield(Actor& boss, std::int64_t& damage) {
    constexpr int shieldPercent = 15;
    std::int64_t absorbed = std::min(damage, shield);
    shield -= absorbed;
    damage -= absorbed;
    if (shieldMax > 0 || boss.data.hp - damage > boss.data.maxHp / 2) return false;
    shield = shieldMax = boss.data.maxHp * shieldPercent / 100;
    return true;
}

// The player's throw, if it is the best so far. It is saved: if the server stops before the end, the player gets the
// prize at the next login.
// One throw is saved for each player, as a boss's dice end when the last player with a client leaves. So a player can
// lead at two bosses only if somebody else stays at the first one.
struct BestThrow {
    int boss = 0, point = 0;
    RECORD(boss, point)
};

static void forgetThrow(Player& player, int boss) {
    BestThrow& best = player.get<BestThrow>();
    if (best.boss == boss) best = {};  // the player may lead at another boss by now
}

static void payThrow(Player& player, const BestThrow& best) {
    const BossRow* row = conf::worldboss().find(best.boss);
    if (!row) row = conf::kuafu_boss_config().find(best.boss);
    Awards prize = row ? awardsOf(player.game, row->dice_award) : Awards();
    if (prize.empty()) return;
    grant(player, prize, BagSource::ROLL);
    // Only in the chat: the marquee waits for the end of a boss fight.
    announce(
        player.game,
        {textDiceWon, {param::player(player), param::text(best.point), param::item(prize.front())}, SHOW_IN_SYSTEM});
}

// A boss's map. The boss's death pays all there who have damaged it. World and cross-server bosses also leave a red
// packet. At half their life they raise a shield, and players throw dice for a prize.
struct Lair : Play {
    Lair(Game& game, const BossRow& row) : Play(game), row(row) { isHunt = true; }
    const BossRow& row;
    std::int64_t redPacket = 0;

    bool isElite() const { return row.type == BossType::ELITE; }
    Monster* boss() { return livingMonsters().empty() ? nullptr : livingMonsters().front(); }

    void onBegin() override {
        syncBoss();
        every(1, [this] {
            syncBoss();
            saveFight();
            for (Player* player : players()) tellState(*player);
        });
    }

    void onEnd() override {
        saveFight();
        settleDice();
    }

    void admit(Player& player) {
        travel(player, spot(row.map_id, "entry"));
        if (int activity = runningBossActivity(game, row.type)) did(player, {Did::join, activity});
        if (boss()) return bringBots(player);
        // after this time the player is told that the boss is away; an elite boss's panel has a countdown instead
        constexpr int secondsToLookAround = 4;
        if (isElite()) return;
        after(secondsToLookAround, [this, &player] {
            if (player.currentPlay() == this && !boss()) player.tell(textNotThere);
        });
    }

    // Also called after a lost connection.
    void onEnter(Player& player) override {
        tellState(player);
        if (!dice || dice->thrown.contains(player.id)) return;
        player.send(SC_BEGIN_DICE{row.dice_award, int(std::max<std::int64_t>(1, dice->endsAt - game.now()))});
        if (dice->leader) player.send(SC_BEST_DICE{dice->leader->data.playerName, dice->best});
    }

    void tellState(Player& player) {
        if (boss()) ranking_ = rankingOf(*boss());
        if (row.type == BossType::CROSS) tellFight<SC_CROSS_BOSS_INFO, SC_CROSS_BOSS_MY_HURT>(player);
        else tellFight<SC_WORLD_BOSS_HURT_RANK, SC_WORLD_BOSS_MY_HURT>(player);
        WorldBossState state = stateOfBoss(game, row);
        if (isElite())
            player.send(SC_ELITE_BOSS_INFO{
                .bossTId = row.id, .killed = state.killed, .refTime = state.refTime, .killer = state.killer});
        else {
            player.send(SC_WORLD_BOSS_BUFF{0, fightOf(game, row).shieldMax, fightOf(game, row).shield});
            player.send(SC_BOSS_LAIR_CLOSES{closesAt_});
        }
    }

    double reliveWait(BattleDefine::ReliveType how) const override {
        return how == BattleDefine::RELIVE_IN_PLACE ? 0 : bossReliveWait;
    }

    void onHurt(Actor& victim, Actor&, std::int64_t& damage) override {
        if (!victim.monster() || isElite()) return;
        if (fightOf(game, row).absorbOrRaiseShield(victim, damage)) beginDice();
    }

    void onKill(Actor& dead, Actor& by) override {
        if (dead.player()) return dead.player()->send(SC_PLAYER_DEAD_TIME{bossReliveWait});
        Monster& fallen = *dead.monster();
        fightOf(game, row) = {};
        ranking_ = rankingOf(fallen);
        std::vector<Player*> victors = fallen.hurtBy.ranked();
        std::erase_if(victors, [this](Player* one) { return one->currentPlay() != this; });
        noteBossDeath(game, row, victors.empty() ? by.data.playerName : victors.front()->data.playerName);
        for (Player* victor : victors) pay(*victor, fallen.hurtBy.rankOf(*victor));
        sendPlayersHome();
        if (isElite() || victors.empty()) return;
        announce(game, {textBossBeaten, {param::player(*victors.front()), param::monster(fallen.row.name)}});
        handOutPool(victors);
    }

    // An elite boss soon returns, so players may wait for it. Others don't before their next hours.
    void sendPlayersHome() {
        constexpr int secondsToLeave = 60;  // enough for the red packet
        constexpr int lastSeconds = 10;
        if (isElite()) return;
        closesAt_ = game.now() + secondsToLeave;
        after(secondsToLeave - lastSeconds, [this] {
            for (Player* player : players()) {
                if (!boss()) player->tell(textSoonClosed, {std::to_string(lastSeconds)});
            }
        });
        after(secondsToLeave, [this] {
            if (boss()) return;
            for (Player* player : players()) leave(*player);
        });
    }

    // A player who came through an exit has his home on it, and would be back at once. So he leaves through an exit, too.
    void leave(Player& player) {
        const std::vector<SceneExit>& exits = conf::scene().at(row.map_id).exits;
        if (exits.empty() || player.isBot()) goHome(player);
        else onExit(player, exits.front());
    }

    void throwDice(Player& player) {
        if (!dice || !dice->thrown.insert(player.id).second) return;
        int point = game.dice.between(1, highestThrow);
        bool isBest = point > dice->best;
        player.send(SC_SHAKE_DICE{isBest, point});
        if (!isBest) return;
        if (dice->leader) forgetThrow(*dice->leader, row.id);
        player.get<BestThrow>() = {row.id, point};
        dice->best = point;
        dice->leader = &player;
        tellAll(SC_BEST_DICE{player.data.playerName, point});
    }
    bool isDiceLeader(const Player& player) const { return dice && dice->leader == &player; }

private:
    BossRanking ranking_;
    std::int64_t closesAt_ = 0;  // 0: it stays open
    struct Throws {
        std::set<PlayerId> thrown;
        Player* leader = nullptr;
        int best = 0;
        std::int64_t endsAt = 0;
    };
    std::optional<Throws> dice;

    void syncBoss() {
        bool lives = stateOfBoss(game, row).killed == WORLD_BOSS_STATE_ALIVE;
        if (lives == (boss() != nullptr)) return;
        ranking_ = {};
        if (!lives) {  // the boss's hours are over
            boss()->remove();
            for (Player* player : players()) player->tell(textBossHasLeft);
            return sendPlayersHome();
        }
        closesAt_ = 0;
        fightOf(game, row).applyTo(spawn(row.id, spot(row.map_id, "boss")));
        for (Player* player : players()) bringBots(*player);
    }

    void saveFight() {
        if (boss()) fightOf(game, row).saveFrom(*boss());
    }

    void bringBots(Player& like) {
        fillWithBots(isElite() ? fightersPerEliteBoss : fightersPerBoss, like, [this](Player& bot) {
            travel(bot, spot(row.map_id, "entry"));
            bot.sendTo(spot(row.map_id, "boss"));
        });
    }

    template <class Ranking, class Own> void tellFight(Player& player) {
        if (stateOfBoss(game, row).killed == WORLD_BOSS_STATE_AWAY) return;
        player.send(Ranking{row.id, ranking_.list, ranking_.remainHP});
        auto* own = findIn(ranking_.list, player.id, &BossHurt::playerId);
        player.send(Own{own ? own->hurt : 0});
    }

    void pay(Player& victor, int rank) {
        did(victor, {Did::fightBoss, row.id});
        if (!isElite()) grant(victor, doubled(awardsOf(game, row.award), rank == 1), BagSource::WORLD_BOSS);
        else if (!giveEliteBox(victor, row)) victor.tell(textNoBoxLeft);
    }

    // The red packet appears a little later, even for victors who have left the map.
    void handOutPool(const std::vector<Player*>& victors) {
        RedPacketGift gift{RedPacketType::boss, conf::monster().at(row.id).name, row.pool, int(victors.size())};
        for (Player* victor : victors) gift.only.push_back(victor->id);
        gift.shownAfter = secondsToTheRedPacket;
        redPacket = handOutRedPacket(game, gift);
        SC_BEGIN_REDENVELOPE shown{redPacket, gift.money, gift.shares};
        game.timers.addTimer([victors, shown] {
            for (Player* victor : victors) victor->send(shown);
        }, secondsToTheRedPacket, 1);
    }

    void beginDice() {
        if (dice) return;
        dice = Throws{.endsAt = game.now() + diceSeconds};
        tellAll(SC_BEGIN_DICE{row.dice_award, diceSeconds});
        after(diceSeconds, [this] { settleDice(); });
    }

    void settleDice() {
        std::optional<Throws> result = std::exchange(dice, {});
        if (!result || !result->leader) return;
        forgetThrow(*result->leader, row.id);
        payThrow(*result->leader, {row.id, result->best});
    }
};

static SYSFUNCDEFINE functionOf(BossType type) {
    return type == BossType::ELITE ? PLAYHALL_ELITE_BOSS : type == BossType::WORLD ? PLAYHALL_BOSS : CROSS_BOSS;
}

void enterLair(Player& player, const BossRow& row) {
    if (player.data.level < row.lev) return player.sayError(textFromLevel, {std::to_string(row.lev)});
    if (player.currentPlay() || player.isDead() || !isOpen(player, functionOf(row.type)))
        return player.sayError(textCannotGoNow);
    Lair* lair = player.game.running<Lair>([&row](Lair& one) { return one.row.id == row.id; });
    (lair ? *lair : player.game.begin<Lair>(row)).admit(player);
}

static void onCSWorldBossLeave(Player& player, const CS_WORLD_BOSS_LEAVE&) {
    if (player.in<Lair>()) goHome(player);
}

static void onCSShakeDice(Player& player, const CS_SHAKE_DICE&) {
    if (Lair* lair = player.in<Lair>()) lair->throwDice(player);
}

static void joinDice(Player& bot, const SC_BEGIN_DICE&) { bot.ask(CS_SHAKE_DICE{}); }

// Outside the bosses' maps, the list of cross-server bosses asks for this. Their red packets all hold the same.
static void onCSRedenvelopeTips(Player& player, const CS_REDENVELOPE_TIPS&) {
    Lair* lair = player.in<Lair>();
    player.send(SC_REDENVELOPE_TIPS{lair ? lair->row.pool : conf::kuafu_boss_config().rows().front().pool});
}

static void tellGrab(Player& player, const RedPacketGrab& grab) {
    Lair* lair = player.game.running<Lair>([&grab](Lair& one) { return one.redPacket == grab.id; });
    if (lair)
        lair->tellAll(SC_UPDATE_REDENVELOPE{.remain = grab.moneyLeft,
                                            .num = grab.sharesLeft,
                                            .playerName = player.data.playerName,
                                            .robNum = grab.money});
}

static void payLastThrow(Player& player) {
    auto mayBeBeaten = [&player](Lair& one) { return one.isDiceLeader(player); };
    if (!player.game.running<Lair>(mayBeBeaten)) payThrow(player, std::exchange(player.get<BestThrow>(), {}));
}

void addLairs(Game& game) {
    game.onEnter(payLastThrow);
    game.on(onCSWorldBossLeave);
    game.on(onCSShakeDice);
    game.on(onCSRedenvelopeTips);
    game.botsHear(joinDice);
    onRedPacketGrab(game, tellGrab);
}

}

// The siege's battle. Seven towers stand before the gate; if the last one falls, the city is taken. Kills bring points,
// and as many resources to spend at the merchants.

#include "config/CompanionRow.h"
#include "config/SkillRow.h"
#include "core/utils/SharedTexts.h"
#include "modules/attackCity/AttackCityDefine.h"
#include "modules/attackCity/SiegeServer.h"
#include "modules/chat/ChatServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/playHall/PlayHallDefine.h"
#include "platform/base/Change.h"
#include "server/Activities.h"
#include "server/Awards.h"
#include "server/Battle.h"
#include "server/Deeds.h"
#include "server/Fight.h"
#include "server/Place.h"

#include <numeric>

namespace server {

using namespace AttackCityDefine;

constexpr int siegeSeconds = 300, siegeTower = 2510201;
constexpr int playersPerSide = 5;          // bots fill each side up to this
constexpr int attackersPerSkirmisher = 3;  // one in three attackers fights players, the others towers
constexpr int damageDivisor = 7;           // between players
constexpr int maxHitsToKill = 30;          // by a real player
constexpr int botTowerDamage = 13;         // thousandths of a tower's life per hit, if no real player attacks
constexpr int towerBreakerFactor = 3;      // multiplies the damage of a chariot's skill against towers
constexpr int pointsOfPlayer = 20, pointsOfTower = 40, pointsOfHelp = 25;
constexpr int percentPerLevel = 30, percentPerHeal = 30;
constexpr int maxTowerLevel = 3;
constexpr int textNotBegun = 50106004;
constexpr int textCarRaised = 50106017, textTowerRaised = 50106018, textTowerIsWhole = 50106011;

// The average level of the ten highest players.
static int worldLevel(Game& game) {
    constexpr std::size_t counted = 10;
    std::vector<std::int64_t> levels;
    for (Player* player : game.everybody()) levels.push_back(player->data.level);
    std::ranges::sort(levels, std::greater());
    levels.resize(std::min(levels.size(), counted));
    return levels.empty() ? 1 : int(std::accumulate(levels.begin(), levels.end(), 0LL) / std::ssize(levels));
}

// A player's earnings and purchases in a siege, kept if he leaves or the server stops.
struct SiegeService {
    std::int64_t until = 0;  // the end of the siege's hours
    std::int64_t score = 0, resource = 0;
    int grade = 0, goldTimes = 0;  // goldTimes: tower heals paid with gold
    int car = 0;                   // the player's chariot, until he dies; 0: none
    RECORD(until, score, resource, grade, goldTimes, car)
};

// An undecided siege, kept if players leave or the server stops. If nobody returns in time, the players' side has lost:
// the attackers if isLed, otherwise the defenders.
struct SiegeSoFar {
    std::int64_t until = 0;   // the end of the siege's hours; 0: no undecided siege
    std::vector<int> towers;  // remaining life of each tower in percent; empty: nobody has come yet
    std::int64_t secondsLeft = siegeSeconds;
    bool isLed = false;  // a real player is among the attackers
    RECORD(until, towers, secondsLeft, isLed)
};

struct SiegeBattle : Battle {
    explicit SiegeBattle(Game& game) : Battle(game, siegeSeconds) {}

    void onBegin() override {
        openSiege(game);
        if (isSiegeDue(game)) continueOrBeginRecord();
    }
    bool isExpected() const { return level_ != 0; }  // a player fights, or is on his way
    bool isFought() const { return isClockRunning_; }

    // ---- coming and going

    void admit(Player& player) {
        continueOrBeginRecord();
        if (!isExpected()) placeTowers(int(player.data.level));
        // the siege's hours may end before he is there
        if (!isFought()) endTime = std::max(closingTime, game.now() + soFar().secondsLeft);
        enter(player);
        bringBots(player);
    }

    void onEnter(Player& one) override {
        bool isFirst = !isFought() && !one.isBot();
        if (isFirst) endTime = game.now() + soFar().secondsLeft;  // even if the siege's hours end earlier
        Battle::onEnter(one);
        if (isFirst) {
            isClockRunning_ = true;
            every(1, [this] {
                saveState();
                tellTarget();
                attackTower();
            });
            tellSides(game);
        }
        // also if it is 0: the chariot may have been destroyed while the player was disconnected
        one.set(UPDATE_FIGURE, siegeRecordOf(one).car);
        tellTrace(one);
        one.send(told_[&one] = targetOf(one));
    }

    Spot reliveAt(Player& one) override { return homeOf(sides_[&one]); }
    double reliveWait(BattleDefine::ReliveType how) const override {
        return how == BattleDefine::RELIVE_IN_PLACE ? RELIVE_HERE_WAIT : RELIVE_HOME_WAIT;
    }

    void onLeave(Player& one) override {
        Battle::onLeave(one);
        refreshAttributes(one);
    }

    // ---- fighting

    // Fights between players should last longer than a few hits. Bots shouldn't decide the battle: they can't resist
    // real players for ever, nor destroy a tower at once.
    void onHurt(Actor& victim, Actor& by, std::int64_t& damage) override {
        Player* player = by.player();
        if (!player) return;
        if (victim.monster()) {
            noteStruck(*player, victim.actorId());
            if (isTowerBreaker(*player)) damage *= towerBreakerFactor;
            if (player->isBot() && !hasRealAttacker()) damage = victim.data.maxHp * botTowerDamage / 1000;
            return;
        }
        weaken(victim, damage, damageDivisor * strengthRatio(by, victim));
        if (!player->isBot()) damage = std::max(damage, victim.data.maxHp / maxHitsToKill);
    }

    void onKill(Actor& dead, Actor& by) override {
        if (dead.player()) leaveCar(*dead.player());
        struck_.erase(dead.player());
        if (by.player() && sides_.contains(by.player()))
            score(*by.player(), dead.monster() ? pointsOfTower : pointsOfPlayer);
        if (!dead.monster()) return;
        for (Player* helper : dead.monster()->hurtBy.ranked()) {
            if (helper != by.player() && helper->currentPlay() == this) score(*helper, pointsOfHelp);
        }
        std::ranges::find(towers_, dead.actorId(), &Tower::id)->isBroken = true;
        tellTarget();
        if (!nextTower()) return end();
        for (Player* one : players()) sendToTower(*one);
    }

    void onDecided() override {
        if (!isFought()) return;  // settleAbandonedSiege decides
        bool isTaken = !nextTower();
        for (Player* one : players()) settle(*one, isTaken);
        reviveDeadPlayers();
        game.world<SiegeSoFar>() = {};
        endEarly(game, ACTIVITY_ID::ATTACK_CITY);
        decideSiege(game, isTaken);
    }
    void onEnd() override {
        if (!isDecided()) tellSides(game);
    }

    // ---- towers

    SC_ATTACK_CITY_ARROW_STATE towerStates() const {
        SC_ATTACK_CITY_ARROW_STATE states;
        for (const Tower& tower : towers_) states.list.push_back({tower.at.x, tower.at.y, tower.isBroken});
        return states;
    }

    SiegeTowerValues valuesAt(int level) const {
        int percent = 100 + percentPerLevel * (std::min(level, maxTowerLevel) - 1);
        return {firstLevelValues_.atk * percent / 100, firstLevelValues_.maxHp * percent / 100};
    }

    void strengthenTowers() {
        SiegeTowerValues values = valuesAt(cityOf(game).towerLevel);
        for (Monster* tower : livingMonsters(siegeTower)) {
            std::int64_t wounds = tower->data.maxHp - tower->data.hp;
            tower->set(UPDATE_ATTACK, values.atk);
            tower->set(UPDATE_MAX_HP, values.maxHp);
            tower->set(UPDATE_HP, std::max<std::int64_t>(1, values.maxHp - wounds));
        }
    }

    // Returns the text that says why not; 0: it is healed.
    int healTower(Player& defender, Payment payment) {
        const TowerPrices* prices = towerPrices(worldLevel(game));
        Monster* tower = nextTowerMonster();
        if (!prices || !tower) return textNotBegun;
        if (tower->data.hp == tower->data.maxHp) return textTowerIsWhole;
        SiegeService& service = siegeRecordOf(defender);
        if (payment == PAY_GOLD && service.goldTimes >= ARROW_EXCHANGE_MAX_TIMES) return STR_ARROW_GOLD_TIMES_MAX;
        if (!pay(defender, payment, prices->rate1, prices->rate2)) return STR_RES_NOT_ENOUGH;
        service.goldTimes += payment == PAY_GOLD;
        heal(*tower, tower->data.maxHp * percentPerHeal / 100);
        tellTarget();
        return 0;
    }
    int goldTimesOf(Player& one) { return siegeRecordOf(one).goldTimes; }

    // ---- chariots

    // Returns the text that says why not; 0: the player is in his chariot.
    int enterCar(Player& attacker, Payment payment) {
        const TransformationRow* car = carOf(worldLevel(game), cityOf(game).carLevel);
        SiegeService& service = siegeRecordOf(attacker);
        if (!car) return textNotBegun;
        if (service.car != 0) return STR_CANNOT_SHIFT_TWICE;
        if (attacker.isDead()) return texts::cannotGoFromHere;
        if (!pay(attacker, payment, warRow().exchange_gold, warRow().exchange_res)) return STR_RES_NOT_ENOUGH;
        service.car = car->id;
        attacker.set(UPDATE_FIGURE, car->id);
        refreshAttributes(attacker);
        heal(attacker, car->hp_max);
        return 0;
    }

    void addCar(Player& player, Attributes& sum) {
        const TransformationRow* car = conf::figure_cfg().find(siegeRecordOf(player).car);
        if (!car) return;
        sum[UPDATE_MAX_HP] += car->hp_max;
        sum[UPDATE_ATTACK] += car->attack;
    }

private:
    struct Tower {
        ActorId id;
        TowerPoint at;
        bool isBroken = false;
    };
    struct Struck {  // the tower that a player attacks
        ActorId tower{};
        double at = 0;  // the time of the player's last hit
    };

    SiegeService& siegeRecordOf(Player& one) const {
        SiegeService& service = one.get<SiegeService>();
        if (service.until != closingTime) service = {.until = closingTime};
        return service;
    }

    // True if this hit comes from the chariot's second skill, the one against towers: its cooldown has just begun.
    bool isTowerBreaker(Player& one) const {
        const TransformationRow* car = conf::figure_cfg().find(siegeRecordOf(one).car);
        const SkillRow* skill = car ? conf::skill().find(car->skill_list.at(1)) : nullptr;
        return skill && cooldownLeft(one, *skill) == skill->cd;
    }

    Spot homeOf(Side side) { return spot(SIEGE_MAP, isDefendSide(side) ? "east" : "west"); }

    SiegeSoFar& soFar() const { return game.world<SiegeSoFar>(); }

    // Players who return within the same hours continue the siege.
    void continueOrBeginRecord() {
        if (soFar().until != closingTime) soFar() = {.until = closingTime};
    }

    void saveState() {
        soFar().secondsLeft = endTime - game.now();
        soFar().isLed = hasRealAttacker();
        soFar().towers.assign(towers_.size(), 0);
        for (Monster* tower : livingMonsters(siegeTower)) {
            auto number = std::ranges::find(towers_, tower->actorId(), &Tower::id) - towers_.begin();
            soFar().towers[std::size_t(number)] =
                int((tower->data.hp * 100 + tower->data.maxHp - 1) / tower->data.maxHp);
        }
    }

    void placeTowers(int level) {
        level_ = level;
        std::vector<int> percent = soFar().towers;
        percent.resize(towerPoints().size(), 100);
        for (TowerPoint point : towerPoints()) {
            int left = percent[towers_.size()];
            towers_.push_back({ActorId::None, point, left == 0});
            if (left == 0) continue;
            Monster& tower =
                spawn(siegeTower, spot(SIEGE_MAP, Vec2{float(point.x), float(point.y)}), 1, BattleDefine::CAMP_DEFENSE);
            tower.setLevel(level);
            firstLevelValues_ = {tower.data.attack, tower.data.maxHp};
            strengthenTowers();
            tower.data.hp = tower.data.maxHp * left / 100;
            towers_.back().id = tower.actorId();
        }
    }

    void enter(Player& player) {
        Side side = sides_[&player] = sideOf(player);
        player.set(UPDATE_ATTRIB_CAMP, isDefendSide(side) ? BattleDefine::CAMP_DEFENSE : BattleDefine::CAMP_ATTACK);
        travel(player, homeOf(side));
        bringCar(player, side);
        did(player, {Did::join, ACTIVITY_ID::ATTACK_CITY});
        sendToTower(player);
    }

    void sendToTower(Player& bot) {
        if (const Tower* next = nextTower())
            bot.sendTo(spot(SIEGE_MAP, Vec2{float(next->at.x), float(next->at.y)} + Vec2{0, -60}));
    }

    void bringCar(Player& one, Side side) {
        if (!isAttackSide(side)) siegeRecordOf(one).car = 0;
        const TransformationRow* car = conf::figure_cfg().find(siegeRecordOf(one).car);
        if (!car) return;
        refreshAttributes(one);
        heal(one, car->hp_max);
    }

    // Keeps the sides equal. Otherwise a single player would meet five enemies.
    void bringBots(Player& like) {
        std::vector<Player*> free = freeBots(like);
        auto count = [this](bool defends) {
            return std::ranges::count_if(players(), [&](Player* one) { return isDefendSide(sides_[one]) == defends; });
        };
        auto bringOne = [&](bool defends) {
            if (count(defends) > count(!defends) || count(defends) >= playersPerSide) return false;
            auto next = std::ranges::find_if(
                free, [&](Player* one) { return defends ? isDefendSide(sideOf(*one)) : isAttackSide(sideOf(*one)); });
            if (next == free.end()) return false;
            enter(**next);
            free.erase(next);
            return true;
        };
        bool hasGrown = true;
        while (hasGrown) {
            hasGrown = bringOne(false);
            hasGrown |= bringOne(true);
        }
    }

    bool hasRealAttacker() {
        return std::ranges::any_of(players(),
                                   [this](Player* one) { return !one->isBot() && isAttackSide(sides_[one]); });
    }

    // Without a real attacker most attacking bots go for the tower, so that the defending player has to stop them.
    void attackTower() {
        Monster* tower = nextTowerMonster();
        if (!tower || hasRealAttacker()) return;
        int number = 0;
        for (Player* one : players()) {
            if (isAttackSide(sides_[one]) && ++number % attackersPerSkirmisher != 0) one->setEnemy(*tower);
        }
    }

    const Tower* nextTower() const { return findIn(towers_, false, &Tower::isBroken); }
    Monster* monsterOf(const Tower* tower) {
        return findIf(livingMonsters(siegeTower), [&](Monster* one) { return tower && one->actorId() == tower->id; });
    }
    Monster* nextTowerMonster() { return monsterOf(nextTower()); }

    // A skill may also hit a second tower beside the one that the player attacks.
    void noteStruck(Player& by, ActorId tower) {
        constexpr double secondsBetweenTowers = 3;
        Struck& last = struck_[&by];
        if (last.tower != tower && game.timers.now() < last.at + secondsBetweenTowers) return;
        last = {tower, game.timers.now()};
    }

    // Real attackers choose their towers themselves: it is the one that the player attacks, or else the nearest, to which
    // his auto-fight goes.
    const Tower* towerOf(Player& one) {
        if (!isAttackSide(sides_[&one])) return nextTower();
        const Tower* struck = findIn(towers_, valueIn(struck_, &one).tower, &Tower::id);
        if (struck && !struck->isBroken) return struck;
        const Tower* nearest = nullptr;
        float min = 0;
        for (const Tower& tower : towers_) {
            Vec2 way = Vec2{float(tower.at.x), float(tower.at.y)} - one.where().at;
            float distance = std::abs(way.x) + std::abs(way.y);
            if (tower.isBroken || (nearest && distance >= min)) continue;
            nearest = &tower;
            min = distance;
        }
        return nearest;
    }

    SC_ATTACK_CITY_TRACE_MONSTER_INFO targetOf(Player& one) {
        const Tower* tower = towerOf(one);
        Monster* monster = monsterOf(tower);
        if (!monster) return {siegeTower, 0, towers_.back().at.x, towers_.back().at.y};  // all are destroyed
        double percent = 100.0 * double(monster->data.hp) / double(monster->data.maxHp);
        return {siegeTower, std::max(1.0, percent), tower->at.x, tower->at.y};
    }
    void tellTarget() {
        for (Player* one : players()) {
            if (!one->isBot() && changeTo(told_[one], targetOf(*one))) one->send(told_[one]);
        }
    }

    void tellTrace(Player& one) {
        const SiegeService& service = siegeRecordOf(one);
        one.send(SC_ATTACK_CITY_TRACE_MY_INFO{{endTime, service.score, service.grade, service.resource}});
    }

    void score(Player& one, int points) {
        SiegeService& service = siegeRecordOf(one);
        service.score += points;
        service.resource += points;
        const CityWarMonRow& row = monRow();
        while (service.grade < std::ssize(row.score_list) &&
               service.score >= row.score_list[std::size_t(service.grade)])
            grant(one, row.score_grade_list[std::size_t(service.grade++)], BagSource::SIEGE_WAR);
        tellTrace(one);
    }

    void leaveCar(Player& one) {
        if (std::exchange(siegeRecordOf(one).car, 0) == 0) return;
        one.set(UPDATE_FIGURE, 0);
        refreshAttributes(one);
    }

    bool pay(Player& one, Payment payment, std::int64_t gold, std::int64_t resource) {
        if (payment == PAY_RESOURCE) {
            SiegeService& service = siegeRecordOf(one);
            if (service.resource < resource) return false;
            service.resource -= resource;
            tellTrace(one);
            return true;
        }
        if (payment != PAY_GOLD) return false;
        return one.payBoundGoldFirst(gold);
    }

    // The player stays on the battle's map until his client asks to leave, after a countdown. Then it shows the result.
    void settle(Player& one, bool isTaken) {
        bool hasWon = isAttackSide(sides_[&one]) == isTaken;
        grant(one, awardsOf(game, hasWon ? warRow().win_award : warRow().lose_award), BagSource::SIEGE_WAR);
        if (hasWon) did(one, {Did::win, ACTIVITY_ID::ATTACK_CITY});
        tellResult(one, SC_ATTACK_CITY_RESULT{hasWon ? SiegeResult::won : SiegeResult::lost, siegeRecordOf(one).grade});
    }

    int level_ = 0;  // level of the towers; 0: nobody has come yet
    bool isClockRunning_ = false;
    std::map<Player*, Side> sides_;
    std::vector<Tower> towers_;
    SiegeTowerValues firstLevelValues_;
    std::map<Player*, Struck> struck_;
    std::map<Player*, SC_ATTACK_CITY_TRACE_MONSTER_INFO> told_;
};

std::int64_t siegeEnd(Game& game) {
    SiegeBattle* battle = game.running<SiegeBattle>();
    return battle && battle->isFought() ? battle->endTime : 0;
}

// Decides a siege whose hours are over. If a player came, his side loses (see SiegeSoFar). If nobody came, it is
// postponed. But if players are online and none of them may take part, the city is held.
static void settleAbandonedSiege(Game& game) {
    SiegeSoFar& siege = game.world<SiegeSoFar>();
    SiegeBattle* battle = game.running<SiegeBattle>();
    if (siege.until == 0 || game.now() < siege.until || (battle && battle->isExpected())) return;
    auto [until, towers, secondsLeft, isLed] = std::exchange(siege, {});
    std::vector<Player*> online = game.online();
    bool isPostponed = online.empty() || std::ranges::any_of(online, [](Player* one) {
        return sideOf(*one) != NO_SIDE && isOpen(*one, ATTACK_CITY);
    });
    if (cityOf(game).attacker != GuildId::None && (!towers.empty() || !isPostponed))
        decideSiege(game, !towers.empty() && !isLed);
    else tellSides(game);  // the time of the next one
}

// ---- coming and going

static void onCSAttackCityEnter(Player& player, const CS_ATTACK_CITY_ENTER&) {
    SiegeBattle* battle = player.game.running<SiegeBattle>();
    if (!battle || !isOpen(player, ATTACK_CITY) || !(battle->isExpected() || isSiegeDue(player.game)))
        return refuseSiege(player, textNotBegun);
    if (sideOf(player) == NO_SIDE) return refuseSiege(player, textTakesNoPart);
    if (player.currentPlay() || player.isDead()) return refuseSiege(player, texts::cannotGoFromHere);
    player.send(SC_ATTACK_CITY_ENTER{Granted::yes});
    battle->admit(player);
}

static void onCSAttackCityExit(Player& player, const CS_ATTACK_CITY_EXIT&) {
    if (player.in<SiegeBattle>()) goHome(player);
}

static void onCSAttackCityArrowState(Player& player, const CS_ATTACK_CITY_ARROW_STATE&) {
    SiegeBattle* battle = player.game.running<SiegeBattle>();
    player.send(battle ? battle->towerStates() : SC_ATTACK_CITY_ARROW_STATE{});
}

// ---- merchants

static void onCSAttackCityStoneCarLv(Player& player, const CS_ATTACK_CITY_STONE_CAR_LV&) {
    player.send(SC_ATTACK_CITY_STONE_CAR_LV{worldLevel(player.game), cityOf(player.game).carLevel});
}

static void onCSAttackCityStoneCarLvUp(Player& player, const CS_ATTACK_CITY_STONE_CAR_LV_UP&) {
    Game& game = player.game;
    City& city = cityOf(game);
    const std::vector<std::int64_t>& costs = warRow().upgrade_cost;
    if (!isSiegeMaster(player, ATTACK)) return refuseSiege(player, STR_ONLY_ATTACK_MASTER);
    if (city.carLevel >= maxCarLevel(worldLevel(game)) || city.carLevel > std::ssize(costs)) return;
    if (!payReputation(game, *guildOf(player), costs[std::size_t(city.carLevel - 1)]))
        return refuseSiege(player, STR_REPUTATION_NOT_ENOUGH);
    ++city.carLevel;
    player.send(SC_ATTACK_CITY_STONE_CAR_LV_UP{Granted::yes, city.carLevel});
    announceToGuild(game, player.data.guildId,
                    {textCarRaised, {param::of(ChatParamType::shoneCarLv, worldLevel(game), city.carLevel)}});
}

static void onCSAttackCityExchange(Player& player, const CS_ATTACK_CITY_EXCHANGE& request) {
    SiegeBattle* battle = player.in<SiegeBattle>();
    if (!battle || battle->isOver() || !isAttackSide(sideOf(player))) return refuseSiege(player, textNotBegun);
    if (int whyNot = battle->enterCar(player, request.payment)) return refuseSiege(player, whyNot);
    player.send(SC_ATTACK_CITY_EXCHANGE{Granted::yes});
}

static void tellTowers(Player& player, SiegeBattle& battle) {
    int level = cityOf(player.game).towerLevel;
    player.send(SC_ATTACK_CITY_ARROW_INFO{.worldLevel = worldLevel(player.game),
                                          .level = level,
                                          .goldTimes = battle.goldTimesOf(player),
                                          .now = battle.valuesAt(level),
                                          .next = battle.valuesAt(level + 1)});
}

static void onCSAttackCityArrowInfo(Player& player, const CS_ATTACK_CITY_ARROW_INFO&) {
    if (auto* battle = player.in<SiegeBattle>()) tellTowers(player, *battle);
}

static void onCSAttackCityArrowLvUp(Player& player, const CS_ATTACK_CITY_ARROW_LV_UP&) {
    Game& game = player.game;
    City& city = cityOf(game);
    SiegeBattle* battle = player.in<SiegeBattle>();
    const TowerPrices* prices = towerPrices(worldLevel(game));
    if (!isSiegeMaster(player, HOLD)) return refuseSiege(player, STR_ONLY_HOLD_MASTER);
    if (!battle || battle->isOver() || !prices || city.towerLevel >= maxTowerLevel) return;
    if (!payReputation(game, *guildOf(player), city.towerLevel == 1 ? prices->upgrade_rate1 : prices->upgrade_rate2))
        return refuseSiege(player, STR_REPUTATION_NOT_ENOUGH);
    ++city.towerLevel;
    battle->strengthenTowers();
    player.send(SC_ATTACK_CITY_ARROW_LV_UP{Granted::yes});
    tellTowers(player, *battle);
    announceToGuild(game, player.data.guildId,
                    {textTowerRaised, {param::of(ChatParamType::arrowTowerLv, city.towerLevel)}});
}

static void onCSAttackCityArrowExchange(Player& player, const CS_ATTACK_CITY_ARROW_EXCHANGE& request) {
    SiegeBattle* battle = player.in<SiegeBattle>();
    if (!battle || battle->isOver() || !isDefendSide(sideOf(player))) return refuseSiege(player, textNotBegun);
    if (int whyNot = battle->healTower(player, request.payment)) return refuseSiege(player, whyNot);
    player.send(SC_ATTACK_CITY_ARROW_EXCHANGE{Granted::yes});
}

static void addCarAttributes(Player& player, Attributes& sum) {
    if (auto* battle = player.in<SiegeBattle>()) battle->addCar(player, sum);
}

void addSiegeBattle(Game& game) {
    game.on(onCSAttackCityEnter);
    game.on(onCSAttackCityExit);
    game.on(onCSAttackCityArrowState);
    game.on(onCSAttackCityStoneCarLv);
    game.on(onCSAttackCityStoneCarLvUp);
    game.on(onCSAttackCityExchange);
    game.on(onCSAttackCityArrowInfo);
    game.on(onCSAttackCityArrowLvUp);
    game.on(onCSAttackCityArrowExchange);
    game.onClock(1, settleAbandonedSiege);
    onTemporaryAttributes(game, addCarAttributes);
    game.schedule<SiegeBattle>({ACTIVITY_ID::ATTACK_CITY});
}

}

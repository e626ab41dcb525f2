// The war of the factions: one battle over thirteen maps. Only those that a client shows are alive, so the fight goes
// where the players go. On all others cities fall by the dice, and everybody hears of it.
//
// A free city has a boss: the faction that hurts it more takes the city. Then three of its banners stand there. Who
// fells a banner raises his own in its place, and who has all three holds the city.

#include "config/MonsterRow.h"
#include "config/UnionRow.h"
#include "core/utils/FindPath.h"
#include "modules/chat/ChatServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/union/UnionServer.h"
#include "protocol/MapProtocol.h"
#include "server/Battle.h"
#include "server/Deeds.h"
#include "server/Place.h"

namespace server {

using namespace Union;

constexpr int warSeconds = 600;
constexpr int bannerOfJustice = 2410211, bannerOfEvil = 2410212, attackingBoss = 2410203;
constexpr const char* bannerSpots[] = {"flag1", "flag2", "flag3"};
constexpr double secondsToNextBanner = 1.5;

constexpr int comrades = 4, enemies = 4;
constexpr double secondsToEnemies = 6;
constexpr float besideHim = 160, tooFarFromHim = 330;
constexpr int hurtOfWarriors = 16;  // the part of a blow that reaches them

constexpr int secondsBetweenFalls = 30, secondsBetweenCalls = 60, secondsOfACall = 60, secondsToFirstAttack = 75,
              secondsBetweenAttacks = 200, secondsOfAnAttack = 120, secondsToBattleTasks = 180, answersOfResidents = 3;

constexpr int pointsOfWarrior = 10, pointsOfBanner = 15, pointsOfCity = 40, pointsOfWarBoss = 30, pointsOfAttack = 50;
constexpr int pointsAMerit = 2, pointsAPrestige = 2;  // of the battle's score for each

constexpr int textWarClosed = 134114, textWarNotNow = 803, textNoFaction = 100912, textEnemysHome = 24103001,
              textCityTaken = 24103002, textCalls = 24103004, textAttack = 24103005, textAttackBeaten = 24103006,
              textCallIsOver = 134111, textNoGold = 24103007;

static int factionOf(const Actor& actor) {
    return actor.data.camp == CAMP_JUSTIC ? UNION_JUSTIC : actor.data.camp == CAMP_EVIL ? UNION_EVIL : UNION_NONE;
}

static int bannerOf(int faction) { return faction == UNION_JUSTIC ? bannerOfJustice : bannerOfEvil; }

struct UnionWar : Battle {
    explicit UnionWar(Game& game) : Battle(game, warSeconds) {}

    // ---- coming and going

    void admit(Player& player) {
        if (level_ == 0 && !player.isResident()) begin(player);
        player.set(UPDATE_ATTRIB_CAMP, campOf(int(player.data.unionId)));
        tellLand(player);
        travel(player, atHome(player));
        if (!player.isResident()) did(player, {Did::join, ACTIVITY_ID::UNION_BATTLE});
    }

    void onEnter(Player& one) override {
        Battle::onEnter(one);
        if (one.isResident()) return;
        one.send(SC_GVG_MAIN_CAMP{ownersOf(game)});
        if (isOver()) return;
        build(mapOf(one));
        tellCity(one);
        tellOwn(one);
        one.send(SC_GVG_CALL_UP_LIST{callsFor(one)});
        one.send(attackInfo());
        leadBack(one);
        accompany(one);
    }

    void onExit(Player& player, const SceneExit& exit) override {
        bool isEnemysHome = isHome(exit.sid) && exit.sid != homeOf(player);
        if (isEnemysHome) return player.sayError(textEnemysHome);
        tellLand(player);
        Battle::onExit(player, exit);
    }

    void release(Player& one) {
        settle(one);
        goHome(one);
    }
    void onLeave(Player& one) override {
        Battle::onLeave(one);
        settle(one);
    }

    // He sees the result where he stands, and leaves by himself.
    void onEnd() override {
        raiseTheFallen();
        std::vector<GvgRankRow> today = rankingOf(game, GvgRanking::today), week = rankingOf(game, GvgRanking::week);
        for (Player* one : players()) {
            if (one->isResident()) continue;
            const GvgRankRow *own = placeOf(today, *one), *ofWeek = placeOf(week, *one);
            if (own) awardPlace(*one, own->num);
            settle(*one);
            const Warrior& warrior = warriors_[one];
            SC_GVG_RESULT result{.score = warrior.score,
                                 .rank = own ? own->num : 0,
                                 .weekScore = ofWeek ? ofWeek->score : 0,
                                 .weekRank = ofWeek ? ofWeek->num : 0,
                                 .killCnt = warrior.kills,
                                 .deadCnt = warrior.deaths,
                                 .cityCnt = citiesOf(game, int(one->data.unionId)),
                                 .hasAward = 1};
            Player* best = today.empty() ? one : game.find(today[0].id);
            result.unionId = int(best->data.unionId);
            result.name = best->data.playerName;
            result.wingFigure = best->data.wingFigure;
            result.dressId = best->data.dressId;
            result.armsFigure = best->data.armsFigure;
            one->send(result);
        }
    }

    // The residents go on in the city where they fell. A player rises at home.
    Spot reliveAt(Player& one) override {
        if (!one.isResident()) return atHome(one);
        return spot(mapOf(one), one.data.unionId == UNION_JUSTIC ? "west" : "east");
    }

    // ---- the fight

    void onHurt(Actor& victim, Actor& by, std::int64_t& damage) override {
        if (victim.player() && by.player()) weaken(victim, damage, hurtOfWarriors);
    }

    void onKill(Actor& dead, Actor& by) override {
        if (Player* fallen = dead.player()) return countDeath(*fallen, by);
        Monster& monster = *dead.monster();
        City& city = cities_[mapOf(dead)];
        if (monster.actorId() == attack_.boss) return beatAttack(monster);
        if (monster.actorId() == city.boss) return takeFromBoss(monster, city);
        for (Banner& banner : city.banners) {
            if (banner.standing == monster.actorId()) fellBanner(mapOf(dead), banner, by);
        }
    }

    // ---- calls to arms

    void answer(Player& player, std::int64_t callId) {
        auto call = std::ranges::find(calls_, callId, &GvgCall::callId);
        bool isOpen = call != calls_.end() && call->time.seconds > game.now() && call->callerId != player.id &&
                      std::ssize(call->answerPlayerIdList) < mostAnswers();
        Player* caller = isOpen ? game.find(call->callerId) : nullptr;
        if (!caller || caller->data.unionId != player.data.unionId) return player.sayError(textCallIsOver);
        if (!std::ranges::count(call->answerPlayerIdList, player.id)) {
            call->answerPlayerIdList.push_back(player.id);
            advance(player, TASK_ANSWER);
        }
        tellFaction(int(player.data.unionId), SC_GVG_ADD_CALL_UP{*call});
        tellLand(player);
        Spot there = caller->in<UnionWar>() == this && mapOf(*caller) == call->sceneId ? caller->where()
                                                                                       : spot(call->sceneId, "boss");
        travel(player, {there.place, there.place->freePointNear(there.at, besideHim)});
    }

    void call(Player& caller) {
        GvgCall call{.callId = ++lastCall_,
                     .time = {game.now() + secondsOfACall},
                     .sceneId = mapOf(caller),
                     .callerId = caller.id,
                     .callerName = caller.data.playerName,
                     .callerJob = postOf(caller)};
        calls_.push_back(call);
        int faction = int(caller.data.unionId);
        tellFaction(faction, SC_GVG_ADD_CALL_UP{call});
        Vec2 at = caller.where().at;
        announceToFaction(game, faction,
                          {textCalls,
                           {param::of(ChatParamType::unionJob, 0, call.callerJob), param::player(caller),
                            param::of(ChatParamType::unionCall, call.callId, call.sceneId, int(at.x), int(at.y))}});
        if (caller.isResident()) return;
        advance(caller, TASK_CALL);
        for (int i = 1; i <= answersOfResidents; ++i) {
            after(2 * i + game.dice.fraction(), [this, id = call.callId, faction] {
                std::vector<Player*> free = reserves(faction);
                if (!free.empty()) answer(join(*free.front()), id);
            });
        }
    }

    // A resident calls him to a city that is to be taken, or else held.
    void callFromAfar(Player& hero) {
        int faction = int(hero.data.unionId), city = chooseFront(faction);
        std::vector<int> held = warMaps();
        std::erase_if(held, [&](int map) { return isHome(map) || isSeen(map) || ownerOf(game, map) != faction; });
        if (city == 0 && !held.empty()) city = game.dice.pick(held);
        std::vector<Player*> free = reserves(faction);
        std::erase_if(free, [&](Player* one) { return std::ranges::count(calls_, one->id, &GvgCall::callerId) > 0; });
        if (free.empty() || city == 0) return;
        Player& caller = join(*free.front());
        travel(caller, spot(city, "boss"));
        call(caller);
    }

private:
    struct Warrior {
        int kills = 0, deaths = 0, cities = 0;
        int fellIn = 0;  // the city to which he is on his way back
        std::int64_t score = 0, paidFor = 0;
    };
    struct Banner {
        const char* spot;
        int owner = UNION_NONE;
        ActorId standing{};
    };
    struct City {  // while a client shows it
        ActorId boss{};
        std::vector<Banner> banners;
    };
    struct Attack {
        GvgBossAttack told;
        ActorId boss{};
    };

    static int mapOf(const Actor& actor) { return actor.where().place->row.id; }
    static int homeOf(const Player& player) {
        int home = player.data.unionId == UNION_JUSTIC ? UNION_POS_JUSTIC : UNION_POS_EVIL;
        return std::ranges::find(conf::gvg_cfg().rows(), home, &GvgMapRow::pos_id)->id;
    }

    Spot atHome(Player& player) {
        Place* home = spot(homeOf(player), "entry").place;
        return {home, home->relivePoint(player)};
    }

    std::vector<Player*> heroes() {  // those with a client
        std::vector<Player*> found = players();
        std::erase_if(found, [](Player* one) { return one->isResident(); });
        return found;
    }
    bool isSeen(int mapId) {
        return std::ranges::any_of(heroes(), [&](Player* hero) { return mapOf(*hero) == mapId; });
    }
    template <Record Packet> void tellHeroes(const Packet& packet) {
        for (Player* hero : heroes()) hero->send(packet);
    }
    template <Record Packet> void tellFaction(int faction, const Packet& packet) {
        for (Player* hero : heroes()) {
            if (hero->data.unionId == faction) hero->send(packet);
        }
    }
    void announceToAll(const Announcement& news) {
        for (Player* hero : heroes()) announce(*hero, news);
    }

    // ---- its course

    // The last battle's imperial city has thrown its lords out, or nobody would meet its boss again.
    void begin(const Player& first) {
        level_ = int(first.data.level);
        power_ = first.data.fight;
        for (const GvgMapRow& map : conf::gvg_cfg().rows()) {
            if (map.pos_id == UNION_MAP_IMPERIAL_CITY_POS) setOwner(game, map.id, UNION_NONE);
        }
        renewCampTasks(game);
        every(secondsToBattleTasks, [this] { renewCampTasks(game); });
        every(1, [this] { eachSecond(); });
        every(secondsBetweenFalls, [this] { letACityFall(); });
        every(secondsBetweenCalls, [this] {
            for (Player* hero : heroes()) callFromAfar(*hero);
        });
        after(secondsToFirstAttack, [this] { attack(); });
        every(secondsBetweenAttacks, [this] { attack(); });
    }

    void eachSecond() {
        for (Player* hero : heroes()) {
            lead(*hero);
            tellCity(*hero);
        }
        std::erase_if(calls_, [&](const GvgCall& call) { return call.time.seconds <= game.now(); });
        if (attack_.boss != ActorId::None && attack_.told.endTime.seconds <= game.now()) endAttack();
        for (auto city = cities_.begin(); city != cities_.end();) {
            if (isSeen(city->first)) ++city;
            else city = leaveAlone(city->first);
        }
    }

    // A city that the faction can attack from one of its own. Those next to a player wait for him.
    int chooseFront(int faction) {
        std::vector<int> fronts = warMaps();
        std::erase_if(fronts, [&](int map) {
            std::vector<int> around = neighboursOf(map);
            bool touchesOurs = std::ranges::any_of(around, [&](int next) { return ownerOf(game, next) == faction; });
            bool isNearAPlayer = isSeen(map) || std::ranges::any_of(around, [&](int next) { return isSeen(next); });
            return isHome(map) || isNearAPlayer || ownerOf(game, map) == faction || !touchesOurs;
        });
        return fronts.empty() ? 0 : game.dice.pick(fronts);
    }

    // Mostly to the faction that has fewer.
    void letACityFall() {
        bool justiceHasFewer = citiesOf(game, UNION_JUSTIC) < citiesOf(game, UNION_EVIL);
        int winner = game.dice.chance(65) == justiceHasFewer ? UNION_JUSTIC : UNION_EVIL;
        int city = chooseFront(winner);
        if (city == 0) return;
        for (Player* one : reserves(winner)) did(*one, {Did::warScore, 0, game.dice.between(5, pointsOfCity)});
        passTo(city, winner);
    }

    void passTo(int mapId, int faction) {
        setOwner(game, mapId, faction);
        tellHeroes(SC_GVG_MAIN_CAMP{ownersOf(game)});
        announceToAll({textCityTaken, {param::of(ChatParamType::campName, faction), param::text(cityName(mapId))}});
        advance(game, faction, CAMP_TASK_TAKE_CITY, mapId);
    }

    // ---- the cities that are seen

    Monster* find(int mapId, ActorId id) {
        Actor* actor = id == ActorId::None ? nullptr : spot(mapId, "boss").place->find(id);
        return actor ? actor->monster() : nullptr;
    }

    void build(int mapId) {
        if (isHome(mapId) || cities_.contains(mapId)) return;
        City& city = cities_[mapId];
        int owner = ownerOf(game, mapId);
        if (owner == UNION_NONE) {
            Monster& boss = spawn(conf::gvg_cfg().at(mapId).bossAt(0), spot(mapId, "boss"));
            boss.setLevel(level_);
            city.boss = boss.actorId();
        } else {
            raiseBanners(mapId, owner);
        }
        if (attack_.told.sceneId == mapId && attack_.boss != ActorId::None) placeAttacker();
    }

    std::map<int, City>::iterator leaveAlone(int mapId) {
        for (Monster* monster : alive()) {
            if (mapOf(*monster) == mapId) monster->remove();
        }
        return cities_.erase(cities_.find(mapId));
    }

    void raiseBanners(int mapId, int owner) {
        City& city = cities_[mapId];
        city.banners.clear();
        for (const char* place : bannerSpots) city.banners.push_back({place, owner});
        for (Banner& banner : city.banners) raise(mapId, banner);
    }

    void raise(int mapId, Banner& banner) {
        Monster& raised = spawn(bannerOf(banner.owner), spot(mapId, banner.spot), 1, campOf(banner.owner));
        raised.setLevel(level_);
        banner.standing = raised.actorId();
    }

    void fellBanner(int mapId, Banner& banner, Actor& by) {
        int winner = factionOf(by) == UNION_NONE ? banner.owner : factionOf(by);
        banner.owner = winner;
        banner.standing = ActorId::None;
        if (Player* hero = by.player()) {
            reward(*hero, pointsOfBanner);
            advance(*hero, TASK_FLAG);
            advance(game, winner, CAMP_TASK_FLAGS);
        }
        after(secondsToNextBanner, [this, mapId, place = std::string_view(banner.spot)] {
            auto city = cities_.find(mapId);
            if (city == cities_.end()) return;
            for (Banner& fallen : city->second.banners) {
                if (fallen.spot == place && fallen.standing == ActorId::None) raise(mapId, fallen);
            }
        });
        auto isWinners = [&](const Banner& one) { return one.owner == winner; };
        if (ownerOf(game, mapId) != winner && std::ranges::all_of(cities_[mapId].banners, isWinners))
            take(mapId, winner);
    }

    // All of the faction who are there have a part in it.
    void take(int mapId, int faction) {
        passTo(mapId, faction);
        for (Player* one : players()) {
            if (one->data.unionId != faction || mapOf(*one) != mapId) continue;
            ++warriors_[one].cities;
            reward(*one, pointsOfCity);
            advance(*one, TASK_CITY);
        }
    }

    std::vector<GvgBossShare> sharesOf(const Monster& boss) const {
        std::vector<GvgBossShare> shares{{UNION_JUSTIC, 0}, {UNION_EVIL, 0}};
        for (Player* one : boss.hurtBy.ranked()) {
            for (GvgBossShare& share : shares) {
                if (share.unionId == one->data.unionId) share.unionScore += boss.hurtBy.of(*one);
            }
        }
        return shares;
    }

    void takeFromBoss(Monster& boss, City& city) {
        int mapId = mapOf(boss);
        std::vector<GvgBossShare> shares = sharesOf(boss);
        int winner = shares[0].unionScore >= shares[1].unionScore ? UNION_JUSTIC : UNION_EVIL;
        for (Player* one : boss.hurtBy.ranked()) {
            if (one->play() == this) reward(*one, pointsOfWarBoss);
        }
        for (Player* hero : heroes()) {
            if (mapOf(*hero) == mapId) tellBoss(*hero, boss);  // once more: it is dead
        }
        city.boss = ActorId::None;
        take(mapId, winner);
        after(secondsToNextBanner, [this, mapId, winner] {
            auto taken = cities_.find(mapId);  // gone, or built anew, when he has left it since
            if (taken != cities_.end() && taken->second.banners.empty()) raiseBanners(mapId, winner);
        });
    }

    // ---- a boss that attacks a city

    void attack() {
        std::vector<int> held = warMaps();
        std::erase_if(held, [&](int map) { return isHome(map) || ownerOf(game, map) == UNION_NONE; });
        if (attack_.boss != ActorId::None || held.empty()) return;
        std::vector<int> near = held;
        std::erase_if(near, [&](int map) {
            return std::ranges::none_of(neighboursOf(map), [&](int next) { return isSeen(next); });
        });
        int map = game.dice.pick(near.empty() ? held : near);
        Spot gate = spot(map, "gate");
        MapPoint at = MapPoint::of(gate.at);
        attack_.told = {attackingBoss, map, at.posX, at.posY, {game.now() + secondsOfAnAttack}};
        attack_.boss = ActorId(-1);  // it waits for the first who comes
        if (cities_.contains(map)) placeAttacker();
        tellHeroes(attackInfo());
        announceToAll(
            {textAttack, {param::monster(conf::monster().at(attackingBoss).name), param::text(cityName(map))}});
    }

    void placeAttacker() {
        Monster& boss = spawn(attackingBoss, spot(attack_.told.sceneId, "gate"));
        boss.setLevel(level_);
        attack_.boss = boss.actorId();
    }

    SC_GVG_ATK_BOSS_INFO attackInfo() const {
        return {attack_.told.bossTid == 0 ? std::vector<GvgBossAttack>() : std::vector{attack_.told}};
    }

    void endAttack() {
        if (Monster* boss = find(attack_.told.sceneId, attack_.boss)) boss->remove();
        attack_ = {};
        tellHeroes(attackInfo());
    }

    void beatAttack(Monster& boss) {
        for (Player* one : boss.hurtBy.ranked()) {
            if (one->play() == this) reward(*one, pointsOfAttack);
        }
        announceToAll({textAttackBeaten, {param::monster(boss.row.name), param::text(cityName(mapOf(boss)))}});
        attack_.told.isDead = 1;
        attack_.boss = ActorId::None;
        tellHeroes(attackInfo());
    }

    // ---- company

    // Residents of that faction whom no client sees, those who are in the war already first.
    std::vector<Player*> reserves(int faction) {
        std::vector<Player*> free;
        for (Player* one : game.residents()) {
            bool isFree = !one->play() || (one->in<UnionWar>() == this && !isSeen(mapOf(*one)));
            if (isFree && !one->isDead() && one->data.unionId == faction && isOpen(*one, UNION)) free.push_back(one);
        }
        std::ranges::stable_sort(free, {}, [&](Player* one) { return std::abs(one->data.fight - power_); });
        std::ranges::stable_partition(free, [&](Player* one) { return one->play() == this; });
        return free;
    }

    Player& join(Player& resident) {
        if (resident.play() != this) admit(resident);
        return resident;
    }

    int countOf(int faction, int mapId) {
        return int(std::ranges::count_if(
            players(), [&](Player* one) { return one->data.unionId == faction && mapOf(*one) == mapId; }));
    }

    // Comrades come with him. In a city the enemy isn't far.
    void accompany(Player& hero) {
        Spot here = hero.where();
        int map = mapOf(hero), faction = int(hero.data.unionId), enemy = enemyOf(faction);
        for (Player* one : reserves(faction)) {
            if (countOf(faction, map) > comrades) break;
            join(*one).head({here.place, here.place->freePointNear(here.at, besideHim)});
        }
        if (!isHome(map)) after(secondsToEnemies, [this, map, enemy] { bringEnemies(map, enemy); });
    }

    void bringEnemies(int map, int enemy) {
        if (!cities_.contains(map)) return;
        for (Player* one : reserves(enemy)) {
            if (countOf(enemy, map) >= enemies) break;
            travel(join(*one), spot(map, enemy == UNION_JUSTIC ? "west" : "east"));
            one->head(goalOf(map, enemy));
        }
    }

    // What a faction wants in a city: its boss, or a banner that isn't theirs; else to guard one.
    Spot goalOf(int map, int faction) {
        std::vector<const char*> goals;
        for (const Banner& banner : cities_[map].banners) {
            if (banner.owner != faction) goals.push_back(banner.spot);
        }
        if (cities_[map].boss != ActorId::None) goals = {"boss"};
        else if (goals.empty()) goals.assign(std::begin(bannerSpots), std::end(bannerSpots));
        return spot(map, game.dice.pick(goals));
    }

    void lead(Player& hero) {
        Spot here = hero.where();
        int map = mapOf(hero);
        for (Player* one : here.place->players) {
            if (!one->isResident() || one->isDead()) continue;
            bool isComrade = one->data.unionId == hero.data.unionId;
            bool isLeftBehind = (one->where().at - here.at).length() > tooFarFromHim;
            if (isComrade && isLeftBehind) one->head({here.place, here.place->freePointNear(here.at, besideHim)});
            else if (!isComrade && !isHome(map) && game.dice.chance(12)) one->head(goalOf(map, int(one->data.unionId)));
        }
    }

    // Auto-fight goes where monsters are said to be. In the camp there are none: who has risen there is sent to the
    // exit, and so from map to map to the city where he fell, unless he finds somebody to fight on his way.
    void leadBack(Player& one) {
        int& city = warriors_[&one].fellIn;
        if (city == mapOf(one)) city = 0;
        if (city == 0) return;
        FindPath::Graph ways;
        for (const GvgMapRow& map : conf::gvg_cfg().rows()) {
            for (const SceneExit& exit : conf::scene().at(map.id).exits) ways[map.id][exit.sid] = 1;
        }
        std::vector<int> maps = FindPath::dijkstra(ways, mapOf(one), city);
        if (maps.size() < 2) return;
        const Place& here = *one.where().place;
        const SceneExit& exit = *std::ranges::find(here.row.exits, maps[1], &SceneExit::sid);
        MapPoint at = MapPoint::of(here.onGrid({exit.posx, exit.posy}));
        one.send(SC_MAP_ADD_MONSTERPOINT{{{.hangId = city, .posX = at.posX, .posY = at.posY}}});
    }

    // ---- what a warrior has done

    void countDeath(Player& fallen, Actor& by) {
        ++warriors_[&fallen].deaths;
        warriors_[&fallen].fellIn = mapOf(fallen);
        did(fallen, {Did::warDeath});
        if (!fallen.isResident()) tellOwn(fallen);
        Player* killer = by.player();
        if (!killer || killer == &fallen || killer->play() != this) return;
        ++warriors_[killer].kills;
        did(*killer, {Did::warKill});
        reward(*killer, pointsOfWarrior);
        advance(*killer, TASK_ENEMY);
        advance(game, int(killer->data.unionId), CAMP_TASK_ENEMIES);
    }

    void reward(Player& one, int points) {
        warriors_[&one].score += points;
        did(one, {Did::warScore, 0, points});
        if (one.isResident()) return;
        tellOwn(one);
        scoreHasGrown(one);
    }

    void tellOwn(Player& one) {
        const Warrior& own = warriors_[&one];
        one.send(SC_GVG_PLAYER_INFO{own.kills, own.deaths, own.cities, own.score});
        tellScores(one);
    }

    void settle(Player& one) {
        Warrior& own = warriors_[&one];
        std::int64_t unpaid = own.score - std::exchange(own.paidFor, own.score);
        if (one.isResident() || unpaid <= 0) return;
        one.add(UPDATE_JUNGONG, unpaid / pointsAMerit);
        one.add(UPDATE_PRESTIGE, unpaid / pointsAPrestige);
    }

    // ---- telling

    void tellBoss(Player& hero, const Monster& boss) const {
        hero.send(SC_GVG_BOSS_INFO{boss.tid, boss.data.hp, boss.data.maxHp, sharesOf(boss), boss.hurtBy.of(hero)});
    }

    void tellCity(Player& hero) {
        int map = mapOf(hero);
        if (!cities_.contains(map)) return;
        const City& city = cities_[map];
        if (Monster* boss = find(map, city.boss)) tellBoss(hero, *boss);
        SC_GVG_FLAG_INFO flags;
        for (const Banner& banner : city.banners) {
            MapPoint at = MapPoint::of(spot(map, banner.spot).at);
            Monster* standing = find(map, banner.standing);
            flags.list.push_back({bannerOf(banner.owner), at.posX, at.posY, banner.owner,
                                  standing ? standing->data.hp : 0, standing ? standing->data.maxHp : 1});
        }
        if (!flags.list.empty()) hero.send(flags);
    }

    std::vector<GvgCall> callsFor(const Player& one) {
        std::vector<GvgCall> calls = calls_;
        std::erase_if(calls,
                      [&](const GvgCall& call) { return game.find(call.callerId)->data.unionId != one.data.unionId; });
        return calls;
    }

    int level_ = 0;           // of its monsters; 0: nobody has come yet
    std::int64_t power_ = 0;  // of the first player: others of his kind come
    std::map<Player*, Warrior> warriors_;
    std::map<int, City> cities_;
    std::vector<GvgCall> calls_;
    std::int64_t lastCall_ = 0;
    Attack attack_;
};

// ---- what clients ask

static void onCSGvgApplyEnter(Player& player, const CS_GVG_APPLY_ENTER& wish) {
    if (auto* own = player.in<UnionWar>(); own && wish.type == GvgEntry::call) {
        bool mayGo = !own->isOver() && !player.isDead();
        return mayGo ? own->answer(player, wish.callId) : player.sayError(textWarNotNow);
    }
    UnionWar* war = player.game.running<UnionWar>();
    if (!war || !isOpen(player, UNION)) return player.sayError(textWarClosed);
    if (player.data.unionId == UNION_NONE) return player.sayError(textNoFaction);
    if (wish.type != GvgEntry::war || player.play() || player.isDead()) return player.sayError(textWarNotNow);
    war->admit(player);
}

static void onCSGvgLeaveMap(Player& player, const CS_GVG_LEAVE_MAP&) {
    if (auto* war = player.in<UnionWar>()) war->release(player);
}

static bool payCall(Player& player) {
    CallsOfToday& calls = player.get<CallsOfToday>();
    const GvgPositionRow* post = conf::gvg_position_cfg().find(rowOfPost(postOf(player), int(player.data.unionId)));
    if (post && calls.free < post->together_num) return ++calls.free;
    const std::vector<GvgTogetherRow>& prices = conf::gvg_together_cfg().rows();
    if (!player.pay(UPDATE_GOLD, prices[std::min(prices.size() - 1, std::size_t(calls.paid))].gold)) return false;
    return ++calls.paid;
}

static void onCSGvgCallUp(Player& player, const CS_GVG_CALL_UP&) {
    auto* war = player.in<UnionWar>();
    if (!war || war->isOver()) return player.sayError(textWarClosed);
    if (!payCall(player)) return player.sayError(textNoGold);
    war->call(player);
    tellScores(player);
}

static void onCSGvgCallUpList(Player& player, const CS_GVG_CALL_UP_LIST&) {
    if (!player.in<UnionWar>()) player.send(SC_GVG_CALL_UP_LIST{});
}

static const Feature unionWar("unionWar", [](Game& game) {
    game.on(onCSGvgApplyEnter);
    game.on(onCSGvgLeaveMap);
    game.on(onCSGvgCallUp);
    game.on(onCSGvgCallUpList);
    game.schedule<UnionWar>({ACTIVITY_ID::UNION_BATTLE});
    game.word("war call", [](Player& player, const Words&) {  // a comrade calls him to arms
        if (auto* war = player.in<UnionWar>()) war->callFromAfar(player);
    });
});

}

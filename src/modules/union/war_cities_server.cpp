/*
 * Keeps the cities of a running war populated and decides who takes them. loadCity fills a city in
 * cities_: a free one gets a boss, a held one its owner's banners. When these fall,
 * captureFromBoss or replaceBanner takes over, and a city that changes hands goes through capture.
 * Delayed steps look the city up again, because it can be unloaded in the meantime. attack_ holds
 * the single boss that may threaten a held city, until its time runs out or it is beaten.
 */
#include "config/MonsterRow.h"
#include "config/UnionRow.h"
#include "modules/union/UnionWarServer.h"

namespace server {

using namespace Union;

constexpr int bannerOfJustice = 2410211, bannerOfEvil = 2410212, attackingBoss = 2410203;
constexpr double secondsToNextBanner = 1.5;
constexpr int attackSeconds = 120;
constexpr int pointsOfBanner = 15, pointsOfWarBoss = 30, pointsOfAttack = 50;
constexpr int textAttack = 50160030, textAttackBeaten = 50160031;

static int factionOf(const Actor& actor) {
    return actor.data.camp == CAMP_JUSTIC ? UNION_JUSTIC : actor.data.camp == CAMP_EVIL ? UNION_EVIL : UNION_NONE;
}

// Whatever isn't UNION_JUSTIC gets the other banner, so a free city must not get this far.
static int bannerOf(int faction) { return faction == UNION_JUSTIC ? bannerOfJustice : bannerOfEvil; }

// ---- cities with real players

Monster* UnionWar::find(int mapId, ActorId id) {
    Actor* actor = id == ActorId::None ? nullptr : spot(mapId, "boss").place->find(id);
    return actor ? actor->monster() : nullptr;
}

// Homes have neither boss nor banners. A city that is already in cities_ is left alone, or a
// second arrival would spawn everything twice.
void UnionWar::loadCity(int mapId) {
    if (isHome(mapId) || cities_.contains(mapId)) return;
    City& city = cities_[mapId];
    int owner = ownerOf(game, mapId);
    if (owner == UNION_NONE) {
        Monster& boss = spawn(conf::gvg_cfg().at(mapId).bossAt(0), spot(mapId, "boss"));
        boss.setLevel(level_);
        city.boss = boss.actorId();
    } else {
        placeBanners(mapId, owner);
    }
    // The attack may have begun while nobody was here, or its boss may have been removed by
    // unloadCity. In both cases a new one is spawned.
    if (attack_.data.sceneId == mapId && attack_.boss != ActorId::None) placeAttacker();
}

// The city must be loaded, as the result of the lookup is erased unchecked. Returns the next city,
// so that eachSecond can go on with its loop. The owner isn't lost: loadCity reads it from the
// game again.
std::map<int, UnionWar::City>::iterator UnionWar::unloadCity(int mapId) {
    for (Monster* monster : livingMonsters()) {
        if (mapOf(*monster) == mapId) monster->remove();
    }
    return cities_.erase(cities_.find(mapId));
}

void UnionWar::placeBanners(int mapId, int owner) {
    City& city = cities_[mapId];
    city.banners.clear();
    for (const char* place : bannerSpots) city.banners.push_back({place, owner});
    for (Banner& banner : city.banners) raise(mapId, banner);
}

// The id kept in standing is how onKill recognises the banner later.
void UnionWar::raise(int mapId, Banner& banner) {
    Monster& raised = spawn(bannerOf(banner.owner), spot(mapId, banner.spot), 1, campOf(banner.owner));
    raised.setLevel(level_);
    banner.standing = raised.actorId();
}

void UnionWar::replaceBanner(int mapId, Banner& banner, Actor& by) {
    // If the killer belongs to no faction, the banner comes back for its old owner.
    int winner = factionOf(by) == UNION_NONE ? banner.owner : factionOf(by);
    banner.owner = winner;
    // None marks the spot as empty; the timer below raises a banner only on such a spot.
    banner.standing = ActorId::None;
    if (Player* hero = by.player()) {
        reward(*hero, pointsOfBanner);
        advance(*hero, TASK_FLAG);
        advance(game, winner, CAMP_TASK_FLAGS);
    }
    // Keeps the map and the name of the spot instead of the Banner itself, which is gone if the
    // city is unloaded within these 1.5 seconds. If it was also loaded again, the spot has a
    // standing banner and nothing is raised.
    after(secondsToNextBanner, [this, mapId, place = std::string_view(banner.spot)] {
        auto* city = findIn(cities_, mapId);
        if (!city) return;
        for (Banner& fallen : city->banners) {
            if (fallen.spot == place && fallen.standing == ActorId::None) raise(mapId, fallen);
        }
    });
    auto isWinners = [&](const Banner& one) { return one.owner == winner; };
    // The new owner counts at once, before his banner stands. Winning back a lost banner in one's
    // own city makes all banners equal again, too, but that is no capture, hence the look at the
    // city's owner.
    if (ownerOf(game, mapId) != winner && std::ranges::all_of(cities_[mapId].banners, isWinners))
        capture(mapId, winner);
}

// All players of that faction on the map are rewarded.
void UnionWar::capture(int mapId, int faction) {
    changeOwner(mapId, faction);
    for (Player* one : players()) {
        if (one->data.unionId != faction || mapOf(*one) != mapId) continue;
        ++warriors_[one].cities;
        reward(*one, pointsOfCity);
        advance(*one, TASK_CITY);
    }
}

std::vector<GvgBossShare> UnionWar::sharesOf(const Monster& boss) const {
    // captureFromBoss reads the shares by position, so Justice has to stay first.
    std::vector<GvgBossShare> shares{{UNION_JUSTIC, 0}, {UNION_EVIL, 0}};
    for (Player* one : boss.hurtBy.ranked()) {
        for (GvgBossShare& share : shares) {
            if (share.unionId == one->data.unionId) share.unionScore += boss.hurtBy.of(*one);
        }
    }
    return shares;
}

void UnionWar::captureFromBoss(Monster& boss, City& city) {
    int mapId = mapOf(boss);
    std::vector<GvgBossShare> shares = sharesOf(boss);
    // A tie goes to Justice, also 0 to 0 when no player has hurt the boss.
    int winner = shares[0].unionScore >= shares[1].unionScore ? UNION_JUSTIC : UNION_EVIL;
    for (Player* one : boss.hurtBy.ranked()) {
        // Those who have left the war get no points, though their damage still counted in the
        // shares above.
        if (one->currentPlay() == this) reward(*one, pointsOfWarBoss);
    }
    for (Player* hero : realPlayers()) {
        if (mapOf(*hero) == mapId) tellBoss(*hero, boss);  // again, as the boss is dead now
    }
    city.boss = ActorId::None;
    capture(mapId, winner);
    after(secondsToNextBanner, [this, mapId, winner] {
        auto* taken = findIn(cities_, mapId);  // the city may have been unloaded or reloaded since
        // Banners that are already there come from loadCity, which knew the new owner since
        // capture.
        if (taken && taken->banners.empty()) placeBanners(mapId, winner);
    });
}

void UnionWar::tellBoss(Player& hero, const Monster& boss) const {
    hero.send(SC_GVG_BOSS_INFO{.bossTID = boss.tid,
                               .bossHP = boss.data.hp,
                               .bossMaxHP = boss.data.maxHp,
                               .bossInfoList = sharesOf(boss),
                               .myDamage = boss.hurtBy.of(hero)});
}

void UnionWar::tellCity(Player& hero) {
    int map = mapOf(hero);
    // Without this check, the [] below would add an empty city, and loadCity would then take it
    // for loaded.
    if (!cities_.contains(map)) return;
    const City& city = cities_[map];
    if (Monster* boss = find(map, city.boss)) tellBoss(hero, *boss);
    SC_GVG_FLAG_INFO flags;
    for (const Banner& banner : city.banners) {
        MapPoint at = MapPoint::of(spot(map, banner.spot).at);
        Monster* standing = find(map, banner.standing);
        // A fallen banner stays in the list under its new owner with 0 of 1 HP, until raise gives
        // it a standing monster.
        flags.list.push_back({bannerOf(banner.owner), at.posX, at.posY, banner.owner, standing ? standing->data.hp : 0,
                              standing ? standing->data.maxHp : 1});
    }
    if (!flags.list.empty()) hero.send(flags);
}

// ---- a boss that attacks a city

void UnionWar::startAttack() {
    std::vector<int> held = warMaps();
    std::erase_if(held, [&](int map) { return isHome(map) || ownerOf(game, map) == UNION_NONE; });
    // Only one attack runs at a time, and only a city that a faction holds can be its target.
    if (attack_.boss != ActorId::None || held.empty()) return;
    std::vector<int> near = held;
    std::erase_if(
        near, [&](int map) { return std::ranges::none_of(neighboursOf(map), [&](int next) { return isSeen(next); }); });
    // Cities next to a map that a real player sees come first; if there are none, any held city
    // will do.
    int map = game.dice.pick(near.empty() ? held : near);
    Spot gate = spot(map, "gate");
    MapPoint at = MapPoint::of(gate.at);
    attack_.data = {attackingBoss, map, at.posX, at.posY, {game.now() + attackSeconds}};
    // The value also differs from None, so the attack already counts as running.
    attack_.boss = ActorId(-1);  // placed once a player is on the map
    if (cities_.contains(map)) placeAttacker();
    tellRealPlayers(attackInfo());
    announceToAll({textAttack, {param::monster(conf::monster().at(attackingBoss).name), param::text(cityName(map))}});
}

void UnionWar::placeAttacker() {
    Monster& boss = spawn(attackingBoss, spot(attack_.data.sceneId, "gate"));
    boss.setLevel(level_);
    attack_.boss = boss.actorId();
}

SC_GVG_ATK_BOSS_INFO UnionWar::attackInfo() const {
    // After endAttack the list is empty. A beaten boss stays in it with isDead set until the next
    // attack replaces it.
    return {attack_.data.bossTid == 0 ? std::vector<GvgBossAttack>() : std::vector{attack_.data}};
}

void UnionWar::endAttack() {
    if (Monster* boss = find(attack_.data.sceneId, attack_.boss)) boss->remove();
    attack_ = {};
    tellRealPlayers(attackInfo());
}

void UnionWar::endBeatenAttack(Monster& boss) {
    for (Player* one : boss.hurtBy.ranked()) {
        // Everyone who hurt the boss and is still in the war gets the same points, however small
        // his damage.
        if (one->currentPlay() == this) reward(*one, pointsOfAttack);
    }
    announceToAll({textAttackBeaten, {param::monster(boss.row.name), param::text(cityName(mapOf(boss)))}});
    attack_.data.isDead = 1;
    // Allows the next startAttack, while the data stays for attackInfo.
    attack_.boss = ActorId::None;
    tellRealPlayers(attackInfo());
}

}

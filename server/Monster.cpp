/*
 * Adds up points per player, and turns a monster's row and a level into its fighting numbers. The
 * constructor calls setLevel with the row's level; a later call replaces these numbers and refills
 * the hit points.
 */
#include "server/Fight.h"
#include "server/World.h"

namespace server {

void Scores::add(Player& player, std::int64_t points) {
    auto* known = findIn(points_, &player, &std::pair<Player*, std::int64_t>::first);
    if (!known) points_.emplace_back(&player, points);
    else known->second += points;
}

std::int64_t Scores::of(const Player& player) const {
    for (auto [one, points] : points_) {
        if (one == &player) return points;
    }
    return 0;
}

std::vector<Player*> Scores::ranked() const {
    std::vector<Player*> all;
    for (auto [one, points] : points_) all.push_back(one);
    std::ranges::stable_sort(all, std::greater(), [&](Player* one) { return of(*one); });
    return all;
}

int Scores::rankOf(const Player& player) const {
    std::vector<Player*> all = ranked();
    return placeIn(all, &player);
}

Monster::Monster(Game& game, const MonsterRow& row, ActorId id) : Actor(game, numbers_), row(row), tid(row.id) {
    data.playerId = PlayerId(id);
    data.playerName = row.name;
    data.createTime = game.now();
    data.moveSpeed = row.speed;
    setLevel(row.lv);
}

// A hit does attack² / (attack + defense). The monster's hit points and attack are calculated back from that.
void Monster::setLevel(int level) {
    data.level = level;
    for (auto [key, value] : balancedAttributes(expectedAttack(level))) setAttribute(data, key, value);
    double attack = double(data.attack), defense = double(data.defense);
    // Must be read before the next line replaces maxHp. With bite 100 and defense 200, attack
    // becomes (100 + sqrt(10000 + 80000)) / 2 = 200, and such a hit does 200² / 400 = 100 again.
    double bite = double(data.maxHp) * row.bite / 100;
    data.hp = data.maxHp = std::max(1L, std::lround(row.blows * attack * attack / (attack + defense)));
    data.attack = std::lround((bite + std::sqrt(bite * bite + 4 * bite * defense)) / 2);
    data.fight = expectedFight(level);
}

void Monster::remove() {
    if (body->isGone) return;
    body->isGone = true;
    // Clients were told only of shown monsters. The object itself stays in memory until
    // Place::updateMonsters erases it.
    if (body->isShown) body->place->tellAll(SC_MAP_REMOVEMONSTER{actorId()});
}

}

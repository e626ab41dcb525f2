#pragma once
// Attributes for fighting: the sum of those that each feature adds, and the fight power.
//     game.onAttributes([](Player& player, Attributes& sum) { sum[UPDATE_ATTACK] += 20 * player.get<Wings>().step; });
//     refreshAttributes(player);                       // after Wings::step has changed

#include "server/Game.h"

struct SkillRow;

namespace server {

inline constexpr int pinkSeconds = 30;  // how long a player's name is pink after he attacks another

bool isSummed(AttrKey);  // the ten attributes for fighting, and the two of speed
std::int64_t fightPowerOf(const Attributes&);
void refreshAttributes(Player&);  // adds up level, features' attributes and buffs; sends what has changed
// Many changes at once: refreshAttributes() does nothing during `change`, and is called afterwards.
void refreshAfter(Player&, const std::function<void()>& change);

// This attack and six other attributes in their usual proportion. Their fight power is 22.5 times the attack.
Attributes balancedAttributes(std::int64_t attack);
void addTo(Attributes& sum, const Attributes& more);

// Monsters are balanced against this attack.
std::int64_t expectedAttack(int level);
std::int64_t expectedFight(int level);

int cooldownLeft(Player&, const SkillRow&);  // milliseconds

// Bonuses that last a while. The displayed power excludes them.
void onTemporaryAttributes(Game&, void (*add)(Player&, Attributes&));

}

#pragma once
// What a player fights with: one sum of attributes, to which each feature adds its share, and the power it amounts to.
//     game.onAttributes([](Player& player, Attributes& sum) { sum[UPDATE_ATTACK] += 20 * player.get<Wings>().step; });
//     refresh(player);                                 // after the share has changed

#include "server/Game.h"

struct SkillRow;

namespace server {

bool isSummed(AttrKey);  // the ten that one fights with, and the two of speed
std::int64_t fightOf(const Attributes&);
void refresh(Player&);  // adds up his level, the features' shares and his buffs; sends what has changed

// An attack with the other six in their usual proportion: hit points 10 times, defence half, the rest a sixth each.
// It is worth 22.5 times the attack in power.
Attributes inProportion(std::int64_t attack);
void addTo(Attributes& sum, const Attributes& more);

// The attack that a player of that level is expected to have. Monsters are measured against it.
std::int64_t expectedAttack(int level);
std::int64_t expectedFight(int level);

std::int64_t expOfKill(std::int64_t level);  // what a usual monster of that level brings

int coolDown(Player&, const SkillRow&);  // milliseconds until he can use the skill again

// What makes him stronger for a while, as the figure of a chariot does, and is no power of his own.
void onTemporaryAttributes(Game&, void (*add)(Player&, Attributes&));

}

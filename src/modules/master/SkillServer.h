#pragma once

#include "protocol/SkillProtocol.h"

namespace server {
class Player;
std::vector<SkillData> skillsOf(Player&);  // without those that an update has removed
int skillLevel(Player&, int skillId);      // 0: not learnt
bool raiseSkill(Player&, int skillId);     // learns it or raises its level; false: there is no such skill
int haloOf(Player&);                       // the skill that is added to each of the player's hits; 0: none
void setHalo(Player&, int skillId);        // must be learnt already
}

#pragma once

namespace server {
class Player;
bool raiseSkill(Player&, int skillId);  // learns it, or its next level; false: there is no such skill
}

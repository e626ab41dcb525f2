#pragma once

#include "core/game/BattleCodes.h"
#include "platform/base/Geometry.h"

namespace GuildWarDefine {

using BattleDefine::CAMP_DEFENSE, BattleDefine::CAMP_ATTACK;  // the guild that owns the boss, and all others
constexpr int BOSS_ID = 21000;
constexpr Vec2 RES_POINTS[] = {{420, 700}, {2580, 700}};  // where resources are gathered
constexpr int RANK_OF_THIS_WAR = 1, RANK_OF_LAST_WAR = 2;

}

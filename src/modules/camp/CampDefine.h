/*
 * Gathers the constants of the factions' battlefield: the groups and the boss that the server
 * uses, and the texts the client shows.
 */
#pragma once

#include "core/game/BattleCodes.h"
#include "platform/base/Geometry.h"

namespace CampDefine {

using BattleDefine::CAMP_ZHENG, BattleDefine::CAMP_MO;
constexpr int CAMP_BOSS_ID = 908;
constexpr int paramBossX = 62, paramBossY = 63;  // rows of system_param: where the boss stands

constexpr const char *ICON_ZHENG_BIG = "qk.img.justice2", *ICON_MO_BIG = "qk.img.evil2";

constexpr int TEXT_ENTER_TIPS = 86663, TEXT_BOSS_TIPS = 86664;

}

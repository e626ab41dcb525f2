#pragma once
// The inner arts, of which halos are the skills.

#include "core/managers/UIManager.h"
#include "core/ui/Helpers.h"
#include "modules/master/Master.h"
#include "modules/master/SkillBook.h"

enum LuoMoStatus { NO_CAN_GETED, CAN_GETED, ALREADY_GETED };

namespace LuoMo {

// Least answer: there are no inner arts to obtain yet; the player has those whose skills he has.
inline LuoMoStatus getLuoMoStatus(int skillId) {
    return master().skills().skillList.contains(skillId) ? ALREADY_GETED : NO_CAN_GETED;
}
inline void openLuomo() { say(10936); }  // 该功能尚未开启

// Where in the window a change of halo is told: among the skill buttons. Without a main screen, in the middle.
inline std::optional<Vec2> getTipsPos() {
    Panel* main = uiManager().getOpenedUI("BattleUI");
    if (!main) return {};
    auto corner = [main](const char* path) { return main->find(path)->convertToWorldSpace({}); };
    return Vec2{corner("bottomright/skill/skill3").x, corner("bottomright/skill/tab").y};
}

}

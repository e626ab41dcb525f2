#pragma once
// The inner arts, of which halos are the skills.

#include "core/managers/UIManager.h"

namespace LuoMo {

// Where in the window a change of halo is told: among the skill buttons. Without a main screen, in the middle.
inline std::optional<Vec2> getTipsPos() {
    Panel* main = uiManager().getOpenedUI("BattleUI");
    if (!main) return {};
    auto corner = [main](const char* path) { return main->find(path)->convertToWorldSpace({}); };
    return Vec2{corner("bottomright/skill/skill3").x, corner("bottomright/skill/tab").y};
}

}

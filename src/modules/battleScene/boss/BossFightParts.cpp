/*
 * Supplies parts shared by boss fight screens: a shield display and a portrait that starts the
 * automatic fight.
 */
#include "modules/battleScene/boss/BossFightParts.h"

#include "core/utils/Math.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/onHook/OnHook.h"

void BossShieldBox::show(std::int64_t max, std::int64_t left) {
    // Testing max as well keeps the division below from dividing by zero.
    bool holds = left > 0 && max > 0;
    box->setVisible(holds);
    if (!holds) return BattleUIInterface::setShieldVisible(false);
    // For example, 30 left of 40 gives 75.
    defprogress->setPercent(Math::round(100.0 * double(left) / double(max)));
    txtdef->setString(std::to_string(left) + "/" + std::to_string(max));
    BattleUIInterface::updateShield(max, left);
}

void fightOnTap(Control& area, Image& portrait) {
    // The handler keeps a reference, so the portrait must live as long as it.
    area.on<Event::TouchEvent>([&portrait](const Event::TouchEvent& event) {
        TouchPhase phase = event.touch.etype;
        // A moving finger leaves the highlight as it is; any phase other than `began` removes it,
        // but only `ended` starts the fight.
        if (phase != TouchPhase::moved)
            portrait.shader(phase == TouchPhase::began ? Shader::SHADER_TYPE_HIGHLIGHT : "");
        if (phase == TouchPhase::ended) onHook().startOnHook();
    });
}

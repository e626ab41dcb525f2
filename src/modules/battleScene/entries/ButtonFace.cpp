/*
 * Draws a function's button from its entry in hud().buttons, and opens the function. An entry may
 * bring callbacks for picture, caption and light; where one is absent, the node's skin or a
 * built-in rule decides. Drawing and hasRedDot() take their badge names from the same helper, so
 * the two agree about the dot.
 */
#include "modules/battleScene/entries/ButtonFace.h"

#include "config/SystemParamRow.h"
#include "core/ui/Badges.h"
#include "core/ui/Effects.h"
#include "core/ui/Label.h"
#include "modules/battleScene/Hud.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/define/BattleDefine.h"

static constexpr Vec2 badgeShift{-5, -5};
static constexpr float lightScale = 0.85f;
static constexpr int poolShinesUntilParam = 267;

static Badges::Names badgesOf(FUNCBTNDEFINE btnId) {
    Badges::Names names{FuncOpenDefine::btnInfo(btnId)->btnName};
    if (auto* more = findIn(hud().buttonBadges, btnId)) {
        names.insert(names.end(), more->begin(), more->end());
    }
    return names;
}

bool hasRedDot(FUNCBTNDEFINE btnId) { return badges().isOn(badgesOf(btnId)); }

static bool shinesByItself(FUNCBTNDEFINE btnId) {
    // The comparison is strict: with a parameter of 30, the pool would shine at level 29 and stop
    // at level 30.
    if (btnId == FUNCBTNDEFINE::POOL) return master().attributes().level < conf::systemParam(poolShinesUntilParam);
    return btnId == FUNCBTNDEFINE::BOSS;
}

void showButtonFace(Button& node, FUNCBTNDEFINE btnId) {
    // The entry has to exist here, while openFunction() tolerates a missing one.
    const HudButton& button = hud().buttons.at(btnId);
    auto& icon = *node.getChild<Image>("icon");
    auto& caption = *node.getChild<Label>("caption");
    std::string otherIcon = button.icon ? button.icon() : "";
    std::string otherCaption = button.caption ? button.caption() : "";
    icon.setSpriteFrameByName(otherIcon.empty() ? icon.getStateSkinByIndex(1)->img : otherIcon);
    caption.setString(otherCaption.empty() ? caption.getSkin()->states.front().txt : otherCaption);

    refreshLightEffectInMainIcon(node, button.shines ? button.shines() : shinesByItself(btnId), lightScale);
    // The light is looked up only after the refresh, and may be absent.
    if (DisplayObject* light = node.getChild("effectLight_")) light->setPosition(icon.getBoundingBox().centre());
    badges().bind(node, badgesOf(btnId), badgeShift);
}

void openFunction(FUNCBTNDEFINE btnId) {
    if (auto* added = findIn(hud().buttons, btnId)) added->open();
}

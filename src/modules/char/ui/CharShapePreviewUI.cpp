/*
 * Draws the player's figure and, on request, a title picture and a looping effect with it. The
 * figure is made once in build() and then updated in place, and drawn_ remembers its last ids, so
 * that a refresh without a change doesn't replay the load effect.
 */
#include "modules/char/ui/CharShapePreviewUI.h"

#include "core/ui/EffectManager.h"
#include "modules/master/Master.h"
#include "modules/playerInfo/CharViews.h"
#include "modules/title/Title.h"

void CharShapePreviewUI::build() {
    noBoundingBox = true;
    figureShow_ = mid->add(createFigurePortrait());
    figureShow_->moveToCenter();
}

void CharShapePreviewUI::refreshFigure(std::optional<std::int64_t> dressId) {
    const PlayerData& player = master().attributes();
    // A given costume replaces the worn one, while weapon and wings are always the player's own.
    std::array wanted{dressId.value_or(player.dressId), player.armsFigure, player.wingFigure};
    figureShow_->updateFigure(wanted[0], wanted[1], wanted[2]);
    if (drawn_ != wanted) {
        drawn_ = wanted;
        runLoadEffect(*this, 1);
    }
}

void CharShapePreviewUI::makeRoomForDetails(bool on) { mid->setScale(on ? 0.86f : 1); }

void CharShapePreviewUI::refreshTitle(int titleId) { Title::showPicture(*title, titleId); }

void CharShapePreviewUI::refreshLevelEffect(int effectId) {
    constexpr int inFront = 999;
    constexpr float effectScale = 1.2f;
    // The old effect goes before the id is checked, so 0 just clears it and a new id never stacks
    // a second one.
    if (DisplayObject* before = mid->getChild("leveleffect")) before->removeFromParent();
    if (effectId <= 0) return;
    Ref<EffectAnimation> effect = EffectManager::createEffectById("leveleffect", effectId);
    mid->addChild(effect, inFront);
    effect->setPosition(mid->bottomInner());
    effect->setScale(effectScale);
    effect->playAnimation(Loop::yes);
}

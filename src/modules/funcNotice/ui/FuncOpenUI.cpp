/*
 * Shows the icon of a new function over a turning halo until a tap or the end of a countdown.
 * onShow stores the caller's callback and onHide calls it, so what comes next starts whichever way
 * the window closes.
 */
#include "modules/funcNotice/ui/FuncOpenUI.h"

#include "core/managers/AudioEngineManager.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/Motions.h"
#include "core/ui/SharedEffects.h"
#include "modules/battleScene/BattleScene.h"

void FuncOpenUI::build() {
    constexpr float secondsPerTurn = 3.6f;
    // Touches on the icon and texts then count as touches on bg, which closes the window.
    bg->touchChildren = false;
    onTap(*bg, [this] { closeUI(); });
    Ref<EffectAnimation> light = createEffect(*holder, effects::halo, "iconEffect", Loop::yes);
    light->setZOrder(0);
    light->setScale(1.3f);
    rotate(*light, secondsPerTurn);
}

void FuncOpenUI::onPanelOpen() {
    constexpr Vec2 fromCorner{20, 20};
    txttip->setAnchorPoint(1, 1);
    txttip->setPosition(rightTopInner() - fromCorner);
}

void FuncOpenUI::onShow(const NewFunction& function) {
    constexpr int seconds = 5, textClosesIn = 86401;
    // The new callback is in place before the old one runs, so neither is lost or called twice. On
    // the first show the old one is empty, and calling it must do nothing.
    std::exchange(callback_, function.callback)();  // that of a function that was still shown
    showIcon(function);
    use->setString(function.use);
    audioEngineManager().playEffect(Sound::OBTAIN);
    BattleUIInterface::showFunctions(scope());
    setCountdown(*this, seconds, [this](int left) {
        if (left > 0) txttip->setString(lang(textClosesIn, left));
        else closeUI();
    });
}

void FuncOpenUI::showIcon(const NewFunction& function) {
    const BtnInfo& look = *function.btnInfoCnf;
    // The window can be filled again while open, so the previous icon goes first.
    holder->removeChildByName("imgBtn");
    auto icon = holder->add(function.isMainBtn ? Image::createWithFrame("imgBtn", look.icon)
                                               : Image::createWithFile("imgBtn", look.icon));
    icon->setAnchorPoint(0.5f, 0.5f);
    icon->setScale(1.5f);
    // In front of the halo, which has z-order 0.
    icon->setZOrder(1);
    icon->moveToCenter();
    funcName->setString(look.funcName());
}

void FuncOpenUI::onHide() {
    // A countdown left running could close the window during its next show.
    stopCountdown(*this);
    std::exchange(callback_, {})();
}

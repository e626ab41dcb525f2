/*
 * Flies the icon of a newly opened function from near the middle of the window to its button.
 * onOpenFuncNotify() lays out the buttons first, so that the target has its place, then blocks
 * touches and starts the flight. Every notification ends in land(), directly if there is no
 * visible target, otherwise after the animation; it restores touches and the buttons.
 */
#include "modules/battleScene/entries/UnlockFlight.h"

#include "core/ui/Image.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/entries/FunctionButtons.h"

static constexpr const char* flyingIcon = "imgFunc";

void UnlockFlight::build() { listen(&UnlockFlight::onOpenFuncNotify); }

void UnlockFlight::onOpenFuncNotify(const Event::OpenFuncNotify& opened) {
    using namespace engine;
    FUNCBTNDEFINE btnId = opened.btnInfoCnf.finalPosIndex;
    // The values are copied, because the flight goes on after the event's handler has returned.
    auto arrive = [this, btnId, isMainBtn = opened.isMainBtn, guideId = opened.guideId] {
        land(btnId, isMainBtn, guideId);
    };
    // An icon left from an earlier flight would otherwise share its name with the new one.
    overlay->removeChildByName(flyingIcon);
    // Only the bottom row's buttons are hidden while the skills are shown.
    if (FuncOpenDefine::rowOf(btnId) == ROW_BOTTOM)
        BattleUIInterface::switchButton(HudCorner::functions, Motion::animated);
    auto& buttons = *hudPiece<FunctionButtons>();
    buttons.initEntryPos();
    Button* target = buttons.node(btnId);
    if (!target || !target->isVisible()) return arrive();

    const char* picture = opened.btnInfoCnf.icon;
    Ref<::Image> icon =
        opened.isMainBtn ? ::Image::createWithFrame(flyingIcon, picture) : ::Image::createWithFile(flyingIcon, picture);
    overlay->addChild(icon, 100);
    icon->setAnchorPoint(0.5f, 0.5f);
    icon->setScale(1.2f);
    screen().touchEnabled = screen().touchChildren = false;
    // A main button stays hidden during the flight, so its icon isn't seen twice; the layout in
    // land() shows it again.
    target->setVisible(!opened.isMainBtn);

    // The button may still be sliding in, so each step reads its position.
    Vec2 from = overlay->centerInner() + FuncOpenDefine::IMGFUNCPOSOFFSET;
    auto approach = [icon = icon.get(), target, from](float part) {
        // Part 0 is the start, 0.5 is halfway and 1 is the middle of the button.
        icon->setPosition(from + (middleInWindow(*target) - from) * part);
    };
    approach(0);
    icon->runAction(sequence(progress(0.5f, 0, 1, approach), scaleTo(0.1f, 1.26f), scaleTo(0.1f, 1), call(arrive)));
}

void UnlockFlight::land(FUNCBTNDEFINE btnId, bool isMainBtn, int guideId) {
    overlay->removeChildByName(flyingIcon);
    screen().touchEnabled = screen().touchChildren = true;
    // Announced only after this layout, a main button is already visible and in place for whoever
    // handles FunctionLanded.
    hudPiece<FunctionButtons>()->initEntryPos();
    if (isMainBtn) eventBus().dispatch(Event::FunctionLanded{btnId, guideId});
}

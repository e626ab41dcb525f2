/*
 * Shows the worn piece, the piece to be used up and the result, asks the server for the step and
 * plays the success. What is visible follows from the step state in window_.views(), which is null
 * when there is nothing to show. askForStep makes the page busy, and celebrate ends with stop,
 * which frees it again, and a refresh of the window.
 */
#include "modules/mount/equipment/StepPage.h"

#include "config/ItemRow.h"
#include "core/base/Shader.h"
#include "core/net/Network.h"
#include "core/ui/Effects.h"
#include "core/ui/Messages.h"
#include "core/ui/SharedEffects.h"
#include "modules/item/Tips.h"
#include "modules/mount/equipment/MountEquipUI.h"

static constexpr int textNoBetterPiece = 50146006, textLineMustRise = 50146007, textLastStep = 50146008;
static constexpr int textStepNow = 50146009, textStepNext = 50146010, textComesFrom = 50146012;

void StepPage::build() {
    bind(window_, "MountEquipUI");
    addBtnEffect(*btnStepUp, effects::claimLight);
    btnStepUp->onClick = [this] { askForStep(); };
}

// Depends on the visibility that refreshEquipStepUI sets: `single` is shown only in the MAX state,
// otherwise the icon of `before` counts.
ItemGrid& StepPage::mainIcon() { return *rowOf<PieceHolder>(single->isVisible() ? *single : *before).icon; }

void StepPage::refreshEquipStepUI() {
    using enum EquipStepState;
    const LinePieceViews* views = window_.views();
    const LinePieceView* now = views ? &(*views)[MOUNT_EQUIP_CUR_ID] : nullptr;
    // Without views the state falls back to NO_MATERIAL. The `after` holder below relies on this,
    // as it reads *views in every other state.
    EquipStepState state = now ? now->stepState : NO_MATERIAL;
    BagType bagType = window_.kind().bagType;

    setVisible({single.get(), singleInfo.get()}, state == MAX);
    setVisible({before.get(), after.get(), material.get()}, state != MAX);
    setVisible({beforeInfo.get(), afterInfo.get(), getInfo.get()}, now && state != MAX);
    rtTipsInfo->setVisible(now && state != CAN_UP);
    btnStepUp->setVisible(state == CAN_UP);
    materialIcon->setVisible(state != NO_MATERIAL);
    rowOf<PieceHolder>(*before).show(now ? &now->unit : nullptr, bagType);
    rowOf<PieceHolder>(*after).show(state == NO_MATERIAL ? nullptr : &(*views)[MOUNT_EQUIP_NEXT_ID].unit, bagType);
    if (!now) return;

    rowOf<PieceHolder>(*single).show(&now->unit, bagType);
    getInfo->setString(richLang(textComesFrom, waysOf(*now->cfg)));
    // The text for NEXT_UP names the material's step, so that state must come with a material.
    rtTipsInfo->setString(state == NEXT_UP ? richLang(textLineMustRise, lang(window_.kind().name), now->material->step)
                                           : richLang(state == MAX ? textLastStep : textNoBetterPiece));
    if (now->material) {
        materialIcon->show(*now->material);
        // The cell is reused, so the gray shader has to be taken off again in the other states.
        if (state == NEXT_UP) materialIcon->shader(Shader::SHADER_TYPE_GRAY);
        else materialIcon->shader();
    }
    refreshPanels();
}

void StepPage::refreshPanels() {
    if (!window_.views()) return;
    const LinePieceView &now = (*window_.views())[MOUNT_EQUIP_CUR_ID], &next = (*window_.views())[MOUNT_EQUIP_NEXT_ID];
    BagType bagType = window_.kind().bagType;
    for (Control* panel : {singleInfo.get(), beforeInfo.get()}) {
        rowOf<PieceInfo>(*panel).show(lang(textStepNow, now.unit.step), now, bagType);
    }
    PieceInfo& ahead = rowOf<PieceInfo>(*afterInfo);
    // Without material the next step isn't known, so the heading gets a question mark and the
    // values stay unknown.
    if (now.stepState == EquipStepState::NO_MATERIAL) ahead.showUnknown(lang(textStepNext, "?"), next);
    else ahead.show(lang(textStepNext, next.unit.step), next, bagType, &now.unit);
}

void StepPage::askForStep() {
    const LinePieceView& now = (*window_.views())[MOUNT_EQUIP_CUR_ID];
    if (isBusy_ || !now.material) return;
    // A send that fails leaves isBusy_ false, so the player can press again. After a successful
    // one, further presses are ignored until stop.
    isBusy_ = network().sendMsg(CS_MOUNT_EQUIP_STEP{window_.kind().bagType, now.unit.itemId, now.material->itemId});
}

// ---- success: both pieces disappear in a light, and the new one appears

void StepPage::celebrate() {
    // The new piece appears after 0.7 seconds, and the page is redrawn 0.5 seconds later.
    // fadeSeconds has to be at least as long as the one in showNewStep, or stop would cut the
    // fades short.
    constexpr float lightSeconds = 0.7f, fadeSeconds = 0.5f;
    using namespace engine;
    isBusy_ = true;
    ItemGrid &old = *rowOf<PieceHolder>(*before).icon, &coming = *rowOf<PieceHolder>(*after).icon;
    for (ItemGrid* cell : {materialIcon.get(), &old, &coming}) createAutoreleaseEffect(*cell, effects::usedUp);
    materialIcon->setIconVisible(false);
    old.setIconVisible(false);
    btnStepUp->setVisible(false);
    // An earlier sequence must not go on, as its stop would end this animation halfway.
    root->stopAllActions();
    root->runAction(sequence(delay(lightSeconds), call([this] { showNewStep(); }), delay(fadeSeconds), call([this] {
        stop();
        window_.refreshUI();
    })));
}

void StepPage::showNewStep() {
    constexpr float fadeSeconds = 0.5f;
    createAutoreleaseEffect(*material, effects::improved, "success");
    artWordScaleInEffect(*material, "stepUp");
    if (!window_.views()) return;
    PieceHolder& worn = rowOf<PieceHolder>(*before);
    // The cell of the old piece takes the new one and fades in while the other two fade out, so
    // the result appears in the place of the worn piece.
    worn.show(&(*window_.views())[MOUNT_EQUIP_NEXT_ID].unit, window_.kind().bagType);
    worn.icon->setOpacity(0);
    worn.icon->runAction(engine::fadeIn(fadeSeconds));
    materialIcon->runAction(engine::fadeOut(fadeSeconds));
    rowOf<PieceHolder>(*after).icon->runAction(engine::fadeOut(fadeSeconds));
}

// Can be called in the middle of the animation. The fades leave cells at opacity 0, and as the
// cells are used again, each one has to be made opaque here.
void StepPage::stop() {
    isBusy_ = false;
    root->stopAllActions();
    for (ItemGrid* cell :
         {materialIcon.get(), rowOf<PieceHolder>(*before).icon.get(), rowOf<PieceHolder>(*after).icon.get()}) {
        cell->stopAllActions();
        cell->setCascadeOpacityEnabled(true);
        cell->setOpacity(255);
    }
}

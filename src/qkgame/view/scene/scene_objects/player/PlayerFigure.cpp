/*
 * Builds a player's figure out of parts on his render object and keeps it in step with his record.
 * createPlayerParts() puts the parts on, destroyPlayerParts() takes them off for a masked player,
 * and the change handlers replace single parts in between. New parts know nothing of the current
 * pose or mount height, so the handlers go on to triggerStateCreateRo() or refreshMountState().
 * The mount states in turn raise the parts through updateRenderPartPositionByMount(). The touch
 * area is measured again once the body's pictures are loaded.
 */
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/view/render/ModelResManager.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/render/parts/BuffRo.h"
#include "qkgame/view/render/parts/EffectParts.h"
#include "qkgame/view/render/parts/ModelParts.h"
#include "qkgame/view/scene/scene_objects/FigureParts.h"
#include "qkgame/view/scene/scene_objects/PlayerSo.h"

using RenderObjectConsts::Parts;

namespace {

// A mounted player's shadow, which stays on the ground. On foot, ShadowBodyRo is shown instead.
struct MountShadowRo : ShadowRo {
    void setHeight(float) override {}
};

}

// ---- building

void PlayerSo::createPlayerParts() {
    // The body has to be on ro_ before getBodyOffset() asks ro_ for the offset that the shadow
    // body, weapon and knife light share.
    createBodyRenderObject();
    Vec2 offset = getBodyOffset();

    ro_->createParts<MountShadowRo>(Parts::Shadow);
    auto& shadow = ro_->createParts<ShadowBodyRo>(Parts::ShadowBody, getVo().getShadowBodyModelID());
    shadow.setOffset(offset);
    shadow.setReservedForRemove(true);

    createMountRenderObjects();
    createWingRenderObject();
    createWeaponRenderObject(offset);
    createBuffRenderObject();

    auto& knifeLight = ro_->createFrontParts<KnifeLightRo>(Parts::KnifeLight, getVo().getSex());
    knifeLight.setOffset(offset);
    knifeLight.setKnifeLightScale(getVo().getArmsKnifeLightScale());

    createPetRenderObject();
    createExtKungRenderObject();
}

// Leaves only a round shadow under the name plate, and the escorted lady.
void PlayerSo::destroyPlayerParts() {
    // This list has to name what createPlayerParts() puts on, and the swimming body too. A part
    // left out would stay visible on a masked player.
    for (Parts part :
         {Parts::Body, Parts::SwimBody, Parts::ShadowBody, Parts::HorseBack, Parts::HorseFront, Parts::HorseStand,
          Parts::HorseStandFront, Parts::Wing, Parts::Weapon, Parts::Buff, Parts::KnifeLight})
        ro_->removeParts(part);
    // Takes the place of MountShadowRo under the same key. createPlayerParts() later swaps it
    // back.
    ro_->createParts<ShadowRo>(Parts::Shadow);
    destroyExtKungRenderObject();
    destroyPetRenderObject();
}

Vec2 PlayerSo::getBodyOffset() const { return FigureParts::getBodyOffset(*ro_); }

void PlayerSo::createBodyRenderObject() {
    // A changed model wins over the dress: with changed id 900 and body id 500 the body is 900,
    // with changed id 0 it is 500.
    int changed = getVo().getChangedModelId();
    BodyRo& body = FigureParts::putBody(*ro_, changed ? changed : getVo().getBodyModelId());
    body.setReservedForRemove(true);
    // A default box serves until the pictures arrive. The callback is set for both standing
    // actions because updateCheckRect() measures RideStand on a ridden mount and Stand otherwise.
    ro_->setCheckRect(FigureParts::defaultBox(getBodyOffset()));
    for (StateConsts::ModelAction standing : {StateConsts::Actions::Stand, StateConsts::Actions::RideStand})
        body.addLoadedCallback([this] { updateCheckRect(); }, standing);
}

// Runs again from onDownloadRideComplete(), so it has to cope with mount parts that are already
// there.
void PlayerSo::createMountRenderObjects() {
    const PlayerVo& record = getVo();
    Call<void()> onDownload = [this] { onDownloadRideComplete(); };
    FigureParts::putSaddledMount(*ro_, record.getRideModelId(), onDownload);
    FigureParts::StandingMount standing{record.getRideStandModelId(), record.getReplaceStandModelId(),
                                        record.getRideModelId()};
    FigureParts::putStandingMount(*ro_, standing, onDownload);
}

// A changed model has no wings, so existing ones are removed. For hidden wings returning is
// enough, since showOrHideFigure() has already removed the part.
void PlayerSo::createWingRenderObject() {
    if (getVo().getChangedModelId()) return ro_->removeParts(Parts::Wing);
    if (getVo().getIsHideWing()) return;
    FigureParts::putWing(*ro_, getVo().getWingModelId(), getBodyOffset(), [this] { onDownloadWornComplete(); });
}

// Hiding a weapon doesn't leave the hand empty as with wings: the default model is shown in its
// place.
void PlayerSo::createWeaponRenderObject(Vec2 offset) {
    if (getVo().getChangedModelId()) return ro_->removeParts(Parts::Weapon);
    int model = getVo().getIsHideWeapon() ? getVo().getArmsDefaultModelId() : getVo().getArmsModelId();
    FigureParts::putWeapon(*ro_, model, offset, [this] { onDownloadWornComplete(); });
}

// ---- changes

bool PlayerSo::showsFigureChanges() const { return !isFigureMasked() && !MapTypeUtil::isInIgnoreModelChange(getVo()); }

void PlayerSo::onDressIDChange() {
    if (!ro_ || !showsFigureChanges()) return;
    createBodyRenderObject();
    triggerStateCreateRo();
}

// Unlike the handlers that ask showsFigureChanges(), this one isn't held back by
// isInIgnoreModelChange(); only a masked or undrawn player is skipped. The body goes first, as the
// weapon needs its offset.
void PlayerSo::onFigureChange() {
    if (!ro_ || isShieldPlayer_) return;
    createBodyRenderObject();
    createWingRenderObject();
    createWeaponRenderObject(getBodyOffset());
    triggerStateCreateRo();
}

void PlayerSo::onWingChange() {
    if (!ro_ || !showsFigureChanges()) return;
    createWingRenderObject();
    triggerStateCreateRo();
}

void PlayerSo::onArmsChange() {
    if (!ro_ || !showsFigureChanges()) return;
    if (!getVo().getIsHideWeapon()) {
        createWeaponRenderObject(getBodyOffset() + ModelResManager::getOffset(getVo().getArmsModelId()));
        triggerStateCreateRo();
    }
    // The scale follows the new arms even while the weapon itself is hidden.
    if (auto* knifeLight = ro_->getParts<KnifeLightRo>(Parts::KnifeLight))
        knifeLight->setKnifeLightScale(getVo().getArmsKnifeLightScale());
}

// Mount states also run for a player who isn't drawn, so only the parts depend on ro_. If the
// change of state is refused, the current state is entered again to put the new mount parts in
// position.
void PlayerSo::onRideChange() {
    if (!showsFigureChanges()) return;
    if (ro_) createMountRenderObjects();
    if (isAttackState()) doForceIdle();
    if (!changeMountState(getRecordedMountState())) refreshMountState();
}

// The downloaded mount has its own offsets, and may need other parts.
void PlayerSo::onDownloadRideComplete() {
    createMountRenderObjects();
    refreshMountState();
}

// The wings or weapon stay as they are; entering the mount state again is enough to place them.
// After a mount download the parts are rebuilt as well.
void PlayerSo::onDownloadWornComplete() { refreshMountState(); }

// The choice is written to the record first, because the functions called afterwards read it from
// there.
void PlayerSo::showOrHideFigure(FigureLine line, bool hide) {
    switch (line) {
    case FigureLine::pet: getVo().setIsHidePet(hide); return refreshCompanionsVisible();
    case FigureLine::extKung: getVo().setIsHideExtKung(hide); return refreshCompanionsVisible();
    case FigureLine::wing:
        getVo().setIsHideWing(hide);
        if (ro_ && hide) ro_->removeParts(Parts::Wing);
        // Goes through onWingChange() so that a masked player doesn't get his wings back.
        if (!hide) onWingChange();
        return;
    case FigureLine::weapon:
        getVo().setIsHideWeapon(hide);
        // Only a weapon already on the figure is replaced, at its old offset. A masked player has
        // none, so this can't give him one.
        if (BaseRo* weapon = ro_ ? ro_->getParts(Parts::Weapon) : nullptr) {
            createWeaponRenderObject(weapon->getOffset());
            triggerStateCreateRo();
        }
        return;
    }
}

// Called at death and again from triggerStateCreateRo(), since parts put on a dead player later
// would otherwise be visible. In a swimming area nothing is hidden.
void PlayerSo::refreshDiedPartsVisible() {
    if (!ro_ || !isDiedState() || keepsPartsInDeath() || getIsInSwimArea()) return;
    for (Parts part : RenderObjectConsts::DiedHideParts) ro_->setPartVisible(part, false);
    refreshCompanionsVisible();
}

// ---- heights

void PlayerSo::updateRenderPartPositionByMount(float height, const Lifts& lifts) {
    if (!ro_) return;
    // A part gets the mount's height plus its own lift: height 60 with a wing lift of -5 gives 55.
    FigureParts::lift(*ro_, Parts::Body, height + lifts.body);
    FigureParts::lift(*ro_, Parts::KnifeLight, height + lifts.body);
    FigureParts::lift(*ro_, Parts::Wing, height + lifts.wing);
    FigureParts::lift(*ro_, Parts::Weapon, height + lifts.weapon);
    // In the water onEnterSwim() has set the title's position, which the mount must not overwrite.
    if (!isEnterSwim_) FigureParts::lift(*ro_, Parts::Title, height + lifts.title);
    FigureParts::lift(*ro_, Parts::Romo, height + lifts.title);
    FigureParts::lift(*ro_, Parts::Buff, height + lifts.buff);
    if (auto* aura = ro_->getParts<NeikungRo>(Parts::Neikung)) aura->setMountOffset(height + lifts.wing);
    // The effects are arranged again only after the Buff part has its new height.
    if (auto* buffs = ro_->getParts<BuffRo>(Parts::Buff)) buffs->rePosAllEffect();
}

void PlayerSo::updateWingPostionByJumpState() {
    if (!ro_ || !getIsRideUp()) return;
    // The extra wing offset is left out during a jump. With a mount height of 50 and an offset of
    // 8, the wings are at 58 normally and at 50 while jumping.
    FigureParts::lift(*ro_, Parts::Wing,
                      getVo().getRideUpHeight() + (isJumpClassfyState() ? 0 : StateConsts::WingOffsetY_RideUp));
}

// dy is added to the present position, so calls add up: 5 and then -5 brings the title back. Out
// of the water the mount's lift places the title instead.
void PlayerSo::updateTitlePositionByJumpState(float dy) {
    BaseRo* title = ro_ ? ro_->getParts(Parts::Title) : nullptr;
    if (title && isEnterSwim_) title->setPosition({0, title->getPosition().y + dy});
}

// ---- the area for touches

void PlayerSo::updateCheckRect() {
    constexpr float mountWidth = 40;
    BodyRo* body = ro_ ? ro_->getParts<BodyRo>(Parts::Body) : nullptr;
    // Without a body, as on a masked player, the last rectangle stays in force.
    if (!body) return;

    const FrameRow* model = ModelResManager::getResFrameConfig(body->getModelId());
    Rect box;
    if (model && model->boundingbox) {
        // The configured box is relative to the body, so the body's position is added.
        box = *model->boundingbox;
        box.x += body->getPosition().x;
        box.y += body->getPosition().y;
    } else {
        box = FigureParts::boxOfAction(*body,
                                       getIsRideUp() ? StateConsts::Actions::RideStand : StateConsts::Actions::Stand);
    }
    // A mount widens the box evenly on both sides: x -30 and width 60 become x -50 and width 100.
    // The standing height is added to the box's height, and y stays.
    float wider = getIsRideDown() ? 0 : mountWidth;
    ro_->setCheckRect({box.x - wider / 2, box.y, box.width + wider, box.height + getMountStandHeight()});
}

Rect PlayerSo::getLocalBoundingBox() const { return ro_ ? ro_->getCheckRect() : ActorSo::getLocalBoundingBox(); }

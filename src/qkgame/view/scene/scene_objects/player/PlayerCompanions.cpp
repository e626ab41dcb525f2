// A player's companions exist while he is drawn.

#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/scene_objects/PlayerSo.h"
#include "qkgame/view/scene/scene_objects/companions/BeautySo.h"
#include "qkgame/view/scene/scene_objects/companions/ExtKungSo.h"
#include "qkgame/view/scene/scene_objects/companions/PetSo.h"

PetSo* PlayerSo::getPetSo() const { return petSo_.get(); }

BeautySo* PlayerSo::getBeautySo() const { return beautySo_.get(); }

ExtKungSo* PlayerSo::getExtKungSo() const { return extKungSo_.get(); }

bool PlayerSo::getIsConvoying() const { return getVo().getConvoyLevel() > 0; }

void PlayerSo::updateCompanions(double seconds) {
    // The local Ref keeps the pet alive through both calls, even if one of them leads to petSo_
    // being emptied.
    if (Ref<PetSo> pet = petSo_) {
        pet->update(seconds);
        pet->checkFollowToPlayer(*this, seconds);
    }
    if (Ref<BeautySo> beauty = beautySo_) {
        beauty->update(seconds);
        beauty->checkFollowToPlayer(*this);
    }
    if (Ref<ExtKungSo> extKung = extKungSo_) extKung->update(seconds);
}

// Companions of a dead player are hidden, not destroyed, so doRelive() can simply show them again.
// The beauty isn't touched here and stays as she is.
void PlayerSo::refreshCompanionsVisible() {
    bool areThere = !isDiedState() || keepsPartsInDeath();
    if (petSo_) petSo_->setVisible(areThere && getVo().isPetShown());
    if (extKungSo_) extKungSo_->setVisible(areThere && getVo().isExtKungShown());
}

// The member is empty before destroy() runs, so code reached from there already finds no
// companion, and a second call does nothing.
template <class So> static void destroyCompanion(Ref<So>& companion) {
    if (Ref<So> leaving = std::exchange(companion, nullptr)) leaving->destroy();
}

// Needs ro_, whose parent layer the pet shares. The ticket is asked for last, so a pet refused for
// another reason takes none.
void PlayerSo::createPetRenderObject() {
    if (petSo_ || !getVo().getPet() || isDiedState() || MapTypeUtil::isInNoShowExtPetMap()) return;
    if (!takeTicket(petTicket_, drawLimits().CUR_PET_NUM, drawLimits().MAX_PET_NUM)) return;
    petSo_ = createSo<PetSo>(getVo().getPet(), isMainPlayerType());
    petSo_->keepNear(getPosition());
    petSo_->createRenderObject(*ro_->getParent());
    refreshCompanionsVisible();
}

void PlayerSo::destroyPetRenderObject() {
    destroyCompanion(petSo_);
    petTicket_ = {};
}

void PlayerSo::onPetNameChange() {
    if (petSo_) petSo_->onNameChange();
}

// If no pet is drawn yet, a new body is another chance to create one, unless the player is masked.
void PlayerSo::onPetBodyChange() {
    if (petSo_) petSo_->onBodyChange();
    else if (ro_ && !isShieldPlayer_) createPetRenderObject();
}

void PlayerSo::onPetWeaponChange() {
    if (petSo_) petSo_->onWeaponChange();
}

void PlayerSo::createExtKungRenderObject() {
    if (extKungSo_ || !getVo().getExtKungVo() || isDiedState() || MapTypeUtil::isInNoShowExtPetMap()) return;
    if (!takeTicket(extKungTicket_, drawLimits().CUR_EXTKUNG_NUM, drawLimits().MAX_EXTKUNG_NUM)) return;
    extKungSo_ = createSo<ExtKungSo>(*getVo().getExtKungVo(), *this);
    extKungSo_->createRenderObject(sceneView()->frontEffectLayer());
    refreshCompanionsVisible();
}

void PlayerSo::destroyExtKungRenderObject() {
    destroyCompanion(extKungSo_);
    extKungTicket_ = {};
}

// The old one has to go first, because createExtKungRenderObject() returns at once while
// extKungSo_ is set. For a dead player nothing new is created until doRelive().
void PlayerSo::onExtKungChange() {
    if (!ro_ || isShieldPlayer_) return;
    destroyExtKungRenderObject();
    createExtKungRenderObject();
}

// A change replaces the beauty: level 2 to 3 destroys and creates, level 3 to 0 only destroys. No
// ticket is taken and isShieldPlayer_ isn't asked, so a masked player keeps her.
void PlayerSo::onConvoyLevelChange() {
    destroyBeautyRenderObject();
    if (!ro_ || !getIsConvoying()) return;
    beautySo_ = createSo<BeautySo>(getVo());
    beautySo_->createRenderObject(*ro_->getParent());
}

void PlayerSo::destroyBeautyRenderObject() { destroyCompanion(beautySo_); }

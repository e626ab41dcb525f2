/*
 * Dresses a pet from its record and links it to its master at the start.
 */
#include "qkgame/earlier/actors/Pet.h"

#include "qkgame/view/render/ModelResManager.h"

namespace earlier {

Pet::Pet(Ref<PetVo> vo, Role* master) : Role(BattleDefine::OBJ_TYPE_PET, std::move(vo)), master_(master) {}

void Pet::init() {
    // This creates the figure that the lines below use, so it comes first.
    Role::init();
    if (master_) master_->setPet(this);
    figure().ride = BattleDefine::ROLE_RIDE_STATE_STAND;
    updateAnimation();
    playStand();
    if (master_ && master_->getIsChangingFigure()) setVisible(false);
}

void Pet::updateAnimation() {
    const PetVo& record = getVo();
    int ownStand = record.getPetRideStandModelId();
    figure().wear(Figure::body, record.getPetBodyModelId());
    if (ModelRo* body = figure().get(Figure::body)) figure().setFeet(ModelResManager::getOffset(body->getModelId()));
    figure().wear(Figure::weapon, record.getPetWeaponModelId());
    // The pet's own stand model wins, and 0 means that the replacement from the record is worn.
    figure().wear(Figure::horseStand, ownStand ? ownStand : record.getReplaceStandModelId());
}

}

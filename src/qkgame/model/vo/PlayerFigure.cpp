/*
 * Decides how a player looks and keeps his companions. The setters store the figure they are
 * given, and the getters of worn figures swap in a plain one at the moment of reading, without
 * touching data_. Ext kung and romo are rebuilt from data_ when their figure changes, while the
 * pet is a record of its own that takes changes directly.
 */
#include "config/CompanionRow.h"
#include "core/Config.h"
#include "core/managers/Statistics.h"
#include "protocol/LoginProtocol.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/model/vo/PlayerVo.h"

// The looks of other players while memory is low. `firstFigure` is also part of the tower battle's uniform.
static constexpr int firstFigure = 10001, plainArms = 1, plainNeikung = 36700;
static constexpr int uniformManDress = 21010005, uniformWomanDress = 21010014;

// Overwrites the stored figures and sends no event. Even a player whose wing or ride was 0 gets
// one. getSex() reads data_, so data_ must be filled before this call.
void PlayerVo::wearUniform() {
    data_.ride = data_.wing = data_.arms = firstFigure;
    data_.dressId = getSex() == SEX_MAN ? uniformManDress : uniformWomanDress;
}

bool PlayerVo::isUseLowMemoryRes() const { return !isMainPlayer() && statistics().isExceedMemoryLimit(); }

int PlayerVo::getDressId() const { return shown(data_.dressId, FigureLookup::plainDressOf(getSex())); }
// shown() leaves 0 alone, so low memory gives nobody a ride or wings that he lacks: 10007 turns
// into 10001, but 0 stays 0.
int PlayerVo::getRide() const { return shown(data_.ride, firstFigure); }
int PlayerVo::getWing() const { return shown(data_.wing, firstFigure); }
int PlayerVo::getArms() const { return shown(data_.arms, plainArms); }
int PlayerVo::getNeikungFigure() const { return shown(data_.neikungFigure, plainNeikung); }
int PlayerVo::getExtKung() const { return shown(data_.extKung, firstFigure); }

// This starts from the ride as shown, so under low memory the stand model belongs to the plain
// ride too.
int PlayerVo::getReplaceStandModelId() const { return config().IsExt ? FigureLookup::drawnStandModelOf(getRide()) : 0; }

// Where model changes are ignored, the new figure is dropped, not stored for later, and no event
// goes out. The setters of ride, wing and arms follow the same rule.
void PlayerVo::setDressId(int figure) {
    if (!MapTypeUtil::isInIgnoreModelChange(*this)) change<ObjectConsts::Events::DressIDChange>(data_.dressId, figure);
}

void PlayerVo::setRide(int figure) {
    if (!MapTypeUtil::isInIgnoreModelChange(*this)) change<ObjectConsts::Events::RideChange>(data_.ride, figure);
}

void PlayerVo::setWing(int figure) {
    if (!MapTypeUtil::isInIgnoreModelChange(*this)) change<ObjectConsts::Events::WingChange>(data_.wing, figure);
}

void PlayerVo::setArms(int figure) {
    if (!MapTypeUtil::isInIgnoreModelChange(*this)) change<ObjectConsts::Events::ArmsChange>(data_.arms, figure);
}

// The record's own event needs a changed value; the main player's event on the bus goes out with
// each call.
void PlayerVo::setFigrueId(int figure) {
    change<ObjectConsts::Events::FigureChange>(data_.figrueId, figure);
    if (isMainPlayer()) eventBus().dispatch(Event::PlayerChangingFigure{figure});
}

int PlayerVo::getChangedModelId() const {
    const TransformationRow* other = conf::figure_cfg().find(data_.figrueId);
    return other ? other->model : 0;
}

void PlayerVo::initExtKungData() {
    extKungVo_.reset();
    // The stored figure decides whether there is a companion, and the shown one how it looks. That
    // choice is made here and lasts until the next rebuild, even if the memory state changes
    // meanwhile.
    if (data_.extKung != 0) extKungVo_.emplace(getExtKung());
}

// change() would send the event as soon as the value is stored. Here the companion has to be
// rebuilt first, so that listeners get the new one from getExtKungVo().
void PlayerVo::setExtKung(int figure) {
    if (figure == data_.extKung) return;
    data_.extKung = figure;
    initExtKungData();
    dispatch(ObjectConsts::Events::ExtKungChange{});
}

void PlayerVo::initRomoData() {
    romo_.reset();
    if (data_.romoFigure != 0) romo_.emplace(data_.romoFigure);
}

void PlayerVo::setRomoFigure(int figure) {
    if (figure == data_.romoFigure) return;
    // The event on the bus carries both figures, so the old one is saved before it is overwritten.
    int before = std::exchange(data_.romoFigure, figure);
    initRomoData();
    dispatch(ObjectConsts::Events::RomoFigureChange{});
    if (isMainPlayer()) eventBus().dispatch(Event::PlayerDataChanged_SwordModel{before, figure});
}

// Takes its own copy of the data, because the plain figures are written into it. An armour of 0
// means no pet, whatever the other pet fields say.
void PlayerVo::initPetData(SeenPlayer data) {
    // pet_ is emptied before destroy() sends its event, so a listener that asks for the pet
    // already gets null.
    if (pet_) std::exchange(pet_, nullptr)->destroy();
    if (data.petArmour == 0) return;
    data.petArmour = shown(data.petArmour, firstFigure);
    data.petArms = shown(data.petArms, firstFigure);
    pet_ = createVo<PetVo>(data);
}

void PlayerVo::updatePetPosData(Vec2 owner) {
    if (pet_) pet_->updatePosData(owner);
}

bool PlayerVo::isPetShown() const { return !isHidePet_ && !MapTypeUtil::isInNoShowExtPetMap(); }
bool PlayerVo::isExtKungShown() const { return !isHideExtKung_ && !MapTypeUtil::isInNoShowExtPetMap(); }

void PlayerVo::setPetArmour(int figure) {
    if (pet_ && pet_->getPetBody() == figure) return;
    if (pet_) {
        pet_->setPetBody(figure);
    } else {
        // Position and speed come from the live fields, as those in data_ may be outdated. Fields
        // not named here keep SeenPlayer's defaults; arms, ride and name have setters of their
        // own.
        MapPoint at = MapPoint::of(getPosition());
        initPetData({.playerId = data_.playerId,
                     .playerName = data_.playerName,
                     .actor = {.posX = at.posX, .posY = at.posY, .speed = int(speed_), .moveRate = int(moveRate_)},
                     .petArmour = figure});
    }
    dispatch(ObjectConsts::Events::PetBodyChange{});
}

// Without a pet the update is lost, not kept for a later one, so the armour, which creates the
// pet, has to come first. The same holds for its ride and name.
void PlayerVo::setPetArms(int figure) {
    if (!pet_ || pet_->getPetWeapon() == figure) return;
    pet_->setPetWeapon(figure);
    dispatch(ObjectConsts::Events::PetWeaponChange{});
}

void PlayerVo::setPetRide(int figure) {
    if (!pet_ || pet_->getPetRide() == figure) return;
    pet_->setPetRide(figure);
    dispatch(ObjectConsts::Events::PetRideChange{});
}

void PlayerVo::setPetName(const std::string& name) {
    if (!pet_ || pet_->getPetName() == name) return;
    pet_->setPetName(name);
    dispatch(ObjectConsts::Events::PetNameChange{});
}

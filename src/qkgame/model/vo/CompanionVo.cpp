/*
 * Builds companions' records from their owner's data and the config tables. The pet and the
 * escorted lady start with the owner's position and speed and are then moved aside by FollowerVo,
 * whereas the magic weapon and the sword spirit only look up rows by figure. Some records keep
 * pointers to table rows, so those rows must outlive them.
 */
#include "qkgame/model/vo/CompanionVo.h"

#include "config/SkillRow.h"
#include "core/Config.h"
#include "core/utils/Common.h"
#include "qkgame/WorldNeeds.h"

static constexpr int textPet = 12106;  // shown for a pet without a name
static constexpr int cloudModel = 1480;
static constexpr int swordSpiritModelOffset = 50;

FollowerVo::FollowerVo(ActorId owner, const SeenActor& data) : ownId_(owner) {
    // This puts the companion exactly where its owner stands; the next call reads that position
    // back and shifts it.
    initByData(data);
    updatePosData(getPosition());
}

void FollowerVo::updatePosData(Vec2 owner) {
    // The offset is added to the owner's position, not to the companion's own, so repeated calls
    // don't add up.
    setPosition(owner + Vec2{BattleConsts::PET_FOLLOW_STOP_DISTANCE, BattleConsts::PET_FOLLOW_STOP_DISTANCE});
}

static std::string fullPetName(const std::string& petName, const std::string& ownerName) {
    return (petName.empty() ? lang(textPet) : petName) + "(" + Common::stripServerName(ownerName) + ")";
}

PetVo::PetVo(const SeenPlayer& owner)
    : FollowerVo(actorId(owner.playerId), owner.actor), name_(fullPetName(owner.petName, owner.playerName)),
      body_(owner.petArmour), weapon_(owner.petArms), ride_(owner.lingQi) {}

int PetVo::getPetRideStandModelId() const {
    const FigureRow* mount = FigureLookup::row("mount_model", ride_);
    // The cloud is only for a pet without a mount row. A mount whose row names no stand model
    // gives 0.
    return mount ? mount->stand_id.value_or(0) : cloudModel;
}

int PetVo::getReplaceStandModelId() const {
    constexpr bool byStandModel = true;
    return config().IsExt ? FigureLookup::drawnStandModelOf(ride_, byStandModel) : 0;
}

int PetVo::getPetSkillId() const {
    const StepRow* step = conf::steps("pet_armour_data").find(worldNeeds().petStep());
    return step && !step->skill.empty() ? step->skill.front() : 0;
}

int PetVo::getPetSkillDis(int skillId) const {
    const SkillRow* skill = conf::skill().find(skillId);
    return skill ? skill->dis : 0;
}

static SeenActor placeAndSpeedOf(const ActorVo& actor) {
    MapPoint at = MapPoint::of(actor.getPosition());
    // Clamping comes first because converting a float that int can't hold is undefined. Fractions
    // are cut off: 250.7 becomes 250, and -3 becomes 0.
    auto whole = [](float value) { return int(std::clamp(value, 0.0f, 1e6f)); };
    return {.posX = at.posX, .posY = at.posY, .speed = whole(actor.getSpeed()), .moveRate = whole(actor.getMoveRate())};
}

BeautyVo::BeautyVo(const ActorVo& owner, int convoyLevel, int ride)
    : FollowerVo(owner.getObjId(), placeAndSpeedOf(owner)), row_(conf::convoy_rand_award().find(convoyLevel)),
      ride_(ride) {}

ExtKungVo::ExtKungVo(int figure) : model_(FigureLookup::row("extkung_model", figure)) {
    for (const StepRow& step : conf::steps("extkung_data").rows()) {
        // The loop doesn't stop at a match, so the last step with this figure counts.
        if (step.figure == figure) data_ = &step;
    }
}

// Figure 3 gives model 53. The sum is made in 64 bits so that a large figure can't overflow during
// the addition.
RomoVo::RomoVo(int figure) : modelId_(int(std::int64_t(figure) + swordSpiritModelOffset)) {
    for (const SwordSpiritRow& row : conf::jianchi_model().rows()) {
        if (row.res_id == modelId_) row_ = &row;
    }
}

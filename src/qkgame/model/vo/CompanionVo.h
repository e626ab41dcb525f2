#pragma once
// The records of a player's companions: his pet, the lady he escorts, his magic weapon and his sword spirit.

#include "config/CompanionRow.h"
#include "qkgame/model/vo/ActorVo.h"
#include "qkgame/model/vo/FigureLookup.h"

// A companion that walks behind its owner, and appears a little beside him.
class FollowerVo : public ActorVo {
public:
    ActorId getOwnId() const { return ownId_; }  // the owner's id
    void updatePosData(Vec2 owner);

protected:
    FollowerVo(ActorId owner, const SeenActor& data);

private:
    ActorId ownId_;
};

class PetVo : public FollowerVo {
public:
    static constexpr ObjectType kind = ObjectType::Pet;
    explicit PetVo(const SeenPlayer& owner);

    std::string getName() const override { return name_; }
    const std::string& getPetName() const { return name_; }  // with its owner's name in brackets
    void setPetName(std::string name) { name_ = std::move(name); }

    int getPetBody() const { return body_; }
    void setPetBody(int figure) { body_ = figure; }
    int getPetBodyModelId() const { return FigureLookup::modelOf("pet_armour_model", body_); }

    int getPetWeapon() const { return weapon_; }
    void setPetWeapon(int figure) { weapon_ = figure; }
    int getPetWeaponModelId() const { return FigureLookup::modelOf("pet_arms_model", weapon_); }

    int getPetRide() const { return ride_; }
    void setPetRide(int figure) { change<ObjectConsts::Events::PetRideChange>(ride_, figure); }
    int getPetRideModelId() const { return FigureLookup::modelOf("mount_model", ride_); }
    int getPetRideStandModelId() const;  // a cloud if the pet has no mount
    int getReplaceStandModelId() const;  // drawn while the mount's extension pack is missing

    int getPetSkillId() const;              // the skill of the main player's pet, whoever owns this one; 0: none
    int getPetSkillDis(int skillId) const;  // the skill's range in cells

private:
    std::string name_;
    int body_, weapon_, ride_;
};

class BeautyVo : public FollowerVo {
public:
    static constexpr ObjectType kind = ObjectType::Others;
    BeautyVo(const ActorVo& owner, int convoyLevel, int ride);

    std::string getName() const override { return getBeautyName(); }
    std::string getBeautyName() const { return row_ ? row_->name : ""; }
    std::string getBeautyNameImg() const { return row_ ? row_->name_img : ""; }
    int getBeautyBodyModelId() const { return row_ ? row_->model : 0; }

    int getRideStandModelId() const { return FigureLookup::standModelOf(ride_); }
    int getReplaceStandModelId() const { return FigureLookup::drawnStandModelOf(ride_); }

private:
    const BeautyRow* row_;
    int ride_;
};

// The magic weapon, which circles its owner and uses a skill of its own. Without one, all answers are 0.
class ExtKungVo {
public:
    explicit ExtKungVo(int figure);

    int getModelID() const { return model_ ? model_->res_id : 0; }
    float getModelHeight() const { return model_ ? model_->high.value_or(0) : 0; }
    int getSkillID() const { return data_ && !data_->skill.empty() ? data_->skill.front() : 0; }

private:
    const StepRow* data_ = nullptr;
    const FigureRow* model_;
};

// The sword spirit.
class RomoVo {
public:
    explicit RomoVo(int figure);

    const SwordSpiritRow* getConfig() const { return row_; }
    int getModelID() const { return modelId_; }
    // Seconds between two plays of its animation.
    float getCycleTime() const { return row_ ? float(row_->intercycle) / 1000 : 0; }

private:
    int modelId_;
    const SwordSpiritRow* row_ = nullptr;
};

#pragma once
// A pet: its body and weapon, on a mount or a cloud.

#include "qkgame/earlier/actors/Role.h"
#include "qkgame/model/vo/CompanionVo.h"

namespace earlier {

class Pet : public Role {
public:
    Pet(Ref<PetVo> vo, Role* master);
    std::string_view uiType() const override { return "Pet"; }
    PetVo& getVo() const { return static_cast<PetVo&>(Role::getVo()); }
    Role* getMaster() const override { return master_.get(); }

    void updateAnimation();  // call it after the pet's record has changed

protected:
    void init() override;

private:
    WeakRef<Role> master_;
};

}

#pragma once

#include "protocol/ArenaProtocol.h"
#include "qkgame/earlier/actors/Pet.h"

// The pet repeats its skill while it has a target.
class ArenaPet : public earlier::Pet {
public:
    ArenaPet(const ArenaFighter& master, earlier::Role& fighter, Call<void(ArenaPet&, int skillId)> cast);
    std::string_view uiType() const override { return "ArenaPet"; }

private:
    void init() override;
    void heartTick();
    void useSkill(int skillId);

    const int figure_;
    const Call<void(ArenaPet&, int)> cast_;
    std::int64_t lastUse_ = 0;  // milliseconds; 0: never
};

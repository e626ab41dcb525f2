#pragma once

#include "core/utils/Conf.h"
#include "protocol/SkillProtocol.h"

// The effects of the buff with this id in buff_data. Only the server reads them.
struct BuffEffectRow {
    int id = 0;
    // attribute key,value,type. Type 1 adds the value; type 2 adds value/10000 of the unbuffed attribute.
    std::vector<BuffValue> values;
    float bleed = 0;       // percent of the maximum life lost per second, but never more than the attacker's attack
    bool stuns = false;    // bosses are immune
    bool lasting = false;  // the buff stays when the player leaves a dungeon or battle
    std::vector<int> skills;
    int chance = 100;  // percent of hits with these skills that inflict it
    RECORD(id, values, bleed, stuns, lasting, skills, chance)
};

namespace conf {
const Table<BuffEffectRow>& buff_effect();
}

#pragma once

#include "core/utils/Conf.h"
#include "protocol/SkillProtocol.h"

// What a buff of the table buff_data does. Only the stand-in reads it; a buff without a row here is only seen.
struct BuffEffectRow {
    int id = 0;
    // attribute key,value,type. Type 1 adds the value; type 2 adds so many hundredths of a percent of the sum.
    std::vector<BuffValue> values;
    float bleed = 0;          // percent of his life that it takes each second; at most its giver's attack
    bool stuns = false;       // bosses shake it off
    bool lasting = false;     // it stays when he goes home from a play
    std::vector<int> skills;  // that inflict it
    int chance = 100;         // with which they do, in percent
    RECORD(id, values, bleed, stuns, lasting, skills, chance)
};

namespace conf {
const Table<BuffEffectRow>& buff_effect();
}

#pragma once

#include "config/EquipRow.h"

// The number in an active skill's description: base_effect at level 1, plus `effect` for each further level.
struct SkillEffectRow {
    int id = 0;
    double base_effect = 0, effect = 0;
    RECORD(id, base_effect, effect)
};

// A level of the active skills; the last row is their highest.
struct SkillMasteryRow {
    int level = 0;
    int exp = 0;  // practice needed to complete this level
    RECORD(level, exp)
};

// Attributes that the stand-in adds for each bought skill level.
struct SkillAttribRow {
    int id = 0;
    EquipAttribs attrib;
    RECORD(id, attrib)
};

namespace conf {
const Table<SkillEffectRow>& skill_up_effect();
const Table<SkillMasteryRow>& skill_up_mastery();
const Table<SkillAttribRow>& skill_gift();
}

#pragma once

#include "modules/heroSkill/HeroSkillDefine.h"

#include <cstdint>
#include <optional>

// The description of one skill. Pages leave out what is empty.
struct SkillDetail {
    struct Level {
        int now, max;
    };
    struct Cost {
        int itemTId;
        std::int64_t have, need;
        bool isLearning;  // false: it is upgraded

        bool isAffordable() const { return have >= need; }
    };

    std::optional<SkillState> state;
    std::optional<Level> level;
    std::optional<double> cooldown;  // seconds
    std::string effect;
    std::optional<std::string> nextEffect;
    std::optional<Cost> cost;   // of the next level; empty if he can't have it now
    bool isAtTop = false;       // perhaps only at his current level
    int levelNeeded = 0;        // the player's level for the skill's next one; 0: there is none
    bool leadsToLuomo = false;  // it comes from the inner arts
};

SkillDetail describeSkill(SkillType type, int skillId);

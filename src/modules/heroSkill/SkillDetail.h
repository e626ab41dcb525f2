#pragma once

#include "modules/heroSkill/HeroSkillDefine.h"

#include <cstdint>
#include <optional>

// All that a page tells of one of the player's skills. What is missing here, it leaves out.
struct SkillDetail {
    struct Level {
        int now, max;
    };
    struct Cost {
        int itemTId;
        std::int64_t have, need;
        bool isLearning;  // the skill is new to him; else it is raised

        bool isAffordable() const { return have >= need; }
    };

    std::optional<SkillState> state;
    std::optional<Level> level;
    std::optional<double> cooldown;  // seconds
    std::string effect;
    std::optional<std::string> nextEffect;
    std::optional<Cost> cost;   // of the next level, while he may take it
    bool isAtTop = false;       // for now or for good
    int levelNeeded = 0;        // by the player to get beyond that top; 0: there is nothing beyond
    bool leadsToLuomo = false;  // the inner arts grant it
};

SkillDetail describeSkill(SkillType type, int skillId);

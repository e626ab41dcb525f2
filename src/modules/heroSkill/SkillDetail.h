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
        bool isLearning;  // false: the cost is for an upgrade

        bool isAffordable() const { return have >= need; }
    };

    std::optional<SkillState> state;
    std::optional<Level> level;
    std::optional<double> cooldown;  // seconds
    std::string effect;
    std::optional<std::string> nextEffect;
    std::optional<Cost> cost;   // of the next level; empty if there is none now
    bool isAtTop = false;       // can't be raised, at least at the player's current level
    int levelNeeded = 0;        // the player's level that allows the next upgrade; 0: now, or never
    bool leadsToLuomo = false;  // an inner art that isn't obtained yet
};

SkillDetail describeSkill(SkillType type, int skillId);

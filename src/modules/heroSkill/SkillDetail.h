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
    std::optional<Cost> cost;  // of the next level; empty if it can't be reached now
    bool isAtTop = false;      // an active or passive skill that can't be raised, at least at the player's level
    int levelNeeded = 0;       // the player's level that the next upgrade waits for; 0: it doesn't wait
    // the skill is an inner art that the player doesn't have yet: a link shows how to get it
    bool leadsToLuomo = false;
};

SkillDetail describeSkill(SkillType type, int skillId);

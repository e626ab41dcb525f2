#pragma once

#include "core/utils/Conf.h"
#include "platform/base/Call.h"

#include <optional>

// Level 1 is learning the skill.
struct SkillUpRow {
    int key = 0;  // id * 1000 + level
    int id = 0, level = 0;
    int item_id = 0, item_num = 0;
    int need_level = 0;
    std::string des;
    RECORD(key, id, level, item_id, item_num, need_level, des)
};

struct SkillLevelText {
    std::string des;
    std::int64_t fight = 0;
    RECORD(des, fight)
};
struct SkillDesRow {
    int id = 0;
    std::vector<SkillLevelText> index;  // texts by level; level 0: the skill isn't learnt
    RECORD(id, index)
};

namespace conf {
const Table<SkillUpRow>& skill_up();
const Table<SkillDesRow>& skill_des();
const SkillUpRow* skillUp(int skillId, int level);  // nullptr: there is no such level

// How many of these books are still needed for the skills of that sex; nullopt: no skill takes this book.
std::optional<std::int64_t> neededBooks(int bookTId, int sex, const Call<int(int skillId)>& levelOf);
}

/*
 * Finds a skill's level by a combined key, and adds up the books that a player still needs by
 * going through all levels.
 */
#include "config/SkillUpRow.h"

#include "config/SkillRow.h"
#include "core/utils/TableLoader.h"

TABLE(skill_up, SkillUpRow)
TABLE(skill_des, SkillDesRow)

const SkillUpRow* conf::skillUp(int skillId, int level) {
    constexpr std::int64_t maxLevels = 1000;
    // Skill 5 at level 3 has the key 5003. Without the bounds, level 1000 of skill 5 would give
    // 6000, which lies in the range of skill 6.
    return level > 0 && level < maxLevels ? skill_up().find(skillId * maxLevels + level) : nullptr;
}

std::optional<std::int64_t> conf::neededBooks(int bookTId, int sex, const Call<int(int skillId)>& levelOf) {
    std::optional<std::int64_t> needed;
    for (const SkillUpRow& level : skill_up().rows()) {
        if (level.item_id != bookTId) continue;
        int career = skill().at(level.id).carrer;
        // Sex 0 matches career 1 and sex 1 matches career 2; career 0 suits both.
        bool isAhead = (career == 0 || career == sex + 1) && level.level > levelOf(level.id);
        // A row that takes the book but isn't needed adds 0, so the result becomes 0 instead of
        // nullopt.
        needed = needed.value_or(0) + (isAhead ? level.item_num : 0);
    }
    return needed;
}

#include "config/SkillUpRow.h"

#include "core/utils/TableLoader.h"

TABLE(skill_up, SkillUpRow)
TABLE(skill_des, SkillDesRow)

const SkillUpRow* conf::skillUp(int skillId, int level) {
    constexpr std::int64_t levels = 1000;
    return level > 0 && level < levels ? skill_up().find(skillId * levels + level) : nullptr;
}

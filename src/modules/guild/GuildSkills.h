#pragma once
// What other features may ask of the skills that a guild teaches.

#include <cstdint>

namespace GuildInterface {

// Least answer: there are no guilds yet, and so none of their skills.
inline std::int64_t getGuildAllSkillFight() { return 0; }

}

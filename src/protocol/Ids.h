#pragma once
// Numbers that must not be mixed up. They are 64 bits wide; only where they meet the outside are they texts.

#include <cstdint>

enum class AccountId : std::int64_t { None = 0 };
enum class PlayerId : std::int64_t { None = 0 };
enum class GuildId : std::int64_t { None = 0 };
enum class ActorId : std::int64_t { None = 0 };  // whoever acts in the world: players by their own id, monsters, pets

// The stand-in's first bot, for examples and tests; the others follow him.
constexpr PlayerId FIRST_BOT{900001};

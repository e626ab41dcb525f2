#pragma once
// Ids have types of their own, so that the compiler finds mix-ups.

#include <cstdint>

enum class AccountId : std::int64_t { None = 0 };
enum class PlayerId : std::int64_t { None = 0 };
enum class GuildId : std::int64_t { None = 0 };
// an actor in the world: a player's ActorId equals his PlayerId; monsters have one, too
enum class ActorId : std::int64_t { None = 0 };

// The stand-in's first bot, for examples and tests; the others have the next ids.
constexpr PlayerId FIRST_BOT{900001};

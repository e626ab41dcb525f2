#pragma once
// Events that count for quests and statistics. The code that sees one happen reports it once. Quests, achievements and
// daily goals receive it (Game::onDeed) or read the tallies.
//     did(player, {Did::passDup, row.id});
//     if (tally(player, Did::kill).today >= 100) ...

#include "server/Game.h"

namespace server {

// The comments say what `target` is; and `amount`, where it isn't 1. Deeds are saved by number: add new ones last.
enum class Did {
    // Reported by server/ itself.
    kill,       // the monster's row
    killElite,  // the monster's row; `kill` is reported as well
    killBoss,   // the same
    killPlayer,
    die,
    gather,    // the monster's row
    level,     // amount: the level reached
    enterMap,  // the map
    spend,     // the currency's AttrKey; how much
    gain,      // the item or currency that `grant` gave; how many
    power,     // amount: the new fight power
    login,     // once for each day online

    // Items and growth.
    recharge,    // amount: gold
    buy,         // the item; how many
    use,         // the item; how many
    wear,        // the piece's position
    strengthen,  // the piece's position; the level reached
    inlay,       // the stone's item
    compose,     // the item made; how many
    refine,      // the piece's position; the level reached
    stepUp,      // the piece's position; the step reached
    smelt,       // amount: how many runes
    rune,        // the inlaid rune's item
    skill,       // the skill; the level reached
    bless,       // the growth line's type; reported for each try at its next step
    step,        // the growth line's type; the step reached
    pill,        // the growth line's type; how many
    costume,     // never reported
    title,       // never reported
    card,        // the atlas card; the level reached
    innerArt,    // the art; the level reached
    swordPool,   // amount: the level reached

    // Activities.
    task,         // the quest that is handed in
    taskOfType,   // the quest's type; reported for each cycle of a daily quest, but `task` only for the last one
    passDup,      // the dungeon
    passDupKind,  // the dungeon's type; how many. Sweeps count here, but not for `passDup`
    wave,         // the dungeon; the wave passed
    join,         // the activity
    win,          // the activity
    fightBoss,    // the row of a boss; reported with the player's award for fighting it
    arena,        // the ranking arena; no target
    duel,
    escort,   // the escort's colour, on arrival
    rob,      // no target
    dig,      // the treasure map's item
    explore,  // the mountain path, or the cities in the clouds; no target
    answer,   // the question of the quiz, if the answer was right

    // Social.
    joinGuild,
    donate,  // amount: the contribution gained
    mine,
    befriend,
    flower,  // amount: how many
    marry,
    chat,  // the channel
    sell,  // the item, on the market; its price
    signIn,

    open,  // the function that was unlocked

    // The war of the factions.
    warScore,  // amount: points
    warKill,
    warDeath,

    hunt,  // the monster's row; the experience that it gave
    leaveGuild,
};

struct Deed {
    Did what;
    int target = 0;
    std::int64_t amount = 1;
    Player* other = nullptr;  // for `die`: the player who killed this one, if one did
};
void did(Player&, Deed);
void countPastDeed(Player&, Deed);  // for characters that start at a higher level: fills only their statistics

struct Tally {
    std::int64_t today = 0, yesterday = 0, week = 0, lastWeek = 0, ever = 0;  // weeks begin on Monday
    std::int64_t best = 0;                                                    // the largest single amount
    RECORD(today, yesterday, week, lastWeek, ever, best)
};
Tally tally(Player&, Did, int target = 0);  // sums of amounts; target 0: of all targets
Tally times(Player&, Did, int target = 0);  // how often, whatever the amounts
int weekOf(Game&);

// Limits how often a player may do something per day.
//     constexpr Attempts attempts{.function = DUP_ADVANCE, .free = 3};
struct Attempts {
    int function;  // the function's id, or a number that no other Attempts use: `git grep "{.function ="` lists them
    int free;

    int left(Player&) const;
    int used(Player&) const;
    int bought(Player&) const;
    bool use(Player&) const;  // false: none is left
    // buys one more; false: the maximum is reached, or the player lacks the gold
    bool buy(Player&, int max, int gold) const;
};

}

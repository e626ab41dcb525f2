#pragma once
// Effects that several features use, by their numbers: createEffect(*icon, effects::success).

namespace effects {

constexpr int sparks = 30099;
constexpr int dust = 31002;
constexpr int success = 34004;
constexpr int failure = 34005;
constexpr int improved = 34010;  // over a piece or skill that has got better
constexpr int usedUp = 34011;    // over material that disappears
constexpr int fire = 34013;      // behind a painted number
constexpr int filled = 34082;    // over a cell that has got its item
constexpr int levelUp = 34201;
constexpr int starWon = 34202;
constexpr int heroLevelUp = 34225;
constexpr int matching = 34220;  // the sign that the client waits for others
constexpr int glimmer = 34214;   // flies to what it fills
constexpr int iconLight = 34215;
constexpr int halo = 34230;    // behind a large icon
constexpr int marker = 34236;  // around the marker of a bar
constexpr int awakened = 71008;

// Light around buttons. The game has one for each shape.
constexpr int claimLight = 34024, goLight = 34025, awardLight = 34026, stateLight = 34027, fightLight = 34028,
              challengeLight = 34035;

}

#pragma once
// The siege of a city.

#include "platform/base/Geometry.h"
#include <string>

namespace Event {
struct AttackCityInfoUpdate {};
}

namespace AttackCity {

inline std::string getHoldGuildName() { return {}; }        // of the capital. Least answer: no guild holds it.
inline void useChariotSkill() {}                            // Least answer: nobody drives a chariot.
inline bool checkHaveAttacker() { return false; }           // Least answer: no guild has declared a siege,
inline bool checkParticipateAttackCity() { return false; }  // and so the player's has no side in one.

constexpr int BATTLE_CONTINUE_TIME = 1800;  // seconds
constexpr int ATTACK_TIME_FORMAT =
    6133;  // a text: month, day, hour and minute of its start, hour and minute of its end

// By level, from 1.
constexpr Color STR_CAR_NAME_COLOR[] = {{0x3f, 0xff, 0x7e}, {0x1e, 0xff, 0xe7}, {0xff, 0xce, 0x38}};
constexpr int STR_LV_ARROW_TOWER[] = {6125, 6126, 6127};  // texts

// Of the last row of figure_cfg with that level, among those for that level of the world.
inline std::string getCarName(int /*worldLevel*/, int /*level*/) {
    return "";
}  // Least answer: there is no such table.

}

#pragma once
// The siege of a city.

#include <string>

namespace Event {
struct AttackCityInfoUpdate {};
}

namespace AttackCity {

inline std::string getHoldGuildName() { return {}; }  // of the capital. Least answer: no guild holds it.
inline void useChariotSkill() {}                      // Least answer: nobody drives a chariot.

}

#pragma once
// The siege of a city.

namespace AttackCity {

inline void useChariotSkill() {}  // Least answer: nobody drives a chariot.

}

#pragma once
// The sword pool, which grows with each day's plays.

#include "core/Kept.h"
#include "core/managers/UIManager.h"

namespace Event {
struct CloseSwordPoolUI {};    // the player sets out for one of its goals
struct PoolActivityChange {};  // the day's activity, or its awards
}

namespace SwordPool {

// The pool has sent the player to a play, whose screen is to point at its button.
struct Guiding {
    bool isOn = false;
};
inline bool getPoolGuiding() { return moduleInfo<Guiding>().isOn; }
inline void setPoolGuiding(bool on) { moduleInfo<Guiding>().isOn = on; }

// The dungeons of a kind that the pool recommends for the player's power, the easiest first.
// Least answer: it recommends none yet.
inline std::vector<int> getDupsWithinPower(int /*dupType*/) { return {}; }

// Least answer: the server tells nothing of the pool yet.
inline bool getAwardBoxState() { return false; }  // a box of the day's activity can be taken
inline int getNextEquipment() { return 0; }       // the first item of jianchi_equipment above the pool's level; 0: none
inline int getLevel() { return 0; }
inline std::optional<int> getNextPurpleSwordPoolLevel() { return {}; }

}

SCREEN(SwordPoolUI);

#pragma once
// The activities that open and close by the clock.

namespace PlayHall {

inline bool checkActivityOpen(int /*activity*/) { return false; }  // the server announces none yet

}

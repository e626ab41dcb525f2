#pragma once
// The main player's flights out of a map, into the next one, and across a map in long jumps. During a flight, a mask
// blocks touches on the main screen.

#include "platform/base/Call.h"
#include "platform/base/Geometry.h"

namespace earlier::Flights {

// Sets the effect of the next change of map: one of BattleDefine's MAP_CHANGE_EFFECT_TYPE_FLY_OUT_
void setChangeMapEffect(int effect);
void resetChangeMapEffect();

bool intoMapEffect(Call<void()> callback);  // calls back at the end of the flight; false: no flight is needed
// These call back once: at the end of the flight, or at once if none is needed.
void outMapEffect(Call<void()> callback);
void flyIntoMapCreate(Call<void()> callback);  // a new character's entrance
void cancel();                                 // ends a flight out of or into a map, without calling back

bool flyAcross(Vec2 to, Call<void()> onLanded = {});  // false: no flight is possible now

void addGameMask();
void removeGameMask();

}

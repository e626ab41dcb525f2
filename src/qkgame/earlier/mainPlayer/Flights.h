#pragma once
// The main player leaves a map through the air and comes down on the next one; and he flies across a map in long leaps.
// Meanwhile a mask keeps touches from the screens. One flight plays at a time: the next one ends it at once.

#include "platform/base/Call.h"
#include "platform/base/Geometry.h"

namespace earlier::Flights {

void setChangeMapEffect(int effect);  // of the next change of map: BattleDefine's MAP_CHANGE_EFFECT_TYPE_FLY_OUT_
void resetChangeMapEffect();

bool intoMapEffect(Call<void()> callback);  // calls back at the end of the flight; false: none is due
// These call back once, at the end of the flight, or at once where none is due.
void outMapEffect(Call<void()> callback);
void flyIntoMapCreate(Call<void()> callback);  // a newcomer's grand entrance
void cancel();                                 // the flight that plays ends without a word

bool flyAcross(Vec2 to, Call<void()> onLanded = {});  // false: he can't now

void addGameMask();
void removeGameMask();

}

#pragma once
// After two minutes without a touch the client saves power: ten frames a second, no sound, no effects, no other
// players, and a dimmed screen. The next touch brings all of it back, and does nothing else. So does the story, when
// somebody speaks or something is shown, and a dungeon or a battle for as long as it lasts.

namespace LowPower {

bool isOn();
void onTouch();  // for a finger that the scene doesn't hear

}

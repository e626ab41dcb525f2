#pragma once
// After two minutes without a touch the client saves power: ten frames a second, no sound, no effects, no other
// players, and a dimmed screen. The next touch brings all of it back.

namespace LowPower {

bool isOn();
void onTouch();  // for a finger that the scene doesn't hear

}

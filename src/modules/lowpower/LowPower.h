#pragma once
// After two minutes without a touch or a key the client saves power: ten frames a second, no sound, no effects, no
// other players, and a dimmed screen. The next touch only ends this mode. A dialog of the story, a new window, a
// dungeon or a battle end it too. Cards with invitations stay until the player is back.

namespace LowPower {

bool isOn();
void onTouch();  // for touches that the scene doesn't get

// The mode is never on in the background. Both calls count as a touch.
void toBackground();
void toForeground();

}

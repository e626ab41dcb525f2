#pragma once
// After two minutes without a touch or a key the client saves power: ten frames a second, no sound, no effects, no
// other players, and a dimmed screen. The next one ends that, and does nothing else then. So does the story, when
// somebody begins to speak or something new is shown, and a dungeon or a battle for as long as it lasts. Cards that
// invite him somewhere stay until he is back.

namespace LowPower {

bool isOn();
void onTouch();  // for a finger that the scene doesn't hear

// While the program is in the background nobody sees it, and the mode neither begins nor ends. Who comes back is there.
void rest();
void wake();

}

#pragma once
// Call it before a dialog or an animation that makes no sense offline. sendMsg() checks by itself.
//     if (sayIfOffline()) return;

bool sayIfOffline();  // true: offline, and the player was told to wait

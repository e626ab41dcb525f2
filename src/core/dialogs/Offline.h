#pragma once
// Call it before a dialog or an animation that makes no sense offline. sendMsg() checks by itself.
//     if (saysOffline()) return;

bool saysOffline();  // true: offline, and the player was told to wait

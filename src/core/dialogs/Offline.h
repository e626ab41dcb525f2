#pragma once
// Call it before a question or an animated draw: neither makes sense offline. sendMsg() checks by itself.
//     if (saysOffline()) return;

bool saysOffline();  // true: offline, and the player was told to wait

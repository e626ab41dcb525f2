#pragma once
// Before the client asks a question or animates a draw, it checks the connection with this, as neither makes sense
// while offline. sendMsg() itself checks it, too.
//     if (saysOffline()) return;

bool saysOffline();  // true: offline, and the player was told to wait

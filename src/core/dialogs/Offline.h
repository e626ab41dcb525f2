#pragma once
// For actions before sendMsg(), such as a question or a draw: they make no sense while the connection is lost.
// sendMsg() itself checks this, too.
//     if (saysOffline()) return;

bool saysOffline();  // true: offline, and the player was told to wait

#pragma once
// While the connection is lost nothing reaches the server. What the player has typed stays where it is then:
//     if (saysOffline()) return;

bool saysOffline();  // true: he is told to wait until the connection is back

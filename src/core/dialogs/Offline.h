#pragma once
// While the connection is lost nothing reaches the server. sendMsg says so; this is for what comes before it, such as a
// question or a draw:
//     if (saysOffline()) return;

bool saysOffline();  // true: he is told to wait until the connection is back

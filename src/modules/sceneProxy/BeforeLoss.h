#pragma once

// For who hears Event::Disconnect: was the main player on his way to a place, or at what auto-fight fights or gathers?
// The world stops him as it hears of the loss itself, so the first who asks decides it for all.
bool wasUnderWay();

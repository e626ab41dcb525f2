#pragma once

namespace Event {
struct BeforeDrawing {};  // in each frame, after timers and nodes have moved
struct EnterBackground {};
struct Disconnect {};  // the connection is lost, not closed by the client
struct BackLogin {};   // the client goes back to the title screen
}

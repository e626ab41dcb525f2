#pragma once

namespace Event {
struct EnterBackground {};
struct Disconnect {};  // the connection is lost, not closed by the client
struct BackLogin {};   // to the title screen: the world ends
}

#pragma once

namespace Event {
// The player has asked for something that the server does, and it didn't go out, as the connection is lost.
struct Unsent {};
}

#pragma once
// What the system tells the client as a whole.

namespace Event {
struct EnterForeground {};
struct EnterBackground {};
}

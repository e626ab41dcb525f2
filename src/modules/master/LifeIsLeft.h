#pragma once

namespace Event {
struct LifeIsLeft {};  // says the server, each time that it tells how much: whoever lies dead rises
}

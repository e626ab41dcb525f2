#pragma once

namespace Event {
struct HeavenBoxUpdate {};  // what a box held has come into the bag
}

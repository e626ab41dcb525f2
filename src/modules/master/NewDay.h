#pragma once

namespace Event {
struct PassDay {};  // on the server a new day has begun, and all that it brings has been told
}

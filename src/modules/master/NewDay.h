#pragma once

namespace Event {
struct PassDay {};  // a new day has begun on the server, and its data has arrived
}

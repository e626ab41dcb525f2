#pragma once
// For whoever looks for a fault on a running client.

#include <string>

namespace Common {

// What a developer shall stumble over and a player shall not: thrown with Config::Debug, else a line in the log.
void debugError(const std::string& message);

}

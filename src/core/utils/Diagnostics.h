#pragma once

#include <string>

namespace Common {

// A fault that only a developer must notice: throws with Config::Debug, otherwise writes a line into the log.
void debugError(const std::string& message);

}

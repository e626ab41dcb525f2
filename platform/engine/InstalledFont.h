#pragma once

#include <string>

namespace engine {

// The file of the interface's font, as this system has it: the heaviest "LXGW WenKai", which is readable at 18 units,
// and written as if by a brush. Empty: it isn't installed.
std::string installedFont();

}  // namespace engine

#pragma once

#include <string>

namespace engine {

// The heaviest "LXGW WenKai" file: it is readable at 18 units, and written as if by a brush. Empty: not installed.
std::string installedFont();

}  // namespace engine

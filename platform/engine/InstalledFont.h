#pragma once

#include <string>

namespace engine {

// The file of the boldest "LXGW WenKai", a brush-like font that is readable at 18 units. Empty: not installed.
std::string installedFont();

}  // namespace engine

#pragma once

#include <string>

namespace content {

// The interface's font, as this system has it: the heaviest "LXGW WenKai", which is readable at 18 units, and written as
// if by a brush.
const std::string& fontFile();

}

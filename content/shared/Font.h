#pragma once

#include <string>

namespace content {

const std::string& fontFile();  // path of the interface's font on this system

}

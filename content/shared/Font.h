#pragma once

#include <string>

namespace content {

const std::string& fontFile();  // the interface's font, as this system has it

}

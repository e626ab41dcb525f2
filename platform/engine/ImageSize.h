#pragma once

#include "platform/engine/Image.h"

namespace engine {

Pixels readImageSize(std::string_view file);  // the result has no `bytes`; a file that is cut off throws

}  // namespace engine

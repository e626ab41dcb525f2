#pragma once
// The size of a picture file, without decoding its pixels, which takes far longer.

#include "platform/engine/Image.h"

namespace engine {

Pixels readImageSize(std::string_view file);  // without its `bytes`; a file that is cut off throws

}  // namespace engine

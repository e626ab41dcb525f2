#pragma once
// The size of a picture file, for whoever has no use for its pixels. It takes no time beside decoding them.

#include "platform/engine/Image.h"

namespace engine {

Pixels readImageSize(std::string_view file);  // without its `bytes`; a file that is cut off throws

}  // namespace engine

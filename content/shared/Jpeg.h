#pragma once
// JPEG files, for large painted pictures without clear places.

#include "content/shared/Image.h"

namespace content {

std::string jpeg(const Image& image, int quality);      // 1 to 100

}

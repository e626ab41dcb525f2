#pragma once
// PNG files with a palette of up to 256 colours, for sprites: a quarter as large and as long to load.

#include "content/shared/Image.h"

namespace content {

std::string indexedPng(const Image& image);

}

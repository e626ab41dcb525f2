#pragma once
// PNG files with a palette of up to 256 colours, for sprites: they take a quarter of the space and the loading time.

#include "content/shared/Image.h"

namespace content {

std::string indexedPng(const Image& image);

}

#pragma once
// PNG files with a palette of up to 256 colours, a quarter as large and as long to load:
// for sprites, which have few paints.

#include "content/shared/Image.h"

namespace content {

std::string indexedPng(const Image& image);

}

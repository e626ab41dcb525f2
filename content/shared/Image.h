#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace content {

// Rows from the top, each pixel 0xAARRGGBB with its colour multiplied by its alpha, as Cairo paints them.
struct Image {
    Image() = default;
    Image(int width, int height) : width(width), height(height), pixels(std::size_t(width) * std::size_t(height)) {}

    std::uint32_t* row(int y) { return pixels.data() + std::size_t(y) * std::size_t(width); }
    const std::uint32_t* row(int y) const { return pixels.data() + std::size_t(y) * std::size_t(width); }

    int width = 0, height = 0;
    std::vector<std::uint32_t> pixels;
};

bool isOpaque(const Image& image);

// The bytes of a PNG file, in which colours aren't multiplied by alpha. An opaque image is written without alpha.
std::string png(const Image& image);

// The bytes of a JPEG file, for large opaque paintings.
std::string jpeg(const Image& image, int quality = 90);

}

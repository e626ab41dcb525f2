#pragma once
// Usable from any thread. Width and height are checked before memory is taken for the pixels. Damaged files throw.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct Pixels {
    int width = 0, height = 0;
    int channels = 4;                 // 4: colour with premultiplied alpha; 2: brightness and alpha, for text
    std::vector<std::uint8_t> bytes;  // rows from the top
};

constexpr int maxImageSide = 8192, maxImagePixels = 4096 * 4096;

Pixels readImage(std::string_view file);
std::string writePng(const Pixels&);       // the picture must have 4 channels
void shrink(Pixels& pixels, int maxSide);  // halves the sides that are longer, as often as needed

}  // namespace engine

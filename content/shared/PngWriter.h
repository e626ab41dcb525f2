/*
 * Declares a writer that owns libpng's two structures from its construction to its end and gathers
 * the encoded bytes in a string.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <png.h>
#include <string>
#include <vector>

namespace content {

// Writes a PNG file with 8 bits a channel.
class PngWriter {
public:
    struct Options {
        int colors;       // PNG_COLOR_TYPE_...
        int compression;  // 0..9
        int filters;      // PNG_FILTER_...
    };
    PngWriter(int width, int height, const Options& options);
    ~PngWriter() { png_destroy_write_struct(&file_, &info_); }
    // libpng keeps the address of `bytes_`, and the destructor frees both structures: a copy would
    // write into the other's string and free them twice.
    PngWriter(const PngWriter&) = delete;
    PngWriter& operator=(const PngWriter&) = delete;

    void setPalette(const std::vector<png_color>& colors, const std::vector<png_byte>& alphas);
    std::string bytes(const std::function<const std::uint8_t*(int y)>& row);

private:
    int height_;
    std::string bytes_;
    png_structp file_;
    png_infop info_;
};

}

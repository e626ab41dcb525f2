/*
 * Turns painted images, whose colours are multiplied by alpha, into PNG or JPEG bytes in memory.
 * Both writers go through the image row by row and share `unmultiply`, which restores the straight
 * colours in the byte order red, green, blue. PNG keeps alpha where some pixel needs it; JPEG
 * drops it.
 */
#include "content/shared/Image.h"

#include "content/shared/PngWriter.h"
#include "platform/base/Errors.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <jpeglib.h>

namespace content {

namespace {

// Writes 4 bytes per pixel with alpha, otherwise 3. Adding a / 2 rounds the division: alpha 128
// and value 64 give (16320 + 64) / 128 = 128. Alpha 0 is kept from dividing, and the limit of 255
// catches colours greater than their alpha.
void unmultiply(const std::uint32_t* from, int width, bool alpha, std::uint8_t* to) {
    for (int x = 0; x < width; ++x) {
        std::uint32_t pixel = from[x], a = pixel >> 24;
        for (int shift = 16; shift >= 0; shift -= 8) {
            std::uint32_t value = pixel >> shift & 255;
            *to++ = std::uint8_t(a == 255 || a == 0 ? value : std::min(255u, (value * 255 + a / 2) / a));
        }
        if (alpha) *to++ = std::uint8_t(a);
    }
}

}

// An image without pixels counts as opaque.
bool isOpaque(const Image& image) {
    return std::all_of(image.pixels.begin(), image.pixels.end(),
                       [](std::uint32_t pixel) { return pixel >> 24 == 255; });
}

std::string png(const Image& image) {
    const bool alpha = !isOpaque(image);
    PngWriter file(image.width, image.height,
                   {.colors = alpha ? PNG_COLOR_TYPE_RGB_ALPHA : PNG_COLOR_TYPE_RGB,
                    .compression = 4,  // the highest levels take five times as long, and save a few percent
                    .filters = PNG_FILTER_SUB | PNG_FILTER_UP | PNG_FILTER_PAETH});
    // Room for 4 bytes per pixel serves both formats; an opaque row fills three quarters of it.
    // The buffer is reused for each row.
    std::vector<std::uint8_t> row(std::size_t(image.width) * 4);
    return file.bytes([&](int y) {
        unmultiply(image.row(y), image.width, alpha, row.data());
        return row.data();
    });
}

std::string jpeg(const Image& image, int quality) {
    require(image.width > 0 && image.height > 0, "a picture without pixels");
    jpeg_compress_struct file;
    jpeg_error_mgr errors;
    file.err = jpeg_std_error(&errors);
    // The library's default handler ends the process, and it expects a handler never to return.
    errors.error_exit = [](j_common_ptr of) {
        char text[JMSG_LENGTH_MAX];
        of->err->format_message(of, text);
        fail(text);
    };
    jpeg_create_compress(&file);
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    // Frees the encoder and its buffer on every way out. It holds references because the library
    // sets `bytes` only later.
    struct End {
        jpeg_compress_struct& file;
        unsigned char*& bytes;
        ~End() {
            jpeg_destroy_compress(&file);
            std::free(bytes);
        }
    } end{file, bytes};
    jpeg_mem_dest(&file, &bytes, &size);
    file.image_width = JDIMENSION(image.width);
    file.image_height = JDIMENSION(image.height);
    file.input_components = 3;
    file.in_color_space = JCS_RGB;
    // Needs the input colour space set above, and resets quality and sampling, so those must
    // follow it.
    jpeg_set_defaults(&file);
    jpeg_set_quality(&file, quality, TRUE);
    // Without colour subsampling, red edges on dark ground stay sharp.
    for (int i = 0; i < 3; ++i) file.comp_info[i].h_samp_factor = file.comp_info[i].v_samp_factor = 1;
    jpeg_start_compress(&file, TRUE);
    std::vector<std::uint8_t> row(std::size_t(image.width) * 3);
    for (int y = 0; y < image.height; ++y) {
        unmultiply(image.row(y), image.width, false, row.data());
        JSAMPROW start = row.data();
        jpeg_write_scanlines(&file, &start, 1);
    }
    jpeg_finish_compress(&file);
    return std::string(reinterpret_cast<char*>(bytes), size);
}

}

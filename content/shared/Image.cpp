#include "content/shared/Image.h"

#include "platform/base/Errors.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <jpeglib.h>
#include <png.h>

namespace content {

namespace {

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

struct PngWriter {
    png_structp png = nullptr;
    png_infop info = nullptr;
    ~PngWriter() { png_destroy_write_struct(&png, &info); }
};

}

bool isOpaque(const Image& image) {
    return std::all_of(image.pixels.begin(), image.pixels.end(),
                       [](std::uint32_t pixel) { return pixel >> 24 == 255; });
}

std::string png(const Image& image) {
    require(image.width > 0 && image.height > 0, "a picture without pixels");
    bool alpha = !isOpaque(image);
    std::string bytes;
    PngWriter file;
    file.png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, [](png_structp, png_const_charp text) {
        fail(text);
    }, [](png_structp, png_const_charp) {});
    file.info = png_create_info_struct(file.png);
    png_set_write_fn(file.png, &bytes, [](png_structp to, png_bytep data, png_size_t length) {
        static_cast<std::string*>(png_get_io_ptr(to))->append(reinterpret_cast<const char*>(data), length);
    }, nullptr);
    png_set_IHDR(file.png, file.info, png_uint_32(image.width), png_uint_32(image.height), 8,
                 alpha ? PNG_COLOR_TYPE_RGB_ALPHA : PNG_COLOR_TYPE_RGB, PNG_INTERLACE_NONE,
                 PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    png_set_compression_level(file.png, 4);  // the highest levels take five times as long, and save a few percent
    png_set_filter(file.png, 0, PNG_FILTER_SUB | PNG_FILTER_UP | PNG_FILTER_PAETH);
    png_write_info(file.png, file.info);
    std::vector<std::uint8_t> row(std::size_t(image.width) * 4);
    for (int y = 0; y < image.height; ++y) {
        unmultiply(image.row(y), image.width, alpha, row.data());
        png_write_row(file.png, row.data());
    }
    png_write_end(file.png, nullptr);
    return bytes;
}

std::string jpeg(const Image& image, int quality) {
    require(image.width > 0 && image.height > 0, "a picture without pixels");
    jpeg_compress_struct file;
    jpeg_error_mgr errors;
    file.err = jpeg_std_error(&errors);
    errors.error_exit = [](j_common_ptr of) {
        char text[JMSG_LENGTH_MAX];
        of->err->format_message(of, text);
        fail(text);
    };
    jpeg_create_compress(&file);
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    struct End {
        jpeg_compress_struct& file;
        unsigned char*& bytes;
        ~End() { jpeg_destroy_compress(&file), std::free(bytes); }
    } end{file, bytes};
    jpeg_mem_dest(&file, &bytes, &size);
    file.image_width = JDIMENSION(image.width), file.image_height = JDIMENSION(image.height);
    file.input_components = 3, file.in_color_space = JCS_RGB;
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

/*
 * Turns rows of pixels into a PNG held in memory, by way of libpng. The constructor fixes the
 * size, the format and the output, a palette may follow, and `bytes` then asks for the rows from
 * top to bottom and hands over the result. A palette therefore has to be set before `bytes`, and a
 * writer serves for one picture.
 */
#include "content/shared/PngWriter.h"

#include "platform/base/Errors.h"

namespace content {

PngWriter::PngWriter(int width, int height, const Options& options) : height_(height) {
    require(width > 0 && height > 0, "a picture without pixels");
    // libpng must not get control back from its error handler, so this one leaves through `fail`.
    // Warnings are dropped.
    file_ = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, [](png_structp, png_const_charp text) {
        fail(text);
    }, [](png_structp, png_const_charp) {});
    info_ = png_create_info_struct(file_);
    png_set_write_fn(file_, &bytes_, [](png_structp to, png_bytep data, png_size_t length) {
        static_cast<std::string*>(png_get_io_ptr(to))->append(reinterpret_cast<const char*>(data), length);
    }, nullptr);
    png_set_IHDR(file_, info_, png_uint_32(width), png_uint_32(height), 8, options.colors, PNG_INTERLACE_NONE,
                 PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    png_set_compression_level(file_, options.compression);
    png_set_filter(file_, 0, options.filters);
}

void PngWriter::setPalette(const std::vector<png_color>& colors, const std::vector<png_byte>& alphas) {
    png_set_PLTE(file_, info_, colors.data(), int(colors.size()));
    png_set_tRNS(file_, info_, alphas.data(), int(alphas.size()), nullptr);
}

std::string PngWriter::bytes(const std::function<const std::uint8_t*(int y)>& row) {
    png_write_info(file_, info_);
    for (int y = 0; y < height_; ++y) png_write_row(file_, row(y));
    png_write_end(file_, nullptr);
    // The string is moved out, so the writer is spent afterwards.
    return std::move(bytes_);
}

}

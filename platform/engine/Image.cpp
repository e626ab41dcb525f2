/*
 * Reads PNG and JPEG data from memory into RGBA pixels, writes PNG, and halves pictures.
 * readImage() and readImageSize() choose the reader by the first bytes, and both send the header's
 * dimensions through checkedSize(); the first then decodes, while the second only looks for the
 * end of the file. Pixels hold premultiplied alpha but PNG doesn't, so colours are converted on
 * the way in and out.
 */
#include "platform/engine/ImageSize.h"

#include "platform/base/Errors.h"

#include <csetjmp>
#include <cstdio>
#include <cstring>

#include <jpeglib.h>
#include <png.h>

namespace engine {

static Pixels checkedSize(unsigned width, unsigned height) {
    bool possible = width > 0 && height > 0 && width <= maxImageSide && height <= maxImageSide;
    // The sides are tested first, so the product is at most 8192 * 8192 = 67108864 and can't
    // overflow; 65536 x 65536 would wrap to 0. 8192 x 2048 just passes, 8192 x 2049 fails.
    require(possible && width * height <= maxImagePixels,
            "an image of " + std::to_string(width) + " x " + std::to_string(height));
    return {int(width), int(height), 4, {}};
}

static Pixels emptyImage(unsigned width, unsigned height) {
    Pixels pixels = checkedSize(width, height);
    pixels.bytes.resize(std::size_t(width) * height * 4);
    return pixels;
}

// ---- PNG

static void multiplyAlpha(Pixels& pixels) {
    std::uint8_t* end = pixels.bytes.data() + pixels.bytes.size();
    for (std::uint8_t* p = pixels.bytes.data(); p < end; p += 4) {
        unsigned alpha = p[3];
        if (alpha == 255) continue;
        // Adding 127 rounds to the nearest value: 200 at alpha 128 gives (25600 + 127) / 255 =
        // 100. The result can't exceed alpha.
        for (int i = 0; i < 3; ++i) p[i] = std::uint8_t((p[i] * alpha + 127) / 255);
    }
}

namespace {

struct PngReader {
    png_image image{};

    explicit PngReader(std::string_view file) {
        image.version = PNG_IMAGE_VERSION;
        if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) {
            std::string message = image.message;
            // The destructor doesn't run when the constructor throws, so the image is freed here,
            // after its message was copied.
            png_image_free(&image);
            fail(message);
        }
        // Set after the header is read, since that stores the file's own format here; libpng then
        // converts to 8-bit RGBA.
        image.format = PNG_FORMAT_RGBA;
    }
    ~PngReader() { png_image_free(&image); }
    // A copy would free libpng's data twice.
    PngReader(const PngReader&) = delete;
};

}  // namespace

static Pixels readPngSize(std::string_view file) {
    PngReader reader(file);
    // A PNG ends with the IEND chunk, whose last 8 bytes are its name and a checksum. This finds a
    // missing end without decoding; a file with fewer than 8 bytes is compared whole.
    require(file.substr(file.size() - std::min<std::size_t>(file.size(), 8)).starts_with("IEND"),
            "the picture is cut off");
    return checkedSize(reader.image.width, reader.image.height);
}

static Pixels readPng(std::string_view file) {
    PngReader reader(file);
    png_image& image = reader.image;
    Pixels pixels = emptyImage(image.width, image.height);
    if (!png_image_finish_read(&image, nullptr, pixels.bytes.data(), 0, nullptr)) fail(image.message);
    multiplyAlpha(pixels);
    return pixels;
}

std::string writePng(const Pixels& pixels) {
    require(pixels.channels == 4, "only colour pictures can be written");
    // A copy, so the caller's pixels stay premultiplied.
    std::vector<std::uint8_t> plain = pixels.bytes;
    for (std::size_t i = 0; i < plain.size(); i += 4) {
        unsigned alpha = plain[i + 3];
        // Alpha 0 would divide by zero, and 255 changes nothing. 100 at alpha 128 becomes (25500 +
        // 64) / 128 = 199, so a 200 that was read from a file may return one lower. The minimum
        // catches colours above their alpha.
        for (std::size_t c = i; alpha > 0 && alpha < 255 && c < i + 3; ++c) {
            plain[c] = std::uint8_t(std::min(255u, (plain[c] * 255u + alpha / 2) / alpha));
        }
    }
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(pixels.width);
    image.height = png_uint_32(pixels.height);
    image.format = PNG_FORMAT_RGBA;
    // An upper bound, so one call can write everything; `size` then holds the true length.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string file(size, '\0');
    if (!png_image_write_to_memory(&image, file.data(), &size, 0, plain.data(), 0, nullptr)) fail(image.message);
    file.resize(size);
    return file;
}

// ---- JPEG

namespace {

// libjpeg handles an error with longjmp(): begin() and finish() may have no local object with a destructor.
struct JpegReader {
    jpeg_decompress_struct info{};
    jpeg_error_mgr errors{};
    std::jmp_buf back;
    char message[JMSG_LENGTH_MAX] = "";

    JpegReader() {
        info.err = jpeg_std_error(&errors);
        // The handlers below capture nothing and find their reader through this pointer;
        // jpeg_create_decompress() keeps it and `err`.
        info.client_data = this;
        errors.error_exit = [](j_common_ptr info) {
            auto* self = static_cast<JpegReader*>(info->client_data);
            info->err->format_message(info, self->message);
            std::longjmp(self->back, 1);
        };
        errors.emit_message = [](j_common_ptr info, int level) {
            // A negative level is a warning about damaged data, after which libjpeg would go on
            // with made-up pixels. Here it ends the reading like an error.
            if (level < 0) info->err->error_exit(info);  // data is missing or broken
        };
    }
    ~JpegReader() { jpeg_destroy_decompress(&info); }

    bool begin(std::string_view file) {
        if (setjmp(back)) return false;
        jpeg_create_decompress(&info);
        jpeg_mem_src(&info, reinterpret_cast<const unsigned char*>(file.data()), file.size());
        jpeg_read_header(&info, TRUE);
        // Must stand between reading the header, which sets defaults, and the start of decoding.
        // The alpha is 255 throughout, so nothing needs multiplying.
        info.out_color_space = JCS_EXT_RGBA;
        return true;
    }
    bool finish(std::uint8_t* to) {
        // Needs its own setjmp(), because the place saved by begin() became invalid when that
        // returned. `to` must have room for width * height * 4 bytes.
        if (setjmp(back)) return false;
        jpeg_start_decompress(&info);
        while (info.output_scanline < info.output_height) {
            JSAMPROW row = to + std::size_t(info.output_scanline) * info.output_width * 4;
            jpeg_read_scanlines(&info, &row, 1);
        }
        jpeg_finish_decompress(&info);
        return true;
    }
};

}  // namespace

static Pixels readJpeg(std::string_view file) {
    JpegReader reader;
    if (!reader.begin(file)) fail(reader.message);
    Pixels pixels = emptyImage(reader.info.image_width, reader.info.image_height);
    if (!reader.finish(pixels.bytes.data())) fail(reader.message);
    return pixels;
}

static Pixels readJpegSize(std::string_view file) {
    JpegReader reader;
    if (!reader.begin(file)) fail(reader.message);
    // The end marker of a JPEG; the header alone wouldn't show that later data is missing.
    require(file.ends_with("\xff\xd9"), "the picture is cut off");
    return checkedSize(reader.info.image_width, reader.info.image_height);
}

Pixels readImageSize(std::string_view file) {
    if (file.starts_with("\x89PNG")) return readPngSize(file);
    if (file.starts_with("\xff\xd8")) return readJpegSize(file);
    fail("neither PNG nor JPEG");
}

Pixels readImage(std::string_view file) {
    if (file.starts_with("\x89PNG")) return readPng(file);
    if (file.starts_with("\xff\xd8")) return readJpeg(file);
    fail("neither PNG nor JPEG");
}

// Each side is halved on its own, so proportions can change: with maxSide 1024, 3000 x 1000
// becomes 1500 x 1000, then 750 x 1000. maxSide must be at least 1, as a side of 1 stays 1.
void shrink(Pixels& pixels, int maxSide) {
    while (std::max(pixels.width, pixels.height) > maxSide) {
        const int byX = pixels.width > maxSide ? 2 : 1, byY = pixels.height > maxSide ? 2 : 1;
        // Rounds up, so an odd last row or column is kept: 5 becomes 3.
        Pixels half{(pixels.width + byX - 1) / byX, (pixels.height + byY - 1) / byY, pixels.channels, {}};
        half.bytes.reserve(std::size_t(half.width) * std::size_t(half.height) * std::size_t(half.channels));
        auto at = [&](int x, int y, int channel) {
            return int(pixels.bytes[std::size_t((y * pixels.width + x) * pixels.channels + channel)]);
        };
        for (int y = 0; y < half.height; ++y) {
            const int top = y * byY, low = std::min(top + byY, pixels.height) - 1;
            for (int x = 0; x < half.width; ++x) {
                // At an odd edge both ends meet: with width 5, x = 2 gives left = right = 4. The
                // same happens when this side isn't halved, and the sum of four samples still
                // gives a correct mean.
                const int left = x * byX, right = std::min(left + byX, pixels.width) - 1;
                for (int c = 0; c < pixels.channels; ++c) {
                    int sum = at(left, top, c) + at(right, top, c) + at(left, low, c) + at(right, low, c);
                    half.bytes.push_back(std::uint8_t((sum + 2) / 4));
                }
            }
        }
        pixels = std::move(half);
    }
}

}  // namespace engine

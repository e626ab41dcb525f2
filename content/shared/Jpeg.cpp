/*
 * Encodes an image as a JPEG in memory, row by row. Alpha is ignored and colours are written as
 * stored, still multiplied by it, so a clear pixel stored as 0 comes out black.
 */
#include "content/shared/Jpeg.h"

#include "platform/base/Errors.h"

#include <cstdio>
#include <cstdlib>
#include <jpeglib.h>

namespace content {

namespace {

// Owns the encoder and its output buffer, also when an error is thrown. The zeroed `file` lets the
// destructor run even if creating the encoder failed.
struct Writing {
    jpeg_compress_struct file{};
    jpeg_error_mgr errors{};
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    ~Writing() {
        jpeg_destroy_compress(&file);
        std::free(bytes);
    }
};

}

std::string jpeg(const Image& image, int quality) {
    require(image.width > 0 && image.height > 0, "a picture without pixels");
    Writing writing;
    jpeg_compress_struct& file = writing.file;
    file.err = jpeg_std_error(&writing.errors);
    // Replaces the default handler, which would end the process.
    writing.errors.error_exit = [](j_common_ptr about) {
        char text[JMSG_LENGTH_MAX];
        about->err->format_message(about, text);
        fail(text);
    };
    jpeg_create_compress(&file);
    jpeg_mem_dest(&file, &writing.bytes, &writing.size);
    file.image_width = JDIMENSION(image.width), file.image_height = JDIMENSION(image.height);
    file.input_components = 3, file.in_color_space = JCS_RGB;
    jpeg_set_defaults(&file);
    jpeg_set_quality(&file, quality, TRUE);
    // By default the other two components already have factor 1, so lowering the first makes all
    // three equal. This has to come after jpeg_set_defaults.
    file.comp_info[0].h_samp_factor = file.comp_info[0].v_samp_factor = 1;      // colours as sharp as light: painted edges stay clean
    file.optimize_coding = TRUE;
    jpeg_start_compress(&file, TRUE);
    std::vector<JSAMPLE> row(std::size_t(image.width) * 3);
    for (int y = 0; y < image.height; ++y) {
        for (int x = 0; x < image.width; ++x)
            for (int i = 0; i < 3; ++i) row[std::size_t(x * 3 + i)] = JSAMPLE(image.row(y)[x] >> (16 - 8 * i));
        JSAMPROW start = row.data();
        jpeg_write_scanlines(&file, &start, 1);
    }
    // Flushes the rest and sets the final buffer and size, so the copy below must come after it.
    jpeg_finish_compress(&file);
    return std::string(reinterpret_cast<char*>(writing.bytes), writing.size);
}

}

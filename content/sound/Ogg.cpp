/*
 * Encodes a stereo signal as a complete Ogg Vorbis file held in memory. Samples go in chunks to
 * the Vorbis encoder, which yields blocks and then packets; the Ogg stream gathers packets into
 * pages, and the pages are appended to the returned string. The three header packets have to go
 * out before the first sound.
 */
#include "content/sound/Ogg.h"

#include "platform/base/Errors.h"

#include <vorbis/vorbisenc.h>

namespace content::sound {

std::string ogg(const Stereo& sound, int channels, float quality) {
    std::string bytes;
    vorbis_info info;
    vorbis_info_init(&info);
    if (vorbis_encode_init_vbr(&info, channels, long(kRate), quality)) fail("the encoder refused its settings");
    vorbis_comment comment;
    vorbis_comment_init(&comment);
    vorbis_dsp_state coder;
    vorbis_analysis_init(&coder, &info);
    vorbis_block block;
    vorbis_block_init(&coder, &block);
    ogg_stream_state stream;
    ogg_stream_init(&stream, int(sound.size() & 0x7fffffff));  // no clock, no dice: builds repeat exactly

    // A page only points into the stream's own memory, so its bytes are copied before the next
    // call on the stream.
    const auto put = [&](const ogg_page& page) {
        bytes.append(reinterpret_cast<const char*>(page.header), std::size_t(page.header_len));
        bytes.append(reinterpret_cast<const char*>(page.body), std::size_t(page.body_len));
    };
    ogg_page page;
    ogg_packet packet, comments, codes;
    vorbis_analysis_headerout(&coder, &comment, &packet, &comments, &codes);
    for (ogg_packet* header : {&packet, &comments, &codes}) ogg_stream_packetin(&stream, header);
    while (ogg_stream_flush(&stream, &page)) put(page);

    const std::size_t chunk = 4096;
    // The `<=` gives a last pass with count 0 when the length is a multiple of chunk: 8192 samples
    // take passes at 0, 4096 and 8192, and the third just marks the end. With 5000 samples the
    // second pass writes 904 and marks the end as well.
    for (std::size_t from = 0; from <= sound.size(); from += chunk) {
        const std::size_t count = std::min(chunk, sound.size() - from);
        if (count > 0) {
            float** to = vorbis_analysis_buffer(&coder, int(count));
            for (std::size_t n = 0; n < count; ++n) {
                const float left = sound.left[from + n], right = sound.right[from + n];
                if (channels == 1) to[0][n] = (left + right) / 2;
                else {
                    to[0][n] = left;
                    to[1][n] = right;
                }
            }
            vorbis_analysis_wrote(&coder, int(count));
        }
        if (count < chunk) vorbis_analysis_wrote(&coder, 0);  // the end
        while (vorbis_analysis_blockout(&coder, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            while (vorbis_bitrate_flushpacket(&coder, &packet)) {
                ogg_stream_packetin(&stream, &packet);
                while (ogg_stream_pageout(&stream, &page)) put(page);
            }
        }
    }
    while (ogg_stream_flush(&stream, &page)) put(page);
    // Cleared in reverse order of set-up, since the block refers to the coder and the coder to
    // info.
    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&coder);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    return bytes;
}

}

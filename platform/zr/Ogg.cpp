/*
 * Encodes samples as Ogg Vorbis, converts raw recordings and checks finished sounds. An Encoder
 * writes the header pages when it is made; then each encode() turns samples into blocks, packets
 * and pages, which are collected in `result`. A final encode(0) is needed to end the stream.
 */
#include "platform/zr/Ogg.h"

#include "platform/base/Errors.h"
#include "platform/engine/Files.h"

#include <vorbis/vorbisenc.h>

namespace zr {

namespace {

// The library's structs. They must be freed in reverse order.
struct Encoder {
    explicit Encoder(const OggSettings& settings) {
        vorbis_info_init(&info);
        if (vorbis_encode_init_vbr(&info, settings.channels, settings.rate, settings.quality) != 0) {
            // The destructor doesn't run when a constructor throws, so this must be freed here.
            vorbis_info_clear(&info);
            fail("no sound of " + std::to_string(settings.channels) + " channels");
        }
        vorbis_comment_init(&comment);
        vorbis_analysis_init(&state, &info);
        vorbis_block_init(&state, &block);
        ogg_stream_init(&stream, 1);

        ogg_packet head, comments, codes;
        vorbis_analysis_headerout(&state, &comment, &head, &comments, &codes);
        for (ogg_packet* packet : {&head, &comments, &codes}) ogg_stream_packetin(&stream, packet);
        // Flushing puts out even pages that aren't full. The format requires the sound to begin on
        // a new page after the headers.
        for (ogg_page page; ogg_stream_flush(&stream, &page);) add(page);
    }
    ~Encoder() {
        ogg_stream_clear(&stream);
        vorbis_block_clear(&block);
        vorbis_dsp_clear(&state);
        vorbis_comment_clear(&comment);
        vorbis_info_clear(&info);
    }

    void add(const ogg_page& page) {
        result.append(reinterpret_cast<const char*>(page.header), std::size_t(page.header_len));
        result.append(reinterpret_cast<const char*>(page.body), std::size_t(page.body_len));
    }

    void encode(int count) {  // the number of samples in the state's buffer; 0: the end
        vorbis_analysis_wrote(&state, count);
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            for (ogg_packet packet; vorbis_bitrate_flushpacket(&state, &packet);) {
                ogg_stream_packetin(&stream, &packet);
                for (ogg_page page; ogg_stream_pageout(&stream, &page);) add(page);
            }
        }
    }

    vorbis_info info;
    vorbis_comment comment;
    vorbis_dsp_state state;
    vorbis_block block;
    ogg_stream_state stream;
    std::string result;
};

}  // namespace

std::string oggOf(const OggSettings& settings, std::size_t length,
                  const std::function<float(std::size_t place, int channel)>& sample) {
    Encoder encoder(settings);
    // `step` must be positive. 10,000 samples at a step of 4096 are encoded as 4096, 4096 and
    // 1808.
    for (std::size_t from = 0; from < length; from += std::size_t(settings.step)) {
        int count = int(std::min(length - from, std::size_t(settings.step)));
        // Requested again for each step, as the library may move its buffer.
        float** samples = vorbis_analysis_buffer(&encoder.state, count);
        for (int channel = 0; channel < settings.channels; ++channel) {
            for (int i = 0; i < count; ++i) samples[channel][i] = sample(from + std::size_t(i), channel);
        }
        encoder.encode(count);
    }
    encoder.encode(0);
    return std::move(encoder.result);
}

bool pcm2ogg(const std::string& pcm, const std::string& ogg, int step, int channels) {
    bool done = false;
    guarded("voice clip", [&] {
        require(step > 0 && channels > 0 && channels <= 2, "no such kind of recording");
        std::string samples = engine::readFile(pcm, 64 << 20);
        // Two bytes per sample and channel: 64,000 bytes in stereo are 16,000 places, one second.
        // An incomplete rest is dropped.
        std::size_t length = samples.size() / 2 / std::size_t(channels);
        OggSettings settings{.channels = channels, .rate = 16000, .step = step};
        engine::writeFile(ogg, oggOf(settings, length, [&](std::size_t place, int channel) {
            // The channels alternate: place 3 of channel 1 in stereo is at byte (3 * 2 + 1) * 2 =
            // 14.
            std::size_t at = (place * std::size_t(channels) + std::size_t(channel)) * 2;
            // Without the unsigned casts, a low byte from 128 on would be extended with ones and
            // spoil the high byte. The bytes 0 and 128 give -32768, thus -1.
            auto sample = std::int16_t(std::uint8_t(samples[at]) | std::uint8_t(samples[at + 1]) << 8);
            return float(sample) / 32768;
        }));
        done = true;
    });
    return done;
}

bool isWholeOgg(std::string_view data) {
    if (data.empty()) return false;
    ogg_sync_state reader;
    ogg_sync_init(&reader);
    data.copy(ogg_sync_buffer(&reader, long(data.size())), data.size());
    ogg_sync_wrote(&reader, long(data.size()));
    bool isSound = false, hasEnded = false;
    // A result of 0 means an incomplete page, a negative one skipped bytes. Both end the loop
    // before the last page is seen, so the answer is false.
    for (ogg_page page; !hasEnded && ogg_sync_pageseek(&reader, &page) > 0;) {  // checks the checksum, too
        std::string_view body(reinterpret_cast<const char*>(page.body), std::size_t(page.body_len));
        if (ogg_page_bos(&page)) isSound = body.starts_with("\1vorbis");
        hasEnded = ogg_page_eos(&page);
    }
    ogg_sync_clear(&reader);
    return isSound && hasEnded;
}

}

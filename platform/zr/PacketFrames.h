#pragma once
// How packets are separated in a byte stream: each has its length before it. A length above the limit ends the stream.

#include "platform/base/Codec.h"

namespace zr {

constexpr std::size_t maxPacketSize = 1 << 20;

class FrameReader {
public:
    void add(std::string_view bytes) {
        bytes_.erase(0, std::exchange(done_, 0));
        bytes_ += bytes;
    }
    std::size_t unreadBytes() const { return bytes_.size() - done_; }

    bool next(std::string& packet) {
        std::string_view rest = std::string_view(bytes_).substr(done_);
        std::size_t length = 0, head = 0;
        for (;; ++head) {
            if (head == rest.size()) return false;
            require(head < 4, "packet length is broken");
            length |= std::size_t(rest[head] & 127) << 7 * head;
            if (std::uint8_t(rest[head]) < 128) break;
        }
        if (length > maxPacketSize) fail("packet of " + std::to_string(length) + " bytes");
        if (rest.size() - head - 1 < length) return false;
        packet = rest.substr(head + 1, length);
        done_ += head + 1 + length;
        return true;
    }

private:
    std::string bytes_;
    std::size_t done_ = 0;  // how many of bytes_ were already handed out
};

inline void writeFrame(std::string& to, std::string_view packet) {
    Writer head;
    head.number(packet.size());
    to.append(head.bytes).append(packet);
}

}

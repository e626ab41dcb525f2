#pragma once

#include <cstdint>
#include <string_view>

namespace content {

// The same number for the same text on every machine.
constexpr unsigned seedOf(std::string_view text, unsigned seed = 2166136261u) {
    for (char letter : text) seed = (seed ^ std::uint8_t(letter)) * 16777619u;
    return seed ^ seed >> 15;
}

// Random numbers that repeat for the same seed on every machine.
class Dice {
public:
    explicit Dice(std::uint32_t seed, std::uint32_t start = 97) : state_(seed * 2654435761u + start) {}
    std::uint32_t next() {
        state_ ^= state_ << 13;
        state_ ^= state_ >> 17;
        state_ ^= state_ << 5;
        return state_ ? state_ : state_ = 1;
    }
    float unit() { return float(next() >> 8) / 16777216.f; }  // 0..1
    float between(float from, float to) { return from + (to - from) * unit(); }
    int below(int count) { return int(next() >> 4) % count; }
    double upTo(double limit) { return limit * (next() / 4294967296.0); }
    double around(double width) { return width * (next() / 2147483648.0 - 1.0); }  // -width..width

private:
    std::uint32_t state_;
};

}

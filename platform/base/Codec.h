/*
 * Turns values into bytes and back with pairs of write() and read() overloads, which call each
 * other until they reach numbers, floats and texts. Writer appends to its bytes, and Reader cuts
 * what it has read off the front of rest, so values must be read in the order they were written.
 * The bytes name neither types nor fields: both sides need the same record definitions. A failed
 * read throws and may leave its target half filled.
 */
#pragma once
// The binary format of records, in packets and package files: variable-length whole numbers, lengths before texts and
// lists, fields in RECORD's order. Reading checks everything: a length must fit into what is left.

#include "platform/base/Errors.h"
#include "platform/base/Record.h"

#include <array>
#include <bit>
#include <cstdint>
#include <limits>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Writer {
public:
    // Seven bits go into each byte, the lowest first, and the top bit says that more follow: 300
    // becomes AC 02.
    void number(std::uint64_t value) {
        for (; value > 127; value >>= 7) bytes += char(value | 128);
        bytes += char(value);
    }
    std::string bytes;
};

class Reader {
public:
    explicit Reader(std::string_view bytes) : rest(bytes) {}

    // Ten bytes are enough for 64 bits. It fails if the input ends before a byte without the top
    // bit, or if the tenth still has it.
    std::uint64_t number() {
        std::uint64_t value = 0;
        for (int shift = 0; shift < 64 && !rest.empty(); shift += 7) {
            auto byte = std::uint8_t(rest.front());
            rest.remove_prefix(1);
            value |= std::uint64_t(byte & 127) << shift;
            if (byte < 128) return value;
        }
        fail("ends inside a number");
    }
    std::size_t length() {
        std::uint64_t length = number();
        if (length > rest.size()) fail("length goes past the end");
        return std::size_t(length);
    }
    // The result points into the bytes given to the constructor and must not outlive them.
    std::string_view take(std::size_t count) {
        if (count > rest.size()) fail("ends too early");
        std::string_view taken = rest.substr(0, count);
        rest.remove_prefix(count);
        return taken;
    }

    std::string_view rest;
    int depth = 0;  // how deeply records are nested at the moment
};

template <class T>
concept WholeNumber = std::is_integral_v<T> || std::is_enum_v<T>;

template <WholeNumber T> void write(Writer& to, T value) {
    auto number = std::int64_t(value);
    // Signs alternate: 0, -1, 1, -2 become 0, 1, 2, 3. For -3, the doubled -6 has its bits flipped
    // by the all-ones sign and gives 5.
    to.number(std::uint64_t(number) << 1 ^ std::uint64_t(number >> 63));  // small negative numbers stay short
}
template <WholeNumber T> void read(Reader& from, T& value) {
    std::uint64_t number = from.number();
    auto wide = std::int64_t(number >> 1 ^ (0 - (number & 1)));
    if constexpr (std::is_same_v<T, bool>) {
        if (wide != 0 && wide != 1) fail("neither yes nor no");
    }
    value = T(wide);
    // Converting back reveals what T can't hold: 300 in a std::uint8_t would come back as 44.
    if (std::int64_t(value) != wide) fail("number too large for its field");
}

template <std::floating_point T> void write(Writer& to, T value) {
    auto bits = std::bit_cast<std::conditional_t<sizeof(T) == 4, std::uint32_t, std::uint64_t>>(value);
    // The lowest byte goes first whatever the machine's own order, so 1.0f is 00 00 80 3F.
    for (std::size_t i = 0; i < sizeof bits; ++i) to.bytes += char(bits >> 8 * i);
}
template <std::floating_point T> void read(Reader& from, T& value) {
    std::conditional_t<sizeof(T) == 4, std::uint32_t, std::uint64_t> bits = 0;
    std::string_view bytes = from.take(sizeof bits);
    for (std::size_t i = 0; i < sizeof bits; ++i) bits |= decltype(bits)(std::uint8_t(bytes[i])) << 8 * i;
    value = std::bit_cast<T>(bits);
}

inline void write(Writer& to, const std::string& text) {
    to.number(text.size());
    to.bytes += text;
}
inline void read(Reader& from, std::string& text) { text = from.take(from.length()); }

template <Record T> void write(Writer& to, const T& record);
template <Record T> void read(Reader& from, T& record);

// An empty optional is the byte 0, a full one the byte 2 (true as a signed number) and then the
// value. Overloads further down, such as those for maps, are found too, because Writer and Reader
// are in the global namespace.
template <class T> void write(Writer& to, const std::optional<T>& value) {
    write(to, value.has_value());
    if (value) write(to, *value);
}
template <class T> void read(Reader& from, std::optional<T>& value) {
    bool there = false;
    read(from, there);
    if (there) read(from, value.emplace());
    else value.reset();
}

template <class T> void write(Writer& to, const std::vector<T>& list) {
    to.number(list.size());
    for (const T& item : list) write(to, item);
}
template <class T> void read(Reader& from, std::vector<T>& list) {
    list.clear();
    for (std::size_t left = from.length(); left > 0; --left) {  // each item takes at least a byte, as length() expects
        T item{};
        read(from, item);
        list.push_back(std::move(item));
    }
}

// No length is written, as the type fixes it. So another n changes the format.
template <class T, std::size_t n> void write(Writer& to, const std::array<T, n>& list) {
    for (const T& item : list) write(to, item);
}
template <class T, std::size_t n> void read(Reader& from, std::array<T, n>& list) {
    for (T& item : list) read(from, item);
}

template <class K, class V, class Less> void write(Writer& to, const std::map<K, V, Less>& map) {
    to.number(map.size());
    for (const auto& [key, value] : map) {
        write(to, key);
        write(to, value);
    }
}
template <class K, class V, class Less> void read(Reader& from, std::map<K, V, Less>& map) {
    map.clear();
    for (std::size_t left = from.length(); left > 0; --left) {
        K key{};
        read(from, key);
        // If a key comes twice, the later value overwrites the earlier one.
        read(from, map[std::move(key)]);
    }
}

template <Record T> void write(Writer& to, const T& record) {
    static_assert(recordIsWhole<T>(), "RECORD leaves out a field");
    record.fields([&](const auto&... field) { (write(to, field), ...); });
}
template <Record T> void read(Reader& from, T& record) {
    static_assert(recordIsWhole<T>(), "RECORD leaves out a field");
    // Records can contain lists of their own type, so input could otherwise nest until the stack
    // overflows. Level 60 still passes. An error skips the decrement below, so don't go on with a
    // Reader that has failed.
    if (++from.depth > 60) fail("records too deep in each other");
    record.fields([&](auto&... field) { (read(from, field), ...); });
    --from.depth;
}

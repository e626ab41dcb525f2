/*
 * Fills packets by recursion over the types of their fields. bytesOf() creates a packet, has
 * invent() fill it and returns its bytes. The overloads of invent() descend through records,
 * lists, maps and optionals until they reach numbers and texts, which whole(), real() and text()
 * choose.
 */
#pragma once
// Generates random packets. Most fields hold one of `numbers`: add ids that the tested code knows.

#include "core/net/Packet.h"
#include "platform/base/Secret.h"

#include <random>

class PacketGenerator {
public:
    explicit PacketGenerator(unsigned seed) : random(seed) {}

    std::string packet(std::string_view name);  // any of src/protocol

    std::mt19937 random;
    // Mustn't be emptied, as values are picked by a remainder of its size.
    std::vector<std::int64_t> numbers{0, 1, 2, 3, 4, 5, 6, 7, 8};
    unsigned unexpectedEvery = 4;  // one value in this many is unexpected; 0: none
    // Also governs optionals and texts, which are filled unless length() is 0: with 3, about three
    // times in four.
    unsigned longest = 3;          // of a list

private:
    template <class Packet> std::string bytesOf() {
        Packet packet;
        invent(packet);
        return packetBytes(packet);
    }

    template <WholeNumber T> void invent(T& value) {
        // An enum gets a number of its underlying type, so values without an enumerator occur too.
        if constexpr (std::is_enum_v<T>) {
            value = T(whole<std::underlying_type_t<T>>());
        } else {
            value = whole<T>();
        }
    }
    template <std::floating_point T> void invent(T& value) { value = T(real()); }
    void invent(std::string& value) { value = text(); }
    template <class T> void invent(Secret<T>& value) {
        T hidden;
        invent(hidden);
        value = std::move(hidden);
    }
    template <Record T> void invent(T& record) {
        // The comma fold fills the fields in the order in which fields() passes them, so a seed
        // gives the same packet each time.
        record.fields([this](auto&... field) { (invent(field), ...); });
    }
    template <class T> void invent(std::optional<T>& value) {
        value.reset();
        if (length() > 0) invent(value.emplace());
    }
    template <class T> void invent(std::vector<T>& list) {
        list.clear();
        for (std::size_t left = length(); left > 0; --left) {
            T item{};
            invent(item);
            list.push_back(std::move(item));
        }
    }
    template <class T, std::size_t n> void invent(std::array<T, n>& list) {
        for (T& item : list) invent(item);
    }
    template <class K, class V, class Less> void invent(std::map<K, V, Less>& map) {
        map.clear();
        for (std::size_t left = length(); left > 0; --left) {
            K key{};
            invent(key);
            // A key may come up twice. Its value is then invented again in place, and the map ends
            // up shorter than the length drawn.
            invent(map[std::move(key)]);
        }
    }

    template <std::integral T> T whole() {
        return T(wholeBetween(std::numeric_limits<T>::min(), std::int64_t(std::numeric_limits<T>::max())));
    }
    std::int64_t wholeBetween(std::int64_t min, std::int64_t max);
    double real();
    std::string text();
    std::size_t length() { return random() % (longest + 1); }
    // Zero is ruled out first, as a remainder by zero is undefined.
    bool isUnexpected() { return unexpectedEvery > 0 && random() % unexpectedEvery == 0; }

    // defined in a file that the build generates
    static const std::map<std::string_view, std::string (PacketGenerator::*)()> packets;
};

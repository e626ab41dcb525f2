#pragma once
// Works on texts by character. An invalid byte reads as U+FFFD.

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace utf8 {

inline constexpr char32_t damaged = 0xfffd;

struct Character {
    char32_t code;
    unsigned bytes;
};

inline Character first(std::string_view text) {  // the text must not be empty
    auto byte = [&](std::size_t i) { return i < text.size() ? static_cast<unsigned char>(text[i]) : 0u; };
    auto follows = [&](std::size_t i) { return (byte(i) & 0xc0) == 0x80; };
    unsigned lead = byte(0);
    if (lead < 0x80) return {lead, 1};
    if (lead < 0xe0) {
        if (lead >= 0xc2 && follows(1)) return {(lead & 31) << 6 | (byte(1) & 63), 2};
    } else if (lead < 0xf0) {
        char32_t code = (lead & 15) << 12 | (byte(1) & 63) << 6 | (byte(2) & 63);
        if (follows(1) && follows(2) && code >= 0x800 && (code < 0xd800 || code > 0xdfff)) return {code, 3};
    } else if (lead < 0xf5) {
        char32_t code = (lead & 7) << 18 | (byte(1) & 63) << 12 | (byte(2) & 63) << 6 | (byte(3) & 63);
        if (follows(1) && follows(2) && follows(3) && code >= 0x10000 && code <= 0x10ffff) return {code, 4};
    }
    return {damaged, 1};
}

inline char32_t take(std::string_view& rest) {  // removes and returns the first character
    Character character = first(rest);
    rest.remove_prefix(character.bytes);
    return character.code;
}

void append(std::string& text, char32_t code);
std::size_t count(std::string_view text);
std::size_t offset(std::string_view text,
                   std::size_t characters);             // in bytes; the text's end if it has fewer characters
std::vector<std::string> split(std::string_view text);  // into its characters
std::string repaired(std::string_view text);            // replaces invalid bytes with U+FFFD

inline std::string_view left(std::string_view text, std::size_t characters) {
    return text.substr(0, offset(text, characters));
}

}  // namespace utf8

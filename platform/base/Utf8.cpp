/*
 * Builds and measures UTF-8 text on top of first() and take(). Each invalid byte counts as one
 * character, so count(), offset() and split() agree on damaged texts too.
 */
#include "platform/base/Utf8.h"

namespace utf8 {

void append(std::string& text, char32_t code) {
    // Surrogates and codes beyond Unicode's end have no valid UTF-8 form.
    if (code > 0x10ffff || (code >= 0xd800 && code <= 0xdfff)) code = damaged;
    if (code < 0x80) {
        text += char(code);
        return;
    }
    int more = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
    // The shifted mask gives the lead byte's mark: c0, e0 or f0 for 1, 2 or 3 following bytes.
    // U+597D has two, so it starts with e0 | 5 = e5.
    text += char((0x7f80 >> more & 0xff) | code >> 6 * more);
    while (more-- > 0) text += char(0x80 | (code >> 6 * more & 63));
}

std::size_t count(std::string_view text) {
    std::size_t characters = 0;
    for (; !text.empty(); ++characters) text.remove_prefix(first(text).bytes);
    return characters;
}

std::size_t offset(std::string_view text, std::size_t characters) {
    std::size_t at = 0;
    for (; characters > 0 && at < text.size(); --characters) at += first(text.substr(at)).bytes;
    return at;
}

std::vector<std::string> split(std::string_view text) {
    std::vector<std::string> characters;
    while (!text.empty()) append(characters.emplace_back(), take(text));
    return characters;
}

std::string repaired(std::string_view text) {
    std::string whole;
    whole.reserve(text.size());
    while (!text.empty()) append(whole, take(text));
    return whole;
}

}  // namespace utf8

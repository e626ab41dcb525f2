/*
 * Puts a text in quotes, with control characters as codes: a line break becomes \x0a.
 */
#include "platform/base/Print.h"

#include "platform/base/Utf8.h"

#include <cstdio>

void Printer::quoted(std::string_view value) {
    text += '"';
    // The cut counts bytes and may split a character; repairing afterwards turns the remains into
    // U+FFFD.
    for (char letter : utf8::repaired(value.substr(0, maxLength))) {
        if (std::uint8_t(letter) >= 32 && letter != 127) {
            text += letter;
        } else {  // a text from outside must not break the line
            char escaped[8];
            std::snprintf(escaped, sizeof escaped, "\\x%02x", std::uint8_t(letter));
            text += escaped;
        }
    }
    text += value.size() > maxLength ? "...\"" : "\"";
}

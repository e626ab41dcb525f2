#pragma once
// The texts that the player reads, by number:
//   lang(50617)                  the text
//   lang(70549, name, 3)         the text, with {0} to {9} replaced by the values
// A number without a text gives "", and is reported once.

#include <concepts>
#include <initializer_list>
#include <string>
#include <string_view>

// A value in a text. Fractions have at most 14 digits.
class TextArg {
public:
    TextArg(const std::string& text) : text(text) {}
    TextArg(std::string_view text) : text(text) {}
    TextArg(const char* text) : text(text) {}
    TextArg(std::integral auto number) : text(std::to_string(number)), isNumber(true) {}
    TextArg(std::floating_point auto number);

    const std::string text;
    const bool isNumber = false;
};

std::string numberText(double number);
TextArg::TextArg(std::floating_point auto number) : text(numberText(number)), isNumber(true) {}

std::string langWith(int id, std::initializer_list<TextArg> args);
std::string argSub(std::string_view text, std::initializer_list<TextArg> args);

template <class... Args> std::string lang(int id, const Args&... args) {
    static_assert(sizeof...(args) <= 10, "texts have places for ten values");
    return langWith(id, {TextArg(args)...});
}

// Puts values into a text that isn't from the text table. Placeholders in the values stay, and so does a placeholder
// without a value.
template <class... Args> std::string strArgSub(std::string_view text, const Args&... args) {
    return argSub(text, {TextArg(args)...});
}
